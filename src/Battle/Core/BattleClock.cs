namespace Vornhald.Battle.Core;

/// <summary>Battle time: the ticks' own time, faster in a frenzy and on fast maps, and standing still in a pause.</summary>
public sealed class BattleClock
{
    public const float Tick = 1 / 60f;
    /// <summary>The share of a tick that sums of ticks may be off. Whoever waited for it would come a whole tick later.</summary>
    public const float Rounding = 0.01f;

    /// <summary>1.5 while the hero is in a frenzy.</summary>
    public float DefaultTimeSpeed { get; set; } = 1;
    /// <summary>How fast the player wants this map.</summary>
    public float GameSpeed { get; set; } = 1;
    public float TimeScale { get; set; } = 1;

    public float GameTimeScale => TimeScale * DefaultTimeSpeed * GameSpeed;
    /// <summary>Seconds of the current tick, whatever the pace.</summary>
    public float FrameDelta { get; internal set; } = Tick;
    public float Delta => FrameDelta * GameTimeScale;
    public bool IsPaused => TimeScale == 0;
    /// <summary>The pause is over as soon as nothing lies over the battle any more.</summary>
    internal bool GoesOnWhenFree { get; set; }
    /// <summary>How many things have the player's attention without being a form.</summary>
    internal int Shows { get; set; }
    public long Ticks { get; internal set; }
}
