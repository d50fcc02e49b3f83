namespace Vornhald.UI;

/// <summary>Letters, and what came with them.</summary>
public sealed class MailBoxUIForm : PageUIForm
{
    ScrollRect m_MailBoxScrollViewScrollRect;
    RichText m_MailNumRichText;
    RectTransform m_EmptyRectTransform;
    Button m_DeleteAllButton;
    MailPanelUIGroup m_MailPanel;

    /// <summary>The others move up as these are put away: a thousand would take seconds to open.</summary>
    const int MostShown = 100;

    static readonly EnumMailReadState[] order =
        [EnumMailReadState.VersionMismatch, EnumMailReadState.Received, EnumMailReadState.Read, EnumMailReadState.GotReward];

    public static ClientMailData? Store => Account.Instance.MailData.ClientMailData;
    public static EnumMailReadState State(MailInfo mail) => mail.IsOver(TrustedClock.UtcNow) ? EnumMailReadState.Deleted
        : Store?.MailStates.GetValueOrDefault(mail.Id) ?? EnumMailReadState.Deleted;
    static bool HasReward(MailInfo mail) => Store?.HasGift(mail) == true;
    static bool CanGo(MailInfo mail) =>
        State(mail) == EnumMailReadState.GotReward || State(mail) == EnumMailReadState.Read && mail.Gifts.Count == 0;

    /// <summary>Something is unread or waits to be taken.</summary>
    public static bool HasNews => Store?.ReceivedMails.Exists(static mail => State(mail) == EnumMailReadState.Received || HasReward(mail)) == true;

    public override void OnInit()
    {
        base.OnInit();
        m_DeleteAllButton.Click += () =>
        {
            Sounds.Play(Sounds.Error);
            Delete(Store!.ReceivedMails.Where(CanGo));
        };
        RefreshMailBox();
    }

    public void RefreshMailBox()
    {
        Take(); // more may have come while he reads
        MailInfo[] mails = [.. Store?.ReceivedMails.Where(static mail => State(mail) != EnumMailReadState.Deleted) ?? []];
        m_EmptyRectTransform.Object.Active = mails.Length == 0;
        m_MailNumRichText.Object.Active = m_DeleteAllButton.Object.Active = mails.Length > 0;
        m_MailNumRichText.Text = Ls("MailUI.Count", mails.Length);
        m_DeleteAllButton.Interactable = mails.Any(CanGo);
        MailItem.Fill(this, m_MailBoxScrollViewScrollRect.Content!, mails.OrderBy(static mail => Array.IndexOf(order, State(mail))).Take(MostShown)).Forget();
    }

    public void OpenMail(MailInfo mail)
    {
        if (State(mail) == EnumMailReadState.VersionMismatch)
        {
            RightTips.ShowTips(Ls("MailUI.Newer"));
            return;
        }
        Store!.ReadMail(mail.Id);
        GameHost.Current.AccountServices.Mailbox.Save(Store);
        m_MailPanel.Open(mail);
        RefreshMailBox();
    }

    /// <summary>What came with letters is his as soon as he looks into the box; they are still there to be read.</summary>
    static void Take()
    {
        if (Store?.ReceivedMails.Where(HasReward).ToArray() is not { Length: > 0 } paying)
            return;
        Claim.Take(paying.SelectMany(static mail => mail.Gifts), () =>
        {
            foreach (MailInfo mail in paying)
            {
                Store.ReadMail(mail.Id);
                Account.Instance.MailData.GotMailReward(mail.Id);
            }
        });
        GameHost.Current.AccountServices.Mailbox.Save(Store);
    }

    public void Delete(IEnumerable<MailInfo> mails)
    {
        foreach (MailInfo mail in mails.ToArray())
            Store!.DeleteMail(mail.Id);
        GameHost.Current.AccountServices.Mailbox.Save(Store!);
        RefreshMailBox();
    }
}

public sealed class MailItem : Cell<MailInfo>
{
    [At("")] Button m_OpenButton;
    Image m_SenderIconImage;
    RichText m_TitleTextRichText;
    RichText m_SenderTextRichText;
    RichText m_TimeTextRichText;
    RectTransform m_NewIconRectTransform;
    RectTransform m_TakenRectTransform;
    RewardItem m_RewardItem;

    MailBoxUIForm Form => (MailBoxUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        MailInfo mail = Given;
        m_TitleTextRichText.Text = MailText.Localize(mail.Title);
        MailText.ShowSender(this, mail, m_SenderIconImage, m_SenderTextRichText);
        EnumMailReadState state = MailBoxUIForm.State(mail);
        bool taken = state == EnumMailReadState.GotReward;
        RewardBaseConfig? reward = mail.Gifts.FirstOrDefault();
        m_RewardItem.SceneObject.Active = reward != null;
        m_RewardItem.ShowReward(reward);
        m_RewardItem.HideName();
        if (taken)
            m_RewardItem.MaskReward();
        m_TakenRectTransform.Object.Active = taken;
        SceneObject.GetOrAdd<CanvasGroup>().Alpha = state == EnumMailReadState.VersionMismatch ? 0.5f : 1;
        m_NewIconRectTransform.Object.Active = state == EnumMailReadState.Received || reward != null && !taken;
        m_TimeTextRichText.Text = taken ? mail.CreateDateTime.AsDate() : MailText.Days(mail);
        m_OpenButton.Click += () => Form.OpenMail(mail);
    }
}

/// <summary>One letter.</summary>
public sealed class MailPanelUIGroup : WindowUIGroup<MailInfo>
{
    [At("Window/SenderIcon")] Image m_SenderIconImage;
    [At("Window/TitleText")] RichText m_TitleTextRichText;
    [At("Window/SenderText")] RichText m_SenderTextRichText;
    [At("Window/TimeText")] RichText m_TimeTextRichText;
    [At("Window/MailScrollView")] ScrollRect m_MailScrollViewScrollRect;
    [At("Window/MailScrollView/Content/MailText")] RichText m_MailTextRichText;
    [At("Window/RewardScrollView")] ScrollRect m_RewardScrollViewScrollRect;
    [At("Window/Buttons/Delete")] Button m_DeleteButton;

    MailBoxUIForm Form => (MailBoxUIForm)Parent;
    MailInfo mail = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_DeleteButton.Click += () =>
        {
            Sounds.Play(Sounds.Error);
            Form.Delete([mail]);
            Close();
        };
    }

    protected override void OnOpen()
    {
        mail = Given;
        MailText.ShowSender(this, mail, m_SenderIconImage, m_SenderTextRichText);
        m_TitleTextRichText.Text = MailText.Localize(mail.Title);
        m_MailTextRichText.Text = MailText.Localize(mail.Content);
        m_TimeTextRichText.Text = $"{mail.CreateDateTime.AsDate()}   {MailText.Days(mail)}";
        Refresh();
    }

    /// <summary>The words leave as much room as the gifts need, up to a few rows.</summary>
    void MakeRoom(int gifts)
    {
        const int MostRows = 3;
        const float Apart = 24;
        LayoutGroup grid = m_RewardScrollViewScrollRect.Content!.Object.Get<LayoutGroup>()!;
        RectTransform area = m_RewardScrollViewScrollRect.Rect;
        area.SizeDelta = area.SizeDelta with { Y = Math.Min(MostRows, (gifts + grid.Columns - 1) / grid.Columns) * (grid.CellSize.Y + grid.Spacing.Y) + Apart };
        m_MailScrollViewScrollRect.Rect.OffsetMin = m_MailScrollViewScrollRect.Rect.OffsetMin with { Y = area.AnchoredPosition.Y + area.SizeDelta.Y + Apart };
    }

    async void Refresh()
    {
        bool taken = MailBoxUIForm.State(mail) == EnumMailReadState.GotReward;
        MakeRoom(mail.Gifts.Count);
        foreach (RewardItem cell in await RewardItem.Fill(this, m_RewardScrollViewScrollRect.Content!, mail.Gifts))
        {
            cell.HideName();
            if (taken)
                cell.MaskReward();
        }
    }
}
