namespace Vornhald.Config;

/// <summary>Money that becomes other money.</summary>
sealed record MoneyChange(string Name, double Price, CurrencyType Currency, params (CurrencyType Money, double Amount)[] Brings);

/// <summary>
/// Whoever buys a thing gets this one and no other. No circle of purchases and exchanges may bring more than it took, or earning would be
/// pointless.
/// </summary>
static class StoreRules
{
    public static void Check(Action<bool, string> demand)
    {
        DaysSignInOverSeaDatabase week = Database.Get<DaysSignInOverSeaDatabase>();
        foreach (IGrouping<string, string> same in StoreGoods.Products.Where(static goods => goods.CurrencyType == CurrencyType.Cash)
            .Select(static goods => (goods.StoreId, Name: goods.PropName.Key)).Append((week.StoreId, Name: "The second row of the first week"))
            .GroupBy(static product => product.StoreId, static product => product.Name))
        {
            demand(same.Key != "", $"{string.Join(" and ", same)} can't be bought without a StoreId.");
            demand(same.Count() == 1, $"{string.Join(" and ", same)} have the same StoreId \"{same.Key}\": whoever buys one of them gets the first.");
        }
        if (FindGain([.. Exchanges, .. Purchases]) is var (name, price, _, _))
            demand(false, $"{name} costs {price} coins, and what it holds can be changed into more: whoever goes on buying gets rich. Raise its price, or let "
                + "it hold other things.");
    }

    /// <summary>Something for coins that brings more coins, whatever its content is exchanged for or spent on first.</summary>
    internal static MoneyChange? FindGain(IReadOnlyList<MoneyChange> changes)
    {
        var worth = new Dictionary<CurrencyType, double> { [CurrencyType.Coin] = 1 };
        // Each round finds ways that are one step longer. One longer than there are kinds of money goes in a circle.
        for (int round = 0; round <= Enum.GetValues<CurrencyType>().Length; round++)
        {
            foreach (MoneyChange change in changes)
            {
                double coins = change.Brings.Sum(part => part.Amount * worth.GetValueOrDefault(part.Money)) / change.Price;
                if (change.Currency == CurrencyType.Coin && coins > 1)
                    return change;
                worth[change.Currency] = Math.Max(coins, worth.GetValueOrDefault(change.Currency));
            }
        }
        return null;
    }

    static IEnumerable<MoneyChange> Exchanges => Database.Get<StoreItemOverSeaCurrencyExchangeDataBase>().Values
        .Select(static rule => new MoneyChange($"{rule.OriginCurrency}", 1, rule.OriginCurrency, (rule.TargetCurrency, rule.Rate)));

    /// <summary>Gifts are limited, and no purchases. What is sold once in a life makes no circle.</summary>
    static IEnumerable<MoneyChange> Purchases =>
        StoreGoods.Everything.Where(static goods => goods.Price > 0 && goods is not { MaxBuyTimes: 1, PropRefreshCycle: RefreshCycle.Never })
        .Select(static goods =>
    {
        (double price, CurrencyType currency) = goods.CurrencyType == CurrencyType.Cash
            ? (goods.Price * StoreGoods.CoinsForOne, CurrencyType.Coin) : (goods.Price, goods.CurrencyType);
        return new MoneyChange(goods.PropName.Key, price, currency, [.. StoreGoods.ContentsOf(goods).Select(Money)]);
    });

    static (CurrencyType, double) Money(RewardBaseConfig reward) => reward switch
    {
        CoinRewardConfig => (CurrencyType.Coin, reward.GetCount()),
        DiamondRewardConfig => (CurrencyType.Diamond, reward.GetCount()),
        BindDiamondRewardConfig => (CurrencyType.BindDiamond, reward.GetCount()),
        _ => default,
    };
}
