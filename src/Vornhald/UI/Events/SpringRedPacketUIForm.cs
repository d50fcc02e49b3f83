namespace Vornhald.UI;

/// <summary>An envelope for every day of a festival. Today's is there for the taking; whoever missed one is helped out.</summary>
public sealed class SpringRedPacketUIForm : FestivalUIForm<SignUpActivityItemData>
{
    [At("Night")] Image m_NightImage;
    [At("Stage")] Image m_StageImage;
    [At("Stage/Floor")] Image m_FloorImage;
    [At("Stage/Packet/Picture")] Image m_PictureImage;
    Button m_PacketButton;
    RichText m_DayNameRichText;
    RectTransform m_RewardsRectTransform;
    Button m_OpenButton;
    RichText m_HintRichText;
    RectTransform m_DaysRectTransform;
    [At("TopBar/Label")] RichText m_TitleRichText;

    SignUpActivityItemData festival = null!;
    bool isPaying;

    internal int Selected { get; private set; }

    SpringRedPacket Config => (SpringRedPacket)festival.GetActivityConfig()!;
    int Today => festival.GetDayIndex(TrustedClock.Now);

    protected internal override void GoOnFrom(PageUIForm before) => Select(((SpringRedPacketUIForm)before).Selected);

    public override void OnInit()
    {
        base.OnInit();
        festival = Given;
        (m_NightImage.Color, m_StageImage.Color, m_FloorImage.Color) = (Config.Look.Night.Color, Config.Look.Stage.Color, Config.Look.Floor.Color);
        Bind.Sprite(this, m_PictureImage, Config.Look.Decoration);
        m_TitleRichText.Text = Text(Config.Name);
        m_OpenButton.Do(OpenPacket);
        m_PacketButton.Do(OpenPacket);
        Select(Math.Clamp(Today, 1, Config.SpringSignInConfigs.Count));
        if (Selected == Today)
            OpenPacket().Forget(); // that of today waits for nothing
    }

    bool IsTaken(int day) => festival.SignClearRewardDic.GetValueOrDefault(day) == SignUpActivityRewardType.OldNoReward;
    /// <summary>Free today, and with a little help afterwards.</summary>
    bool CanOpen(int day) => !IsTaken(day) && day <= Today;

    internal void Select(int day)
    {
        Selected = day;
        bool isToday = day == Today;
        m_DayNameRichText.Text = Ls("WhichDay", day);
        m_OpenButton.Object.Active = m_PacketButton.Interactable = CanOpen(day);
        m_OpenButton.Object.SetLabel(isToday ? Ls("Envelope.Open") : Videos.Label(AdPlaceId.ActivitySignUp, Ls("Envelope.Late")));
        m_OpenButton.DimUnless(() => isToday || Videos.CanPay(AdPlaceId.ActivitySignUp));
        m_HintRichText.Text = IsTaken(day) ? Ls("Envelope.Taken") : day > Today ? Ls("Envelope.ToCome", day - Today) : "";
        RewardList.Show(this, m_RewardsRectTransform, Config.SpringSignInConfigs[day - 1].RewardList).Forget();
        SpringRedPacketItem.Fill(this, m_DaysRectTransform, Enumerable.Range(1, Config.SpringSignInConfigs.Count)
            .Select(number => (number, Config.Look.Decoration, number == Selected, IsTaken(number), number == Today && CanOpen(number)))).Forget();
    }

    async Task OpenPacket()
    {
        int day = Selected;
        if (isPaying || !CanOpen(day))
            return;
        isPaying = true; // two buttons lead here, and a video takes its time
        bool isPaid = day == Today || await Videos.Pay(AdPlaceId.ActivitySignUp);
        isPaying = false;
        if (!isPaid || !CanOpen(day))
            return;
        // It is his before anything moves.
        IReadOnlyList<RewardBaseConfig> given = Claim.Pay(Config.SpringSignInConfigs[day - 1].RewardList,
            () => festival.CompleteActivitySignUp(TrustedClock.Now, day), popup: false);
        Sounds.Play("event:/UI/Button/Button-ReceiveChest");
        await m_PictureImage.Rect.Shake();
        Payout.Show([.. given]);
        if (SceneObject.IsAlive()) // he may have left meanwhile
            Select(Selected);
    }
}

/// <summary>One day's envelope.</summary>
public sealed class SpringRedPacketItem : Cell<(int, AssetRef, bool, bool, bool)>
{
    [At("")] Button m_DayButton;
    Image m_PictureImage;
    RichText m_DayNumRichText;
    RectTransform m_HighLightRectTransform;
    RectTransform m_TakenRectTransform;
    RectTransform m_RemindRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        (int day, AssetRef picture, bool isSelected, bool isTaken, bool isWaiting) = Given;
        Bind.Sprite(this, m_PictureImage, picture, fadeSeconds: 0);
        m_PictureImage.Alpha = isTaken ? 0.35f : 1;
        m_DayNumRichText.Text = Ls("WhichDay", day);
        m_HighLightRectTransform.Object.Active = isSelected;
        m_TakenRectTransform.Object.Active = isTaken;
        m_RemindRectTransform.Object.Active = isWaiting;
        m_DayButton.Click += () =>
        {
            Sounds.Play(Sounds.Tab);
            ((SpringRedPacketUIForm)Parent).Select(day);
        };
    }
}
