namespace Vornhald.Battle.Buffs;

/// <summary>Steering is reversed from time to time.</summary>
public struct JoyStickOpposite : IBuffData
{
    [Sum] public float RandomRange;
    /// <summary>Percent, each second.</summary>
    [Sum] public float Weight;
    [Sum] public Vector2 DurationRange;

    // While it lasts.
    public float Timer;
    public float TimeDuration;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class JoyStickOppositeVariable : BuffVariable<JoyStickOpposite>;
