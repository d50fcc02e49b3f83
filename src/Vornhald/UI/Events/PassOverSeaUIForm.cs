namespace Vornhald.UI;

/// <summary>The season: tasks bring light, light burns lamps, and each lamp gives one reward to everybody and one to ticket holders.</summary>
public sealed class PassOverSeaUIForm : PageUIForm
{
    Toggle m_RewardsToggle;
    Toggle m_TasksToggle;
    PassRewardPage m_RewardPage;
    PassTaskPage m_TaskPage;
    PassPurchasePage m_PurchasePage;
    PassBuyLevelPage m_BuyLevelPage;
    RichText m_PassNameAndTimeRichText;
    RichText m_GoalRichText;
    RichText m_NowLevelRichText;
    RichText m_scheduleRichText;
    [At("ProgressPage/Bar/Fill")] Image m_FillImage;
    Button m_BuyLevelButton;

    PassOverSeaData? season;
    Shown shownMinutes;

    /// <summary>The one that is on; null between two seasons.</summary>
    public static PassOverSeaData? Current => Account.Instance.ActivityData.OpenPasses.FirstOrDefault();
    public static bool HasNews => Current is { } season && (season.HasReward || season.HasTask);
    internal PassOverSeaData Season => season ??= Current ?? throw new InvalidOperationException("No season is on.");
    internal PassOverSeaActivity Config => Season.GetPassOverSeaActivity()!;
    internal PassPurchasePage Tickets => m_PurchasePage;

    public override void OnInit()
    {
        base.OnInit();
        m_RewardsToggle.WhenChosen(() => Show(m_RewardPage, m_TaskPage));
        m_TasksToggle.WhenChosen(() => Show(m_TaskPage, m_RewardPage));
        m_BuyLevelButton.Click += () => m_BuyLevelPage.Open();
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, () =>
        {
            m_PurchasePage.Close();
            Refresh();
        });
        if (Season.Rows.Select(static row => row.FreeReward).OfType<HeroRewardConfig>()
            .All(static hero => Account.Instance.HeroData.GetHeroItemData(hero.HeroGuid) != null))
            m_GoalRichText.Text = Ls("Season.Stayed"); // since an earlier season
        Take();
        m_RewardPage.Open();
        ShowLevel();
    }

    /// <summary>Tasks that are done give their light, and lamps that burn their rewards.</summary>
    void Take()
    {
        if (Season.HasTask || Season.HasReward || Season.StoragePassTokens > 0)
            Claim.Take(Season.Settle());
    }

    static void Show(UIGroupBase page, UIGroupBase other)
    {
        Sounds.Play(Sounds.Tab);
        other.Close();
        page.Open();
    }

    /// <summary>Shows everything anew after light, levels or a ticket have come.</summary>
    public void Refresh()
    {
        Take();
        ShowLevel();
        UIGroupBase page = m_RewardsToggle.IsOn ? m_RewardPage : m_TaskPage;
        page.Open();
    }

    /// <summary>Whether levels can be bought: not in the season's last days, and not at the top.</summary>
    internal bool SellsLevels => Season.SaleEnd > TrustedClock.Now && Season.NowLevel < PassOverSeaData.HighestLevel;

    internal void ShowLevel()
    {
        bool isTop = Season.NowLevel >= PassOverSeaData.HighestLevel;
        m_BuyLevelButton.Object.Active = SellsLevels;
        m_NowLevelRichText.Text = Season.NowLevel.InDigits();
        m_scheduleRichText.Text = isTop ? "" : $"{Season.NowExp}/{Config.ExpPerLevel}";
        m_FillImage.Fill(isTop ? 1 : (float)Season.NowExp / Config.ExpPerLevel, 0.3f).Forget();
    }

    /// <summary>First until nothing is sold any more: whoever waits for the last day with his ticket has to know which it is.</summary>
    string TimeLeft => Season.SaleEnd > TrustedClock.Now ? Festivals.TimeLeft(Season.SaleEnd) : TrustedClock.Until(Season.EndTime) switch
    {
        { Days: > 0 and var days } => Ls("Season.LastDays", days),
        var left => Ls("Season.LastHours", left.Hours + 1),
    };

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (!Season.Enable && !IsLeaving) // it ended while he stood here; what it owes is paid in the hall
            Close().Forget();
        if (!shownMinutes.Changes((int)TrustedClock.Until(Season.EndTime).TotalMinutes))
            return;
        m_BuyLevelButton.Object.Active = SellsLevels;
        m_PassNameAndTimeRichText.Text = TimeLeft;
    }
}

/// <summary>The lamps with their rewards, and the medals for light above the last one.</summary>
public sealed class PassRewardPage : UIGroupBase
{
    const float RoomForTokens = 320;
    const int MostFlashes = 5;

    Button m_BuyPassButton;
    ScrollRect m_ScrollViewScrollRect;
    RectTransform m_MaxLevelAreaRectTransform;
    RichText m_StorageNumRichText;
    RichText m_ExtraStorageNumRichText;
    RichText m_ExtraWordsRichText;

    float low;
    int? seenLevel;

    PassOverSeaUIForm Form => (PassOverSeaUIForm)Parent;
    PassOverSeaData Season => Form.Season;

    public override void OnInit()
    {
        base.OnInit();
        low = m_ScrollViewScrollRect.Rect.OffsetMin.Y;
        m_BuyPassButton.Click += () => Form.Tickets.Open();
    }

    protected override async void OnOpen()
    {
        Refresh();
        List<PassOverSeaRewardItem> rows = await PassOverSeaRewardItem.Fill(this, m_ScrollViewScrollRect.Content!, Season.Rows);
        foreach (PassOverSeaRewardItem lit in rows.Where(row => row.Level > seenLevel && row.Level <= Season.NowLevel).TakeLast(MostFlashes))
            lit.Flash();
        seenLevel = Season.NowLevel;
        await Wait.Frame(Released);
        int reached = Math.Clamp(Season.NowLevel, 1, Form.Config.MaxLevel) - 1;
        if (m_ScrollViewScrollRect.Content!.Object.Children.ElementAtOrDefault(reached) is { } row)
            m_ScrollViewScrollRect.ScrollTo(row.Rect(), 0.7f).Forget();
    }

    internal void Refresh()
    {
        bool isAbove = Season.NowLevel >= Form.Config.MaxLevel;
        m_BuyPassButton.Object.Active = !Season.GetHighLevelPass && Season.SaleEnd > TrustedClock.Now;
        m_MaxLevelAreaRectTransform.Object.Active = isAbove;
        m_ScrollViewScrollRect.Rect.OffsetMin = m_ScrollViewScrollRect.Rect.OffsetMin with { Y = low + (isAbove ? RoomForTokens : 0) };
        m_StorageNumRichText.Text = $"<sprite name=passToken> {Season.StoragePassTokens}";
        m_ExtraStorageNumRichText.Text = Season.GetHighLevelPass ? "×2"
            : $"<sprite name=passToken> {Season.HighLevelPassStoragePassTokens}";
        m_ExtraWordsRichText.Text = Ls(Season.GetHighLevelPass ? "Season.Double" : "Season.Extra");
        SendUIMessage(UIMessageKey.RefreshPassOverReward);
    }
}

/// <summary>A lamp of the season: what it gives, and to whom.</summary>
public sealed class PassOverSeaRewardItem : Cell<PassRewardItem>
{
    [At("FreeReward")] PassRewardCell m_Free;
    [At("PaidReward")] PassRewardCell m_Paid;
    RichText m_levelRichText;
    RectTransform m_LevelLockRectTransform;
    RectTransform m_ImportantRectTransform;

    PassRewardItem row = null!;

    static PassOverSeaData Season => PassOverSeaUIForm.Current!;
    internal int Level => row.Level;

    /// <summary>Lights the lamp of a level that has just been reached.</summary>
    internal void Flash()
    {
        foreach (PassRewardCell cell in (PassRewardCell[])[m_Free, m_Paid])
        {
            cell.Transform.Scale = new Vector2(0.86f);
            cell.Transform.Zoom(1, 0.5f, Ease.BackOut).Forget();
        }
    }

    public override void OnInit()
    {
        base.OnInit();
        row = Given;
        m_levelRichText.Text = row.Level.InDigits();
        m_ImportantRectTransform.Object.Active = row.IsImportant;
        m_Free.Show(row.FreeReward);
        m_Paid.Show(row.PaidReward);
        RegisterUIMessageReceiver(UIMessageKey.RefreshPassOverReward, Refresh);
        Refresh();
    }

    void Refresh()
    {
        PassRewardStatus free = Season.FreePassReward.GetValueOrDefault(row.Level);
        m_LevelLockRectTransform.Object.Active = free == PassRewardStatus.InComplete;
        m_Free.Refresh(free, isLocked: false);
        m_Paid.Refresh(Season.PaidPassReward.GetValueOrDefault(row.Level), !Season.GetHighLevelPass);
    }
}

/// <summary>One of the two rewards of a lamp.</summary>
public sealed class PassRewardCell : UIGroupBase
{
    RewardItem m_RewardItem;
    RectTransform m_GetedRectTransform;
    RectTransform m_lockRectTransform;

    public void Show(RewardBaseConfig? reward) => m_RewardItem.ShowReward(reward);

    public void Refresh(PassRewardStatus status, bool isLocked)
    {
        m_lockRectTransform.Object.Active = isLocked;
        if (status != PassRewardStatus.Received || m_GetedRectTransform.Object.Active)
            return;
        m_GetedRectTransform.Object.Active = true;
        m_RewardItem.MaskReward();
    }
}
