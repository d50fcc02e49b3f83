namespace Vornhald.Config;

public enum TaskLevel { Easy, Medium, Hard }

/// <summary>Something to do today. Three are chosen each day, one of each level.</summary>
public abstract class DailyTaskConfig : LocSerializedConfig
{
    [Needed] public LocalizedString TaskDesc;
    public LocalizedString RewardDesc;
    [AtLeast(1)] public int DailyTaskTarget = 1;
    public TaskLevel Level;
    public int RewardEnergy;
    public List<RewardBaseConfig> RewardList = [];

    /// <summary>None when the player has nothing that it could be about.</summary>
    public abstract DailyTaskItemData? CreateDailyTaskItemData();
}

/// <summary>Counts one kind of progress.</summary>
public class DailyTaskCountConfig : DailyTaskConfig
{
    /// <summary>The key of the progress.</summary>
    public string DailyTaskWord = "";

    public override DailyTaskItemData? CreateDailyTaskItemData() => new(Guid, DailyTaskWord, Level, DailyTaskTarget);

    protected string KeyOf(object subject) => $"{DailyTaskWord}_{subject}";
}

/// <summary>About one kind of creature that lives where the player can go.</summary>
public sealed class EnemyDailyTaskCountConfig : DailyTaskCountConfig
{
    public List<Guid> DailyEnemyList = [];

    public override DailyTaskItemData? CreateDailyTaskItemData()
    {
        List<Guid> near = [.. Account.Instance.MapData.MapItemList
            .SelectMany(static map => Content.Maps.Find(map.Guid)?.Creatures ?? Enumerable.Empty<Guid>()).Where(DailyEnemyList.Contains)];
        if (near.Count == 0)
            return null;
        Guid enemy = near.PickOne();
        return new DailyTaskEnemyData(Guid, KeyOf(enemy), Level, DailyTaskTarget, enemy);
    }
}

/// <summary>About one of the player's heroes.</summary>
public sealed class HeroDailyTaskCountConfig : DailyTaskCountConfig
{
    public override DailyTaskItemData? CreateDailyTaskItemData()
    {
        IReadOnlyList<HeroItemData> heroes = Account.Instance.HeroData.HeroItemList;
        if (heroes.Count == 0)
            return null;
        Guid hero = heroes.PickOne().Guid;
        return new DailyTaskHeroData(Guid, KeyOf(hero), Level, DailyTaskTarget, hero);
    }
}

/// <summary>About one colour of blessings.</summary>
public sealed class BlessDailyTaskCountConfig : DailyTaskCountConfig
{
    public override DailyTaskItemData? CreateDailyTaskItemData()
    {
        PartType colour = Account.Instance.WeaponData.BlessList.PickOne();
        return new DailyTaskBlessData(Guid, KeyOf(colour), Level, DailyTaskTarget, colour);
    }
}

public sealed class DailyTaskDatabase : SerializedDatabase<DailyTaskConfig>;

/// <summary>What a week of daily tasks gives: for each of its steps a picture, a name and rewards.</summary>
public sealed class DailyTaskRewardConfig : LocSerializedConfig
{
    public List<AssetRef> RewardSprite = [];
    public List<LocalizedString> RewardName = [];
    public List<List<RewardBaseConfig>> RewardList = [];
}

public sealed class DailyTaskRewardDatabase : SerializedDatabase<DailyTaskRewardConfig>;

/// <summary>A task that everybody has every day.</summary>
public sealed class DailyTaskOverSeaConfig : BaseSerializedConfig
{
    [Needed] public LocalizedString TaskDesc;
    /// <summary>Battles under the effect of a drink count.</summary>
    public bool CanEffectWhenLiquor;
    public int RewardEnergy;
    [AtLeast(1)] public int DailyTaskTarget = 1;
    public string Key = "";

    public DailyTaskOverSeaItemData CreateDailyTaskOverSeaItemData() => new(Guid, Key, DailyTaskTarget);
}

public sealed class DailyTaskOverSeaEnergyReward
{
    /// <summary>Every step has another one.</summary>
    public int NeedEnergy;
    public required RewardBaseConfig Reward;
}

public sealed class DailyTaskOverSeaDataBase : SerializedDatabase<DailyTaskOverSeaConfig>
{
    public List<DailyTaskOverSeaEnergyReward> DailyTaskOverSeaEnergyRewards = [];
}

/// <summary>A task that everybody has every week.</summary>
public sealed class WeeklyTaskOverSeaConfig : BaseSerializedConfig
{
    [Needed] public LocalizedString TaskDesc;
    public bool CanEffectWhenLiquor;
    public required RewardBaseConfig Reward;
    [AtLeast(1)] public int WeeklyTaskTarget = 1;
    public string Key = "";

    public WeeklyTaskOverSeaItemData CreateWeeklyTaskOverSeaItemData() => new(Guid, Key, WeeklyTaskTarget);
}

public sealed class WeeklyTaskOverseaDataBase : SerializedDatabase<WeeklyTaskOverSeaConfig>;
