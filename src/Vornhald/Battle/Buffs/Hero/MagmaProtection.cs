namespace Vornhald.Battle.Buffs;

/// <summary>Magma doesn't burn the hero at once.</summary>
public struct MagmaProtection : IBuffData
{
    public float ProtectionTime;

    // While it lasts.
    public float Timer;
    public bool CanProtect;
    public bool IsInMagma;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class MagmaProtectionBuffVariable : BuffVariable<MagmaProtection>;
