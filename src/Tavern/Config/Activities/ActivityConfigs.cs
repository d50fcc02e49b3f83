namespace Vornhald.Config;

/// <summary>A festival. The account services say when it is; the account keeps how far the player has come.</summary>
public abstract class BaseActivityConfig : FestivalConfig
{
    /// <summary>The festival's entry in the hall, and the form that it opens.</summary>
    public AssetRef EventItemTemplate;
    public string UITemplateClassName = "", UIFormClassName = "";

    /// <summary>The picture in the list of events.</summary>
    public AssetRef EntryIcon = "ui/icons/calendar";
    public LocalizedString EntryDesc;

    /// <summary>The player is through with it, however often it comes again.</summary>
    public virtual bool IsOver => false;

    /// <summary>Something of it waits to be taken.</summary>
    public virtual bool HasReward(BaseActivityItemData record) => false;

    /// <summary>Gives, once the festival is over, what was earned and never taken and isn't kept in the record of each time.</summary>
    public virtual List<RewardBaseConfig> Settle() => [];

    /// <summary>None when there is nothing to keep.</summary>
    public virtual BaseActivityItemData? CreateAccountData(string key, DateTime startTime, DateTime endTime) => null;
}

public sealed class StoreActivityShop : BaseActivityContentConfig
{
    public List<SellItemBaseConfig> SellItemBaseConfigs = [];
}

public sealed partial class DrinkActivityContentConfig : BaseActivityContentConfig
{
    public List<ConfigRef<BartendingFormula>> DrinkItems = [];
}

public struct HallObjectSwitch
{
    public string Path;
    public bool IsShown;
}

/// <summary>Changes the hall.</summary>
public sealed class SpecialHallEntryConfig : BaseActivityContentConfig
{
    public List<HallObjectSwitch> HallObjectPathList = [];
}

/// <summary>A festival with coins of its own, found in battles or won by videos, and a shop that takes them.</summary>
public class StoreActivityConfig : BaseActivityConfig
{
    public FestivalLook Look = new();
    /// <summary>The shop stays so many days longer than the coins fall.</summary>
    public int StoreDelayCloseDay;
    public LocalizedString CoinName, Desc, DropDesc;
    public AssetRef IconReference;
    public List<ActivityBaseDropConfig> ActivityBaseDropConfigList = [];
    /// <summary>Videos a day, and coins for each.</summary>
    public int ActivityCoinAdsMaxGetCount, ActivityCoinAdsSingleValue;
    /// <summary>Coins from battles: each day allows so many more, and no battle gives more than so many.</summary>
    public int ActivityCoinBasicLimtValue, ActivityCoinInBattleSingleLimit;

    public override BaseActivityItemData CreateAccountData(string key, DateTime startTime, DateTime endTime) =>
        new StoreActivityItemData(key, Guid, startTime, endTime);
}

public sealed class ReindeerFestivalActivityConfig : StoreActivityConfig;
public sealed class SpringFestivalActivityConfig : StoreActivityConfig;
public sealed class TheShadowOfThePastActivityConfig : StoreActivityConfig;

public sealed class SummerActivityConfig : StoreActivityConfig
{
    public AssetRef ColdCarSuccessTip, ColdCarFailedTip;
    public string EventReferenceSuccess = "", EventReferenceFailed = "";
}

/// <summary>A red envelope every day.</summary>
public sealed partial class SpringRedPacket : BaseActivityConfig
{
    /// <summary>What hangs there is the envelope.</summary>
    public FestivalLook Look = new();
    public List<DaysSignInConfigItem> SpringSignInConfigs = [];

    public override bool HasReward(BaseActivityItemData record) => record is SignUpActivityItemData days
        && days.GetDayIndex(TrustedClock.Now) <= SpringSignInConfigs.Count && days.JudgeSingleDayComplete(TrustedClock.Now);

    public override BaseActivityItemData CreateAccountData(string key, DateTime startTime, DateTime endTime) =>
        new SignUpActivityItemData(key, Guid, startTime, endTime);
}

/// <summary>A festival that tells a story.</summary>
public sealed class TheShadowOfThePastStoryConfig : BaseActivityConfig
{
    public Guid StoryGuid;
    /// <summary>Whom it is about, as large as a screen.</summary>
    public AssetRef Poster;
    public List<ActivityStoryStageConfig> ActivityStoryStageList = [];
    public List<RewardBaseConfig> RewardList = [];

    StoryItemData? Story => Account.Instance.StoryData.Find(StoryGuid);
    public override bool IsOver => Story?.ReceiveActivityReward == true;
    bool IsTold => Story is { ItemStoryState: StoryState.Finish, ReceiveActivityReward: false };
    public override bool HasReward(BaseActivityItemData record) => IsTold;

    public override List<RewardBaseConfig> Settle()
    {
        if (!IsTold)
            return [];
        Story!.ActivityStoryReceiveReward();
        return RewardList;
    }

    public override BaseActivityItemData CreateAccountData(string key, DateTime startTime, DateTime endTime)
    {
        Account.Instance.StoryData.StartNewStory(StoryGuid);
        return new BaseActivityItemData(key, Guid, startTime, endTime);
    }
}

public sealed class ActivityDatabase : SerializedDatabase<BaseActivityConfig>;

public enum ActivityDropEnemyType { Normal, Elite, Boss }

public struct ActivityDropEnemyDropData
{
    public ActivityDropEnemyType ActivityDropEnemyType;
    public int Count;
    public float Prob;
}

/// <summary>How a battle pays coins of a festival.</summary>
public abstract class ActivityBaseDropConfig;

public sealed class ActivityCoinDropConfig : ActivityBaseDropConfig
{
    public List<ActivityDropEnemyDropData> ActivityDropEnemyDropDatas = [];
}

/// <summary>The coins that a victory on one map gives.</summary>
public sealed class ActivityCoinMapDropConfig : ActivityBaseDropConfig
{
    public Guid MapGuid;
    public int Count;
}

public struct ActivityTimeCalc
{
    public int Year, Month, Day;

    /// <summary>The first day is 1. Days change at the hour of the resets.</summary>
    public static int GetDayIndex(DateTime start, DateTime now, int resetHour) =>
        Math.Max(0, (now - start.Date.AddHours(resetHour)).Days + 1);
}
