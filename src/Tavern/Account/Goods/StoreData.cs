namespace Vornhald.PlayerData;

/// <summary>What the player bought at the bar, and what is left of today's offers.</summary>
[SavedAs("Vornhald.PlayerData.StoreData")]
public sealed class StoreData
{
    const int Specials = 4, BoxesPerDay = 5, RefreshesPerDay = 3, DiamondsPerDay = 5;

    readonly Dictionary<Guid, int> m_LimitDic = [], m_SpecialDic = [], m_CommonDic = [];
    readonly Dictionary<Guid, int> m_BlindBoxDic = [], m_BlindBoxTicketDic = [];
    readonly List<Guid> m_DailySpecial = [];
    int m_UnknowBoxNum = BoxesPerDay, m_RefreshNum = RefreshesPerDay, m_BindDiamondNum = DiamondsPerDay;
    bool m_IsFirstPay = true;

    public IReadOnlyDictionary<Guid, int> BlindBoxTicketDic => m_BlindBoxTicketDic;
    public IReadOnlyList<Guid> DailySpecial => m_DailySpecial;
    public int RefreshNum => m_RefreshNum;
    public int BindDiamondNum => m_BindDiamondNum;
    public bool IsFirstPay { get => m_IsFirstPay; set => m_IsFirstPay = value; }

    /// <summary>Draws the special offers of the day, or takes all when there are too few.</summary>
    public void RefreshSpecialItems()
    {
        m_DailySpecial.Clear();
        m_CommonDic.Clear();
        m_SpecialDic.Clear();
        Guid[] goods = [.. (Database.Get<SellItemDatabase>(SellItemDatabase.Special)?.Values ?? []).Select(static goods => goods.Itemguid).Distinct()];
        Luck.Dice.Shuffle(goods);
        m_DailySpecial.AddRange(goods.Take(Specials));
    }

    /// <summary>The first offer that has the goods decides.</summary>
    (SellItemBaseConfig Goods, Dictionary<Guid, int> Bought)? Find(Guid goods)
    {
        foreach ((string name, Dictionary<Guid, int> bought) in new[]
        {
            (SellItemDatabase.Common, m_CommonDic), (SellItemDatabase.Special, m_SpecialDic), (SellItemDatabase.Limited, m_LimitDic),
        })
        {
            if (Database.Get<SellItemDatabase>(name)?.Values.Find(entry => entry.Itemguid == goods) is { } found)
                return (found, bought);
        }
        return null;
    }

    public bool CanPurchase(Guid goods) => Find(goods) is var (entry, bought)
        ? !bought.TryGetValue(goods, out int count) || count < entry.PurchasesNum
        : m_UnknowBoxNum > 0 && Database.Get<UnknownBoxDatabase>().Values.Exists(box => box.Itemguid == goods);

    public int GetPurchaseNum(Guid goods) =>
        Find(goods) is var (entry, bought) ? Math.Max(0, entry.PurchasesNum - bought.GetValueOrDefault(goods)) : 0;

    public void PurchaseItem(Guid goods, int count)
    {
        if (Find(goods) is not var (_, bought))
            return;
        bought.Append(goods, count);
        if (bought == m_CommonDic)
            Account.Instance.AddTaskProgress("GetMaterialFromStore", 1);
    }

    public void DailyReset()
    {
        RefreshSpecialItems();
        (m_BindDiamondNum, m_UnknowBoxNum, m_RefreshNum) = (DiamondsPerDay, BoxesPerDay, RefreshesPerDay);
    }

    public void RefreshItems() => m_RefreshNum = Math.Max(0, m_RefreshNum - 1);
    public int UnknownBoxesLeft => m_UnknowBoxNum;
    public void PurchaseBox(int count = 1) => m_UnknowBoxNum = Math.Max(0, m_UnknowBoxNum - count);

    /// <summary>Counts a draw, and tells whether it is the one that is certain to be a best one.</summary>
    public bool IsMaxTime(Guid box)
    {
        if (m_BlindBoxDic.TryAdd(box, 1) || Database.Get<BlindBoxDataBase>().Find(box) is not BlindBoxConfig { MaxTimes: not 0 } config)
            return false;
        return ++m_BlindBoxDic.Of(box) >= config.MaxTimes;
    }

    public void ResetBlindBoxTimes(Guid box)
    {
        if (m_BlindBoxDic.ContainsKey(box))
            m_BlindBoxDic[box] = 0;
    }

    public void AddBlindBoxTicket(Guid box, int count) => m_BlindBoxTicketDic.Append(box, count);

    /// <summary>How many draws have to be paid otherwise.</summary>
    public int UseBlindBoxTicket(Guid box, int count)
    {
        if (!m_BlindBoxTicketDic.TryGetValue(box, out int tickets))
            return count;
        int used = Math.Min(tickets, count);
        m_BlindBoxTicketDic[box] = tickets - used;
        Account.Instance.AddTaskProgress($"Blindbox_{box}", used);
        return count - used;
    }

    internal void AddBlindBoxData()
    {
        m_BlindBoxDic.Clear();
        m_BlindBoxTicketDic.Clear();
    }
}

/// <summary>What the player bought at the store, until the next reset of each thing.</summary>
[SavedAs("Vornhald.PlayerData.StoreOverSeaData")]
public sealed class StoreOverSeaData
{
    static readonly Guid exchangeMark = new("39552797-b871-4ecf-9c33-6e9619e42f0a");

    readonly Dictionary<Guid, int> m_PropBuyCount = [];
    bool m_ShowProductReCommend;
    readonly List<Guid> m_GetDouble = [];
    readonly List<string> m_HandedOver = [];

    public IReadOnlyDictionary<Guid, int> PropBuyCount => m_PropBuyCount;
    public bool ShowProductReCommend { get => m_ShowProductReCommend; set => m_ShowProductReCommend = value; }
    /// <summary>Goods whose first purchase has had its extra.</summary>
    public List<Guid> GetDouble => m_GetDouble;
    /// <summary>Purchases that were given, but that the store may tell once more.</summary>
    public List<string> HandedOver => m_HandedOver;

    int Left(StoreItemOverSeaBaseConfig goods) => goods.MaxBuyTimes - m_PropBuyCount.GetValueOrDefault(goods.Guid);
    public bool CanBuy(StoreItemOverSeaBaseConfig goods, int count) => goods.MaxBuyTimes == -1 || count <= Left(goods);

    public int MaxBuyTimes(StoreItemOverSeaBaseConfig goods, int count) => goods.MaxBuyTimes == -1 ? count
        : !m_PropBuyCount.ContainsKey(goods.Guid) ? goods.MaxBuyTimes : Math.Clamp(Left(goods), 0, Math.Max(0, count));

    public void BuyProp(Guid goods, int count) => m_PropBuyCount.Append(goods, count);
    public bool NeedShowStoreNewPoint() => !m_PropBuyCount.ContainsKey(exchangeMark);

    internal void Refresh(RefreshCycle cycle)
    {
        IEnumerable<StoreItemOverSeaBaseConfig> packs = Database.Get<StoreItemOverSeaGiftPackDataBase>().Values;
        StoreItemOverSeaCommonPropDataBase things = Database.Get<StoreItemOverSeaCommonPropDataBase>();
        foreach (StoreItemOverSeaBaseConfig goods in packs.Concat(things.Values).Concat(things.PropExchangeLists.SelectMany(static shelf => shelf.PropList)))
        {
            if (goods.PropRefreshCycle == cycle)
                m_PropBuyCount.Remove(goods.Guid);
        }
    }
}

/// <summary>Points for purchases, until the boxes take their next turn.</summary>
[SavedAs("Vornhald.PlayerData.AccumulatedRechargeData")]
public sealed class AccumulatedRechargeData
{
    int m_CurrentPoint;
    List<Guid> m_RechargeRewards = [];
    // What belonged to the turn before is kept: the computer may have had a wrong date for a while.
    int m_FormerTurn, m_FormerPoint;
    List<Guid> m_FormerRewards = [];

    public int CurrentPoint { get => m_CurrentPoint; set => m_CurrentPoint = value; }
    /// <summary>The rewards that were taken.</summary>
    public List<Guid> RechargeRewards { get => m_RechargeRewards; set => m_RechargeRewards = value; }

    IEnumerable<AccumulatedRechargeConfig> Reached => Database.Get<AccumulatedRechargeDatabase>().Values
        .Where(step => m_CurrentPoint >= step.NeedNum && !m_RechargeRewards.Contains(step.Guid));
    public bool HasReward => Reached.Any();

    /// <summary>All that the points suffice for, once.</summary>
    public List<RewardBaseConfig> Settle()
    {
        AccumulatedRechargeConfig[] reached = [.. Reached];
        m_RechargeRewards.AddRange(reached.Select(static step => step.Guid));
        return [.. reached.SelectMany(static step => step.Rewards)];
    }

    /// <summary>New turn, new points. Who comes back to the one before finds it as he left it.</summary>
    public void Turn(int from, int to)
    {
        (int points, List<Guid> rewards) = to == m_FormerTurn ? (m_FormerPoint, m_FormerRewards) : (0, []);
        if (to == m_FormerTurn || m_CurrentPoint > 0) // or it was one wrong date after another
            (m_FormerTurn, m_FormerPoint, m_FormerRewards) = (from, m_CurrentPoint, m_RechargeRewards);
        (m_CurrentPoint, m_RechargeRewards) = (points, rewards);
    }
}
