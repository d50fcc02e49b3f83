namespace Vornhald.Battle.Buffs;

/// <summary>Coins cut.</summary>
public struct CoinChop : IBuffData
{
    [Sum] public float SpeedValue;
    [Sum] public float Damage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class CoinChopBuffSystem : BuffSystem<CoinChop>;
