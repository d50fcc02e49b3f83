namespace Vornhald.Battle.Buffs;

/// <summary>Blinks.</summary>
public struct Glint : IBuffData
{
    /// <summary>Seconds it is seen.</summary>
    [Keep] public float Interval;
    /// <summary>Seconds it is pale.</summary>
    [Keep] public float HideInterval;
    [Min] public float Alpha;

    // While it lasts.
    public float CurrentTime;
    public float CurrentHideTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class GlintBuffVariable : BuffVariable<Glint>;
