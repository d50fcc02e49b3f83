namespace Vornhald.UI;

/// <summary>What a reward is, how many the player has, and where more can be found.</summary>
public sealed class RewardDetailPage : BaseUIForm<RewardBaseConfig>
{
    RewardItem m_RewardItem;
    [At("")] Button m_RewardDetailPageButton;
    RichText m_RewardTitleRichText;
    RichText m_RewardTypeRichText;
    RichText m_GetedNumRichText;
    RichText m_DescRichText;
    RectTransform m_haveRectTransform;
    RichText m_GetWayRichText;

    protected override bool EnableBlurBackground => false;

    public override void OnInit()
    {
        base.OnInit();
        m_RewardDetailPageButton.Click += () => Close().Forget();
        m_RewardItem.SceneObject.GetOrAdd<CanvasGroup>().BlocksRaycasts = false; // the whole page is pressed
    }

    public override void OnOpen()
    {
        base.OnOpen();
        m_GetWayRichText.Text = "";
        RewardBaseConfig reward = Given;
        m_RewardItem.ShowReward(reward);
        m_RewardItem.HideNameAndNum();
        m_RewardTitleRichText.Text = reward.GetFullName(UIComponent.Current.Texts);
        m_RewardTypeRichText.Text = Text(reward.GetItemTypeName());
        m_DescRichText.Text = TextMarks.ReplaceHighlight(Text(reward.GetItemDesc()));
        long? owned = Owned(reward);
        m_haveRectTransform.Object.Active = owned != null;
        m_GetedNumRichText.Text = owned?.InDigits() ?? "";
        if (reward is MaterialRewardConfig material && Content.Materials.Find(material.MaterialGuid) is { } config)
            m_GetWayRichText.Text = string.Join('\n', config.GetWay.Select(static way => "- " + TextMarks.ReplaceHighlight(Text(way))));
        m_GetWayRichText.Object.Active = m_GetWayRichText.Text != "";
    }

    /// <summary>Null for what is not counted.</summary>
    internal static long? Owned(RewardBaseConfig reward)
    {
        Account account = Account.Instance;
        return reward switch
        {
            MaterialRewardConfig material => account.MaterialPackData.GetMaterialCount(material.MaterialGuid),
            CoinRewardConfig => account.Coin.Value,
            BindDiamondRewardConfig => account.BindDiamond.Value,
            DiamondRewardConfig => account.Diamond.Value,
            PetExpItemRewardConfig food => account.MaterialPackData.GetMaterialCount(food.PetExpGuid),
            RefreshTicketRewardConfig => account.RefreshTicket.Value,
            RebornTicketRewardConfig => account.RebornTicket.Value,
            _ => null,
        };
    }
}
