namespace Vornhald.UI;

/// <summary>The instruments of a running battle. They keep to the edges: the middle belongs to the fight.</summary>
public sealed class BattleInfoUIForm : BaseUIForm
{
    const float ClockBesideRound = 0.8f;

    RichText m_TimeRichText;
    RichText m_RoundRichText;
    RichText m_KillLabelRichText;
    RichText m_CoinLabelRichText;
    Button m_MenuButton;
    Image m_HurtImage;
    RectTransform m_BossHpBarRootRectTransform;
    RectTransform m_ItemIndicatorRootRectTransform;
    [At("EquipmentRoot/EquipmentItem_{0}")] EquipmentItem[] m_EquipmentItems;

    OxygenSliderController m_OxygenSlider;
    ScreenFxUIGroup m_ScreenFx;
    NightWords m_NightWords;
    [At("Exp")] ExpBar m_ExpBar;
    [At("Fanaticism")] FrenzyGauge m_FrenzyGauge;
    [At("AirDrop")] CratesToCome m_CratesToCome;
    [At("PropTimerArea")] PropTimers m_PropTimers;
    [At("TimeLimitedReinforcement")] ReinforcementClock m_ReinforcementClock;
    [At("TimeLimitedFateCard")] FateHand m_FateHand;
    [At("MagnetAdReward")] MagnetOffer m_MagnetOffer;
    [At("ParkourSlider")] RunProgress m_RunProgress;
    [At("Debug")] DebugFigures m_DebugFigures;

    /// <summary>A weapon keeps the slot that it was first given.</summary>
    readonly Dictionary<WeaponDetail, EquipmentItem> slots = [];
    HeroGains gains;
    Shown shownSeconds, shownKills;
    bool isHurt;

    public override bool CoversOthers => false;
    protected override bool EnableVolume => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { OpenSound = null, CloseSound = null, Release = true };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    public override void OnInit()
    {
        base.OnInit();
        gains = Battle.Gains;
        m_MenuButton.Click += BattleScreens.Pause;
        gains.OnCoinChanged += ShowCoin;
        gains.OnItemChanged += RefreshItem;
        WhenReleased(() =>
        {
            gains.OnCoinChanged -= ShowCoin;
            gains.OnItemChanged -= RefreshItem;
        });
        ShowCoin();
        foreach (EquipmentItem slot in m_EquipmentItems)
            slot.SceneObject.Active = false;
        RefreshItem();
        RefreshEndlessWeapon();
        if (Director.IsEndless)
        {
            m_RoundRichText.Object.Active = true;
            m_TimeRichText.Rect.Scale = new Vector2(ClockBesideRound);
            RegisterUIMessageReceiver(UIMessageKey.RefreshEndlessRound, ShowRound);
            InEachLanguage(ShowRound);
        }
        RegisterUIMessageReceiver(UIMessageKey.CreateBoss, boss => BossHpBar.Add(this, m_BossHpBarRootRectTransform, boss).Forget());
        RegisterUIMessageReceiver(UIMessageKey.CreateItemIndicator, thing => ItemIndicator.Add(this, m_ItemIndicatorRootRectTransform, thing).Forget());
    }

    public override void OnOpen()
    {
        base.OnOpen();
        RefreshEndlessWeapon(); // the battle has set its rules since the form was loaded
    }

    /// <summary>Whose hit points stand at the top of the view.</summary>
    internal int Bosses => m_BossHpBarRootRectTransform.Object.Children.Count;

    public void Teach(NightTask? task) => m_NightWords.Show(task);

    void ShowCoin() => gains.ShowCoin(m_CoinLabelRichText);
    void ShowRound() => m_RoundRichText.Text = Ls("UI.Round", Director.TotalEndlessRound);

    public void RefreshItem()
    {
        foreach (WeaponDetail lost in slots.Keys.Where(weapon => !gains.WeaponDictionary.Contains(weapon)).ToArray())
        {
            slots[lost].SceneObject.Active = false;
            slots.Remove(lost);
        }
        foreach (WeaponDetail weapon in gains.WeaponDictionary.OrderBy(static weapon => weapon.Index))
        {
            if (!slots.TryGetValue(weapon, out EquipmentItem? slot))
            {
                slot = m_EquipmentItems.Except(slots.Values).FirstOrDefault();
                if (slot == null)
                    continue;
                slots[weapon] = slot;
            }
            slot.SceneObject.Active = true;
            slot.RefreshData(weapon, showDetail: true);
        }
    }

    /// <summary>Shows where the hero can't carry a weapon, be it for a drink or in an endless run.</summary>
    public void RefreshEndlessWeapon()
    {
        int open = Director.IsEndless || Director.LiquorData.MuteWeaponCount > 0
            ? Math.Max(gains.MaxWeaponCount, gains.WeaponCount) : m_EquipmentItems.Length; // two drinks may leave no room at all
        for (int i = open; i < m_EquipmentItems.Length; i++)
            m_EquipmentItems[i].SceneObject.Active = true;
        for (int i = 0; i < m_EquipmentItems.Length; i++)
            m_EquipmentItems[i].LockImage.Object.Active = i >= open;
    }

    /// <summary>The edges of the view redden for a moment.</summary>
    public async Task ShowHurt()
    {
        if (isHurt)
            return;
        isHurt = true;
        await m_HurtImage.Fade(0.8f, 0.08f);
        await m_HurtImage.Fade(0, 0.4f);
        isHurt = false;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current == null)
            return;
        int seconds = (int)Director.Time, kills = Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt;
        if (shownSeconds.Changes(seconds))
            m_TimeRichText.Text = seconds.AsClock();
        if (shownKills.Changes(kills))
            m_KillLabelRichText.Text = kills.InDigits();
    }
}
