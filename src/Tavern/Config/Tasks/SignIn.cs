namespace Vornhald.Config;

/// <summary>What one day of a calendar gives.</summary>
public sealed class DaysSignInConfigItem
{
    public List<RewardBaseConfig> RewardList = [];
}

public sealed class DaysSignInConfig : LocSerializedConfig
{
    public List<DaysSignInConfigItem> SignInConfigs = [];
}

public sealed class DaysSignInDatabase : SerializedDatabase<DaysSignInConfig>;

/// <summary>One of the first seven days, with a second row for those who bought it.</summary>
public sealed partial class DaysSignInOverSeaConfig : LocSerializedConfig
{
    public required RewardBaseConfig SignInConfigFree;
    public RewardBaseConfig? SignInConfigPaid;
    public bool IsImportantFreeReward, IsImportantPaidReward;
}

public sealed class DaysSignInOverSeaDatabase : SerializedDatabase<DaysSignInOverSeaConfig>
{
    /// <summary>The id of the product that opens the second row.</summary>
    public string StoreId = "";
    public ProductKind ProductType;
    /// <summary>The price in dollars, where no platform names one.</summary>
    public decimal Price;
    public int AccumulatedRechargeNum;
}

/// <summary>A day of the month.</summary>
public sealed class MonthlySignInConfig : LocSerializedConfig
{
    public List<RewardBaseConfig> MonthlySigninReward = [];
    public bool IsSpecialGift;
}

public sealed class MonthlySignInDataBase : SerializedDatabase<MonthlySignInConfig>;

[SavedAs("LotteryType")]
public enum LotteryType { Lucky, ADS }

[SavedAs("AwardTitleType")]
public enum AwardTitleType { Best, First, Second, Third }

/// <summary>A prize in coins and its chance.</summary>
public struct DialyLotteryConfigItem
{
    public AwardTitleType AwardTitleType;
    public int AwardNumber;
    public float AwardRate;
}

public sealed class DailyLotteryConfig : LocSerializedConfig
{
    public LotteryType LotteryType;
    public List<DialyLotteryConfigItem> DialyLotteryConfigItems = [];
}

public sealed class DailyLotteryDatabase : SerializedDatabase<DailyLotteryConfig>;

/// <summary>An offer at the edge of the hall: a reward for a video, better the farther the player has come.</summary>
public sealed class RightAdTipConfig : BaseSerializedConfig
{
    public string Comment = "";
    public AdPlaceId AdPlaceId;
    /// <summary>How often the offer can be taken on one day.</summary>
    public int MaxGetCount;
    public RewardAndWeightAdapter Level1 = new(), Level2 = new(), Level3 = new(), Level4 = new();
    public int Weight;
}

public sealed class RewardAndWeightAdapter
{
    public RewardBaseConfig? Reward;
    /// <summary>Who has little of it sees it more often: the first step that isn't passed yet adds its weight.</summary>
    public List<WeightAdjust> WeightAdapter = [];
}

public struct WeightAdjust
{
    public int Threshold, Weight;
}

public sealed class RightAdTipsDatabase : SerializedDatabase<RightAdTipConfig>;
