namespace Vornhald.Battle.Buffs;

/// <summary>Pushes the hero, until he stands still.</summary>
public struct Propulsion : IBuffData
{
    [Sum] public float Speed;
    /// <summary>Degrees beside the way the shot looks.</summary>
    [Sum] public float AngleOffset;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class PropulsionBuffVariable : BuffVariable<Propulsion>;
