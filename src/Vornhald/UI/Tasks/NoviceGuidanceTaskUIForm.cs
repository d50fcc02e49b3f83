using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>What a new player may try next: one set of tasks for each map, one set at a time.</summary>
public sealed class NoviceGuidanceTaskUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ReturnButton;
    [At("Map/Frame/MapImage")] Image m_MapImage;
    RichText m_MapNameRichText;
    RichText m_MapDescRichText;
    ScrollRect m_TaskScrollViewScrollRect;
    Button m_ReceiveAllButton;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    static NoviceGuidanceTaskData Data => Account.Instance.NoviceGuidanceTaskData;
    static NoviceGuidanceTaskDataBase Configs => Database.Get<NoviceGuidanceTaskDataBase>()!;

    public static bool HasReward => Data.NoviceGuidanceTasks.Any(static task => task.TaskStatus == TaskStatus.Complete);

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnButton.Do(Close);
        m_ReceiveAllButton.Click += () => Receive([.. Data.NoviceGuidanceTasks]);
        Refresh();
    }

    void Refresh()
    {
        MapConfig? map = Database.Get<MapDatabase>()!.Find(Data.CurrentMap);
        Bind.Sprite(this, m_MapImage, map?.IconReference ?? default);
        m_MapNameRichText.Text = map == null ? "" : Text(map.Name);
        m_MapDescRichText.Text = map == null ? "" : Text(map.MapDetailedDesc);
        m_ReceiveAllButton.Interactable = HasReward;
        Cells.Fill<TaskRow>(this, m_TaskScrollViewScrollRect.Content!, TaskView.Sort(
            from task in Data.NoviceGuidanceTasks
            let config = Configs.FindTask(task.Guid)
            where config != null
            select new TaskView(config.TaskDesc, task.TaskProgress, config.TaskTarget, (int)task.TaskStatus, () => Receive([task])) { Reward = config.Reward })).Forget();
    }

    void Receive(NoviceGuidanceTaskItemData[] tasks)
    {
        NoviceGuidanceTaskItemData[] ready = [.. tasks.Where(static task => task.TaskStatus == TaskStatus.Complete)];
        Claim.Pay(ready.Select(static task => Configs.FindTask(task.Guid)?.Reward).OfType<RewardBaseConfig>(), () =>
        {
            foreach (NoviceGuidanceTaskItemData task in ready)
                task.TaskStatus = TaskStatus.Claim;
            Data.ChangeCurrentTaskMap();
        });
        if (Data.IsCompleteAllTask)
            Close().Forget();
        else
            Refresh();
    }
}
