namespace Vornhald.PlayerData;

/// <summary>The festivals that the player has met. They stay, so that one that returns goes on where it was.</summary>
[SavedAs("Vornhald.PlayerData.ActivityData")]
public sealed class ActivityData
{
    readonly List<BaseActivityItemData> m_ActivityItemDatas = [];

    public IReadOnlyList<BaseActivityItemData> ActivityItemDatas => m_ActivityItemDatas;
    public List<BaseActivityItemData> OpenActivityItemList => [.. m_ActivityItemDatas.Where(static activity => activity.Enable)];
    /// <summary>A festival is on whose coins can be found at night.</summary>
    public bool TakesCoins => OpenActivityItemList.OfType<StoreActivityItemData>().Any(static festival => festival.DropEndTime > TrustedClock.Now);
    public IEnumerable<PassOverSeaData> OpenPasses => OpenActivityItemList.OfType<PassOverSeaData>();

    /// <summary>What is on, as the account services tell it. All else is over. True when something has opened or closed.</summary>
    internal bool Announce(IReadOnlyList<ActiveActivity> announced)
    {
        List<BaseActivityItemData> before = OpenActivityItemList;
        foreach (BaseActivityItemData open in before)
            open.Enable = false;
        foreach (ActiveActivity activity in announced)
        {
            DateTime start = TrustedClock.OnTheWall(TrustedClock.Told(activity.StartTime));
            DateTime end = TrustedClock.OnTheWall(TrustedClock.Told(activity.EndTime));
            if (m_ActivityItemDatas.Find(record => record.Key == activity.Key && record.Guid.ToString() == activity.Guid) is { } known)
            {
                known.Enable = true;
                known.UpdateDateTime(start, end);
            }
            else if (Database.Get<ActivityDatabase>().Find(activity.Guid ?? "")?.CreateAccountData(activity.Key ?? "", start, end) is { } fresh)
            {
                fresh.ResetData(TrustedClock.Now);
                AddNewActivity(fresh);
                Account.Instance.DialogData.AddActivityDialog();
            }
        }
        return !OpenActivityItemList.SequenceEqual(before);
    }

    public void AddNewActivity(BaseActivityItemData activity)
    {
        if (FindActivityItemData(activity.Key) == null)
            m_ActivityItemDatas.Add(activity);
    }

    public BaseActivityItemData? FindActivityItemData(string key) => m_ActivityItemDatas.Find(activity => activity.Key == key);
    public BaseActivityItemData? GetSingleActivityData(Guid guid) => OpenActivityItemList.Find(activity => activity.Guid == guid);
    /// <summary>The record of the last festival that had its night there: whoever was interrupted may go on when it is over.</summary>
    public FestivalNightItemData? FindNight(Guid map) => m_ActivityItemDatas.OfType<FestivalNightItemData>().LastOrDefault(night => night.Place.Guid == map);
    /// <summary>What the player has left at festivals that are over.</summary>
    public List<RewardBaseConfig> SettleEnded(DateTime now) =>
        [.. m_ActivityItemDatas.Where(activity => !activity.Enable && activity.EndTime < now).SelectMany(static activity => activity.Settle())];

    public void ResetAllActivityData(DateTime now) => OpenActivityItemList.ForEach(activity => activity.ResetData(now));
}

[SavedAs("Vornhald.PlayerData.BaseActivityItemData")]
public class BaseActivityItemData
{
    bool m_Enable = true;
    readonly string m_Key = "";
    Guid m_Guid;
    DateTime m_StartTime, m_EndTime;
    bool m_ShowRedPoint = true;

    protected BaseActivityItemData() { }
    public BaseActivityItemData(string key, Guid guid, DateTime startTime, DateTime endTime) =>
        (m_Key, m_Guid, m_StartTime, m_EndTime) = (key, guid, startTime, endTime);

    /// <summary>The festival is on.</summary>
    public bool Enable { get => m_Enable; set => m_Enable = value; }
    /// <summary>The festival's key, as the account services announce it.</summary>
    public string Key => m_Key;
    public Guid Guid { get => m_Guid; set => m_Guid = value; }
    public DateTime StartTime => m_StartTime;
    public DateTime EndTime => m_EndTime;
    /// <summary>The player hasn't looked at it since something new came.</summary>
    public bool ShowRedPoint { get => m_ShowRedPoint; set => m_ShowRedPoint = value; }
    public bool HasNews => m_ShowRedPoint || GetActivityConfig()?.HasReward(this) == true;

    public void UpdateDateTime(DateTime startTime, DateTime endTime) => (m_StartTime, m_EndTime) = (startTime, endTime);
    public int GetDayIndex(DateTime now) => ActivityTimeCalc.GetDayIndex(m_StartTime, now, Account.ResetHour);

    /// <summary>A new day.</summary>
    public virtual void ResetData(DateTime now) => m_Enable &= now <= m_EndTime;
    public virtual void ClearActivityItemData() { }
    /// <summary>Gives, once the festival is over, what was earned and never taken.</summary>
    public virtual List<RewardBaseConfig> Settle() => Account.Instance.ActivityData.GetSingleActivityData(m_Guid) == null
        ? GetActivityConfig()?.Settle() ?? [] : [];
    public virtual BaseActivityConfig? GetActivityConfig() => Database.Get<ActivityDatabase>().Find(m_Guid);
}

[SavedAs("Vornhald.PlayerData.SignUpActivityRewardType")]
public enum SignUpActivityRewardType { Init = 1, NewCanReward, OldNoReward }

/// <summary>A festival with something for every day.</summary>
[SavedAs("Vornhald.PlayerData.SignUpActivityItemData")]
public sealed class SignUpActivityItemData : BaseActivityItemData
{
    readonly Dictionary<int, SignUpActivityRewardType> m_SignClearRewardDic = [];

    SignUpActivityItemData() { }
    public SignUpActivityItemData(string key, Guid guid, DateTime startTime, DateTime endTime) : base(key, guid, startTime, endTime) { }

    public IReadOnlyDictionary<int, SignUpActivityRewardType> SignClearRewardDic => m_SignClearRewardDic;

    /// <summary>Stays open until the account services no longer announce it.</summary>
    public override void ResetData(DateTime now) => m_SignClearRewardDic.TryAdd(GetDayIndex(now), SignUpActivityRewardType.NewCanReward);
    public bool JudgeSingleDayComplete(DateTime now) =>
        m_SignClearRewardDic.GetValueOrDefault(GetDayIndex(now)) == SignUpActivityRewardType.NewCanReward;

    /// <summary>Gives the rewards of the days on which the player was there and left them lying.</summary>
    public override List<RewardBaseConfig> Settle()
    {
        List<DaysSignInConfigItem> days = (GetActivityConfig() as SpringRedPacket)?.SpringSignInConfigs ?? [];
        int[] left = [.. m_SignClearRewardDic.Where(day => day.Value == SignUpActivityRewardType.NewCanReward && day.Key >= 1 && day.Key <= days.Count)
            .Select(static day => day.Key)];
        foreach (int day in left)
            m_SignClearRewardDic[day] = SignUpActivityRewardType.OldNoReward;
        return [.. left.SelectMany(day => days[day - 1].RewardList)];
    }

    /// <summary>Day 0 is today.</summary>
    public void CompleteActivitySignUp(DateTime now, int day)
    {
        if (day != 0 || JudgeSingleDayComplete(now))
            m_SignClearRewardDic[day != 0 ? day : GetDayIndex(now)] = SignUpActivityRewardType.OldNoReward;
    }
}
