namespace Vornhald.Battle.Buffs;

/// <summary>Kills of the weapon bring coins.</summary>
public struct CoinHarvest : IBuffData
{
    [Sum] public float Probability;
    /// <summary>How much the chance grows with each point of luck.</summary>
    public float LuckyAddition;
    [Max] public int DropCount;
    [Max] public int Worth;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class CoinHarvestBuffSystem : BuffSystem<CoinHarvest>;
