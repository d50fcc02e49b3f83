namespace Vornhald.Battle.Buffs;

/// <summary>Enemies drop coins instead of experience.</summary>
public struct ExpConvertCoin : IBuffData
{
    /// <summary>Coins for each point of experience.</summary>
    [Sum] public float dropRate;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ExpConvertCoinBuffSystem : BuffSystem<ExpConvertCoin>;
