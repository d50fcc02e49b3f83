namespace Vornhald.Battle.Buffs;

/// <summary>The shot flies a spiral: it turns at one pace, then changes to another.</summary>
public struct SpiralSurround : IBuffData
{
    /// <summary>Degrees a second.</summary>
    [Sum] public float StartOffset;
    /// <summary>Degrees a second.</summary>
    [Sum] public float FinalOffset;
    /// <summary>Both times are parts of the shot's life.</summary>
    public bool IsUseBulletLifeTime;
    /// <summary>Afterwards the pace changes by this each second.</summary>
    public float SpiralOffset;
    /// <summary>Seconds at the first pace.</summary>
    [Sum] public float T1;
    /// <summary>Seconds from the first pace to the last.</summary>
    [Sum] public float T2;
    /// <summary>Seconds until it begins.</summary>
    public float Delay;
    /// <summary>Degrees it turns at once when it begins.</summary>
    public float DelayRotateOffset;

    // While it lasts.
    public float CurrentT1Time;
    public float CurrentT2Time;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SpiralSurroundBuffVariable : BuffVariable<SpiralSurround>;
