namespace Vornhald.UI;

/// <summary>Hands over what was bought at the platform's store: given, counted and saved before the purchase is confirmed.</summary>
public sealed class Purchases
{
    readonly IStore store;

    Purchases(IStore store) => this.store = store;

    static IEnumerable<StoreItemOverSeaBaseConfig> Goods =>
        [.. Database.Get<StoreItemOverSeaCurrencyDataBase>()!.Values, .. Database.Get<StoreItemOverSeaGiftPackDataBase>()!.Values];

    static DaysSignInOverSeaDatabase Week => Database.Get<DaysSignInOverSeaDatabase>()!;

    /// <summary>Purchases that were left open by the last run are handed over now.</summary>
    public static async Task<Purchases> Start(IStore store)
    {
        var purchases = new Purchases(store);
        store.Purchased += purchases.HandOver;
        await store.Initialize([.. Goods.Where(static goods => goods is { CurrencyType: CurrencyType.Cash, StoreId.Length: > 0 })
            .Select(static goods => new StoreProduct(goods.StoreId, goods.ProductType, NameOf(goods.StoreId), goods.Price, "$")),
            new StoreProduct(Week.StoreId, Week.ProductType, NameOf(Week.StoreId), Week.Price, "$")]);
        return purchases;
    }

    /// <summary>In the language of the moment; the platform's store knows only that of the start.</summary>
    public static string NameOf(string storeId) =>
        (storeId == Week.StoreId ? "Forms/SignIn.Paid" : Goods.First(goods => goods.StoreId == storeId).PropName).Of(UIComponent.Current.Texts);

    public string PriceOf(string storeId) => store.Products.FirstOrDefault(product => product.Id == storeId)?.PriceText ?? "";

    public async Task Buy(string storeId)
    {
        if (await store.Buy(storeId) == PurchaseResult.Unavailable)
            RightTips.ShowTips(Ls("PayNotInitialized"));
    }

    /// <summary>What can't be given stays unconfirmed, so that the next start tries again.</summary>
    void HandOver(Purchase purchase)
    {
        try
        {
            if (purchase.ProductId == Week.StoreId)
                GiveWeek();
            else if (Goods.FirstOrDefault(goods => goods.StoreId == purchase.ProductId) is { } bought)
                Give(bought);
            else
                throw new InvalidOperationException("Nothing is sold under that name.");
        }
        catch (Exception error)
        {
            Log.Error($"{purchase.ProductId} was bought, but can't be handed over", error);
            GameHost.Current.SaveAccount(); // a part of it may have been given
            return;
        }
        store.Confirm(purchase);
        SendUIMessage(UIMessageKey.IAPBuyComplete, purchase.ProductId);
    }

    /// <summary>The second column of the first week, with all that the days so far owe.</summary>
    static void GiveWeek()
    {
        Account account = Account.Instance;
        if (account.NoviceSupportReward)
            return;
        Claim.Pay(DaysSignInOverSeaUIForm.SecondColumn(0, account.SignInData.CurSignNum - 1), () =>
        {
            account.NoviceSupportReward = true;
            account.AccumulatedRechargeData.CurrentPoint += Week.AccumulatedRechargeNum;
            account.StoreData.IsFirstPay = false;
        });
    }

    static void Give(StoreItemOverSeaBaseConfig bought)
    {
        Account account = Account.Instance;
        Claim.Pay(Contents(bought), () =>
        {
            if (bought is StoreItemOverSeaCurrencyConfig && !account.StoreOverSeaData.GetDouble.Contains(bought.Guid))
                account.StoreOverSeaData.GetDouble.Add(bought.Guid);
            account.StoreOverSeaData.BuyProp(bought.Guid, 1);
            account.AccumulatedRechargeData.CurrentPoint += bought.AccumulatedRechargeNum;
            account.StoreData.IsFirstPay = false;
            if (bought is StoreItemOverSeaPassConfig ticket)
                PassOverSeaUIForm.Current?.Buy(ticket);
        });
    }

    /// <summary>The first purchase of a kind of eyes brings an extra.</summary>
    public static List<RewardBaseConfig> Contents(StoreItemOverSeaBaseConfig goods) => goods switch
    {
        StoreItemOverSeaCurrencyConfig { ExtraReward: { } extra } eyes when !Account.Instance.StoreOverSeaData.GetDouble.Contains(goods.Guid) => [extra, eyes.Reward],
        StoreItemOverSeaCurrencyConfig eyes => [eyes.Reward],
        StoreItemOverSeaGiftPackConfig pack => pack.PropList,
        StoreItemOverSeaCommonPropConfig prop => [prop.Prop],
        StoreItemOverSeaSkinConfig skin => [skin.Reward()],
        _ => [],
    };
}
