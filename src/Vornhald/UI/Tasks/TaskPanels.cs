namespace Vornhald.UI;

/// <summary>A list of tasks. Whatever is done pays as soon as the list is seen.</summary>
public abstract class TaskListPanel : UIGroupBase
{
    [At("TaskScrollView")] ScrollRect m_TaskScrollViewScrollRect;

    protected abstract IEnumerable<TaskView> Tasks();

    protected override void OnOpen() => Refresh();

    protected internal virtual void Refresh()
    {
        Claim.Tell(Collect());
        TaskRow.Fill(this, m_TaskScrollViewScrollRect.Content!, TaskView.Sort(Tasks())).Forget();
    }

    /// <summary>Pays what is done; whoever asks tells it.</summary>
    protected internal virtual IReadOnlyList<RewardBaseConfig> Collect() => Pay(Tasks);

    /// <summary>Pays all tasks that are done. One that is paid may complete another.</summary>
    internal static IReadOnlyList<RewardBaseConfig> Pay(Func<IEnumerable<TaskView>> tasks)
    {
        var given = new List<RewardBaseConfig>();
        while (tasks().Where(static task => task.Status == TaskView.Complete).ToArray() is { Length: > 0 } ready)
            given.AddRange(Claim.Pay(ready.SelectMany(static task => task.Rewards), () => Array.ForEach(ready, static task => task.Mark()), popup: false));
        return given;
    }
}

/// <summary>The tasks of the day give energy, and the energy opens the rewards of the day.</summary>
public sealed class DailyTaskOverSeaPanel : TaskListPanel
{
    RichText m_EnergyNumRichText;
    Image m_EnergyFillImage;
    RectTransform m_TiersRectTransform;

    static DailyTaskOverSeaData Data => Account.Instance.DailyTaskOverSeaData;
    static DailyTaskOverSeaDataBase Configs => Database.Get<DailyTaskOverSeaDataBase>();

    public static bool HasReward => Configs.DailyTaskOverSeaEnergyRewards.Exists(Data.CanReceive)
        || Data.DailyTaskOverSeaItemDatas.Any(static task => task.DailyTaskStatus == DailyTaskOverSeaStatus.Complete);

    protected override IEnumerable<TaskView> Tasks() =>
        from task in Data.DailyTaskOverSeaItemDatas
        let config = Configs.Find(task.Guid)
        where config != null
        select new TaskView(task, config.TaskDesc, task.Progress, config.DailyTaskTarget, (int)task.DailyTaskStatus, () =>
        {
            task.DailyTaskStatus = DailyTaskOverSeaStatus.Claim;
            Data.AddDailyTaskOverSeaEnergy(config.RewardEnergy);
        })
        { Energy = config.RewardEnergy, Way = TaskWay.Of(task.Key) };

    /// <summary>Takes what is due for tasks, with the rewards of the day that they open.</summary>
    protected internal override IReadOnlyList<RewardBaseConfig> Collect() => HasReward ? Claim.Pay(Data.Settle(), popup: false) : [];

    protected internal override void Refresh()
    {
        base.Refresh();
        m_EnergyNumRichText.Text = Data.DailyTaskOverSeaEnergy.InDigits();
        m_EnergyFillImage.Fill(Math.Min(1, Data.DailyTaskOverSeaEnergy / 100f), 0.3f).Forget();
        DailyTaskOverSeaRewardItem.Fill(this, m_TiersRectTransform, Configs.DailyTaskOverSeaEnergyRewards).Forget();
    }
}

/// <summary>One reward of the day, at the energy that it needs.</summary>
public sealed class DailyTaskOverSeaRewardItem : Cell<DailyTaskOverSeaEnergyReward>
{
    RewardItem m_RewardItem;
    RichText m_EneryNumRichText;
    RectTransform m_ReceivedRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        DailyTaskOverSeaEnergyReward tier = Given;
        m_EneryNumRichText.Text = tier.NeedEnergy.InDigits();
        m_RewardItem.ShowReward(tier.Reward);
        m_RewardItem.HideName();
        bool received = !Account.Instance.DailyTaskOverSeaData.DailyTaskOverSeaRewardCanReceive.GetValueOrDefault(tier.NeedEnergy);
        m_ReceivedRectTransform.Object.Active = received;
        if (received)
            m_RewardItem.MaskReward();
    }
}

public sealed class WeeklyTaskOverSeaPanel : TaskListPanel
{
    RichText m_DoneRichText;

    static IReadOnlyList<WeeklyTaskOverSeaItemData> All => Account.Instance.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas;
    static WeeklyTaskOverseaDataBase Configs => Database.Get<WeeklyTaskOverseaDataBase>();

    protected override IEnumerable<TaskView> Tasks() =>
        from task in All
        let config = Configs.Find(task.Guid)
        where config != null
        select new TaskView(task, config.TaskDesc, task.Progress, config.WeeklyTaskTarget, (int)task.WeeklyTaskOverSeaStatus,
            () => task.WeeklyTaskOverSeaStatus = WeeklyTaskOverSeaStatus.Claim)
        { Rewards = [config.Reward], Way = TaskWay.Of(task.Key) };

    protected internal override void Refresh()
    {
        base.Refresh();
        m_DoneRichText.Text = Ls("TaskUI.Done", All.Count(static task => task.WeeklyTaskOverSeaStatus != WeeklyTaskOverSeaStatus.UnComplete), All.Count);
    }
}
