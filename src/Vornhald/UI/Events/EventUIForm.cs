namespace Vornhald.UI;

/// <summary>Everything that is going on for a while, and the calendars.</summary>
public sealed class EventUIForm : PageUIForm
{
    ScrollRect m_EntryScrollViewScrollRect;

    LocalizedString[] shown = [];
    EventView[] entries = [];
    float untilLook;

    static SignInData Calendars => Account.Instance.SignInData;
    static LotteryData Cards => Account.Instance.LotteryData;

    /// <summary>Whoever has been here on so many evenings knows what there is. Until then one thing calls him after the other.</summary>
    const int NewFor = 3;

    /// <summary>What lasts only for a while comes first.</summary>
    static IEnumerable<EventView> Entries
    {
        get
        {
            foreach (BaseActivityItemData festival in Account.Instance.ActivityData.OpenActivityItemList)
            {
                if (festival is not PassOverSeaData && festival.GetActivityConfig() is { IsOver: false } config && Festivals.Screen(festival) != null)
                    yield return new(config.EntryIcon, config.Name, config.EntryDesc, () => Festivals.Open(festival), () => festival.HasNews,
                        () => Festivals.TimeLeft(festival.EndTime));
            }
            if (!NoviceTaskUIForm.IsOver)
            {
                yield return new("ui/icons/tasks", "Script/Event.FirstDays", "Script/Event.FirstDaysDesc",
                    static () => UIComponent.Current.Open<NoviceTaskUIForm>(),
                    static () => NoviceTaskUIForm.HasReward,
                    static () => Ls("Festival.Day", Math.Min(Calendars.NoviceTaskDay, Database.Get<NoviceTaskDataBase>().TotalTaskList.Count)));
            }
            int days = Database.Get<DaysSignInOverSeaDatabase>().Values.Count;
            if (Calendars.CurSignNum < days || !Account.Instance.NoviceSupportReward) // the second column pays for past days, too
            {
                yield return new("ui/icons/star", "Script/Event.Week", "Script/Event.WeekDesc",
                    static () => UIComponent.Current.Open<DaysSignInOverSeaUIForm>(),
                    static () => Calendars.CanSignIn, () => $"{Calendars.CurSignNum}/{days}");
            }
            yield return new("ui/icons/calendar", "Script/Event.Month", "Script/Event.MonthDesc", static () => UIComponent.Current.Open<MonthlySignInUIForm>(),
                static () => Calendars.CanMonthlySignIn, static () => Ls("Festival.Day", Calendars.MonthlySignInNum + (Calendars.CanMonthlySignIn ? 1 : 0)));
            yield return new("ui/icons/luck", "Script/Event.Lottery", "Script/Event.LotteryDesc", static () => UIComponent.Current.Open<DailyLotteryUIForm>(),
                static () => Cards.CanGetLuckyLottery, static () => Ls("Event.CardsLeft", DailyLotteryUIForm.OthersLeft + (Cards.CanGetLuckyLottery ? 1 : 0)));
            AccumulatedRechargeData thanks = Account.Instance.AccumulatedRechargeData;
            yield return new("ui/icons/heart", "Script/Event.Thanks", "Script/Event.ThanksDesc",
                static () => UIComponent.Current.Open<AccumulatedRechargeUIForm>(),
                () => thanks.HasReward, () => Ls("Event.Points", thanks.CurrentPoint));
        }
    }

    public static bool HasNews => Entries.Any(static entry => entry.HasNews());

    public override void OnInit()
    {
        base.OnInit();
        Show();
    }

    internal bool Calls(EventView entry) => entry.HasNews()
        && (Openings.EveningsSince<EventUIForm>() >= NewFor || Array.Find(entries, static other => other.HasNews())?.Name == entry.Name);

    /// <summary>Festivals come and go, and the first days end, while somebody is here.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        if ((untilLook -= Time.UnscaledDelta) <= 0)
            Show();
    }

    void Show()
    {
        untilLook = 0.5f;
        entries = [.. Entries];
        if (entries.Select(static entry => entry.Name).SequenceEqual(shown))
            return;
        shown = [.. entries.Select(static entry => entry.Name)];
        EventEntry.Fill(this, m_EntryScrollViewScrollRect.Content!, entries).Forget();
    }
}

/// <summary>Something to open, whether it waits for the player, and how far it is.</summary>
public sealed record EventView(AssetRef Icon, LocalizedString Name, LocalizedString Desc, Action Open, Func<bool> HasNews, Func<string> Tip);

public sealed class EventEntry : Cell<EventView>
{
    [At("")] Button m_EntryButton;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_TipRichText;
    RectTransform m_RedTipsRectTransform;

    EventView? entry;
    float untilLook;

    public override void OnInit()
    {
        base.OnInit();
        entry = Given;
        Bind.Sprite(this, m_IconImage, entry.Icon);
        m_NameRichText.Text = Text(entry.Name);
        m_DescRichText.Text = Text(entry.Desc);
        m_EntryButton.Click += () =>
        {
            Sounds.Play(Sounds.PanelOpen);
            entry.Open();
        };
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (entry == null || (untilLook -= Time.UnscaledDelta) > 0)
            return;
        untilLook = 0.5f;
        m_RedTipsRectTransform.Object.Active = ((EventUIForm)Parent).Calls(entry);
        m_TipRichText.Text = entry.Tip();
    }
}
