namespace Vornhald.Config;

[SavedAs("Vornhald.PassTaskType")]
public enum PassTaskType { Daily, Weekly, Season }

/// <summary>A season: tasks teach, levels give, and whoever has bought the pass gets twice.</summary>
public sealed class PassOverSeaActivity : BaseActivityConfig
{
    public int ExpPerLevel;
    /// <summary>The levels above give tokens.</summary>
    public int MaxLevel;
    public int PassTokensPerLevel, BuyLevelPrice;
    public Guid StoreGuid;
    public CurrencyType CurrencyType;
    /// <summary>The material that counts as tokens.</summary>
    public Guid Token;

    public override BaseActivityItemData CreateAccountData(string key, DateTime startTime, DateTime endTime) =>
        new PassOverSeaData(key, this, startTime, endTime);
}

public sealed class PassOverSeaTask : BaseActivityContentConfig
{
    /// <summary>How many of the daily tasks are drawn for each day.</summary>
    public int DayTaskNum;
    public List<PassTaskItem> DayTaskList = [], WeekTaskList = [], SeaSonTaskList = [];
}

public sealed class PassTaskItem
{
    public Guid Guid;
    [AtLeast(1)] public int Target;
    public string Key = "";
    public bool CanEffectWhenLiquor;
    [Needed] public LocalizedString TaskDesc;
    public int RewardEnergy;
    public PassTaskType PassTaskType;

    public PassOverSeaTaskData GetPassOverSeaTaskData() => new(Guid, Target, Key, PassTaskType);
}

public sealed class PassOverSeaReward : BaseActivityContentConfig
{
    public List<PassRewardItem> RewardItems = [];
}

public sealed class PassRewardItem
{
    public Guid Guid;
    /// <summary>Each level occurs once.</summary>
    public int Level;
    public bool IsImportant, ShowInPurchasePage;
    public RewardBaseConfig? FreeReward, PaidReward;
}
