using System.Collections.Frozen;

namespace Vornhald.UI;

/// <summary>The board by the door: what is new in the game, and what its makers want to say.</summary>
public sealed class NoticeBoardUIForm : BaseUIForm
{
    Button m_CloseButton;
    [At("BoardCanvas")] VornhaldBoard m_Board;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    static BoardSystem Notices => GameHost.Current.Notices;

    /// <summary>Something hangs there that came since the player last played.</summary>
    public static Task<bool> CheckNew() => Notices.CheckNew("");

    public override void OnInit()
    {
        base.OnInit();
        m_CloseButton.Do(Close);
        RegisterUIMessageReceiver(UIMessageKey.CloseNoticeBoard, () => Close().Forget());
        WhenReleased(Notices.CancelWebRequest);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        ShowNotices().Forget();
    }

    async Task ShowNotices()
    {
        await CheckNew();
        if (SceneObject.IsAlive())
            m_Board.RefreshNavigationBar();
    }
}

/// <summary>Notices by group, and the page of the one that is chosen.</summary>
public sealed class VornhaldBoard : UIGroupBase
{
    [At("NavigationBar")] ToggleGroup m_GroupsToggleGroup;
    [At("NavigationBar/Row")] RectTransform m_GroupsRectTransform;
    [At("SubNavigationBar/Content")] ToggleGroup m_TitlesToggleGroup;
    [At("SubNavigationBar/Content/Row")] RectTransform m_TitlesRectTransform;
    CanvasGroup m_PageCanvasGroup;
    Image m_PictureImage;
    RichText m_HeadlineRichText;
    RichText m_StoryRichText;
    Button m_LinkButton;
    RichText m_EmptyRichText;
    List<NoticeBar> groups = [];
    BoardTitle? chosen;
    Action follow = static () => { };

    static BoardSystem Notices => GameHost.Current.Notices;

    public override void OnInit()
    {
        base.OnInit();
        m_LinkButton.Click += () => follow();
    }

    public async void RefreshNavigationBar()
    {
        groups = await NoticeBar.Fill(this, m_GroupsRectTransform, Notices.Titles.GroupBy(static title => title.Group), bar =>
        {
            bar.Toggle.Group = m_GroupsToggleGroup;
            bar.Toggle.WhenChosen(() => RefreshSubNavigationBar(bar.Notices));
        });
        if (groups.Count > 0)
            groups[0].Toggle.IsOn = true;
        else if (SceneObject.IsAlive())
            m_EmptyRichText.Object.Active = true;
    }

    async void RefreshSubNavigationBar(IEnumerable<BoardTitle> notices)
    {
        List<NoticeSlip> slips = await NoticeSlip.Fill(this, m_TitlesRectTransform, notices, slip =>
        {
            slip.Toggle.Group = m_TitlesToggleGroup;
            slip.Toggle.WhenChosen(() => RefreshWebView(slip.Notice).Forget());
        });
        if (slips.Count > 0)
            slips[0].Toggle.IsOn = true;
    }

    async Task RefreshWebView(BoardTitle notice)
    {
        chosen = notice;
        Notices.MarkRead(notice);
        groups.ForEach(static group => group.ShowMark());
        m_PageCanvasGroup.Alpha = 0;
        if (Notices.Details.GetValueOrDefault(notice.Id) == null)
            await Notices.BoardRequest("", notice.Id);
        if (Notices.Details.GetValueOrDefault(notice.Id)?.UrlLink is not { } address)
            return;
        // What isn't written for the game is a page for a browser.
        NoticePage page = await Notices.Read(address) ?? new NoticePage(notice.Name, null, null, "L@Notice.Read", address);
        if (chosen == notice) // the player may have gone on to another one meanwhile
            Show(page);
    }

    void Show(NoticePage page)
    {
        if (!SceneObject.IsAlive())
            return;
        m_HeadlineRichText.Text = MailText.Localize(page.Headline);
        m_StoryRichText.Text = MailText.Localize(page.Story);
        Bind.Sprite(this, m_PictureImage, page.Picture ?? "");
        m_LinkButton.Object.SetLabel(MailText.Localize(page.Button));
        m_LinkButton.Object.Active = page.Message != null && (PageMessage.Parse(page.Message) is not { } message || CanDo(message));
        follow = () => OnWebMessageReceived(page.Message);
        m_PageCanvasGroup.Fade(1, 0.4f).Forget();
    }

    /// <summary>Nothing is offered that this edition doesn't have.</summary>
    static bool CanDo(PageMessage message) => message.Path != "openUI" || FormOf(message) != null;

    /// <summary>The screens to which a notice may lead: those that the player opens himself, and can leave.</summary>
    internal static readonly FrozenSet<Type> Offered = FrozenSet.ToFrozenSet(
    [
        typeof(AirDropUIForm), typeof(BartendingUIForm), typeof(CdPlayerUIForm), typeof(CdkeyUIForm), typeof(CloudSaveUIForm), typeof(CollectionUIForm),
        typeof(DailyWeeklyOverSeaTaskUIForm), typeof(EventUIForm), typeof(GlobalEnhancementOverSeaUIForm), typeof(HelpUIForm), typeof(MailBoxUIForm),
        typeof(MapOverseaUIForm), typeof(OverseasHeroManageUIForm), typeof(PetUIForm), typeof(RecommendUIForm), typeof(RepositoryUIForm), typeof(SettingUIForm),
        typeof(StoreOverSeaUIForm), typeof(SummerDrinkUIForm), typeof(SupplyBoxUIForm), typeof(WeaponWorkingUIForm),
    ]);

    static Type? FormOf(PageMessage message) => message.Arguments.TryGetValue("formName", out string? name) && UIForms.Find(name) is { } form
        && Offered.Contains(form) ? form : null;

    /// <summary>What a page asks for: a screen of the game or a page of the web, and nothing else.</summary>
    public static void OnWebMessageReceived(string? link)
    {
        PageMessage? message = PageMessage.Parse(link);
        Log.Info($"A notice asks for {message?.Path ?? "a page"}");
        if (message == null)
            Browser.Open(link);
        else if (message.Path == "openUI")
            OnReceivedOpenUI(message);
        else if (message.Path == "openUrl")
            OnReceivedOpenUrl(message);
    }

    public static void OnReceivedOpenUI(PageMessage message)
    {
        if (FormOf(message) is not { } form)
            return;
        UIComponent.Current.Open(form, onOpen: shown => (shown as BaseUIForm)?.OnReceivedWebViewMessage(message.Path, message.Arguments));
        SendUIMessage(UIMessageKey.CloseNoticeBoard);
    }

    public static void OnReceivedOpenUrl(PageMessage message)
    {
        if (message.Arguments.TryGetValue("protocol", out string? protocol) && message.Arguments.TryGetValue("address", out string? address))
            Browser.Open($"{protocol}://{address}");
    }
}

/// <summary>The tab of a group.</summary>
public sealed class NoticeBar : Cell<IGrouping<string, BoardTitle>>
{
    [At("")] public Toggle Toggle;
    RichText m_LabelRichText;
    Image m_RedPointImage;

    internal IGrouping<string, BoardTitle> Notices { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Notices = Given;
        m_LabelRichText.Text = Notices.Key == "" ? Ls("Notice.Others") : MailText.Localize(Notices.Key);
        ShowMark();
    }

    internal void ShowMark() => m_RedPointImage.Object.Active = !Notices.All(GameHost.Current.Notices.IsRead);
}

/// <summary>The slip of one notice.</summary>
public sealed class NoticeSlip : Cell<BoardTitle>
{
    [At("")] public Toggle Toggle;
    RichText m_LabelRichText;
    Image m_RedPointImage;

    internal BoardTitle Notice { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Notice = Given;
        m_LabelRichText.Text = MailText.Localize(Notice.Name);
        m_RedPointImage.Object.Active = !GameHost.Current.Notices.IsRead(Notice);
        Toggle.ValueChanged += _ => m_RedPointImage.Object.Active = false;
    }
}
