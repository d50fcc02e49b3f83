namespace Vornhald.UI;

/// <summary>
/// Between two loops of an endless run, and after its small bosses, somebody rows by and sells things for the coins of this
/// battle. After the great ones he also takes bets.
/// </summary>
public sealed class EndlessBossStoreUIForm : BaseUIForm<(bool IsSmall, AssetRef Boss)>
{
    const int Refreshes = 3, MostWeapons = 4, MostRefusals = 50;

    [At("TopBar/CoinLabel")] RichText m_CoinLabelRichText;
    RectTransform m_ItemsRectTransform;
    RichText m_HintRichText;
    [At("Host")] RectTransform m_HostRectTransform;
    EndlessPurchasePanelUIGroup m_PurchasePanel;
    EndlessFatePanelUIGroup m_FatePanel;
    RectTransform m_BossHuntImgRectTransform;
    Figure m_BossFigure;
    RichText m_HuntTextRichText;
    Button m_HuntingButton;
    Button m_RefreshButton;
    Button m_TicketsButton;
    [At("Refresh/Label")] RichText m_RefreshTextRichText;
    Button m_ContinueButton;

    /// <summary>Lets testers look at other goods without end.</summary>
    public static bool EnableInfiniteRefresh { get => enableInfiniteRefresh; set => enableInfiniteRefresh = value; }
    [ThreadStatic] static bool enableInfiniteRefresh;

    List<StoreEndlessItem> shelf = [];
    int refreshesLeft = Refreshes;
    bool isSmall;
    /// <summary>Fate deals only to whoever has brought down a small boss.</summary>
    FateTable? table;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new()
    {
        Release = true, OpenSound = "event:/UI/Effect/Curtain-Seizeon", CloseSound = "event:/UI/Effect/Curtain-Pull",
    };

    static BattleContext Battle => BattleContext.Current!;
    static HeroGains Gains => Battle.Gains;
    static Crates Crates => Battle.Frame.Find<Crates>()!;
    static EndlessDeals Deals => Battle.Get<EndlessDeals>();
    static EndlessSellItemDatabase Goods => Database.Get<EndlessSellItemDatabase>();

    public override void OnInit()
    {
        base.OnInit();
        isSmall = Given.IsSmall;
        m_BossFigure.Show(Given.Boss);
        table = isSmall && Database.Get<FateCardDatabase>() is { Values.Count: > 0 } ? new FateTable() : null;
        m_ContinueButton.Do(Close);
        m_HuntingButton.Do(OfferContract);
        m_TicketsButton.Do(async () =>
        {
            await UIComponent.Current.Visit<ExchangeTicketUIForm>();
            ShowRefreshes();
        });
        m_RefreshButton.Do(async () =>
        {
            if (!await RefreshTicket.Pay(AdPlaceId.BossStoreRefreshTimes, default))
                return;
            refreshesLeft -= EnableInfiniteRefresh ? 0 : 1;
            await FillShelf();
            await Wait.Seconds(UiPointer.Glance, Released); // nobody pays for others before he has seen these
        });
        HeroGains gains = Gains;
        gains.OnCoinChanged += ShowCoin;
        WhenReleased(() => gains.OnCoinChanged -= ShowCoin);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        TimeSystem.Pause();
        if (Deals.Won > 0)
            TellOfBet().Forget();
        m_BossHuntImgRectTransform.Object.Active = !isSmall;
        ShowCoin();
        FillShelf().Forget();
    }

    /// <summary>The shopkeeper stands on the bet, or in its place where there is none, also when the window changes its shape.</summary>
    public override void OnUpdate()
    {
        const float Gap = 22;
        base.OnUpdate();
        float place = m_BossHuntImgRectTransform.AnchoredPosition.Y + (isSmall ? 0 : m_BossHuntImgRectTransform.SizeDelta.Y);
        m_HostRectTransform.AnchoredPosition = m_HostRectTransform.AnchoredPosition with { Y = place + Gap };
        if (UiRoot.IsBroad && shelf.Count > 0)
            FitShelf();
    }

    /// <summary>A broad window shows the whole shelf where its goods can be read that way, and else as much as there is room for.</summary>
    void FitShelf()
    {
        const float Lowest = 262, Highest = 296;
        LayoutGroup grid = m_ItemsRectTransform.Object.Get<LayoutGroup>()!;
        float gap = grid.Spacing.Y, room = m_ItemsRectTransform.Object.Parent!.Rect().Size.Y - grid.Padding.Top - grid.Padding.Bottom;
        float height = MathF.Floor((room + gap) / ((shelf.Count + 1) / 2) - gap);
        grid.CellSize = grid.CellSize with { Y = height < Lowest ? Highest : Math.Min(height, Highest) };
    }

    void ShowCoin()
    {
        Gains.ShowCoin(m_CoinLabelRichText);
        int left = EndlessDeals.MostContracts - Deals.SignedHuntingContractCount;
        m_HuntTextRichText.Text = Deals.HasSignHuntingContract ? Ls("EndLessBossStore.Signed", Deals.Stake)
            : Ls("EndLessBossStore.Contract", Goods.LeastStake, left);
        m_HuntingButton.Interactable = Deals.CanSign(Gains.Coin);
    }

    async Task FillShelf()
    {
        shelf = [];
        ShowCrates();
        ShowRefreshes();
        shelf = await StoreEndlessItem.Fill(this, m_ItemsRectTransform, RefreshSpecialItems(),
            cell => cell.Button.Click += () =>
            {
                if (cell.Offer.Table != null)
                    m_FatePanel.Open(cell);
                else
                    m_PurchasePanel.Open(cell);
            });
    }

    void ShowRefreshes()
    {
        m_RefreshButton.Object.Active = refreshesLeft > 0;
        m_RefreshTextRichText.Text = RefreshTicket.Label("NewWeapon.Refresh", refreshesLeft, Refreshes);
    }

    /// <summary>When they are full, no other supplies can be had; what else was bought may have opened the way to something.</summary>
    internal void ShowCrates()
    {
        m_HintRichText.Text = Ls("EndLessBossStore.Hint", Crates.WaitPropList.Count, CratesToCome.Most);
        shelf.ForEach(static item => item.ShowRefusal());
    }

    IEnumerable<EndlessOffer> RefreshSpecialItems()
    {
        if (table != null)
        {
            yield return new EndlessOffer("ui/icons/luck", Ls("EndLessBossStore.Fate"), Ls("EndLessBossStore.FateDesc"), PropRarity.Purple, 0,
                static () => { }, static () => null, table);
        }
        EndlessSellItemDatabase.PropRefreshRangeTimes counts = isSmall ? Goods.SmallBoss : Goods.BigBoss;
        foreach (SellEndlessBaseConfig item in Goods.Values.Where(IsOfUse))
            yield return Offer(item, static () => null);
        foreach (EndLessProtectiveTalisman talisman in isSmall ? [] : Some(Goods.Values.OfType<EndLessProtectiveTalisman>(), counts.protective))
            yield return Offer(talisman, static () => null) with { Warning = AlreadyWarded };
        IEnumerable<SellPropConfig> props = Database.Get<SellItemDatabase>(SellItemDatabase.Props)!.Values.OfType<SellPropConfig>()
            .Where(static prop => prop.EndLessMaxLimitCnt < 0 || Deals.Bought.GetValueOrDefault(prop.Guid) < prop.EndLessMaxLimitCnt);
        foreach (SellPropConfig prop in Some(props, counts.prop))
            yield return Offer(prop);
        foreach (AttributeImprovementPropConfig item in Some(Database.Get<AttributeImprovementPropDatabase>().Values, counts.attributeProp))
            yield return Offer(item, () => Gains.HasPrependAttributeEntry(item.PrependAttributeEntryConfigs) ? null : Ls("EndLessBossStore.NoBless"));
        int drinks = isSmall ? 0 : Luck.Dice.Next(Goods.Drinks.X, Goods.Drinks.Y);
        for (int i = 0; i < drinks; i++)
            yield return OfferDrink();
    }

    /// <summary>Whether he can have room for more weapons there.</summary>
    public static bool SellsHands => Gains.MaxWeaponCount < MostWeapons;

    /// <summary>Talismans lie there by chance.</summary>
    static bool IsOfUse(SellEndlessBaseConfig item) => item switch
    {
        EndLessProtectiveTalisman => false,
        EndlessSellWeaponConfig => SellsHands,
        EndlessPetTransportConfig => Battle.World.Query<Pet>().Count < Account.Instance.PetData.PetItemList.Count,
        _ => true,
    };

    /// <summary>A second talisman would push the first one out.</summary>
    static string? AlreadyWarded() => Battle.Get<EndlessFate>() is { HasProtective: true } fate
        ? Ls("EndLessBossStore.Warded", Text(Goods.Find(fate.CarryProtective)?.Name ?? default)) : null;

    /// <summary>A drink that wears off with the loop.</summary>
    static EndlessOffer OfferDrink()
    {
        BartendPossessEffectData drink = Bartender.Lucky();
        for (int refused = 0; refused < MostRefusals && !drink.WearsOff; refused++)
            drink = Bartender.Lucky();
        return new(drink.IconReference, BartendingLiquorUIForm.NameOf(drink), BartendingLiquorUIForm.Describe(drink),
            PropRarity.Purple, PriceOf(drink), () => GameHost.Current.Stage.Director.Drink(drink), static () => null)
        { Lasts = Ls("EndLessBossStore.DrinkLasts") };
    }

    static int PriceOf(BartendPossessEffectData drink) => drink.BartendingFormula is { } recipe
        ? recipe.BartendingFormulaItems.Sum(static item => item.MaxCount
            * Goods.IngredientPrice.GetValueOrDefault(Content.Materials.Find(item.RawMaterialGuid)?.PropRarity ?? PropRarity.White))
        : Luck.Dice.Next(Goods.DrinkPrice.X, Goods.DrinkPrice.Y);

    static IEnumerable<T> Some<T>(IEnumerable<T> goods, Int2 count)
    {
        T[] shuffled = [.. goods];
        Luck.Dice.Shuffle(shuffled);
        return shuffled.Take(Luck.Dice.Next(count.X, count.Y));
    }

    static EndlessOffer Offer(SellEndlessBaseConfig item, Func<string?> refusal) =>
        new(item.IconReference, Text(item.Name), Text(item.Desc), item.PropRarity, item.GetPrice(Gains), () => item.RewardItem(Battle, Gains), refusal);

    static EndlessOffer Offer(SellPropConfig prop) => new(prop.GetItemIcon(), Text(prop.GetItemName()), Text(prop.GetItemDesc()), prop.GetRarity(),
        (int)(prop.Price * Goods.EndlessPropPriceRatio), () =>
        {
            Deals.Bought[prop.Guid] = Deals.Bought.GetValueOrDefault(prop.Guid) + 1;
            Crates.WaitPropList.Add(new AirDropData(prop.Itemguid, AirDropFrom.Endless));
        },
        static () => Crates.WaitPropList.Count < CratesToCome.Most ? null : Ls("EndLessBossStore.AirDropMax"));

    async Task OfferContract()
    {
        if (await Dialogs.Ask(Ls("EndLessBossStore.ContractTitle"), Ls("EndLessBossStore.ContractDesc", (int)Gains.Coin), Ls("EndLessBossStore.Sign")))
            Deals.Sign(Gains);
    }

    static async Task TellOfBet()
    {
        var won = new CoinRewardConfig(Deals.Won);
        Deals.Won = 0;
        (await RewardUIForm.OpenAsync(won)).SetTitle("RewardUI.GetHunterContractReward");
    }

    protected override void OnClosed() => TimeSystem.TryResume();
}

/// <summary>Something on the shelf: what it costs, what taking it does, and why it can't be had now, if so.</summary>
public sealed record EndlessOffer(AssetRef Icon, string Name, string Desc, PropRarity Rarity, int Price, Action Take, Func<string?> Refusal,
    FateTable? Table = null)
{
    /// <summary>How long, if not for the rest of the night.</summary>
    public string Lasts { get; init; } = "";
    /// <summary>What else taking it would do.</summary>
    public Func<string?>? Warning { get; init; }
    public string PriceText => Price == 0 ? Ls("Store.Free") : $"<sprite name=coin> {Price.InDigits()}";
    public bool IsTooDear => BattleContext.Current!.Gains.Coin < Price;
}

/// <summary>One of a kind on the shelf. Sold things stay, greyed. What can't be had now is locked, and tells why when it is pressed.</summary>
public sealed class StoreEndlessItem : Cell<EndlessOffer>
{
    [At("")] Button m_Button;
    Image m_ItemRarityImage;
    Image m_ItemIconImage;
    RichText m_ItemNameRichText;
    RichText m_ItemPriceRichText;
    RichText m_ItemEffectRichText;
    Image m_LockImage;
    bool isSold;

    public Button Button => m_Button;
    public EndlessOffer Offer { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        Offer = Given;
        Bind.Sprite(this, m_ItemRarityImage, Content.Props.GetSprite(Offer.Rarity), fadeSeconds: 0);
        Bind.Sprite(this, m_ItemIconImage, Offer.Icon, fadeSeconds: 0);
        m_ItemNameRichText.Text = Offer.Name;
        m_ItemPriceRichText.Text = Offer.PriceText;
        // A drink does several things; each stays with its sign.
        m_ItemEffectRichText.Text = TextMarks.Effect(Offer.Desc).Replace("\n", "  ", StringComparison.Ordinal).Replace("> ", ">\u00A0",
            StringComparison.Ordinal);
        if (Offer.Table?.IsTaken == true)
            Sell();
        ShowRefusal();
    }

    internal void ShowRefusal()
    {
        bool isRefused = !isSold && Offer.Refusal() != null;
        m_LockImage.Object.Active = isRefused;
        m_ItemIconImage.Alpha = isRefused ? 0.4f : 1;
        m_ItemPriceRichText.Color = !isSold && Offer.IsTooDear ? Palette.TooDear : Palette.Bone;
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
public sealed class EndlessPurchasePanelUIGroup : WindowUIGroup<StoreEndlessItem>
{
    Image m_ItemIconImage;
    RichText m_ItemNameRichText;
    RichText m_ItemDescRichText;
    RichText m_WarningTextRichText;
    Button m_BuyButton;

    StoreEndlessItem item = null!;

    static HeroGains Gains => BattleContext.Current!.Gains;

    public override void OnInit()
    {
        base.OnInit();
        m_BuyButton.Do(Buy);
    }

    protected override void OnOpen()
    {
        item = Given;
        EndlessOffer offer = item.Offer;
        Bind.Sprite(this, m_ItemIconImage, offer.Icon, fadeSeconds: 0);
        (m_ItemNameRichText.Text, m_ItemDescRichText.Text) = (offer.Name, TextMarks.ReplaceHighlight($"{offer.Desc}\n{offer.Lasts}".TrimEnd()));
        m_BuyButton.Object.SetLabel(offer.PriceText);
        string? refusal = offer.Refusal() ?? (offer.IsTooDear ? Ls("EndLessBossStore.CoinLess") : null);
        m_WarningTextRichText.Text = refusal ?? offer.Warning?.Invoke() ?? "";
        m_BuyButton.Interactable = refusal == null;
    }

    async Task Buy()
    {
        if (item.IsSold || item.Offer.Refusal() != null || item.Offer.IsTooDear)
            return;
        item.Sell();
        Gains.ModifyCoinWithOutAddition(-item.Offer.Price);
        item.Offer.Take();
        UIComponent.Current.Get<BattleInfoUIForm>()?.RefreshEndlessWeapon();
        ((EndlessBossStoreUIForm)Parent).ShowCrates();
        await Leave();
    }
}
