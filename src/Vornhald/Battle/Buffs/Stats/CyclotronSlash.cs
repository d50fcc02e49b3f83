namespace Vornhald.Battle.Buffs;

/// <summary>When the hero turns around, his weapon is larger and stronger for a while.</summary>
public struct CyclotronSlash : IBuffData
{
    [Sum] public float SizeAddition;
    [Sum] public float Duration;
    [Sum] public float DamageAddition;
    [Keep] public float ColdTime;

    // While it lasts.
    public float Timer;
    /// <summary>Where the hero looked.</summary>
    public bool LastFilpX;
    public bool Init;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CyclotronSlashVariable : BuffVariable<CyclotronSlash>;
