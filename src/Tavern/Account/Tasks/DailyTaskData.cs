namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.DailyTaskStatus")]
public enum DailyTaskStatus { UnComplete, Complete, Claim }

/// <summary>Three tasks a day, one of each level, and the energy they give for the reward of the week.</summary>
[SavedAs("Vornhald.PlayerData.DailyTaskData")]
public sealed class DailyTaskData
{
    const int RefreshesPerDay = 3;
    /// <summary>The energy at which the chest of the week is a third, two thirds and quite full.</summary>
    public static readonly IReadOnlyList<int> WeekTiers = [30, 70, 100];

    List<DailyTaskItemData> m_PlayerTaskList = [];
    int m_TaskEnergy, m_WeekRewardLevel;
    bool m_AdvanceReceive;
    (int Index, int Tier)? m_WeekPair;
    int m_RefreshCount = RefreshesPerDay, m_WeekRewardIndex;
    bool m_NewItem;
    /// <summary>How the week stood that gave way to this one.</summary>
    int m_EnergyBefore, m_WeekRewardIndexBefore;
    bool m_ReceivedBefore;

    public IReadOnlyList<DailyTaskItemData> PlayerTaskList => m_PlayerTaskList;
    public int TaskEnergy => m_TaskEnergy;
    /// <summary>The step of the week's reward that has been reached, from 0 to 3.</summary>
    public int WeekRewardLevel => m_WeekRewardLevel;
    /// <summary>The number of this week's reward among the weekly ones.</summary>
    public int WeekRewardIndex => m_WeekRewardIndex;
    /// <summary>The reward of last week that still waits.</summary>
    public (int Index, int Tier)? WeekPair => m_WeekPair;
    public bool AdvanceReceive => m_AdvanceReceive;
    public int RefreshCount => m_RefreshCount;
    public bool NewItem => m_NewItem;

    static int DrawWeekReward() => Luck.Dice.Next(Database.Get<DailyTaskRewardDatabase>().Values.Count);

    static DailyTaskItemData? Draw(TaskLevel level, Guid except = default)
    {
        List<DailyTaskConfig> left = [.. Database.Get<DailyTaskDatabase>().Values.Where(task => task.Level == level && task.Guid != except)];
        while (left.Count > 0)
        {
            DailyTaskConfig drawn = left.PickOne();
            if (drawn.CreateDailyTaskItemData() is { } task)
                return task;
            left.Remove(drawn); // nothing that it could be about
        }
        return null;
    }

    public void CreateDailyTask()
    {
        foreach (TaskLevel level in Enum.GetValues<TaskLevel>())
        {
            if (Draw(level) is { } task)
                m_PlayerTaskList.Add(task);
        }
    }

    /// <summary>
    /// Puts another task of the same level in the place of this one. None when today's changes are used up, or there is no other.
    /// </summary>
    public DailyTaskItemData? RefreshDailyTask(DailyTaskItemData task)
    {
        if (m_RefreshCount <= 0 || !m_PlayerTaskList.Contains(task) || Draw(task.TaskLevel, task.Guid) is not { } other)
            return null;
        m_PlayerTaskList.Remove(task);
        m_PlayerTaskList.Add(other);
        m_RefreshCount--;
        return other;
    }

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (!Account.Instance.IsCompleteBeginnerTutorial)
            return;
        foreach (DailyTaskItemData task in m_PlayerTaskList)
        {
            if (task.Key != key || task.DailyTaskStatus != DailyTaskStatus.UnComplete)
                continue;
            task.Progress += progress;
            if (task.Progress >= task.Target)
            {
                task.DailyTaskStatus = DailyTaskStatus.Complete;
                m_NewItem = true;
            }
        }
    }

    public void SetTaskStatus(Guid guid, DailyTaskStatus status)
    {
        foreach (DailyTaskItemData task in m_PlayerTaskList.Where(task => task.Guid == guid))
            task.DailyTaskStatus = status;
        m_NewItem &= m_PlayerTaskList.Exists(static task => task.DailyTaskStatus == DailyTaskStatus.Complete);
    }

    public void AddTaskEnergy(int count)
    {
        m_TaskEnergy += count;
        m_WeekRewardLevel = WeekTiers.Count(tier => m_TaskEnergy >= tier);
    }

    /// <summary>The chest that can be opened: that of last week, or else this one once it is full.</summary>
    public (int Index, int Tier)? Chest => m_WeekPair
        ?? (m_WeekRewardLevel == WeekTiers.Count && !m_AdvanceReceive ? (m_WeekRewardIndex, m_WeekRewardLevel) : null);

    public void ReceiveChest()
    {
        if (m_WeekPair == null)
            m_AdvanceReceive = true;
        m_WeekPair = null;
    }

    /// <summary>Pays what is done, whether he looks at it or its day ends.</summary>
    public List<RewardBaseConfig> Settle()
    {
        var left = new List<RewardBaseConfig>();
        foreach (DailyTaskItemData task in m_PlayerTaskList.Where(static task => task.DailyTaskStatus == DailyTaskStatus.Complete))
        {
            SetTaskStatus(task.Guid, DailyTaskStatus.Claim);
            if (Database.Get<DailyTaskDatabase>().Find(task.Guid) is not { } config)
                continue;
            AddTaskEnergy(config.RewardEnergy);
            Account.Instance.AddTaskProgress("DailyTask", 1);
            left.AddRange(config.RewardList);
        }
        return left;
    }

    public void AddRefreshCount() => m_RefreshCount += 999;

    public void ResetDailyTask()
    {
        m_RefreshCount = RefreshesPerDay;
        m_PlayerTaskList = [];
        CreateDailyTask();
        m_NewItem = false;
    }

    /// <summary>What was still in the chest of the week before, if nobody has opened it: this week's may take its place.</summary>
    public List<RewardBaseConfig> ResetWeekEnergy(bool isIdle = false)
    {
        List<RewardBaseConfig> left = m_WeekPair is var (index, tier) && Database.Get<DailyTaskRewardDatabase>().Values.ElementAtOrDefault(index) is { } chest
            ? [.. chest.RewardList[tier - 1]] : [];
        m_WeekPair = null;
        if (!isIdle)
            (m_EnergyBefore, m_WeekRewardIndexBefore, m_ReceivedBefore) = (m_TaskEnergy, m_WeekRewardIndex, m_AdvanceReceive);
        if (!m_AdvanceReceive && m_WeekRewardLevel > 0)
            m_WeekPair = (m_WeekRewardIndex, m_WeekRewardLevel);
        m_AdvanceReceive = false;
        m_TaskEnergy = m_WeekRewardLevel = 0;
        m_WeekRewardIndex = DrawWeekReward();
        return left;
    }

    /// <summary>Goes on with a week that wasn't over after all. Its chest isn't opened twice.</summary>
    internal void GoOnWithWeek()
    {
        m_AdvanceReceive |= m_ReceivedBefore || m_WeekPair == null && m_EnergyBefore >= WeekTiers[0];
        (m_WeekPair, m_WeekRewardIndex) = (null, m_WeekRewardIndexBefore);
        AddTaskEnergy(m_EnergyBefore);
    }
}

[SavedAs("Vornhald.PlayerData.DailyTaskItemData")]
public class DailyTaskItemData
{
    readonly Guid m_Guid;
    readonly string m_Key = "";
    int m_Progress;
    readonly TaskLevel m_TaskLevel;
    readonly int m_Target;
    DailyTaskStatus m_DailyTaskStatus;

    protected DailyTaskItemData() { }
    public DailyTaskItemData(Guid guid, string key, TaskLevel level, int target) =>
        (m_Guid, m_Key, m_TaskLevel, m_Target) = (guid, key, level, target);

    public Guid Guid => m_Guid;
    public string Key => m_Key;
    public TaskLevel TaskLevel => m_TaskLevel;
    public int Target => m_Target;
    public int Progress { get => m_Progress; set => m_Progress = value; }
    public DailyTaskStatus DailyTaskStatus { get => m_DailyTaskStatus; set => m_DailyTaskStatus = value; }
}

[SavedAs("Vornhald.PlayerData.DailyTaskEnemyData")]
public sealed class DailyTaskEnemyData : DailyTaskItemData
{
    readonly Guid m_EnemyGuid;

    DailyTaskEnemyData() { }
    public DailyTaskEnemyData(Guid guid, string key, TaskLevel level, int target, Guid enemy) : base(guid, key, level, target) => m_EnemyGuid = enemy;

    public Guid EnemyGuid => m_EnemyGuid;
}

[SavedAs("Vornhald.PlayerData.DailyTaskHeroData")]
public sealed class DailyTaskHeroData : DailyTaskItemData
{
    readonly Guid m_HeroGuid;

    DailyTaskHeroData() { }
    public DailyTaskHeroData(Guid guid, string key, TaskLevel level, int target, Guid hero) : base(guid, key, level, target) => m_HeroGuid = hero;

    public Guid HeroGuid => m_HeroGuid;
    public LocalizedString HeroName => Content.Heroes.Find(m_HeroGuid)?.Name ?? default;
}

[SavedAs("Vornhald.PlayerData.DailyTaskBlessData")]
public sealed class DailyTaskBlessData : DailyTaskItemData
{
    readonly Guid m_BlessGuid; // always empty; older saves have it
    readonly PartType m_BlessType;

    DailyTaskBlessData() { }
    public DailyTaskBlessData(Guid guid, string key, TaskLevel level, int target, PartType colour) : base(guid, key, level, target) =>
        (m_BlessType, m_BlessGuid) = (colour, Guid.Empty);

    public PartType BlessType => m_BlessType;
}
