namespace Vornhald.Battle.Buffs;

/// <summary>Nothing hurts the unit.</summary>
public struct LockHp : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class LockHpVariable : BuffVariable<LockHp>;
