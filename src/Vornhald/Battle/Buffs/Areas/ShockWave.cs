namespace Vornhald.Battle.Buffs;

/// <summary>Sends out shock waves, some at a time.</summary>
public struct ShockWave : IBuffData
{
    [Sum] public IntNumeric Count;
    /// <summary>From one series to the next.</summary>
    [Sum] public FloatNumeric Interval;
    [Sum] public FloatNumeric Radius;
    /// <summary>How far they push.</summary>
    [Sum] public FloatNumeric Distance;
    public float Damage;

    // While it lasts.
    public float TotalTimer;
    public bool Release;
    public float ReleaseTimer;
    public int ReleaseCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ShockWaveBuffVariable : BuffVariable<ShockWave>;
