namespace Vornhald.UI;

/// <summary>A list of tasks, with one button that claims all that is ready.</summary>
public abstract class TaskListPanel : UIGroupBase
{
    [At("TaskScrollView")] ScrollRect m_TaskScrollViewScrollRect;
    [At("ReceiveAll")] Button m_ReceiveAllButton;

    protected abstract IEnumerable<TaskView> Tasks();

    public override void OnInit()
    {
        base.OnInit();
        m_ReceiveAllButton.Click += ReceiveAll;
    }

    protected override void OnOpen() => Refresh();

    protected internal virtual void Refresh()
    {
        TaskView[] tasks = [.. TaskView.Sort(Tasks())];
        m_ReceiveAllButton.Interactable = CanReceive || Array.Exists(tasks, static task => task.Status == TaskView.Complete);
        TaskRow.Fill(this, m_TaskScrollViewScrollRect.Content!, tasks, row => row.ClaimButton.Click += () => Receive(row.Task.Entry)).Forget();
    }

    /// <summary>Something waits besides the tasks.</summary>
    protected virtual bool CanReceive => false;
    protected virtual void ReceiveAll() => Receive(null);

    /// <summary>One or all. What the account says now counts, not what the list has shown for a while.</summary>
    void Receive(object? entry)
    {
        Sounds.Play("event:/UI/Button/Button-ReceiveReward");
        TaskView[] ready = [.. Tasks().Where(task => task.Status == TaskView.Complete && (entry == null || task.Entry == entry))];
        Claim.Pay(ready.SelectMany(static task => task.Rewards), () => Array.ForEach(ready, static task => task.Mark()));
        Refresh();
    }
}

/// <summary>The tasks of the day give energy, and the energy opens the rewards of the day.</summary>
public sealed class DailyTaskOverSeaPanel : TaskListPanel
{
    RichText m_EnergyNumRichText;
    Image m_EnergyFillImage;
    RectTransform m_TiersRectTransform;

    static DailyTaskOverSeaData Data => Account.Instance.DailyTaskOverSeaData;
    static DailyTaskOverSeaDataBase Configs => Database.Get<DailyTaskOverSeaDataBase>()!;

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
        { Energy = config.RewardEnergy };

    protected override bool CanReceive => HasReward;

    /// <summary>With the rewards of the day that they open.</summary>
    protected override void ReceiveAll()
    {
        Sounds.Play("event:/UI/Button/Button-ReceiveReward");
        Claim.Pay(Data.Settle());
        Refresh();
    }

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
    Button m_ReceiveButton;
    RectTransform m_ReceivedRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        DailyTaskOverSeaEnergyReward tier = Given;
        m_EneryNumRichText.Text = tier.NeedEnergy.InDigits();
        m_RewardItem.ShowReward(tier.Reward);
        m_RewardItem.HideName();
        m_ReceiveButton.Click += () =>
        {
            if (!Account.Instance.DailyTaskOverSeaData.CanReceive(tier))
                return;
            Claim.Pay([tier.Reward], () => Account.Instance.DailyTaskOverSeaData.DailyTaskOverSeaRewardCanReceive[tier.NeedEnergy] = false);
            ((DailyTaskOverSeaPanel)Parent).Refresh();
        };
        bool received = !Account.Instance.DailyTaskOverSeaData.DailyTaskOverSeaRewardCanReceive.GetValueOrDefault(tier.NeedEnergy);
        m_ReceiveButton.Object.Active = Account.Instance.DailyTaskOverSeaData.CanReceive(tier);
        m_ReceivedRectTransform.Object.Active = received;
        if (received)
            m_RewardItem.MaskReward();
    }
}

public sealed class WeeklyTaskOverSeaPanel : TaskListPanel
{
    RichText m_DoneRichText;

    static IReadOnlyList<WeeklyTaskOverSeaItemData> All => Account.Instance.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas;
    static WeeklyTaskOverseaDataBase Configs => Database.Get<WeeklyTaskOverseaDataBase>()!;

    protected override IEnumerable<TaskView> Tasks() =>
        from task in All
        let config = Configs.Find(task.Guid)
        where config != null
        select new TaskView(task, config.TaskDesc, task.Progress, config.WeeklyTaskTarget, (int)task.WeeklyTaskOverSeaStatus,
            () => task.WeeklyTaskOverSeaStatus = WeeklyTaskOverSeaStatus.Claim)
        { Rewards = [config.Reward] };

    protected internal override void Refresh()
    {
        base.Refresh();
        m_DoneRichText.Text = Ls("TaskUI.Done", All.Count(static task => task.WeeklyTaskOverSeaStatus != WeeklyTaskOverSeaStatus.UnComplete), All.Count);
    }
}
