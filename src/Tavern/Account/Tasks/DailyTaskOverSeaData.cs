namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.DailyTaskOverSeaStatus")]
public enum DailyTaskOverSeaStatus { UnComplete, Complete, Claim }

[SavedAs("Vornhald.PlayerData.WeeklyTaskOverSeaStatus")]
public enum WeeklyTaskOverSeaStatus { UnComplete, Complete, Claim }

/// <summary>The tasks that everybody has every day, and the energy they give for the rewards of the day.</summary>
[SavedAs("Vornhald.PlayerData.DailyTaskOverSeaData")]
public sealed class DailyTaskOverSeaData
{
    int m_DailyTaskOverSeaEnergy;
    List<DailyTaskOverSeaItemData> m_DailyTaskOverSeaItemDatas = [];
    Dictionary<int, bool> m_DailyTaskOverSeaRewardCanReceive = [];

    public int DailyTaskOverSeaEnergy => m_DailyTaskOverSeaEnergy;
    public IReadOnlyList<DailyTaskOverSeaItemData> DailyTaskOverSeaItemDatas => m_DailyTaskOverSeaItemDatas;
    /// <summary>Whether each reward, named by the energy that it needs, can still be taken today.</summary>
    public Dictionary<int, bool> DailyTaskOverSeaRewardCanReceive => m_DailyTaskOverSeaRewardCanReceive;

    public void AddDailyTaskOverSeaEnergy(int count) => m_DailyTaskOverSeaEnergy += count;

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        foreach (DailyTaskOverSeaItemData task in m_DailyTaskOverSeaItemDatas)
        {
            if (task.DailyTaskStatus != DailyTaskOverSeaStatus.UnComplete || task.Key != key
                || liquorOrNot && Database.Get<DailyTaskOverSeaDataBase>().Find(task.Guid)?.CanEffectWhenLiquor != true)
            {
                continue;
            }
            task.Progress += progress;
            if (task.Progress < task.Target)
                continue;
            task.DailyTaskStatus = DailyTaskOverSeaStatus.Complete;
            Account.Instance.AddTaskProgress("DailyTaskComplete", 1);
        }
    }

    public bool CanReceive(DailyTaskOverSeaEnergyReward tier) =>
        m_DailyTaskOverSeaEnergy >= tier.NeedEnergy && m_DailyTaskOverSeaRewardCanReceive.GetValueOrDefault(tier.NeedEnergy);

    /// <summary>What he has earned and left lying, once. So with the other tasks.</summary>
    public List<RewardBaseConfig> Settle()
    {
        DailyTaskOverSeaDataBase tasks = Database.Get<DailyTaskOverSeaDataBase>();
        foreach (DailyTaskOverSeaItemData task in m_DailyTaskOverSeaItemDatas.Where(static task => task.DailyTaskStatus == DailyTaskOverSeaStatus.Complete))
        {
            task.DailyTaskStatus = DailyTaskOverSeaStatus.Claim;
            AddDailyTaskOverSeaEnergy(tasks.Find(task.Guid)?.RewardEnergy ?? 0);
        }
        List<DailyTaskOverSeaEnergyReward> left = tasks.DailyTaskOverSeaEnergyRewards.FindAll(CanReceive);
        left.ForEach(tier => m_DailyTaskOverSeaRewardCanReceive[tier.NeedEnergy] = false);
        return left.ConvertAll(static tier => tier.Reward);
    }

    public void RefreshDilyTaskOverSeaTask()
    {
        DailyTaskOverSeaDataBase tasks = Database.Get<DailyTaskOverSeaDataBase>();
        m_DailyTaskOverSeaEnergy = 0;
        m_DailyTaskOverSeaItemDatas = [.. tasks.Values.Select(static task => task.CreateDailyTaskOverSeaItemData())];
        m_DailyTaskOverSeaRewardCanReceive = tasks.DailyTaskOverSeaEnergyRewards.ToDictionary(static reward => reward.NeedEnergy, static _ => true);
    }
}

[SavedAs("Vornhald.PlayerData.DailyTaskOverSeaItemData")]
public sealed class DailyTaskOverSeaItemData
{
    readonly Guid m_Guid;
    readonly string m_Key = "";
    int m_Progress, m_RewardEnergy;
    readonly int m_Target;
    DailyTaskOverSeaStatus m_DailyTaskStatus;

    DailyTaskOverSeaItemData() { }
    public DailyTaskOverSeaItemData(Guid guid, string key, int target) => (m_Guid, m_Key, m_Target) = (guid, key, target);

    public Guid Guid => m_Guid;
    public string Key => m_Key;
    public int Target => m_Target;
    public int Progress { get => m_Progress; set => m_Progress = value; }
    public int RewardEnergy { get => m_RewardEnergy; set => m_RewardEnergy = value; }
    public DailyTaskOverSeaStatus DailyTaskStatus { get => m_DailyTaskStatus; set => m_DailyTaskStatus = value; }
}

/// <summary>The tasks that everybody has every week.</summary>
[SavedAs("Vornhald.PlayerData.WeeklyTaskOverSeaData")]
public sealed class WeeklyTaskOverSeaData
{
    List<WeeklyTaskOverSeaItemData> m_WeeklyTaskOverSeaItemDatas = [], m_TasksBefore = [];

    public IReadOnlyList<WeeklyTaskOverSeaItemData> WeeklyTaskOverSeaItemDatas => m_WeeklyTaskOverSeaItemDatas;

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        foreach (WeeklyTaskOverSeaItemData task in m_WeeklyTaskOverSeaItemDatas)
        {
            if (task.WeeklyTaskOverSeaStatus != WeeklyTaskOverSeaStatus.UnComplete || task.Key != key
                || liquorOrNot && Database.Get<WeeklyTaskOverseaDataBase>().Find(task.Guid)?.CanEffectWhenLiquor != true)
            {
                continue;
            }
            task.Progress += progress;
            if (task.Progress >= task.Target)
                task.WeeklyTaskOverSeaStatus = WeeklyTaskOverSeaStatus.Complete;
        }
    }

    public List<RewardBaseConfig> Settle()
    {
        List<WeeklyTaskOverSeaItemData> left =
            m_WeeklyTaskOverSeaItemDatas.FindAll(static task => task.WeeklyTaskOverSeaStatus == WeeklyTaskOverSeaStatus.Complete);
        left.ForEach(static task => task.WeeklyTaskOverSeaStatus = WeeklyTaskOverSeaStatus.Claim);
        return [.. left.Select(static task => Database.Get<WeeklyTaskOverseaDataBase>().Find(task.Guid)?.Reward).OfType<RewardBaseConfig>()];
    }

    /// <summary>The player hasn't been out in this week. Gifts and a mere visit count for some tasks, but never for this one.</summary>
    internal bool IsIdle => m_WeeklyTaskOverSeaItemDatas.Exists(static task => task.Key == "Kill" && task.Progress == 0);

    /// <param name="isIdle">This week is nothing to come back to.</param>
    public void RefreshWeeklyTask(bool isIdle = false)
    {
        if (!isIdle)
            m_TasksBefore = m_WeeklyTaskOverSeaItemDatas;
        m_WeeklyTaskOverSeaItemDatas = [.. Database.Get<WeeklyTaskOverseaDataBase>().Values.Select(static task => task.CreateWeeklyTaskOverSeaItemData())];
    }

    /// <summary>The week before wasn't over.</summary>
    internal void GoOnWithWeek() => (m_WeeklyTaskOverSeaItemDatas, m_TasksBefore) = (m_TasksBefore, []);
}

[SavedAs("Vornhald.PlayerData.WeeklyTaskOverSeaItemData")]
public sealed class WeeklyTaskOverSeaItemData
{
    readonly Guid m_Guid;
    readonly string m_Key = "";
    int m_Progress;
    readonly int m_Target;
    WeeklyTaskOverSeaStatus m_WeeklyTaskOverSeaStatus;

    WeeklyTaskOverSeaItemData() { }
    public WeeklyTaskOverSeaItemData(Guid guid, string key, int target) => (m_Guid, m_Key, m_Target) = (guid, key, target);

    public Guid Guid => m_Guid;
    public string Key => m_Key;
    public int Target => m_Target;
    public int Progress { get => m_Progress; set => m_Progress = value; }
    public WeeklyTaskOverSeaStatus WeeklyTaskOverSeaStatus { get => m_WeeklyTaskOverSeaStatus; set => m_WeeklyTaskOverSeaStatus = value; }
}
