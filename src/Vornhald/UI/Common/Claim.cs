namespace Vornhald.UI;

/// <summary>Rewards that are claimed: given, marked as claimed and saved before they are shown, so that quitting loses nothing.</summary>
public static class Claim
{
    public static IReadOnlyList<RewardBaseConfig> Pay(IEnumerable<RewardBaseConfig> rewards, Action mark, bool popup = true)
    {
        List<RewardBaseConfig> granted = GameUtility.GetListReward(rewards);
        mark();
        GameHost.Current.SaveAccount();
        if (popup)
            GameUtility.ShowRewards(granted);
        return granted;
    }

    /// <summary>Takes materials and coins, or tells that there are too few and takes nothing.</summary>
    public static bool Spend(ItemNeeds needs)
    {
        Account account = Account.Instance;
        if (!account.MaterialPackData_CanConsume(needs.MaterialList) || !account.CanAfford(needs.Coin))
        {
            RightTips.ShowTips(UIComponent.Current.ScriptText("NoEnoughMaterial"));
            return false;
        }
        account.MaterialPackData_Modify(needs.MaterialList, -1);
        account.Afford(-needs.Coin);
        return true;
    }
}

/// <summary>So much of a currency.</summary>
public readonly record struct Price(long Amount, CurrencyType Currency);

/// <summary>Things that are bought: checked, paid, given and saved in one go.</summary>
public static class Deal
{
    /// <summary>False when the player can't afford it; he is told.</summary>
    public static bool Run(Price price, Action grant, Action? redraw = null)
    {
        if (!Account.Instance.CanAfford(price.Amount, price.Currency))
        {
            RightTips.ShowCurrencyNotEnough(price.Currency);
            return false;
        }
        Account.Instance.Afford(-price.Amount, price.Currency);
        grant();
        GameHost.Current.SaveAccount();
        redraw?.Invoke();
        return true;
    }
}
