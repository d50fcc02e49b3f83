namespace Vornhald.Battle.Buffs;

/// <summary>Leaves copies of its picture that fade.</summary>
[Replace]
public struct Trail : IBuffData
{
    /// <summary>Ticks from one to the next.</summary>
    public int Interval;
    public float Duration;
    public float FinallyAlpha;
    public float FinallyScale;
    /// <summary>How white they are, from 0 to 1.</summary>
    public float WhiteProgress;

    // While it lasts.
    [Reset] public int Tick;

    [Keep] public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class TrailBuffVariable : BuffVariable<Trail>;
