namespace Vornhald.Battle.Buffs;

/// <summary>Shots that cross a turning line grow.</summary>
public struct AmplificationBarrier : IBuffData
{
    [Sum] public FloatNumeric ScaleRatio;
    [Sum] public FloatNumeric DamageRatio;
    /// <summary>Degrees a second.</summary>
    public float RotateSpeed;
    public float Length;
    public float Duration;
    /// <summary>Seconds from the end of one to the next.</summary>
    public float Interval;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AmplificationBarrierBuffVariable : BuffVariable<AmplificationBarrier>;
