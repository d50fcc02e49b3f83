namespace Vornhald.Config;

public enum AchievementLevel { Easy, Medium, Hard }

/// <summary>Something to be proud of.</summary>
public abstract class AchievementConfig : LocSerializedConfig
{
    [Needed] public LocalizedString AchievementDesc;
    public string AchievementKey = "";
    [AtLeast(1)] public int AchievementTarget = 1;
    public AchievementDataType Type;
    /// <summary>Battles under the effect of a drink count.</summary>
    public bool CanEffectWhenLiquor;
    public AchievementLevel Level;
    /// <summary>The first isn't counted at all; the second is reached without a word.</summary>
    public bool IsNoStatistics, IsClose;
    public List<RewardBaseConfig> RewardList = [], OverseaRewardList = [];

    public AchievementItemData CreateAchievementItemData() => new(Guid);
}

public sealed class AchievementCountConfig : AchievementConfig;

/// <summary>Won on one map.</summary>
public sealed class AchievementMapConfig : AchievementConfig
{
    public Guid MapGuid;
}

/// <summary>Won with one weapon.</summary>
public sealed class AchievementWeaponConfig : AchievementConfig
{
    public Guid WeaponGuid;
}

public sealed class AchievementDatabase : SerializedDatabase<AchievementConfig>;

/// <summary>A line of the statistics.</summary>
public sealed class StatisticsOverSeaConfig : SerializedConfig
{
    public string Key = "";
    public LocalizedString Name;
}

public sealed class StatisticsOverSeaDataBase : SerializedDatabase<StatisticsOverSeaConfig>;
