namespace Vornhald.Config;

/// <summary>An ornament of a rarity, as likely as the weight.</summary>
public sealed class RewardWithWeight
{
    public RandomOrnamentRewardConfig RewardConfig = new();
    public int Weight;
}

/// <summary>The ornaments that victories on a map give.</summary>
public sealed class OrnamentDropConfig : BaseSerializedConfig
{
    public Guid Map;
    public List<RewardWithWeight> NormalModeRewards = [], NightmareModeRewards = [];
}

public sealed class OrnamentDropDatabasePC : SerializedDatabase<OrnamentDropConfig>
{
    public ItemNeeds DecomposeMaterialsWhite = new();
}
