using AirDropSystem = Vornhald.OuterSystem.AirDropSystem;
using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Vornhald.UI;

/// <summary>
/// Between two loops of an endless run, and after its small bosses, somebody rows by and sells things for the coins of this
/// battle. After the great ones he also takes bets.
/// </summary>
public sealed class EndlessBossStoreUIForm : BaseUIForm
{
    const int Refreshes = 3, MostWeapons = 4;

    [At("TopBar/CoinLabel")] RichText m_CoinLabelRichText;
    RectTransform m_ItemsRectTransform;
    EndlessPurchasePanelUIGroup m_PurchasePanel;
    RectTransform m_BossHuntImgRectTransform;
    RichText m_HuntTextRichText;
    Button m_HuntingButton;
    Button m_RefreshButton;
    [At("Refresh/Label")] RichText m_RefreshTextRichText;
    Button m_ContinueButton;

    int refreshesLeft = Refreshes;
    bool isSmall;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new()
    {
        Release = true, OpenSound = "event:/UI/Effect/Curtain-Seizeon", CloseSound = "event:/UI/Effect/Curtain-Pull",
    };

    static BattleContext Battle => BattleContext.Current!;
    static PlayerControllerSystem Gains => Battle.Gains;
    static AirDropSystem Crates => Battle.Frame.Find<AirDropSystem>()!;
    static EndlessDeals Deals => Battle.Get<EndlessDeals>();
    static EndlessSellItemDatabase Goods => Database.Get<EndlessSellItemDatabase>()!;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        isSmall = userData is true;
        m_ContinueButton.Do(Close);
        m_HuntingButton.Do(OfferContract);
        m_RefreshButton.Do(async () =>
        {
            if (!await RefreshTicket.Pay(AdPlaceId.BossStoreRefreshTimes, default))
                return;
            refreshesLeft--;
            FillShelf();
        });
        PlayerControllerSystem gains = Gains;
        gains.OnCoinChanged += ShowCoin;
        WhenReleased(() => gains.OnCoinChanged -= ShowCoin);
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(null);
        TimeSystem.Pause();
        if (!isSmall && Deals.HasSignHuntingContract)
            PayContract().Forget();
        m_BossHuntImgRectTransform.Object.Active = !isSmall;
        ShowCoin();
        FillShelf();
    }

    void ShowCoin()
    {
        Gains.ShowCoin(m_CoinLabelRichText);
        int left = EndlessDeals.MostContracts - Deals.SignedHuntingContractCount;
        m_HuntTextRichText.Text = Deals.HasSignHuntingContract ? Ls("EndLessBossStore.Signed", Deals.Stake) : Ls("EndLessBossStore.Contract", EndlessDeals.LeastStake, left);
        m_HuntingButton.Interactable = Deals.CanSign(Gains.Coin);
    }

    void FillShelf()
    {
        m_RefreshButton.Object.Active = refreshesLeft > 0;
        m_RefreshTextRichText.Text = RefreshTicket.Label("NewWeapon.Refresh", refreshesLeft, Refreshes);
        Cells.Fill<StoreEndlessItem>(this, m_ItemsRectTransform, RefreshSpecialItems(),
            cell => cell.Button.Click += () => m_PurchasePanel.Open(cell)).Forget();
    }

    IEnumerable<EndlessOffer> RefreshSpecialItems()
    {
        if (isSmall && Database.Get<FateCardDatabase>()?.DrawHand(ref Battle.World.Random, Battle.Services.EnemySpawn.EndlessLoopRound) is { Count: > 0 } hand)
            yield return Offer(hand);
        EndlessSellItemDatabase.PropRefreshRangeTimes counts = isSmall ? Goods.SmallBoss : Goods.BigBoss;
        foreach (SellEndlessBaseConfig item in Goods.Values)
        {
            if (item is not EndlessSellWeaponConfig || Gains.MaxWeaponCount < MostWeapons)
                yield return Offer(item, static () => null);
        }
        IEnumerable<SellPropConfig> props = Database.Get<SellItemDatabase>(SellItemDatabase.Props)!.Values.OfType<SellPropConfig>()
            .Where(static prop => prop.EndLessMaxLimitCnt < 0 || Deals.Bought.GetValueOrDefault(prop.Guid) < prop.EndLessMaxLimitCnt);
        foreach (SellPropConfig prop in Some(props, counts.prop))
            yield return Offer(prop);
        foreach (AttributeImprovementPropConfig item in Some(Database.Get<AttributeImprovementPropDatabase>()!.Values, counts.attributeProp))
            yield return Offer(item, () => Gains.HasPrependAttributeEntry(item.PrependAttributeEntryConfigs) ? null : Ls("EndLessBossStore.NoBless"));
        int drinks = isSmall ? 0 : Random.Shared.Next(Goods.Drinks.X, Goods.Drinks.Y);
        for (int i = 0; i < drinks; i++)
            yield return OfferDrink();
    }

    static EndlessOffer OfferDrink()
    {
        BartendPossessEffectData drink = Bartender.Lucky();
        return new(drink.IconReference, BartendingLiquorUIForm.NameOf(drink), BartendingLiquorUIForm.Describe(drink),
            PropRarity.Purple, Random.Shared.Next(Goods.DrinkPrice.X, Goods.DrinkPrice.Y), () => GameHost.Current.Stage.Director.Drink(drink), static () => null);
    }

    static IEnumerable<T> Some<T>(IEnumerable<T> goods, Int2 count)
    {
        T[] shuffled = [.. goods];
        Random.Shared.Shuffle(shuffled);
        return shuffled.Take(Random.Shared.Next(count.X, count.Y));
    }

    static EndlessOffer Offer(SellEndlessBaseConfig item, Func<string?> refusal) =>
        new(item.IconReference, Text(item.Name), Text(item.Desc), item.PropRarity, item.GetPrice(Gains), () => item.RewardItem(Battle, Gains), refusal);

    /// <summary>Free, but all or nothing.</summary>
    static EndlessOffer Offer(List<FateCardEntryConfig> hand) => new(new AssetRef("ui/icons/luck"), Ls("EndLessBossStore.Fate"),
        string.Join("\n", hand.Select(static card => $"{(card.IsPositive ? '+' : '–')} {Text(card.Desc)}")),
        PropRarity.Purple, 0, () =>
        {
            Sounds.Play("event:/UI/Effect/FatecardAni");
            Battle.Get<EndlessFate>().TakeCards(Battle, hand);
        },
        static () => null);

    static EndlessOffer Offer(SellPropConfig prop) => new(prop.GetItemIcon(), Text(prop.GetItemName()), Text(prop.GetItemDesc()), prop.GetRarity(),
        (int)(prop.Price * Goods.EndlessPropPriceRatio), () =>
        {
            Deals.Bought[prop.Guid] = Deals.Bought.GetValueOrDefault(prop.Guid) + 1;
            Crates.WaitPropList.Add(new AirDropData(prop.Itemguid, AirDropFrom.Endless));
        },
        static () => Crates.WaitPropList.Count < BattleInfoUIForm.CrateSlots ? null : Ls("EndLessBossStore.AirDropMax"));

    async Task OfferContract()
    {
        if (await Dialogs.Ask(Ls("EndLessBossStore.ContractTitle"), Ls("EndLessBossStore.ContractDesc", (int)Gains.Coin), Ls("EndLessBossStore.Sign")))
            Deals.Sign(Gains);
    }

    static async Task PayContract()
    {
        (int stake, int earned) = Deals.Settle(Gains);
        (await UIComponent.Current.OpenAsync<RewardUIForm>(new CoinRewardConfig(stake + earned))).SetTitle("RewardUI.GetHunterContractReward");
    }

    protected override void OnClosed() => TimeSystem.TryResume();
}

/// <summary>Something on the shelf: what it costs, what taking it does, and why it can't be had now, if so.</summary>
public sealed record EndlessOffer(AssetRef Icon, string Name, string Desc, PropRarity Rarity, int Price, Action Take, Func<string?> Refusal);

/// <summary>One of a kind on the shelf. Sold things stay, greyed.</summary>
public sealed class StoreEndlessItem : UIGroupBase
{
    [At("")] Button m_Button;
    Image m_ItemRarityImage;
    Image m_ItemIconImage;
    RichText m_ItemNameRichText;
    RichText m_ItemPriceRichText;
    bool isSold;

    public Button Button => m_Button;
    public EndlessOffer Offer { get; private set; } = null!;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        Offer = (EndlessOffer)userData!;
        Bind.Sprite(this, m_ItemRarityImage, Database.Get<PropsDatabase>()!.GetSprite(Offer.Rarity), fadeSeconds: 0);
        Bind.Sprite(this, m_ItemIconImage, Offer.Icon, fadeSeconds: 0);
        m_ItemNameRichText.Text = Offer.Name;
        m_ItemPriceRichText.Text = $"<sprite name=coin> {Offer.Price.InDigits()}";
    }

    public void Sell()
    {
        isSold = true;
        m_Button.Interactable = false;
        m_ItemIconImage.Grey = m_ItemRarityImage.Grey = 1;
        m_ItemPriceRichText.Text = Ls("EndLessBossStore.SoldOut");
    }

    public bool IsSold => isSold;
}

/// <summary>Tells about a thing of the shelf and sells it.</summary>
public sealed class EndlessPurchasePanelUIGroup : WindowUIGroup
{
    Image m_ItemIconImage;
    RichText m_ItemNameRichText;
    RichText m_ItemDescRichText;
    RichText m_WarningTextRichText;
    Button m_BuyButton;

    StoreEndlessItem item = null!;

    static PlayerControllerSystem Gains => BattleContext.Current!.Gains;

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        m_BuyButton.Do(Buy);
    }

    protected override void OnOpen(object? userData)
    {
        item = (StoreEndlessItem)userData!;
        EndlessOffer offer = item.Offer;
        Bind.Sprite(this, m_ItemIconImage, offer.Icon, fadeSeconds: 0);
        (m_ItemNameRichText.Text, m_ItemDescRichText.Text) = (offer.Name, TextMarks.ReplaceHighlight(offer.Desc));
        m_BuyButton.Object.SetLabel($"<sprite name=coin> {offer.Price.InDigits()}");
        string? refusal = offer.Refusal() ?? (Gains.Coin < offer.Price ? Ls("EndLessBossStore.CoinLess") : null);
        m_WarningTextRichText.Text = refusal ?? "";
        m_BuyButton.Interactable = refusal == null;
    }

    async Task Buy()
    {
        if (item.IsSold || item.Offer.Refusal() != null || Gains.Coin < item.Offer.Price)
            return;
        item.Sell();
        await Gains.ModifyCoinWithOutAddition(-item.Offer.Price);
        item.Offer.Take();
        UIComponent.Current.Get<BattleInfoUIForm>()?.RefreshEndlessWeapon();
        await Leave();
    }
}
