namespace Vornhald.UI;

/// <summary>
/// A battle never came to its end: the player may go on with it, or keep what he had earned and go home. What the game
/// doesn't know any more is left out of the picture.
/// </summary>
public sealed class ComeBackUIForm : BaseUIForm<BattleSnapshot>, IAnswers<bool>
{
    const int Order = 10_000;

    RichText m_ModeTextRichText;
    RichText m_TimeTextRichText;
    Image m_HeroIconImage;
    RichText m_HeroNameRichText;
    RichText m_HeroLvRichText;
    Slider m_HpAmountSlider;
    RichText m_LifeValueTextRichText;
    RichText m_CoinValueTextRichText;
    [At("Panel/Weapons/Weapon_{0}")] EquipmentItem[] m_Weapons;
    Button m_ContinueButton;
    Button m_GiveUpButton;
    Button m_FeedbackButton;
    [At("FeedbackDialog")] FeedbackDialogUIGroup m_FeedbackDialogUIGroup;

    readonly TaskCompletionSource<bool> answer = new();
    bool isDecided;

    public Task<bool> Answer => answer.Task;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_FeedbackButton.Click += () => m_FeedbackDialogUIGroup.Open();
        m_FeedbackButton.Object.Tag = KeyFocus.Aside; // else the arrows would begin there, above both answers
        BattleSnapshot battle = Given;
        m_ContinueButton.Do(() => GoOn(battle));
        m_GiveUpButton.Do(() => GoHome(battle));
        Show(battle);
    }

    void Show(BattleSnapshot battle)
    {
        HeroSkinConfig? look = Content.Heroes.Find(battle.m_HeroGuid)?.FindSkin(battle.m_HeroSkinGuid);
        m_ModeTextRichText.Text =
            $"{Text(Content.Maps.Find(battle.m_MapGuid)?.Name ?? default)} - {UIComponent.Current.Texts.Get("EnumLabel", $"MapMode.{battle.m_MapMode}")}";
        m_TimeTextRichText.Text = ((int)battle.m_Time).AsClock();
        Bind.Sprite(this, m_HeroIconImage, look?.Portrait ?? default);
        m_HeroNameRichText.Text = Text(look?.Name ?? default);
        m_HeroLvRichText.Text = Ls("Battle.Level", battle.m_Level);
        m_LifeValueTextRichText.Text = $"{Math.Max(1, battle.m_Hp):F0}/{battle.m_MaxHp:F0}";
        m_HpAmountSlider.Value = battle.m_MaxHp > 0 ? Math.Clamp(battle.m_Hp / battle.m_MaxHp, 0, 1) : 0;
        m_CoinValueTextRichText.Text = ((int)battle.m_Coin).InDigits();
        List<WeaponDetail> weapons = battle.ShowWeapons(Content.Maps.Find(battle.m_MapGuid));
        for (int i = 0; i < m_Weapons.Length; i++)
        {
            m_Weapons[i].SceneObject.Active = i < weapons.Count;
            if (i < weapons.Count)
                m_Weapons[i].RefreshData(weapons[i], showDetail: true);
        }
    }

    /// <summary>A ranked battle only goes on while its board is open. Meanwhile the player may change his mind.</summary>
    async Task GoOn(BattleSnapshot battle)
    {
        GameHost game = GameHost.Current;
        if (battle.m_IsLeaderBoard && await LeaderBoardTypeData.WhyNot(
            game.Server, game.Channel, Account.Instance.LeaderBoardData, battle.m_MapGuid, battle.m_MapMode, battle.m_StartDateTime) is { } fault)
        {
            if (!isDecided)
                UniversalDialogData.Create(Ls("Tip"), Ls(fault)).SetOrderLayer(Order + 50).AddOkBtn();
            return;
        }
        await Decide(true);
    }

    /// <summary>Whoever has a bet open hears first what it costs him.</summary>
    async Task GoHome(BattleSnapshot battle)
    {
        if (battle.m_Deeds.Stake == 0)
            await Decide(false);
        else if (!isDecided)
            UniversalDialogData.Create(Ls("PauseUIForm.ExitTitle"), Ls("PauseUIForm.SureToLoseBet", battle.m_Deeds.Stake)).SetOrderLayer(Order + 50)
                .AddCancelBtn(isMain: true).AddBtn(Ls("PauseUIForm.Exit"), () => Decide(false).Forget());
    }

    async Task Decide(bool goesOn)
    {
        if (isDecided)
            return;
        isDecided = true;
        await Close();
        answer.TrySetResult(goesOn);
    }

    protected override void OnSortOrderChanged(int sortOrder) => Canvas.SortingOrder = Order;
}
