namespace Vornhald.UI;

/// <summary>Three orders a day, one of each level, and the chest that a week of them fills.</summary>
public sealed class DailyTaskPanel : UIGroupBase
{
    [At("Week/Chest")] Image m_ChestImage;
    [At("Week/WeekName")] RichText m_WeekNameRichText;
    [At("Week/Step")] RichText m_StepRichText;
    [At("Week/Bar/Fill")] Image m_FillImage;
    [At("Week/Bar/Energy")] RichText m_EnergyRichText;
    [At("Week/Next")] RectTransform m_NextRectTransform;
    [At("Week/OpenChest")] Button m_OpenChestButton;
    [At("Week/Waits")] RectTransform m_WaitsRectTransform;
    RectTransform m_TasksRectTransform;
    RichText m_ExchangesRichText;

    static DailyTaskData Data => Account.Instance.DailyTaskData;
    static bool CanOpen => Data.Chest != null;
    /// <summary>Where the chest has a screen of its own.</summary>
    static bool IsOpenedByHand => UIForms.Find(nameof(WeekRewardUIForm)) != null;

    static bool HasDone => Data.PlayerTaskList.Any(static task => task.DailyTaskStatus == DailyTaskStatus.Complete);
    public static bool HasReward => CanOpen || HasDone;

    public override void OnInit()
    {
        base.OnInit();
        m_OpenChestButton.Do(async () =>
        {
            if (Data.Chest is { } chest)
                await WeekRewardUIForm.Visit(chest);
            Refresh();
        });
    }

    protected override void OnOpen() => Refresh();

    internal void Refresh()
    {
        Claim.Tell(Collect());
        ShowChest();
        m_ExchangesRichText.Text = Ls("Orders.Exchanges", Data.RefreshCount);
        DailyTaskItem.Fill(this, m_TasksRectTransform, Data.PlayerTaskList.OrderBy(static task => task.TaskLevel)).Forget();
    }

    /// <summary>The chest of the week last: today's orders may have filled it.</summary>
    internal static IReadOnlyList<RewardBaseConfig> Collect()
    {
        IReadOnlyList<RewardBaseConfig> given = HasDone ? Claim.Pay(Data.Settle(), popup: false) : [];
        while (!IsOpenedByHand && Data.Chest is (int index, int step))
            Claim.Take(Database.Get<DailyTaskRewardDatabase>().Values.ElementAtOrDefault(index)?.RewardList[step - 1] ?? [], Data.ReceiveChest, "Orders.Chest");
        return given;
    }

    /// <summary>What the next step brings; once it is full, what is in it.</summary>
    void ShowChest()
    {
        int step = Math.Min(Data.WeekRewardLevel, DailyTaskData.WeekTiers.Count - 1), full = DailyTaskData.WeekTiers[^1];
        if (Database.Get<DailyTaskRewardDatabase>().Values.ElementAtOrDefault(Data.WeekRewardIndex) is not { } chest)
            return;
        Bind.Sprite(this, m_ChestImage, chest.RewardSprite[step]);
        m_ChestImage.Alpha = Data.AdvanceReceive ? 0.35f : 1;
        m_WeekNameRichText.Text = Text(chest.Name);
        m_StepRichText.Text = Data.AdvanceReceive ? "" : Data.WeekRewardLevel < DailyTaskData.WeekTiers.Count ? Ls("Orders.Next", DailyTaskData.WeekTiers[step])
            : Ls("Orders.Full");
        m_EnergyRichText.Text = $"{Math.Min(Data.TaskEnergy, full)}/{full}";
        m_FillImage.Fill(Math.Min(1, (float)Data.TaskEnergy / full), 0.3f).Forget();
        m_OpenChestButton.Object.Active = CanOpen;
        m_WaitsRectTransform.Object.Active = Data.AdvanceReceive;
        RewardList.Show(this, m_NextRectTransform, chest.RewardList[step]).Forget();
    }
}

/// <summary>An order of the day. What nobody likes can be exchanged for another one of its level.</summary>
public sealed class DailyTaskItem : Cell<DailyTaskItemData>
{
    RewardItem m_RewardItem;
    RichText m_TaskNameRichText;
    RichText m_TaskDescRichText;
    Image m_FillImage;
    RichText m_ProgressRichText;
    RichText m_EnergyRichText;
    Button m_ExchangeButton;
    RectTransform m_FinishRectTransform;

    static DailyTaskData Data => Account.Instance.DailyTaskData;

    public override void OnInit()
    {
        base.OnInit();
        DailyTaskItemData task = Given;
        if (Database.Get<DailyTaskDatabase>().Find(task.Guid) is not { } config)
            return;
        m_RewardItem.ShowReward(config.RewardList.FirstOrDefault());
        m_RewardItem.HideName();
        m_TaskNameRichText.Text = Text(config.Name);
        m_TaskDescRichText.Text = Describe(task, config);
        ProgressBar.Show(m_FillImage, m_ProgressRichText, task.Progress, task.Target);
        m_EnergyRichText.Text = $"+{config.RewardEnergy}";
        m_ExchangeButton.Object.Active = task.DailyTaskStatus == DailyTaskStatus.UnComplete && Data.RefreshCount > 0;
        m_FinishRectTransform.Object.Active = task.DailyTaskStatus == DailyTaskStatus.Claim;
        m_ExchangeButton.Click += () =>
        {
            if (Data.RefreshDailyTask(task) != null)
                GameHost.Current.SaveAccount();
            ((DailyTaskPanel)Parent).Refresh();
        };
    }

    /// <summary>Writes what to do, with the hero, the creature or the colour that the task is about today.</summary>
    static string Describe(DailyTaskItemData task, DailyTaskConfig config) => task switch
    {
        DailyTaskHeroData hero => Text(config.TaskDesc, Text(hero.HeroName)),
        DailyTaskEnemyData enemy => Text(config.TaskDesc, Text(Content.Enemies.Find(enemy.EnemyGuid)?.Name ?? default),
            Text(HomeOf(enemy.EnemyGuid))),
        DailyTaskBlessData colour => Text(config.TaskDesc, Text(colour.BlessType.Entries()?.Name ?? default)),
        _ => Text(config.TaskDesc),
    };

    static LocalizedString HomeOf(Guid creature) => Account.Instance.MapData.MapItemList.Select(static map => Content.Maps.Find(map.Guid))
        .FirstOrDefault(map => map?.Creatures.Contains(creature) == true)?.Name ?? default;
}
