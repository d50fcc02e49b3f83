namespace Vornhald.Battle.Buffs;

/// <summary>Staggers, is slower, and takes more damage.</summary>
public struct Drunk : IBuffData
{
    [Sum] public float DamageAdd;
    /// <summary>Negative slows.</summary>
    [Sum] public float SpeedDown;
    /// <summary>Seconds from one stagger to the next.</summary>
    public Vector2 Interval;

    // While it lasts.
    public float CurrentTime;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DrunkBuffVariable : BuffVariable<Drunk>;
