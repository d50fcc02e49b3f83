namespace Vornhald.Battle.Buffs;

/// <summary>Nothing hurts the unit.</summary>
public struct LockHp : IBuffData, IFateRule
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}
