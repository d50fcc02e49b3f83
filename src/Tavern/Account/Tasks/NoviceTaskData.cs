namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.NoviceTaskItemStatus")]
public enum NoviceTaskItemStatus { UnComplete, Complete, Claim }

/// <summary>The tasks of the first days.</summary>
[SavedAs("Vornhald.PlayerData.NoviceTaskData")]
public sealed class NoviceTaskData
{
    readonly List<NoviceTaskItemData> m_TaskItemDatas = [];

    /// <summary>One that only another version has is kept for it, and not among them: nobody could do it.</summary>
    public IReadOnlyList<NoviceTaskItemData> TaskItemDatas => m_TaskItemDatas.TrueForAll(IsKnown) ? m_TaskItemDatas : m_TaskItemDatas.FindAll(IsKnown);
    static bool IsKnown(NoviceTaskItemData task) => Database.Get<NoviceTaskDataBase>().Find(task.Guid) != null;

    public NoviceTaskItemData? Find(Guid task) => m_TaskItemDatas.Find(known => known.Guid == task);

    public void CreateNoviceTask()
    {
        foreach (NoviceTaskConfig task in Database.Get<NoviceTaskDataBase>().Values)
        {
            if (!m_TaskItemDatas.Exists(known => known.Guid == task.Guid))
                m_TaskItemDatas.Add(task.CreateNoviceTaskItemData());
        }
    }

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (!Account.Instance.IsCompleteBeginnerTutorial)
            return;
        foreach (NoviceTaskItemData task in m_TaskItemDatas)
        {
            if (task.Key != key || task.NoviceStatus != NoviceTaskItemStatus.UnComplete
                || Database.Get<NoviceTaskDataBase>().Find(task.Guid) is not { } config || liquorOrNot && !config.CanEffectWhenLiquor)
            {
                continue;
            }
            task.Progress += progress;
            if (task.Progress >= task.Target)
                task.NoviceStatus = NoviceTaskItemStatus.Complete;
        }
    }
}

[SavedAs("Vornhald.PlayerData.NoviceTaskItemData")]
public sealed class NoviceTaskItemData
{
    readonly Guid m_Guid;
    readonly string m_Key = "";
    int m_Progress, m_Target;
    NoviceTaskItemStatus m_NoviceStatus;
    readonly int m_Days;

    NoviceTaskItemData() { }

    public NoviceTaskItemData(Guid guid, string key, int target)
    {
        (m_Guid, m_Key, m_Target) = (guid, key, target);
        m_Days = Math.Max(0, Database.Get<NoviceTaskDataBase>().TotalTaskList
            .FindLastIndex(day => day.TaskConfigs.Exists(task => task.Value?.Guid == guid)));
    }

    public Guid Guid => m_Guid;
    public string Key => m_Key;
    /// <summary>The day to which it belongs, from 0.</summary>
    public int Days => m_Days;
    public int Target { get => m_Target; set => m_Target = value; }
    public int Progress { get => m_Progress; set => m_Progress = value; }
    public NoviceTaskItemStatus NoviceStatus { get => m_NoviceStatus; set => m_NoviceStatus = value; }
}

/// <summary>What to do first on each map. All sets collect progress from the start; one is shown at a time.</summary>
[SavedAs("Vornhald.PlayerData.NoviceGuidanceTaskData")]
public sealed class NoviceGuidanceTaskData
{
    List<NoviceGuidanceTaskItemData> m_NoviceGuidanceTasks = [];
    readonly Dictionary<int, List<NoviceGuidanceTaskItemData>> m_AllNoviceGuidanceTasks = [];
    Guid m_CurrentMap;
    int m_CurrentMapNum;
    bool m_IsCompleteAllTask;

    /// <summary>New tasks join their sets. Who was through with all goes on with a set that has come since.</summary>
    internal void AddSets()
    {
        foreach (NoviceGuidanceTaskConfig set in Database.Get<NoviceGuidanceTaskDataBase>().Values)
        {
            m_AllNoviceGuidanceTasks.TryAdd(set.TaskNum, []);
            List<NoviceGuidanceTaskItemData> known = m_AllNoviceGuidanceTasks[set.TaskNum];
            known.RemoveAll(old => !set.TaskList.Exists(task => task.Guid == old.Guid)); // or nobody could finish the set
            known.AddRange(set.TaskList.Where(task => !known.Exists(old => old.Guid == task.Guid))
                .Select(static task => new NoviceGuidanceTaskItemData(task.Key, task.Guid)));
        }
        if (m_CurrentMapNum == 0)
            m_CurrentMapNum = 1;
        Show();
    }

    public IReadOnlyList<NoviceGuidanceTaskItemData> NoviceGuidanceTasks => m_NoviceGuidanceTasks;
    public Guid CurrentMap => m_CurrentMap;
    public int CurrentMapNum => m_CurrentMapNum;
    public bool IsCompleteAllTask => m_IsCompleteAllTask;

    /// <summary>Goes on to the next set once all of this one is claimed.</summary>
    public void ChangeCurrentTaskMap()
    {
        if (m_NoviceGuidanceTasks.Exists(static task => task.TaskStatus != TaskStatus.Claim))
            return;
        m_CurrentMapNum++;
        Show();
        if (m_IsCompleteAllTask)
            SendUIMessage(TavernNews.GuidanceEnded);
    }

    void Show()
    {
        NoviceGuidanceTaskConfig? set = Database.Get<NoviceGuidanceTaskDataBase>().Values.Find(set => set.TaskNum == m_CurrentMapNum);
        m_NoviceGuidanceTasks = set == null ? [] : [.. m_AllNoviceGuidanceTasks.GetValueOrDefault(m_CurrentMapNum) ?? []];
        m_CurrentMap = set?.Map ?? m_CurrentMap;
        m_IsCompleteAllTask = set == null;
    }

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        foreach (NoviceGuidanceTaskItemData task in m_AllNoviceGuidanceTasks.Values.SelectMany(static set => set))
        {
            if (task.TaskStatus != TaskStatus.UnComplete || task.Key != key
                || Database.Get<NoviceGuidanceTaskDataBase>().FindTask(task.Guid) is not { } config || liquorOrNot && !config.CanEffectWhenLiquor)
            {
                continue;
            }
            task.TaskProgress += progress;
            if (task.TaskProgress >= config.TaskTarget)
                task.TaskStatus = TaskStatus.Complete;
        }
    }
}

[SavedAs("Vornhald.PlayerData.NoviceGuidanceTaskItemData")]
public sealed class NoviceGuidanceTaskItemData
{
    readonly Guid m_Guid;
    int m_TaskProgress;
    readonly string m_Key = "";
    TaskStatus m_TaskStatus;

    NoviceGuidanceTaskItemData() { }
    public NoviceGuidanceTaskItemData(string key, Guid guid) => (m_Key, m_Guid) = (key, guid);

    public Guid Guid => m_Guid;
    public string Key => m_Key;
    public int TaskProgress { get => m_TaskProgress; set => m_TaskProgress = value; }
    public TaskStatus TaskStatus { get => m_TaskStatus; set => m_TaskStatus = value; }
}
