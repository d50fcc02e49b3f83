namespace Vornhald.Battle.Buffs;

/// <summary>Hurts, and jumps to those who are near.</summary>
[Keep]
public struct Inductive : IBuffData
{
    [Sum] public float Damage;
    public float DamageColdDown;
    /// <summary>Jumps left.</summary>
    public int TransferLayer;
    public float TransferRadius;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class InductiveBuffVariable : BuffVariable<Inductive>;
