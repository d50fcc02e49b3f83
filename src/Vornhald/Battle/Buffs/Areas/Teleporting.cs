namespace Vornhald.Battle.Buffs;

/// <summary>Gates open that carry the hero ahead and freeze those around his way.</summary>
public struct Teleporting : IBuffData
{
    [Sum] public FloatNumeric Distance;
    [Sum] public FloatNumeric FreezeTime;
    public float Duration;
    public float Interval;
    public float FreezeRadius;
    /// <summary>Gates at a time.</summary>
    public Int2 TeleportCount;
    /// <summary>They open anywhere near the hero, not ahead of him.</summary>
    public bool IsRandomPoint;
    public float RandomPointRange;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class TeleportingBuffVariable : BuffVariable<Teleporting>;
