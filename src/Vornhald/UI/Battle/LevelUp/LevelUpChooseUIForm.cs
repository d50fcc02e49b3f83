namespace Vornhald.UI;

/// <summary>
/// A new level: the player takes one of several parts and blessings for one of his weapons, or has another weapon's shown.
/// </summary>
public sealed partial class LevelUpChooseUIForm : BaseUIForm<LevelUpType>
{
    const int PaidRefreshes = 3;

    RichText m_TitleRichText;
    CanvasGroup m_ContentCanvasGroup;
    RectTransform m_ContentRectTransform;
    Button m_RefreshButton;
    Button m_SmartChoiceButton;
    [At("Refresh/Label")] RichText m_LabelRichText;

    LevelUpType levelUpType;
    int freeRefreshes, paidRefreshes;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Effect/UpgradePanel", CloseSound = null };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    static Entity Hero => Battle.Hero;
    static HeroGains Gains => Battle.Gains;

    public override void OnInit()
    {
        base.OnInit();
        m_RefreshButton.Do(Refresh);
        m_SmartChoiceButton.Click += () =>
        {
            Gains.EnableFullLevelUpSmartChoice = true;
            Close().Forget();
        };
    }

    public override void OnOpen()
    {
        base.OnOpen();
        levelUpType = Given;
        m_TitleRichText.Text = levelUpType == LevelUpType.EndlessProp ? Ls("LevelUp.Bonus") : Ls("LevelUp.Title", Gains.Level);
        freeRefreshes = Battle.World.TryGet(Hero, out MechanicsData rules) ? rules.FreshCount : 0;
        paidRefreshes = levelUpType == LevelUpType.Beginner ? 0 : PaidRefreshes;
        OrderWeapons();
        GenerateLevelUpReward().Forget();
    }

    /// <summary>Free refreshes go first.</summary>
    void ShowRefreshButton(bool isOffered)
    {
        bool isFree = freeRefreshes > 0;
        m_RefreshButton.Object.Active = isOffered && RefreshTicket.IsOffered(freeRefreshes, paidRefreshes) && !Director.LiquorData.IsRandomSelect
            && levelUpType != LevelUpType.Beginner;
        m_LabelRichText.Text = RefreshTicket.Label("SwitchWeapon", isFree ? freeRefreshes : paidRefreshes, PaidRefreshes, isFree);
        if (m_RefreshButton.Object.Active && !isFree)
            Reports.AdExposed(AdPlaceId.RefreshWeaponPart);
    }

    async Task Refresh()
    {
        Sounds.Play("event:/UI/Button/Button-RefreshTask");
        if (freeRefreshes > 0)
            freeRefreshes--;
        else if (await RefreshTicket.Pay(AdPlaceId.RefreshWeaponPart, new AssetGet("刷新配件", "5", 1)))
            paidRefreshes--;
        else
            return;
        shownWeapon++;
        await GenerateLevelUpReward();
        await Wait.Seconds(UiPointer.Glance, Released); // nobody pays for others before he has seen these
    }
}
