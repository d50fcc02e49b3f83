using Vornhald.OuterSystem;

namespace Vornhald.UI;

/// <summary>
/// A new level: the player takes one of several parts and blessings for one of his weapons, or has another weapon's shown.
/// </summary>
public sealed partial class LevelUpChooseUIForm : BaseUIForm
{
    const int PaidRefreshes = 3;

    RichText m_TitleRichText;
    CanvasGroup m_ContentCanvasGroup;
    RectTransform m_ContentRectTransform;
    Button m_RefreshButton;
    Button m_SmartChoiceButton;
    [At("Refresh/Label")] RichText m_LabelRichText;
    RichText m_RefreshTicketCountRichText;

    LevelUpType levelUpType;
    int freeRefreshes, freeTotal, paidRefreshes;
    bool hasUsedTicket;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Effect/UpgradePanel", CloseSound = null };

    static BattleContext Battle => BattleContext.Current!;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    static Entity Hero => Battle.Services.CenterControlComponent.GetPlayerEntity;
    static OuterSystem.PlayerControllerSystem Gains => Battle.Frame.Find<OuterSystem.PlayerControllerSystem>()!;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_RefreshButton.Do(Refresh);
        m_SmartChoiceButton.Click += () =>
        {
            Gains.EnableFullLevelUpSmartChoice = true;
            Close().Forget();
        };
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        levelUpType = (LevelUpType)userData!;
        m_TitleRichText.Text = levelUpType == LevelUpType.EndlessProp ? Ls("LevelUp.Bonus") : Ls("LevelUp.Title", Gains.Level);
        freeRefreshes = freeTotal = Battle.World.TryGet(Hero, out MechanicsData rules) ? rules.FreshCount : 0;
        paidRefreshes = levelUpType == LevelUpType.Beginner ? 0 : PaidRefreshes;
        OrderWeapons();
        GenerateLevelUpReward();
    }

    /// <summary>Free refreshes go first, then tickets, then videos.</summary>
    void ShowRefreshButton(bool isOffered)
    {
        bool isFree = freeRefreshes > 0;
        m_RefreshButton.Object.Active = isOffered && (isFree || paidRefreshes > 0) && !Director.LiquorData.IsRandomSelect
            && levelUpType != LevelUpType.Beginner;
        string text = Ls(!isFree && Account.Instance.RefreshTicket.Value > 0 ? "SwitchWeapon.Ticket" : "SwitchWeapon");
        m_LabelRichText.Text = $"{text} {(isFree ? freeRefreshes : paidRefreshes)}/{(isFree ? freeTotal : PaidRefreshes)}";
        m_RefreshTicketCountRichText.Text = Account.Instance.RefreshTicket.Value.ToString(UIComponent.Current.Texts.Culture);
    }

    async Task Refresh()
    {
        Sounds.Play("event:/UI/Button/Button-RefreshTask");
        if (freeRefreshes > 0)
        {
            freeRefreshes--;
        }
        else if (Account.Instance.RefreshTicket.Value > 0)
        {
            Account.Instance.RefreshTicket.Modify(-1);
            paidRefreshes--;
            hasUsedTicket = true;
        }
        else if (await Main.WatchVideo(AdPlaceId.RefreshWeaponPart, new AssetGet("刷新配件", "5", 1)))
        {
            paidRefreshes--;
        }
        else
        {
            return;
        }
        shownWeapon++;
        GenerateLevelUpReward();
    }

    protected override void OnClosed()
    {
        if (hasUsedTicket)
            GameHost.Current.SaveAccount();
        hasUsedTicket = false;
    }
}
