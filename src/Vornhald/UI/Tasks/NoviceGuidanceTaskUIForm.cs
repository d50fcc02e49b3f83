using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>What a new player may try next: one set of tasks for each map, one set at a time.</summary>
public sealed class NoviceGuidanceTaskUIForm : PageUIForm
{
    [At("Map/Frame/MapImage")] Image m_MapImage;
    RichText m_MapNameRichText;
    RichText m_MapDescRichText;
    [At("")] GuidanceTaskPanel m_Tasks;

    static NoviceGuidanceTaskData Data => Account.Instance.NoviceGuidanceTaskData;

    public static bool HasReward => Data.NoviceGuidanceTasks.Any(static task => task.TaskStatus == TaskStatus.Complete);

    /// <summary>Whoever leaves a place where he has done one of them gets his reward at once.</summary>
    public static void TakeWhatIsDone()
    {
        if (Openings.IsOpen<NoviceGuidanceTaskUIForm>() && HasReward)
            Claim.Tell(TaskListPanel.Pay(static () => GuidanceTaskPanel.All));
    }

    public override void OnInit()
    {
        base.OnInit();
        m_Tasks.Open();
    }

    internal void ShowMap()
    {
        MapConfig? map = Content.Maps.Find(Data.CurrentMap);
        Bind.Sprite(this, m_MapImage, map?.IconReference ?? default);
        m_MapNameRichText.Text = Text(map?.Name ?? default);
        m_MapDescRichText.Text = Text(map?.MapDetailedDesc ?? default);
    }
}

/// <summary>The set of tasks that is open.</summary>
public sealed class GuidanceTaskPanel : TaskListPanel
{
    static NoviceGuidanceTaskData Data => Account.Instance.NoviceGuidanceTaskData;

    protected override IEnumerable<TaskView> Tasks() => All;

    internal static IEnumerable<TaskView> All =>
        from task in Data.NoviceGuidanceTasks
        let config = Database.Get<NoviceGuidanceTaskDataBase>().FindTask(task.Guid)
        where config != null
        let way = LevelsOf(task) ?? (task.TaskProgress, config.TaskTarget)
        select new TaskView(task, config.TaskDesc, way.Done, way.Target, (int)task.TaskStatus, () =>
        {
            task.TaskStatus = TaskStatus.Claim;
            Data.ChangeCurrentTaskMap();
        })
        {
            Rewards = [config.Reward], Name = config.IsMainTask ? "Forms/Guidance.Main" : default(LocalizedString), Way = TaskWay.Of(task.Key),
        };

    /// <summary>Reaching a level counts once, and the way there is long: it shows how far the best hero has come.</summary>
    static (int Done, int Target)? LevelsOf(NoviceGuidanceTaskItemData task)
    {
        const string Key = "UpToLevel";
        return task.Key.StartsWith(Key, StringComparison.Ordinal)
            ? (Account.Instance.HeroData.HeroItemList.Select(static hero => hero.FullLevel).Append(1).Max(), int.Parse(task.Key.AsSpan(Key.Length))) : null;
    }

    /// <summary>The next set may be for another map. After the last one there is nothing more to do here.</summary>
    protected internal override void Refresh()
    {
        var form = (NoviceGuidanceTaskUIForm)Parent;
        Claim.Tell(Collect());
        if (Data.IsCompleteAllTask)
        {
            form.Close().Forget();
            return;
        }
        base.Refresh();
        form.ShowMap();
    }
}
