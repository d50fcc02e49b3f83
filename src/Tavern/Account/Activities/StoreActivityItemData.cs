namespace Vornhald.PlayerData;

/// <summary>The coins of a festival, and what they bought.</summary>
[SavedAs("Vornhald.PlayerData.StoreActivityItemData")]
public sealed class StoreActivityItemData : BaseActivityItemData
{
    int m_DailyAdsCoinCountValue, m_GetCoinCountInBattle, m_CoinCount, m_MaxGetCoinLimit, m_ChangedCoinCount;
    readonly Dictionary<Guid, int> m_ActivityMaterialDic = [];

    StoreActivityItemData() { }
    public StoreActivityItemData(string key, Guid guid, DateTime startTime, DateTime endTime) : base(key, guid, startTime, endTime) { }

    /// <summary>The coins that videos have given today.</summary>
    public int DailyAdsCoinCountValue { get => m_DailyAdsCoinCountValue; set => m_DailyAdsCoinCountValue = value; }
    /// <summary>The coins that all battles have given, and how many these may give so far: what a day leaves over stays.</summary>
    public int GetCoinCountInBattle { get => m_GetCoinCountInBattle; set => m_GetCoinCountInBattle = value; }
    public int MaxGetCoinLimit { get => m_MaxGetCoinLimit; set => m_MaxGetCoinLimit = value; }
    public int CoinCount { get => m_CoinCount; set => m_CoinCount = value; }
    public int RemainGetCoinLimit => m_MaxGetCoinLimit - m_GetCoinCountInBattle;
    /// <summary>When battles give no more coins, while the shop is still open.</summary>
    public DateTime DropEndTime => EndTime.AddDays(-(GetStoreActivityConfig()?.StoreDelayCloseDay ?? 0));

    public StoreActivityConfig? GetStoreActivityConfig() => GetActivityConfig() as StoreActivityConfig;
    public int GetAdsSingleValue() => GetStoreActivityConfig()?.ActivityCoinAdsSingleValue ?? 0;
    public int GetAdsMaxCount() => GetStoreActivityConfig()?.ActivityCoinAdsMaxGetCount ?? 0;
    public int GetActivityCoinGetInBattleLimit() => GetStoreActivityConfig()?.ActivityCoinInBattleSingleLimit ?? 0;
    public int GetCurAdsCount() => m_DailyAdsCoinCountValue / Math.Max(GetAdsSingleValue(), 1);
    public bool CanAddActivityCoinByAds() => m_DailyAdsCoinCountValue < GetAdsSingleValue() * GetAdsMaxCount();

    public void AddActivityCoin(bool isUseAds, int addCount)
    {
        int room = isUseAds ? GetAdsSingleValue() * GetAdsMaxCount() - m_DailyAdsCoinCountValue : RemainGetCoinLimit;
        int added = Math.Min(addCount, Math.Max(0, room));
        m_CoinCount += added;
        if (isUseAds)
            m_DailyAdsCoinCountValue += added;
        else
            m_GetCoinCountInBattle += added;
    }

    public override void ResetData(DateTime now)
    {
        m_DailyAdsCoinCountValue = 0;
        ShowRedPoint |= Goods.Any(goods => GetCanPurchaseNum(goods.Itemguid) > 0);
        m_MaxGetCoinLimit = GetDayIndex(now) * (GetStoreActivityConfig()?.ActivityCoinBasicLimtValue ?? 0);
    }

    public override void ClearActivityItemData() => m_GetCoinCountInBattle = m_CoinCount = m_DailyAdsCoinCountValue = m_ChangedCoinCount = 0;

    public IEnumerable<SellItemBaseConfig> Goods =>
        GetStoreActivityConfig()?.ContentConfigs.OfType<StoreActivityShop>().SelectMany(static shop => shop.SellItemBaseConfigs) ?? [];
    SellItemBaseConfig? Find(Guid goods) => Goods.FirstOrDefault(entry => entry.Itemguid == goods);
    int Affordable(SellItemBaseConfig goods) => goods.Price == 0 ? 0 : m_CoinCount / goods.Price;
    int Left(SellItemBaseConfig goods) => goods.IsOwned ? 0 : goods.PurchasesNum - m_ActivityMaterialDic.GetValueOrDefault(goods.Itemguid);

    public int GetPurchaseNum(Guid guid) => Find(guid) is not { } goods ? 0
        : goods is SellExchangeItemConfig { PurchasesNum: -1 } ? Affordable(goods) : Math.Max(0, Left(goods));

    public int GetCanPurchaseNum(Guid guid) => Find(guid) is not { } goods ? 0
        : Left(goods) < 0 ? Affordable(goods) : Math.Min(Affordable(goods), Left(goods));

    public bool CanPurchase(Guid guid) => GetPurchaseNum(guid) > 0;

    /// <summary>False when the coins don't suffice: then nothing is sold.</summary>
    public bool PurchaseItem(Guid guid, int count)
    {
        if (Find(guid) is not { } goods || m_CoinCount < count * goods.Price)
            return false;
        m_ActivityMaterialDic.Append(guid, count);
        m_CoinCount -= count * goods.Price;
        return true;
    }

    /// <summary>
    /// What he hasn't spent is changed for coins, as he could have done himself. The record keeps it: if only the clock was ahead, he can
    /// still spend it, and whatever he finds then makes up for that first.
    /// </summary>
    public override List<RewardBaseConfig> Settle()
    {
        if (Goods.OfType<SellExchangeItemConfig>().FirstOrDefault(static goods => goods.PurchasesNum < 0) is not { Price: > 0 } change)
            return [];
        int count = (m_CoinCount - m_ChangedCoinCount) / change.Price;
        if (count <= 0 || change.ConvertRewardItem(change.Lot * count) is not { } coins)
            return [];
        m_ChangedCoinCount += count * change.Price;
        return [coins];
    }
}
