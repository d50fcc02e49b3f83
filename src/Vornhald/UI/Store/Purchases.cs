namespace Vornhald.UI;

/// <summary>
/// Hands over what was bought at the platform's store: given, counted and saved before the purchase is confirmed. Where no
/// store takes money, the game's own coins pay.
/// </summary>
public sealed class Purchases
{
    readonly IStore store;

    Purchases(IStore store) => this.store = store;

    static DaysSignInOverSeaDatabase Week => Database.Get<DaysSignInOverSeaDatabase>();

    /// <summary>Purchases that were left open by the last run are handed over now.</summary>
    public static async Task<Purchases> Start(IStore store)
    {
        var purchases = new Purchases(store);
        store.Purchased += purchases.HandOver;
        await store.Initialize([.. StoreGoods.Products.Where(static goods => goods is { CurrencyType: CurrencyType.Cash, StoreId.Length: > 0 })
            .Select(static goods => new StoreProduct(goods.StoreId, goods.ProductType, NameOf(goods.StoreId), goods.Price, "$")),
            new StoreProduct(Week.StoreId, Week.ProductType, NameOf(Week.StoreId), Week.Price, "$")]);
        return purchases;
    }

    /// <summary>The name of a product in the language of the moment. The platform's store knows only that of the start.</summary>
    public static string NameOf(string storeId) =>
        (storeId == Week.StoreId ? "Forms/SignIn.Paid" : StoreGoods.Products.First(goods => goods.StoreId == storeId).PropName).Of(UIComponent.Current.Texts);

    public static Price InCoins(StoreProduct product) => new((long)(product.Price * StoreGoods.CoinsForOne));

    StoreProduct? Find(string storeId) => store.Products.FirstOrDefault(product => product.Id == storeId);

    /// <summary>What the player pays here; nothing when the store has his money already.</summary>
    Price Due(string storeId) => !store.TakesMoney && Find(storeId) is { } product ? InCoins(product) : default;

    public static bool CanAfford(string storeId) => GameHost.Current.Purchases is not { } till || Deal.IsAffordable(till.Due(storeId));

    public string PriceOf(string storeId) => Find(storeId) is not { } product ? "" : store.TakesMoney ? product.PriceText : InCoins(product).Text;

    /// <summary>What share of its price the player lacks, from 0 to 1. A real store knows what its customers have.</summary>
    public float Lacking(StoreItemOverSeaBaseConfig goods)
    {
        Price price = goods.CurrencyType == CurrencyType.Cash ? Due(goods.StoreId) : new(goods.Price, goods.CurrencyType);
        return Math.Max(0, price.Amount - Account.Instance.GetValueByCurrency(price.Currency)) / (float)Math.Max(1, price.Amount);
    }

    public async Task Buy(string storeId)
    {
        if (!Deal.CanAfford(Due(storeId)))
            return;
        if (Find(storeId) is not { } product)
        {
            RightTips.ShowTips(Ls("PayNotInitialized"));
            return;
        }
        Reports.TrackPurchase("iap_on_pay", product);
        PurchaseResult result = await store.Buy(storeId);
        if (result == PurchaseResult.Unavailable)
            RightTips.ShowTips(Ls("PayNotInitialized"));
        if (result != PurchaseResult.Completed)
            Reports.TrackPurchase("iap_pay_failed", product, ("reason", $"{result}"));
    }

    /// <summary>
    /// What can't be saved stays unconfirmed, so that the next start tries again. The account knows what it has had: the game
    /// may have ended between saving and confirming.
    /// </summary>
    void HandOver(Purchase purchase)
    {
        if (!Account.HasInstance)
            return; // he has gone back to the title meanwhile
        Account account = Account.Instance;
        List<string> had = account.StoreOverSeaData.HandedOver;
        bool isNew = !had.Contains(purchase.TransactionId), isFirst = account.StoreData.IsFirstPay;
        if (!isNew)
            Log.Info($"{purchase.ProductId} was handed over already.");
        else if (!TryGive(purchase))
            return;
        if (GameHost.Current.HasUnsaved)
            return;
        bool isGiven = isNew && had.Contains(purchase.TransactionId);
        if (store.Confirm(purchase))
            had.Remove(purchase.TransactionId);
        if (isGiven && Find(purchase.ProductId) is { } product)
        {
            Reports.TrackPurchase("iap_pay_success", product, ("transaction_id", purchase.TransactionId), ("level", account.GlobalEnhancementLevel),
                ("is_first_pay", isFirst), ("map_index", account.MapData.MapItemList.Count));
            GameHost.Current.AccountServices.Mailbox.CheckMailsImmediately(); // the publisher may say thanks
        }
        AccumulatedRechargeUIForm.Take();
        SendUIMessage(UIMessageKey.IAPBuyComplete);
    }

    /// <summary>
    /// What goes wrong half-way is undone. Whoever has paid real money gets it at a later start; nobody else has paid, and he
    /// can buy it again.
    /// </summary>
    bool TryGive(Purchase purchase)
    {
        Account before = Account.Instance.Copy();
        try
        {
            if (purchase.ProductId == Week.StoreId)
                GiveWeek(purchase);
            else
                Give(StoreGoods.Products.FirstOrDefault(goods => goods.StoreId == purchase.ProductId)
                    ?? throw new InvalidOperationException("Nothing is sold under that name."), purchase);
            return true;
        }
        catch (Exception error)
        {
            Log.Error($"{purchase.ProductId} was bought, but can't be handed over", error);
            if (!store.TakesMoney)
                store.Confirm(purchase);
            GameHost.Current.GoBackTo(before, Ls("Store.WentWrong")).Forget();
            return false;
        }
    }

    /// <summary>What every purchase counts, whatever it brings.</summary>
    void Count(Purchase purchase, int points)
    {
        Account account = Account.Instance;
        account.StoreOverSeaData.HandedOver.Add(purchase.TransactionId);
        account.AccumulatedRechargeData.CurrentPoint += points;
        account.StoreData.IsFirstPay = false;
        if (store.TakesMoney)
            account.StatisticsData.PayCashAmount += Find(purchase.ProductId)?.Price ?? 0;
    }

    /// <summary>The second column of the first week, with all that the days so far owe.</summary>
    void GiveWeek(Purchase purchase)
    {
        Account account = Account.Instance;
        if (account.NoviceSupportReward)
            return;
        Deal.Run(Due(purchase.ProductId), DaysSignInOverSeaUIForm.SecondColumn(0, account.SignInData.CurSignNum - 1), () =>
        {
            Count(purchase, Week.AccumulatedRechargeNum);
            account.NoviceSupportReward = true;
            DaysSignInOverSeaUIForm.NoteSecondColumn();
        });
    }

    void Give(StoreItemOverSeaBaseConfig bought, Purchase purchase)
    {
        StoreOverSeaData counts = Account.Instance.StoreOverSeaData;
        Deal.Run(Due(purchase.ProductId), Contents(bought), () =>
        {
            Count(purchase, bought.AccumulatedRechargeNum);
            if (bought is StoreItemOverSeaCurrencyConfig && !counts.GetDouble.Contains(bought.Guid))
                counts.GetDouble.Add(bought.Guid);
            counts.BuyProp(bought.Guid, 1);
            if (bought is StoreItemOverSeaNoAdsConfig)
                GameHost.Current.HasNoAds = true;
            if (bought is StoreItemOverSeaPassConfig ticket)
                (PassOverSeaUIForm.Current ?? throw new InvalidOperationException("No season is on.")).Buy(ticket);
        });
    }

    /// <summary>The first purchase of a kind of eyes brings an extra.</summary>
    public static List<RewardBaseConfig> Contents(StoreItemOverSeaBaseConfig goods) =>
        goods is StoreItemOverSeaCurrencyConfig eyes && Account.Instance.StoreOverSeaData.GetDouble.Contains(goods.Guid)
        ? [eyes.Reward] : StoreGoods.ContentsOf(goods);
}
