namespace Vornhald.Battle.Buffs;

/// <summary>A ring around the hero slows enemies.</summary>
public struct DecelerationRing : IBuffData
{
    [Sum] public FloatNumeric Radius;
    /// <summary>Negative slows.</summary>
    [Sum] public FloatNumeric Ratio;
    public float Duration;
    /// <summary>Seconds from the end of one to the next.</summary>
    public float Interval;

    // While it lasts.
    public float Timer;
    public float ImposeDecelerationTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DecelerationRingBuffVariable : BuffVariable<DecelerationRing>;
