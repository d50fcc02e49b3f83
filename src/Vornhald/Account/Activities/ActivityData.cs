namespace Vornhald.PlayerData;

/// <summary>The festivals that the player has met. They stay, so that one that returns goes on where it was.</summary>
[SavedAs("Vornhald.PlayerData.ActivityData")]
public sealed class ActivityData
{
    readonly List<BaseActivityItemData> m_ActivityItemDatas = [];

    public IReadOnlyList<BaseActivityItemData> ActivityItemDatas => m_ActivityItemDatas;
    public List<BaseActivityItemData> OpenActivityItemList => [.. m_ActivityItemDatas.Where(static activity => activity.Enable)];
    internal IEnumerable<PassOverSeaData> OpenPasses => OpenActivityItemList.OfType<PassOverSeaData>();

    public void AddNewActivity(BaseActivityItemData activity)
    {
        if (FindActivityItemData(activity.Key) == null)
            m_ActivityItemDatas.Add(activity);
    }

    public BaseActivityItemData? FindActivityItemData(string key) => m_ActivityItemDatas.Find(activity => activity.Key == key);
    public BaseActivityItemData? GetSingleActivityData(Guid guid) => OpenActivityItemList.Find(activity => activity.Guid == guid);
    public void ResetAllActivityData(DateTime now) => OpenActivityItemList.ForEach(activity => activity.ResetData(now));
    public bool ShowRedPoint() => OpenActivityItemList.Exists(static activity => activity is not PassOverSeaData && activity.ShowRedPoint);
}

[SavedAs("Vornhald.PlayerData.BaseActivityItemData")]
public class BaseActivityItemData
{
    protected const int ResetHour = 4;

    bool m_Enable = true;
    readonly string m_Key = "";
    Guid m_Guid;
    DateTime m_StartTime, m_EndTime;
    bool m_ShowRedPoint = true;

    protected BaseActivityItemData() { }
    public BaseActivityItemData(string key, Guid guid, DateTime startTime, DateTime endTime) =>
        (m_Key, m_Guid, m_StartTime, m_EndTime) = (key, guid, startTime, endTime);

    /// <summary>It is on.</summary>
    public bool Enable { get => m_Enable; set => m_Enable = value; }
    /// <summary>As the account services announce it.</summary>
    public string Key => m_Key;
    public Guid Guid { get => m_Guid; set => m_Guid = value; }
    public DateTime StartTime => m_StartTime;
    public DateTime EndTime => m_EndTime;
    public bool ShowRedPoint { get => m_ShowRedPoint; set => m_ShowRedPoint = value; }

    public void UpdateDateTime(DateTime startTime, DateTime endTime) => (m_StartTime, m_EndTime) = (startTime, endTime);
    public int GetDayIndex(DateTime now) => ActivityTimeCalc.GetDayIndex(m_StartTime, now, ResetHour);

    /// <summary>A new day.</summary>
    public virtual void ResetData(DateTime now) => m_Enable &= now <= m_EndTime;
    public virtual void ClearActivityItemData() { }
    public virtual BaseActivityConfig? GetActivityConfig() => Database.Get<ActivityDatabase>()?.Find(m_Guid);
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

    /// <summary>Day 0 is today.</summary>
    public void CompleteActivitySignUp(DateTime now, int day)
    {
        if (day != 0 || JudgeSingleDayComplete(now))
            m_SignClearRewardDic[day != 0 ? day : GetDayIndex(now)] = SignUpActivityRewardType.OldNoReward;
    }
}
