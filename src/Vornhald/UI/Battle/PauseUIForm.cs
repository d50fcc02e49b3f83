namespace Vornhald.UI;

/// <summary>The battle waits, and the hero can be looked at: what he is worth, what he carries, what he drank.</summary>
public sealed class PauseUIForm : BaseUIForm
{
    RichText m_HeroNameRichText;
    Image m_HeroIconImage;
    [At("Panel/Hp/Fill")] Image m_HpFillImage;
    [At("Panel/Hp/Value")] RichText m_HpValueRichText;
    RichText m_TimeRichText;
    RichText m_KillLabelRichText;
    RichText m_CoinLabelRichText;
    [At("Panel/Attributes")] SceneObject m_Attributes;
    [At("Panel/FreeSlots/Slot_{0}")] RectTransform[] m_FreeSlots;
    RectTransform m_WeaponsRectTransform;
    RectTransform m_DrinksRectTransform;
    EquipmentDetailPanel m_EquipmentDetailPanel;
    [At("Panel")] RectTransform m_PanelRectTransform;
    [At("Panel/SidBars/CurseSidBar")] SceneObject m_CurseSidBar;
    [At("Panel/SidBars/ProtectiveSidBar")] SceneObject m_ProtectiveSidBar;
    [At("Panel/SidBars/FateSidBar")] SceneObject m_FateSidBar;
    RectTransform m_SidContentRectTransform;
    [At("Panel/SidContent/Text")] RichText m_SidContentRichText;
    Button m_ContinueButton;
    Button m_ExitBattleButton;
    Button m_SettingButton;

    const float RowHeight = 118;
    const string Added = "+0%;-0%;0%";
    /// <summary>The sizes of the window. In a broad one the weapons lie beside the hero's strengths.</summary>
    static readonly Vector2 upright = new(1000, 1446), broad = new(1960, 1136);

    int rows;
    bool isBroad;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    public override void OnInit()
    {
        base.OnInit();
        m_ContinueButton.Do(Close);
        m_SettingButton.Click += static () => UIComponent.Current.Open<SettingUIForm>();
        m_ExitBattleButton.Do(GiveUp);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        TimeSystem.Pause();
        m_EquipmentDetailPanel.SceneObject.Active = false;
        var gains = Battle.Gains;
        HeroSkinConfig? skin = Account.Instance.CurrentHeroSkin;
        InEachLanguage(() => // the settings lie above this
        {
            m_HeroNameRichText.Text = Text(skin?.Name ?? Account.Instance.CurrentHero?.Name ?? default);
            isBroad = false; // so that a weapon is told of anew
        });
        Bind.Sprite(this, m_HeroIconImage, skin?.Portrait ?? default);
        m_TimeRichText.Text = ((int)Director.Time).AsClock();
        m_KillLabelRichText.Text = Battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt.InDigits();
        m_CoinLabelRichText.Text = ((int)gains.Coin).InDigits();
        ShowAttributes(gains);
        BartendPossessEffectData[] drinks = [.. Director.BartendPossessEffectDatas.Where(static drink => drink.IsValid)];
        LiquorItem.Fill(this, m_DrinksRectTransform, drinks).Forget();
        for (int i = 0; i < m_FreeSlots.Length; i++)
            m_FreeSlots[i].Object.Active = i < gains.MaxWeaponCount; // a drink or an endless run leaves him fewer
        PauseWeaponAttrItem.Fill(this, m_WeaponsRectTransform, gains.WeaponDictionary.Take(4),
            cell => cell.Detail = m_EquipmentDetailPanel).Forget();
        EndlessFate fate = Battle.Get<EndlessFate>();
        ShowFate(fate);
        rows = (drinks.Length > 0 ? 1 : 0) + (fate.Curses.Count > 0 || fate.HasProtective || fate.Cards.Count > 0 ? 1 : 0);
        TakeShape();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        TakeShape();
    }

    /// <summary>A row without anything in it leaves no hole, and in a broad window there is room to tell of a weapon without being asked.</summary>
    void TakeShape()
    {
        m_PanelRectTransform.SizeDelta = (UiRoot.IsBroad ? broad : upright) + new Vector2(0, RowHeight * rows);
        if (isBroad == UiRoot.IsBroad)
            return;
        isBroad = UiRoot.IsBroad;
        m_EquipmentDetailPanel.MovesByItself = false;
        if (isBroad && Battle.Gains.WeaponDictionary is [var first, ..])
            m_EquipmentDetailPanel.Open(first);
        else
            m_EquipmentDetailPanel.Close();
    }

    /// <summary>What lies on the hero of an endless run, and what keeps more of it away.</summary>
    void ShowFate(EndlessFate fate)
    {
        m_SidContentRectTransform.Object.Active = false;
        ShowSidBar(m_CurseSidBar, fate.Curses.Count > 0, () => string.Join('\n', fate.Curses.Select(static curse => $"- {Text(curse.Desc)}")));
        SellEndlessBaseConfig? talisman = Database.Get<EndlessSellItemDatabase>().Find(fate.CarryProtective);
        ShowSidBar(m_ProtectiveSidBar, fate.HasProtective, () => $"- {Text(talisman?.Desc ?? default)}");
        ShowSidBar(m_FateSidBar, fate.Cards.Count > 0, () => string.Join('\n', fate.Cards.Select(static card => $"- {Text(card.Desc)}")));
    }

    void ShowSidBar(SceneObject bar, bool isThere, Func<string> text)
    {
        bar.Active = isThere;
        TellWhileHeld(bar, text);
    }

    void TellWhileHeld(SceneObject thing, Func<string> text) => thing.WhileHeld(() =>
    {
        m_SidContentRichText.Text = text();
        m_SidContentRectTransform.Object.Active = true;
    }, () => m_SidContentRectTransform.Object.Active = false);

    void ShowAttributes(HeroGains gains)
    {
        World world = Battle.World;
        Entity entity = Battle.Hero;
        Player player = world.Get<Player>(entity);
        HPData hp = world.Get<HPData>(entity);
        m_HpFillImage.FillAmount = hp.Hp.FillAmount;
        m_HpValueRichText.Text = $"{hp.Hp.CurrentValue:F0}/{hp.Hp.MaxValue.Value:F0}";
        foreach ((string name, string value) in new (string, string)[]
        {
            ("Life", hp.Hp.CurrentValue.Written("F0")),
            ("LifeSecond", hp.HpRecovery.Written("F1")),
            ("Defense", world.Get<DefenseData>(entity).Defense.Written("F1")),
            ("Speed", world.Get<SpeedData>(entity).Value.Written("F1")),
            ("Luck", player.Lucky.Value.Written("F0")),
            ("PickUpDis", player.PickRange.Value.Written("F0")),
            // A frenzy out of a glass brings none.
            ("Influence", (Director.LiquorData.FanaticismForever ? 0
                : (int)(world.Get<FanaticismData>(entity).FanaticismTotalTimer * (1 + player.PrestigeAddition.Value))).InDigits()),
            ("InfluenceAdd", player.PrestigeAddition.Value.Written(Added)),
            ("ExpAdd", player.ExpAddition.Value.Written(Added)),
            ("CoinAdd", gains.GetCoinAddition().Written(Added)),
        })
        {
            SceneObject row = m_Attributes.Find(name)!;
            row.Find("Value")!.Get<RichText>()!.Text = value;
            TellWhileHeld(row, () => Ls($"Pause.About.{name}"));
        }
    }

    async Task GiveUp()
    {
        int stake = Battle.Get<EndlessDeals>().Stake;
        string question = stake > 0 ? Ls("PauseUIForm.SureToLoseBet", stake) : Ls("PauseUIForm.SureToExit");
        if (!await Dialogs.Ask(Ls("PauseUIForm.ExitTitle"), question, Ls("PauseUIForm.Exit"), isEnd: true))
            return;
        UIComponent.Current.CloseAll();
        await Wait.Frame(); // or the result would have this form behind it
        ResultUIForm.Show(BattleSettlement.LeftBy(Director.MapMode));
    }

    protected override void OnClosed() => TimeSystem.TryResume();
}

/// <summary>A weapon on the pause screen. Holding it down tells all about it, and where there is room that stays.</summary>
public sealed class PauseWeaponAttrItem : Cell<WeaponDetail>
{
    [At("EquipmentItem")] EquipmentItem m_Equipment;
    RichText m_NameRichText;
    RichText m_GoalRichText;

    public EquipmentDetailPanel? Detail { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        WeaponDetail weapon = Given;
        m_Equipment.RefreshData(weapon, showDetail: false);
        InEachLanguage(() => m_NameRichText.Text = Text(weapon.Name));
        m_GoalRichText.Text = EvolutionLabels.Share(weapon);
        SceneObject.WhileHeld(() =>
        {
            Sounds.Play("event:/UI/Button/Button-Hold");
            Detail!.MovesByItself = true;
            Detail.Open(weapon);
        }, () =>
        {
            Detail!.MovesByItself = false;
            if (!UiRoot.IsBroad)
                Detail.Close();
        });
    }
}
