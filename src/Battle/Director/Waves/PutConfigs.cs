namespace Vornhald.Battle.Director;

/// <summary>How many things of a sort appear in each of some rounds. A later rule replaces an earlier one.</summary>
public abstract class RoundPutConfig
{
    public Int2 RoundRange;
    public Int2 CountRange;
}

public sealed class HpPutConfig : RoundPutConfig;

public sealed class MagnetPutConfig : RoundPutConfig;

/// <summary>Chests without a guard.</summary>
public sealed class ChestPutConfig : RoundPutConfig;

/// <summary>Gems that the tide has left.</summary>
public sealed class GemPutConfig : RoundPutConfig
{
    /// <summary>The experience in each.</summary>
    [AtLeast(1)] public int Worth = 1;
}

public sealed class PetTransportPropsPutConfig : RoundPutConfig;

public sealed class SpecialPropsPutConfig : RoundPutConfig;

/// <summary>Coins on the ground with creatures around them.</summary>
public sealed class CoinPutConfig
{
    public List<EnemyParam> EnemyParams = [];
    public int TotalCount;
    public int Weight;
    /// <summary>How much each point of the hero's luck adds to the weight.</summary>
    public int LuckyWeight;
    /// <summary>The value of one coin.</summary>
    public Int2 WorthRange;
    /// <summary>How many coins.</summary>
    public Int2 CountRange;
    /// <summary>Radius in which they scatter.</summary>
    public float SpawnRange;
    /// <summary>The coins are those of the festival that is on.</summary>
    public bool OfFestival;
}
