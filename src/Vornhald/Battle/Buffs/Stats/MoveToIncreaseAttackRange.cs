namespace Vornhald.Battle.Buffs;

/// <summary>The weapon reaches farther while the hero moves.</summary>
[Keep]
public struct MoveToIncreaseAttackRange : IBuffData
{
    public float IncreaseRangeRatio;

    // While it lasts.
    public float IncreasedRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class MoveToIncreaseAttackRangeBuffVariable : BuffVariable<MoveToIncreaseAttackRange>;
