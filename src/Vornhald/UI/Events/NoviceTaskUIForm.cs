namespace Vornhald.UI;

/// <summary>
/// The tasks of the first seven days. One day opens after the other; what is done before counts, but waits for its day. The
/// last task of a day asks for the others, and that of the seventh day brings the best.
/// </summary>
public sealed class NoviceTaskUIForm : PageUIForm
{
    RectTransform m_DayButtonContentRectTransform;
    RectTransform m_SeventhRectTransform;
    RectTransform m_TaskListContentRectTransform;
    RectTransform m_MaskLockRectTransform;
    RichText m_TestDayNumRichText;
    RichText m_HintRichText;
    Figure m_HeroFigure;
    [At("MaskBg/TaskLisk/Host/Figure")] Image m_HostImage;

    readonly List<NoviceTaskDayItem> days = [];

    internal int Selected { get; private set; }

    static NoviceTaskDataBase Configs => Database.Get<NoviceTaskDataBase>();
    static IReadOnlyList<NoviceTaskItemData> All => Account.Instance.NoviceTaskData.TaskItemDatas;
    static int OpenDays => Account.Instance.SignInData.NoviceTaskDay;

    public static bool IsOpen(int day) => day < OpenDays;
    public static bool CanClaim(NoviceTaskItemData task) => task.NoviceStatus == NoviceTaskItemStatus.Complete && IsOpen(task.Days);
    public static bool HasReward => All.Any(CanClaim);
    /// <summary>Nothing is left to do or to take.</summary>
    public static bool IsOver => All.All(static task => task.NoviceStatus == NoviceTaskItemStatus.Claim);
    public static IEnumerable<NoviceTaskItemData> Of(int day) => All.Where(task => task.Days == day);

    protected internal override void GoOnFrom(PageUIForm before) => Select(((NoviceTaskUIForm)before).Selected);

    public override void OnInit()
    {
        base.OnInit();
        m_HeroFigure.Show(Account.Instance.CurrentHeroSkin?.Figure ?? default);
        // The hero already stands before the house, so somebody else speaks.
        HeroConfig host = Content.Heroes.Values.First(static hero => hero.Guid != Account.Instance.CurrentHeroGuid);
        Bind.Sprite(this, m_HostImage, host.HeroSkinConfigs[0].Figure);
        ShowDays().Forget();
    }

    /// <summary>Shows the days, and begins with one on which something was done, or else with today.</summary>
    async Task ShowDays()
    {
        int waiting = All.Where(CanClaim).Select(static task => task.Days).DefaultIfEmpty(-1).Min();
        Take();
        int last = Configs.TotalTaskList.Count - 1;
        Selected = waiting >= 0 ? waiting : Math.Clamp(OpenDays - 1, 0, last);
        days.AddRange(await NoviceTaskDayItem.Fill(this, m_DayButtonContentRectTransform, Enumerable.Range(0, last)));
        days.Add(await NoviceTaskDayItem.Add(this, m_SeventhRectTransform, last));
        Select(Selected);
    }

    public void Select(int day)
    {
        Selected = day;
        m_TestDayNumRichText.Text = Ls("WhichDay", day + 1);
        m_HintRichText.Text = OpenDays < days.Count ? Ls("FirstWeek.Next", OpenDays + 1) : "";
        m_MaskLockRectTransform.Object.Active = !IsOpen(day);
        Refresh();
    }

    /// <summary>Whatever is done pays at once; the last task of a day is complete when the others are paid.</summary>
    static void Take()
    {
        var given = new List<RewardBaseConfig>();
        while (All.FirstOrDefault(CanClaim) is { } task)
        {
            RewardBaseConfig? reward = Configs.TotalTaskList.SelectMany(static day => day.TaskConfigs).Select(static config => config.Value)
                .FirstOrDefault(config => config?.Guid == task.Guid)?.TaskReward;
            given.AddRange(Claim.Pay(reward == null ? [] : [reward], () =>
            {
                task.NoviceStatus = NoviceTaskItemStatus.Claim;
                Account.Instance.AddTaskProgress($"NoviceTaskDay{task.Days + 1}Fin", 1);
            }, popup: false));
        }
        Claim.Tell(given);
    }

    void Refresh()
    {
        for (int day = 0; day < days.Count; day++)
            days[day].Refresh(day == Selected);
        NoviceTaskItem.Fill(this, m_TaskListContentRectTransform,
            Configs.TotalTaskList[Selected].TaskConfigs.Select(static task => task.Value).OfType<NoviceTaskConfig>()).Forget();
    }
}

/// <summary>One of the first days. The last one shows what it brings.</summary>
public sealed class NoviceTaskDayItem : Cell<int>
{
    Button m_SwitchdayButton;
    Image m_BorderImage;
    RectTransform m_HighLightRectTransform;
    RectTransform m_unlockRectTransform;
    RectTransform m_finishRectTransform;
    RectTransform m_DayLockRectTransform;
    RichText m_DayNumRichText;
    Image m_itemIconImage;
    RichText m_iconNumRichText;

    int day;

    public override void OnInit()
    {
        base.OnInit();
        day = Given;
        m_DayNumRichText.Text = Ls("WhichDay", day + 1);
        m_SwitchdayButton.Click += () =>
        {
            Sounds.Play(Sounds.Tab);
            ((NoviceTaskUIForm)Parent).Select(day);
        };
        List<Tasklist> days = Database.Get<NoviceTaskDataBase>().TotalTaskList;
        if (day < days.Count - 1 || days[day].TaskConfigs[^1].Value is not { } last)
            return;
        m_BorderImage.Object.Active = m_itemIconImage.Object.Active = true;
        Bind.Sprite(this, m_itemIconImage, last.TaskReward.GetItemIcon());
        m_iconNumRichText.Text = last.TaskReward.GetCount() > 1 ? $"×{last.TaskReward.GetCount()}" : "";
    }

    public void Refresh(bool isSelected)
    {
        bool isGrand = m_itemIconImage.Object.Active, isOpen = NoviceTaskUIForm.IsOpen(day);
        bool isDone = NoviceTaskUIForm.Of(day).All(static task => task.NoviceStatus == NoviceTaskItemStatus.Claim);
        m_HighLightRectTransform.Object.Active = isSelected;
        m_finishRectTransform.Object.Active = isDone;
        m_unlockRectTransform.Object.Active = isOpen && !isDone && !isGrand;
        m_DayLockRectTransform.Object.Active = !isOpen && !isGrand;
    }
}

/// <summary>A task of the first days, with what it brings.</summary>
public sealed class NoviceTaskItem : Cell<NoviceTaskConfig>
{
    RewardItem m_RewardItem;
    RichText m_TaskDescRichText;
    RichText m_TaskProgressRichText;
    Image m_FillImage;
    RectTransform m_TaskRewardReceivedRectTransform;
    Button m_WayButton;
    Image m_SignImage;

    public override void OnInit()
    {
        base.OnInit();
        NoviceTaskConfig config = Given;
        if (Account.Instance.NoviceTaskData.Find(config.Guid) is not { } task)
            return;
        int progress = NoviceTaskUIForm.IsOpen(task.Days) ? task.Progress : 0;
        m_TaskDescRichText.Text = Text(config.TaskDesc);
        ProgressBar.Show(m_FillImage, m_TaskProgressRichText, progress, config.DailyTaskTarget);
        m_RewardItem.ShowReward(config.TaskReward);
        m_RewardItem.HideName();
        m_TaskRewardReceivedRectTransform.Object.Active = task.NoviceStatus == NoviceTaskItemStatus.Claim;
        TaskWay.Lead(this, m_WayButton, m_SignImage,
            NoviceTaskUIForm.IsOpen(task.Days) && task.NoviceStatus == NoviceTaskItemStatus.UnComplete ? TaskWay.Of(task.Key) : null);
    }
}
