namespace Vornhald.UI;

/// <summary>What there is to do today and this week, what was achieved, and what all of it adds up to.</summary>
public sealed class DailyWeeklyOverSeaTaskUIForm : PageUIForm
{
    Toggle m_DailyToggle;
    Toggle m_OrdersToggle;
    Toggle m_WeeklyToggle;
    Toggle m_AchievementToggle;
    Toggle m_StatisticsToggle;
    Shown shownSeconds;
    RichText m_ReSetTextRichText;
    RectTransform m_HostRectTransform;
    DailyTaskOverSeaPanel m_DailyPanel;
    DailyTaskPanel m_OrdersPanel;
    WeeklyTaskOverSeaPanel m_WeeklyPanel;
    AchievementOverSeaPanel m_AchievementPanel;
    StatisticsOverSeaPanel m_StatisticsPanel;

    (Toggle Tab, UIGroupBase Panel)[] tabs = [];

    static bool HasWeeklyReward => Account.Instance.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas
        .Any(static task => task.WeeklyTaskOverSeaStatus == WeeklyTaskOverSeaStatus.Complete);

    /// <summary>Something done waits for its reward.</summary>
    public static bool HasNews => DailyTaskOverSeaPanel.HasReward || DailyTaskPanel.HasReward || HasWeeklyReward || Account.Instance.AchievementData.NewItem;

    public override void OnInit()
    {
        base.OnInit();
        tabs = [(m_DailyToggle, m_DailyPanel), (m_OrdersToggle, m_OrdersPanel), (m_WeeklyToggle, m_WeeklyPanel), (m_AchievementToggle, m_AchievementPanel),
            (m_StatisticsToggle, m_StatisticsPanel)];
        foreach ((Toggle tab, UIGroupBase panel) in tabs)
        {
            tab.ValueChanged += on =>
            {
                if (on)
                {
                    Sounds.Play(Sounds.Tab);
                    panel.Open();
                }
                else
                {
                    panel.Close();
                }
            };
        }
    }

    /// <summary>A night may have passed since it was last seen. What it has earned on any of the lists is told in one line.</summary>
    public override void OnOpen()
    {
        base.OnOpen();
        Claim.Tell([.. m_DailyPanel.Collect(), .. DailyTaskPanel.Collect(), .. m_WeeklyPanel.Collect(), .. m_AchievementPanel.Collect()]);
        tabs.First(static tab => tab.Tab.IsOn).Panel.Open();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        Account account = Account.Instance;
        shownSeconds.NewIn(m_ReSetTextRichText, m_DailyToggle.IsOn || m_OrdersToggle.IsOn ? account.NextResetTime : m_WeeklyToggle.IsOn
            ? account.NextWeekResetTime : null);
        // The host stands in the middle of his page where nothing lies above him.
        m_HostRectTransform.AnchoredPosition = m_HostRectTransform.AnchoredPosition with { Y = m_WeeklyToggle.IsOn || m_StatisticsToggle.IsOn ? 330 : 60 };
    }
}

/// <summary>One thing to do as a list shows it, and how the account learns that it was claimed.</summary>
/// <param name="Entry">The account's own record of it.</param>
public sealed record TaskView(object Entry, LocalizedString Desc, int Progress, int Target, int Status, Action Mark)
{
    public const int Open = 0, Complete = 1, Claimed = 2;

    public LocalizedString Name { get; init; }
    public IReadOnlyList<RewardBaseConfig> Rewards { get; init; } = [];
    /// <summary>Towards the rewards of the day.</summary>
    public int Energy { get; init; }
    /// <summary>The badge of an achievement.</summary>
    public int? Badge { get; init; }
    /// <summary>Nobody tells what it asks for until it is done.</summary>
    public bool IsSecret { get; init; }
    /// <summary>Where it is done; a row without it can't be pressed.</summary>
    public Type? Way { get; init; }

    /// <summary>What is done comes last.</summary>
    public static IEnumerable<TaskView> Sort(IEnumerable<TaskView> tasks) => tasks.OrderBy(static task => task.Status);
}

public sealed class TaskRow : Cell<TaskView>
{
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_ProgressRichText;
    Image m_FillImage;
    RewardItem m_RewardItem;
    RichText m_EnergyRichText;
    RectTransform m_ClaimedRectTransform;
    RectTransform m_BadgeRectTransform;
    Image m_CupImage;
    Button m_WayButton;
    Image m_SignImage;
    [At("")] CanvasGroup m_RowCanvasGroup;

    public override void OnInit()
    {
        base.OnInit();
        TaskView task = Given;
        bool isHidden = task is { IsSecret: true, Status: TaskView.Open };
        m_NameRichText.Object.Active = !task.Name.IsEmpty;
        m_NameRichText.Text = isHidden ? "???" : Text(task.Name);
        m_DescRichText.Text = isHidden ? "????????????" : Text(task.Desc, task.Target);
        if (task.Name.IsEmpty) // it stands there by itself, and has the room of both
        {
            m_DescRichText.FontSize = 34;
            m_DescRichText.Rect.SizeDelta = m_DescRichText.Rect.SizeDelta with { Y = 114 };
        }
        m_ProgressRichText.Object.Active = m_FillImage.Object.Parent!.Active = !isHidden;
        int done = task.Status == TaskView.Open ? task.Progress : task.Target; // whatever it has come to ask for since
        ProgressBar.Show(m_FillImage, m_ProgressRichText, done, task.Target);
        m_BadgeRectTransform.Object.Active = task.Badge != null;
        AchievementBadge.Show(this, m_CupImage, task.Badge ?? 0);
        m_RewardItem.SceneObject.Active = task.Rewards.Count > 0;
        m_RewardItem.ShowReward(task.Rewards.FirstOrDefault());
        m_RewardItem.HideName();
        m_EnergyRichText.Object.Active = task.Energy > 0;
        m_EnergyRichText.Text = $"+{task.Energy}";
        m_ClaimedRectTransform.Object.Active = task.Status == TaskView.Claimed;
        m_RowCanvasGroup.Alpha = task.Status == TaskView.Claimed ? 0.5f : 1;
        TaskWay.Lead(this, m_WayButton, m_SignImage, task.Status == TaskView.Open ? task.Way : null);
    }
}
