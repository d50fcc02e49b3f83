namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PassRewardStatus")]
public enum PassRewardStatus { InComplete, CanReceive, Received }

/// <summary>How far the player has come in a season.</summary>
[SavedAs("Vornhald.PassOverSeaData")]
public sealed class PassOverSeaData : BaseActivityItemData
{
    public const int HighestLevel = 100;
    /// <summary>The length of the end of a season, in which nothing is sold any more, but all can be taken.</summary>
    const int LastDays = 3;

    int m_NowLevel, m_NowExp;
    bool m_GetHighLevelPass, m_GetCrystalHighLevelPass;
    int m_StoragePassTokens, m_HighLevelPassStoragePassTokens;
    readonly Dictionary<int, PassRewardStatus> m_FreePassReward = [], m_PaidPassReward = [];
    List<PassOverSeaTaskData> m_DayTaskDatas = [], m_WeekTaskDatas = [], m_SeasonTaskDatas = [];

    PassOverSeaData() { }

    public PassOverSeaData(string key, PassOverSeaActivity season, DateTime startTime, DateTime endTime) : base(key, season.Guid, startTime, endTime)
    {
        LoadDailyTasks();
        LoadWeeklyTasks();
        m_SeasonTaskDatas = Tasks(static tasks => tasks.SeaSonTaskList);
        foreach (PassRewardItem row in Rows)
            m_FreePassReward[row.Level] = m_PaidPassReward[row.Level] = PassRewardStatus.InComplete;
    }

    public int NowLevel => m_NowLevel;
    public int NowExp => m_NowExp;
    /// <summary>The second row of rewards is open.</summary>
    public bool GetHighLevelPass => m_GetHighLevelPass;
    public bool GetCrystalHighLevelPass { get => m_GetCrystalHighLevelPass; set => m_GetCrystalHighLevelPass = value; }
    /// <summary>Tokens to collect, and those that wait for the pass to be bought.</summary>
    public int StoragePassTokens => m_StoragePassTokens;
    public int HighLevelPassStoragePassTokens => m_HighLevelPassStoragePassTokens;
    public IReadOnlyDictionary<int, PassRewardStatus> FreePassReward => m_FreePassReward;
    public IReadOnlyDictionary<int, PassRewardStatus> PaidPassReward => m_PaidPassReward;
    public IReadOnlyList<PassOverSeaTaskData> DayTaskDatas => m_DayTaskDatas;
    public IReadOnlyList<PassOverSeaTaskData> WeekTaskDatas => m_WeekTaskDatas;
    public IReadOnlyList<PassOverSeaTaskData> SeasonTaskDatas => m_SeasonTaskDatas;

    public DateTime SaleEnd => EndTime.AddDays(-LastDays);
    public bool HasTask => AllTasks.Any(static task => task.TaskStatus == TaskStatus.Complete);
    public bool HasReward => m_StoragePassTokens > 0 || m_FreePassReward.ContainsValue(PassRewardStatus.CanReceive)
        || m_PaidPassReward.ContainsValue(PassRewardStatus.CanReceive);

    public PassOverSeaActivity? GetPassOverSeaActivity() => GetActivityConfig() as PassOverSeaActivity;

    IEnumerable<PassOverSeaTaskData> AllTasks => m_DayTaskDatas.Concat(m_WeekTaskDatas).Concat(m_SeasonTaskDatas);
    /// <summary>All levels with their rewards, from the lowest.</summary>
    public IEnumerable<PassRewardItem> Rows =>
        GetPassOverSeaActivity()?.ContentConfigs.OfType<PassOverSeaReward>().SelectMany(static table => table.RewardItems) ?? [];

    /// <summary>The rewards of reached levels that haven't been taken yet.</summary>
    public IEnumerable<RewardBaseConfig> WaitingRewards => Rows.SelectMany(row => new[]
    {
        m_FreePassReward.GetValueOrDefault(row.Level) == PassRewardStatus.CanReceive ? row.FreeReward : null,
        m_PaidPassReward.GetValueOrDefault(row.Level) == PassRewardStatus.CanReceive ? row.PaidReward : null,
    }).OfType<RewardBaseConfig>();

    /// <summary>Notes that all waiting rewards have been given.</summary>
    public void ReceiveAll()
    {
        foreach (Dictionary<int, PassRewardStatus> rewards in new[] { m_FreePassReward, m_PaidPassReward })
        {
            foreach (int level in rewards.Keys.Where(level => rewards[level] == PassRewardStatus.CanReceive).ToArray())
                rewards[level] = PassRewardStatus.Received;
        }
    }

    /// <summary>What so many more levels would give.</summary>
    public IEnumerable<RewardBaseConfig> Preview(int levels)
    {
        if (GetPassOverSeaActivity() is not { } season)
            yield break;
        int target = m_NowLevel + levels, tokens = Math.Max(0, target - Math.Max(m_NowLevel, season.MaxLevel)) * season.PassTokensPerLevel;
        if (tokens > 0)
            yield return new MaterialRewardConfig(season.Token, m_GetHighLevelPass ? 2 * tokens : tokens);
        foreach (PassRewardItem row in Rows.Where(row => row.Level > m_NowLevel && row.Level <= target))
        {
            if (row.FreeReward is { } free)
                yield return free;
            if (m_GetHighLevelPass && row.PaidReward is { } paid)
                yield return paid;
        }
    }

    /// <summary>The ticket, or the one that brings levels along. Whoever has that one can gain nothing more.</summary>
    public void Buy(StoreItemOverSeaPassConfig ticket)
    {
        if (m_GetCrystalHighLevelPass)
            return;
        BuyHighLevelPass();
        if (ticket.PassType != PassType.Crystal)
            return;
        AddLevel(ticket.ExtraLevel);
        m_GetCrystalHighLevelPass = true;
    }

    /// <summary>Tasks that are done give their light; the others stay.</summary>
    public void ClaimTasks(IEnumerable<PassOverSeaTaskData> tasks)
    {
        foreach (PassOverSeaTaskData task in tasks.Where(static task => task.TaskStatus == TaskStatus.Complete))
        {
            task.TaskStatus = TaskStatus.Claim;
            AddExp(FindTask(task.Guid)?.RewardEnergy ?? 0);
        }
    }

    /// <summary>The season is over: what was earned is still the player's.</summary>
    public override List<RewardBaseConfig> Settle()
    {
        ClaimTasks(AllTasks);
        List<RewardBaseConfig> left = [.. WaitingRewards];
        ReceiveAll();
        if (m_StoragePassTokens > 0 && GetPassOverSeaActivity() is { } season)
            left.Add(new MaterialRewardConfig(season.Token, m_StoragePassTokens));
        m_StoragePassTokens = 0;
        return left;
    }

    IEnumerable<PassOverSeaTask> TaskPools => GetPassOverSeaActivity()?.ContentConfigs.OfType<PassOverSeaTask>() ?? [];
    List<PassOverSeaTaskData> Tasks(Func<PassOverSeaTask, IEnumerable<PassTaskItem>> choose) =>
        [.. TaskPools.SelectMany(choose).Select(static task => task.GetPassOverSeaTaskData())];

    /// <summary>Draws the tasks of a new day. Yesterday's that are done give their light by themselves.</summary>
    public void LoadDailyTasks()
    {
        ClaimTasks(m_DayTaskDatas);
        m_DayTaskDatas = Tasks(static pool =>
        {
            PassTaskItem[] shuffled = [.. pool.DayTaskList];
            Luck.Dice.Shuffle(shuffled);
            return shuffled.Take(pool.DayTaskNum);
        });
    }

    public void LoadWeeklyTasks()
    {
        ClaimTasks(m_WeekTaskDatas);
        m_WeekTaskDatas = Tasks(static tasks => tasks.WeekTaskList);
    }

    /// <summary>What is left over at the highest level is lost.</summary>
    public void AddExp(int exp)
    {
        if (m_NowLevel >= HighestLevel || GetPassOverSeaActivity() is not { ExpPerLevel: > 0 } season)
            return;
        m_NowExp += exp;
        while (m_NowExp >= season.ExpPerLevel)
        {
            AddLevel(1);
            m_NowExp = m_NowLevel < HighestLevel ? m_NowExp - season.ExpPerLevel : 0;
        }
    }

    public void AddLevel(int level)
    {
        int reached = Math.Min(m_NowLevel + level, HighestLevel);
        if (GetPassOverSeaActivity() is { } season)
        {
            int tokens = Math.Max(0, reached - Math.Max(m_NowLevel, season.MaxLevel)) * season.PassTokensPerLevel;
            m_StoragePassTokens += tokens;
            if (m_GetHighLevelPass)
                m_StoragePassTokens += tokens;
            else
                m_HighLevelPassStoragePassTokens += tokens;
        }
        m_NowLevel = reached;
        SetRewardStatus();
    }

    public void SetRewardStatus()
    {
        Reach(m_FreePassReward);
        if (m_GetHighLevelPass)
            Reach(m_PaidPassReward);
    }

    void Reach(Dictionary<int, PassRewardStatus> rewards)
    {
        foreach (int level in rewards.Keys.Where(level => level <= m_NowLevel && rewards[level] == PassRewardStatus.InComplete).ToArray())
            rewards[level] = PassRewardStatus.CanReceive;
    }

    /// <summary>The ticket also brings the tokens that it would have brought so far.</summary>
    public void BuyHighLevelPass()
    {
        m_GetHighLevelPass = true;
        m_StoragePassTokens += m_HighLevelPassStoragePassTokens;
        m_HighLevelPassStoragePassTokens = 0;
        SetRewardStatus();
    }

    public int PassTokens() => Account.Instance.MaterialPackData.GetMaterialCount(GetPassOverSeaActivity()?.Token ?? default);
    public void Modify(long delta) => Account.Instance.MaterialPackData.RemoveMaterial(GetPassOverSeaActivity()?.Token ?? default, (int)delta);

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (!Account.Instance.IsCompleteBeginnerTutorial)
            return;
        foreach (PassOverSeaTaskData task in AllTasks)
        {
            if (task.Key != key || task.TaskStatus != TaskStatus.UnComplete || liquorOrNot && FindTask(task.Guid)?.CanEffectWhenLiquor != true)
                continue;
            task.Progress += progress;
            if (task.Progress >= task.Target)
                task.TaskStatus = TaskStatus.Complete;
        }
    }

    public PassTaskItem? FindTask(Guid guid) =>
        TaskPools.SelectMany(static pool => pool.DayTaskList.Concat(pool.WeekTaskList).Concat(pool.SeaSonTaskList)).FirstOrDefault(task => task.Guid == guid);
}

[SavedAs("Vornhald.PassOverSeaTaskData")]
public sealed class PassOverSeaTaskData
{
    readonly Guid m_Guid;
    readonly int m_Target;
    int m_Progress;
    readonly string m_Key = "";
    TaskStatus m_TaskStatus;
    readonly PassTaskType m_PassTaskType;

    PassOverSeaTaskData() { }
    public PassOverSeaTaskData(Guid guid, int target, string key, PassTaskType passTaskType) =>
        (m_Guid, m_Target, m_Key, m_PassTaskType) = (guid, target, key, passTaskType);

    public Guid Guid => m_Guid;
    public int Target => m_Target;
    public int Progress { get => m_Progress; set => m_Progress = Math.Min(value, m_Target); }
    public string Key => m_Key;
    public TaskStatus TaskStatus { get => m_TaskStatus; set => m_TaskStatus = value; }
    public PassTaskType PassTaskType => m_PassTaskType;
}
