namespace Vornhald.Battle.Buffs;

/// <summary>Standing costs hit points, moving brings them back.</summary>
public struct MovingHpControl : IBuffData
{
    /// <summary>Of the missing ones, each second.</summary>
    public float RestoreValueRatio;
    /// <summary>Of all of them, each second.</summary>
    public float ReduceHpRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class MovingHpControlVariable : BuffVariable<MovingHpControl>;
