namespace Vornhald.UI;

/// <summary>One entry of a cost: what is needed, and whether the player has enough of it.</summary>
public sealed class CommonMaterialItem : Cell<(RewardBaseConfig Cost, long Held, CommonMaterialItem.MaterialUIType Type)>
{
    public enum MaterialUIType { NeedsAndHold, OnlyCount }

    RewardItem m_RewardItem;
    RichText m_NameRichText;
    RichText m_CountRichText;

    /// <summary>The cells of a price, with what the player has of it.</summary>
    public static IEnumerable<(RewardBaseConfig Cost, long Held, MaterialUIType Type)> Costs(ItemNeeds needs)
    {
        foreach (MaterialParam param in needs.MaterialList)
        {
            if (param.Material.Value is { } material)
                yield return (new MaterialRewardConfig(material.Guid, param.Count), Account.Instance.MaterialPackData.GetMaterialCount(material.Guid),
                    MaterialUIType.NeedsAndHold);
        }
        if (needs.Coin >= 1)
            yield return (new CoinRewardConfig(needs.Coin), Account.Instance.Coin.Value, MaterialUIType.NeedsAndHold);
    }

    public override void OnInit()
    {
        base.OnInit();
        (RewardBaseConfig cost, long held, MaterialUIType type) = Given;
        m_RewardItem.ShowReward(cost);
        m_RewardItem.HideNameAndNum();
        m_RewardItem.StandAside();
        m_NameRichText.Text = Text(cost.GetItemName());
        int needed = cost.GetCount();
        m_CountRichText.Text = type == MaterialUIType.OnlyCount ? $"({needed})"
            : $"<color={(held >= needed ? "green" : "red")}>{held.InDigits()}</color>/{needed.InDigits()}";
    }
}
