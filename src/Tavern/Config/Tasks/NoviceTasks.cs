namespace Vornhald.Config;

/// <summary>A task of the first days.</summary>
public class NoviceTaskConfig : LocSerializedConfig
{
    [Needed] public LocalizedString TaskDesc;
    public bool CanEffectWhenLiquor;
    [AtLeast(1)] public int DailyTaskTarget = 1;
    public string TaskKey = "";
    public required RewardBaseConfig TaskReward;

    public virtual NoviceTaskItemData CreateNoviceTaskItemData() => new(Guid, TaskKey, DailyTaskTarget);
}

/// <summary>Draws from one box.</summary>
public sealed class BlindBoxNoviceTaskConfig : NoviceTaskConfig
{
    public Guid BlindBoxGuid;

    public override NoviceTaskItemData CreateNoviceTaskItemData() => new(Guid, $"{TaskKey}_{BlindBoxGuid}", DailyTaskTarget);
}

/// <summary>The tasks of one day, by their Guids.</summary>
public sealed class Tasklist
{
    public List<ConfigRef<NoviceTaskConfig>> TaskConfigs = [];
}

public sealed class NoviceTaskDataBase : SerializedDatabase<NoviceTaskConfig>
{
    /// <summary>One list for each day.</summary>
    public List<Tasklist> TotalTaskList = [];
}

/// <summary>What to do first on a map. The sets follow each other by number.</summary>
public sealed partial class NoviceGuidanceTaskConfig : BaseSerializedConfig
{
    public sealed class NoviceGuidanceTask
    {
        public Guid Guid;
        [Needed] public LocalizedString TaskDesc;
        public bool IsMainTask, CanEffectWhenLiquor;
        public required RewardBaseConfig Reward;
        [AtLeast(1)] public int TaskTarget = 1;
        public string Key = "";
    }

    public Guid Map;
    public List<NoviceGuidanceTask> TaskList = [];
    /// <summary>The place of the set in their order: from 1, without a gap.</summary>
    public int TaskNum;
}

public sealed class NoviceGuidanceTaskDataBase : SerializedDatabase<NoviceGuidanceTaskConfig>
{
    public NoviceGuidanceTaskConfig.NoviceGuidanceTask? FindTask(Guid guid) =>
        Source.SelectMany(static set => set.TaskList).FirstOrDefault(task => task.Guid == guid);
}
