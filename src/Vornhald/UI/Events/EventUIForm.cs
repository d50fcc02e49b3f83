namespace Vornhald.UI;

/// <summary>Everything that is going on for a while, and the calendars.</summary>
public sealed class EventUIForm : PageUIForm
{
    ScrollRect m_EntryScrollViewScrollRect;

    static SignInData Calendars => Account.Instance.SignInData;

    static IEnumerable<EventView> Entries
    {
        get
        {
            if (Calendars.CurSignNum < Database.Get<DaysSignInOverSeaDatabase>()!.Values.Count)
            {
                yield return new("ui/icons/star", "Script/Event.Week", "Script/Event.WeekDesc",
                    static () => UIComponent.Current.Open<DaysSignInOverSeaUIForm>(), static () => Calendars.CanSignIn);
            }
            yield return new("ui/icons/calendar", "Script/Event.Month", "Script/Event.MonthDesc",
                static () => UIComponent.Current.Open<MonthlySignInUIForm>(), static () => Calendars.CanMonthlySignIn);
            yield return new("ui/icons/luck", "Script/Event.Lottery", "Script/Event.LotteryDesc",
                static () => UIComponent.Current.Open<DailyLotteryUIForm>(), static () => Account.Instance.LotteryData.CanGetLuckyLottery);
        }
    }

    public static bool HasNews => Entries.Any(static entry => entry.HasNews());

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        Cells.Fill<EventEntry>(this, m_EntryScrollViewScrollRect.Content!, Entries).Forget();
    }
}

/// <summary>Something to open, and whether it waits for the player.</summary>
public sealed record EventView(AssetRef Icon, LocalizedString Name, LocalizedString Desc, Action Open, Func<bool> HasNews);

public sealed class EventEntry : UIGroupBase
{
    [At("")] Button m_EntryButton;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    RectTransform m_RedTipsRectTransform;

    EventView? entry;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        entry = userData as EventView;
        if (entry == null)
            return;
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
        m_RedTipsRectTransform.Object.Active = entry?.HasNews() == true;
    }
}
