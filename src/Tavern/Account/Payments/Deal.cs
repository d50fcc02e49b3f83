namespace Vornhald.PlayerData;

/// <summary>
/// Things that are bought: checked, paid, given, marked and saved once before anything is shown, so that whoever quits has
/// either the money or the thing.
/// </summary>
public static class Deal
{
    static bool HasMoney(Price price) => Account.Instance.CanAfford(price.Amount, price.Currency);

    /// <summary>Whether the player could pay, for whoever shows a price before it is asked for.</summary>
    public static bool IsAffordable(Price price) => HasMoney(price) && price.Materials.All(static need => Missing(need) <= 0);

    static int Missing((Guid Kind, int Count) need) => need.Count - Account.Instance.MaterialPackData.GetMaterialCount(need.Kind);

    /// <summary>When he can't, the player is told.</summary>
    public static bool CanAfford(Price price)
    {
        if (IsAffordable(price))
            return true;
        if (!HasMoney(price))
        {
            SendUIMessage(TavernNews.Lacking, price with { Amount = price.Amount - Account.Instance.GetValueByCurrency(price.Currency) });
        }
        else
        {
            (Guid Kind, int Count) need = price.Materials.First(static need => Missing(need) > 0);
            SendUIMessage(TavernNews.Refused, Ls("NoEnoughMaterial", Content.Materials.Find(need.Kind)?.Name.Of(Host.Current.Texts), Missing(need)));
        }
        return false;
    }

    /// <summary>
    /// False when the player can't afford it; he is told, and nothing changes. What <paramref name="mark"/> does belongs to
    /// the purchase: the count of what is left, the level that was paid for.
    /// </summary>
    public static bool Run(Price price, IEnumerable<RewardBaseConfig> rewards, Action? mark = null, bool popup = true)
    {
        if (Buy(price, rewards, mark) is not { } given)
            return false;
        if (popup)
            Payout.Show([.. given]);
        return true;
    }

    /// <summary>The same for whoever shows it in a way of his own. Null when the player can't afford it.</summary>
    public static IReadOnlyList<RewardBaseConfig>? Buy(Price price, IEnumerable<RewardBaseConfig> rewards, Action? mark = null)
    {
        if (!CanAfford(price))
            return null;
        rewards = Payout.ToFixedList(rewards); // what fails to be drawn fails before anything is paid
        Take(price);
        return Claim.Pay(rewards, mark, popup: false);
    }

    /// <summary>Takes the price and nothing else: the caller saves that together with what he gives for it.</summary>
    public static bool Charge(Price price)
    {
        if (!CanAfford(price))
            return false;
        Take(price);
        return true;
    }

    static void Take(Price price)
    {
        if (price.Amount > 0)
            Account.Instance.Afford(-price.Amount, price.Currency);
        foreach ((Guid kind, int count) in price.Materials)
            Account.Instance.MaterialPackData.RemoveMaterial(kind, count);
    }
}
