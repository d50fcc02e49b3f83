namespace Vornhald.UI;

/// <summary>The instruments of a running battle. They keep to the edges: the middle belongs to the fight.</summary>
public sealed partial class BattleInfoUIForm : BaseUIForm
{
    RichText m_TimeRichText;
    RichText m_RoundRichText;
    RichText m_KillLabelRichText;
    RichText m_CoinLabelRichText;
    Button m_MenuButton;
    Button m_DebugButton;
    OxygenSliderController m_OxygenSlider;
    ScreenFxUIGroup m_ScreenFx;

    NightWords m_NightWords;

    const float ClockBesideRound = 0.8f;

    OuterSystem.PlayerControllerSystem gains;
    Shown shownSeconds, shownKills;

    public override bool CoversOthers => false;
    protected override bool EnableVolume => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { OpenSound = null, CloseSound = null, Release = true };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    static Entity Hero => Battle.Hero;

    public override void OnInit()
    {
        base.OnInit();
        gains = Battle.Gains;
        m_MenuButton.Click += static () => UIComponent.Current.Open<PauseUIForm>();
        UIForms.Bind(m_DebugButton, nameof(DataDebugWindow));
        m_DebugButton.Object.Active = ChannelSetting.Current.BuildForTest;
        FollowGains();
        FollowReinforcement();
        FollowFate();
        FollowProps();
        FollowRun();
        if (Director.IsEndless)
        {
            m_RoundRichText.Object.Active = true;
            m_TimeRichText.Rect.Scale = new Vector2(ClockBesideRound);
            RegisterUIMessageReceiver(UIMessageKey.RefreshEndlessRound, ShowRound);
            ShowRound();
        }
        m_MagnetAdRewardButton.Do(TakeMagnet);
        m_MagnetAdRewardButton.Rect.Slide(Hidden, isIn: false, 0).Forget();
        RegisterUIMessageReceiver(UIMessageKey.ShowMagnetAdReward, () => OfferMagnet().Forget());
        RegisterUIMessageReceiver(UIMessageKey.CreateBoss, boss => Show<BossHpBar>(m_BossHpBarRootRectTransform, boss));
        RegisterUIMessageReceiver(UIMessageKey.CreateItemIndicator, thing => Show<ItemIndicator>(m_ItemIndicatorRootRectTransform, thing));
    }

    public override void OnOpen()
    {
        base.OnOpen();
        RefreshEndlessWeapon(); // the battle has set its rules since the form was loaded
    }

    public void Teach(NightTask? task) => m_NightWords.Show(task);

    void Show<T>(RectTransform place, Entity thing) where T : Cell<Entity> => Cells.Add<T, Entity>(this, place, thing).Forget();

    void ShowRound() => m_RoundRichText.Text = Ls("UI.Round", Director.TotalEndlessRound);

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current == null)
            return;
        int seconds = (int)Director.Time, kills = Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt;
        if (shownSeconds.Changes(seconds))
        {
            m_TimeRichText.Text = seconds.AsClock();
            CountReinforcement(seconds);
        }
        if (shownKills.Changes(kills))
            m_KillLabelRichText.Text = kills.InDigits();
        ShowFanaticism();
        ShowCrates();
        ShowFate();
        ShowRun();
        ShowFigures();
    }
}
