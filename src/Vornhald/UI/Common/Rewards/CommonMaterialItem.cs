namespace Vornhald.UI;

/// <summary>One entry of a cost: what is needed, and whether the player has enough of it.</summary>
public sealed class CommonMaterialItem : UIGroupBase
{
    public enum MaterialUIType { NeedsAndHold, OnlyCount }

    RewardItem m_RewardItem;
    RichText m_NameRichText;
    RichText m_CountRichText;

    /// <summary>The cells of a price, with what the player has of it.</summary>
    public static IEnumerable<object> Costs(ItemNeeds needs)
    {
        foreach (MaterialParam param in needs.MaterialList)
            yield return (param, MaterialUIType.NeedsAndHold);
        if (needs.Coin >= 1)
            yield return (CurrencyType.Coin, needs.Coin, MaterialUIType.NeedsAndHold);
    }

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        switch (userData)
        {
            case (MaterialParam { Material.Value: { } material } param, MaterialUIType type):
                Show(new MaterialRewardConfig(material.Guid, param.Count), Account.Instance.MaterialPackData.GetMaterialCount(material.Guid), type);
                break;
            case (CurrencyType.Coin, int count, MaterialUIType type):
                Show(new CoinRewardConfig(count), Account.Instance.Coin.Value, type);
                break;
        }
    }

    void Show(RewardBaseConfig cost, long held, MaterialUIType type)
    {
        m_RewardItem.ShowReward(cost);
        m_RewardItem.HideNameAndNum();
        m_NameRichText.Text = Text(cost.GetItemName());
        int needed = cost.GetCount();
        m_CountRichText.Text = type == MaterialUIType.OnlyCount ? $"({needed})"
            : $"<color={(held >= needed ? "green" : "red")}>{Math.Min(held, needed).InDigits()}</color>/{needed.InDigits()}";
    }
}
