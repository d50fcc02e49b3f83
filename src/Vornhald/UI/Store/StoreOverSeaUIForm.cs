namespace Vornhald.UI;

/// <summary>The shop: looks and picked baskets in front, things for what was earned, eyes, and the whole wardrobe.</summary>
public sealed class StoreOverSeaUIForm : ShopUIForm, ITakes<CurrencyType>, ITakes<HeroConfig>
{
    const int Picks = 3;
    const float LookSeconds = 5, TurnSeconds = 0.5f;

    RichText m_CoinRichText;
    RichText m_BindDiamondRichText;
    RichText m_DiamondRichText;
    RichText m_ProofRichText;
    Button m_GetCoinButton;
    Button m_GetBindDiamondButton;
    Toggle m_HomeToggle;
    Toggle m_ThingsToggle;
    Toggle m_PacksToggle;
    Toggle m_EyesToggle;
    Toggle m_LooksToggle;
    ScrollRect m_GoodsScrollViewScrollRect;
    ScrollRect m_EyesScrollViewScrollRect;
    RectTransform m_HostRectTransform;
    RectTransform m_CompanyRectTransform;
    RectTransform m_ShelvesRectTransform;
    RectTransform m_ThanksRectTransform;
    ScrollRect m_SkinPageScrollViewScrollRect;
    RectTransform m_HmoePagePanelRectTransform;
    RectTransform m_HomePageSkinContentRectTransform;
    RectTransform m_DotsRectTransform;
    RichText m_PickedRichText;
    RectTransform m_HomePageItemContentRectTransform;
    ExchangeCurrencyPanelUIGroup m_ExchangeCurrencyPanel;
    RichText m_NewInRichText;

    /// <summary>Those that can still be bought come first, and of them those that one of his heroes could wear tonight.</summary>
    readonly StoreItemOverSeaSkinConfig[] looks = [.. Database.Get<StoreItemOverSeaSkinDataBase>().Values
        .OrderBy(static look => ShopOffer.Of(look).Left() == 0).ThenBy(static look => Account.Instance.HeroData.GetHeroItemData(look.HeroGuid) == null)];
    int shownLook;
    HashSet<string> gone = [], forStrangers = [];
    float untilNextLook;
    bool isFilledBroad, hasBaskets;
    Shown shownSeconds;

    /// <summary>Which of the shelves with things he looks at.</summary>
    internal int Shelf { get; private set; }

    /// <summary>What had led him here was answered yesterday.</summary>
    protected internal override void GoOnFrom(PageUIForm before)
    {
        CloseWindows();
        Shelf = ((StoreOverSeaUIForm)before).Shelf;
    }

    public override void OnInit()
    {
        base.OnInit();
        m_GetCoinButton.Click += () => Exchange(CurrencyType.Coin);
        m_GetBindDiamondButton.Click += () => Exchange(CurrencyType.BindDiamond);
        foreach (Toggle tab in (Toggle[])[m_HomeToggle, m_ThingsToggle, m_PacksToggle, m_EyesToggle, m_LooksToggle])
            tab.WhenChosen(() => ShowGoods().Forget());
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, Refresh);
        TakeWhatIsFree();
        AccumulatedRechargeUIForm.Take();
        Refresh();
    }

    /// <summary>Nobody has to look for it on the shelves.</summary>
    static void TakeWhatIsFree()
    {
        ShopOffer[] free = [.. Things.Where(static thing => thing.Price.Amount == 0 && thing.Video == null && thing.StoreId == "" && thing.Left() > 0)];
        if (free.Length > 0)
            Claim.Take(free.SelectMany(static thing => thing.Contents()), () => Array.ForEach(free, static thing => thing.Count(1)));
    }

    /// <summary>Someone who needs eyes is led to them, and who wants to hire somebody to him.</summary>
    public override void OnOpen()
    {
        base.OnOpen();
        if (UserData is CurrencyType currency)
            ShowMoney(currency);
        else if (UserData is HeroConfig guest)
            Show(guest);
    }

    /// <summary>What he costs is asked at once.</summary>
    internal void Show(HeroConfig guest)
    {
        CloseWindows();
        m_ThingsToggle.IsOn = true;
        if (Things.FirstOrDefault(thing => thing.Contents() is [HeroRewardConfig { HeroGuid: var hero }] && hero == guest.Guid) is { } offer)
            Choose(offer).Forget();
    }

    /// <summary>The looks take turns by themselves, and the shelves tell when there is something new.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        if (m_HomeToggle.IsOn && (untilNextLook -= Time.UnscaledDelta) <= 0)
            ShowLook(shownLook + 1);
        if (m_HomeToggle.IsOn && isFilledBroad != UiRoot.IsBroad)
            ShowGoods().Forget(); // there is room for more of them now, or for fewer
        PlaceGoods();
        shownSeconds.NewIn(m_NewInRichText, m_ThingsToggle.IsOn ? Account.Instance.NextResetTime : null);
    }

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        SendUIMessage(UIMessageKey.SupplyBoxUIFormRefreshMoneyArea);
    }

    /// <summary>Clear eyes are sold, violet ones swapped for them. What lay over the shelves has led here.</summary>
    internal void ShowMoney(CurrencyType currency)
    {
        CloseWindows();
        m_EyesToggle.IsOn = true;
        if (currency == CurrencyType.BindDiamond && Account.Instance.Diamond.Value > 0)
            Exchange(currency);
    }

    public override void Refresh()
    {
        Account account = Account.Instance;
        foreach ((RichText text, CurrencyType currency) in ((RichText, CurrencyType)[])[(m_CoinRichText, CurrencyType.Coin),
            (m_BindDiamondRichText, CurrencyType.BindDiamond), (m_DiamondRichText, CurrencyType.Diamond), (m_ProofRichText, CurrencyType.ProofOfHeroes)])
        {
            text.Text = Currencies.GetCurrencyText(account.GetValueByCurrency(currency), currency);
        }
        FillAgain(m_LooksToggle.IsOn ? m_SkinPageScrollViewScrollRect : m_EyesToggle.IsOn ? m_EyesScrollViewScrollRect : m_GoodsScrollViewScrollRect)
            .Forget();
    }

    /// <summary>Whoever has bought something far down finds the next thing where it was.</summary>
    async Task FillAgain(ScrollRect list)
    {
        Vector2 place = list.Offset;
        await ShowGoods(again: true);
        await Wait.Frame(Released); // until it is as long as before
        list.Offset = Vector2.Min(place, list.Excess);
    }

    /// <summary>
    /// Places the goods so that they leave room for the names of the shelves above them, and in an upright window for what the house
    /// gives back below.
    /// </summary>
    void PlaceGoods()
    {
        RectTransform list = m_GoodsScrollViewScrollRect.Rect;
        list.OffsetMax = list.OffsetMax with { Y = UiRoot.IsBroad ? -310 : m_ThingsToggle.IsOn ? -508 : -420 };
        list.OffsetMin = list.OffsetMin with { Y = !m_PacksToggle.IsOn ? 30 : UiRoot.IsBroad ? 1150 : 780 };
        // Once all baskets are sold, their place goes to whoever sold them, or to what lay below them.
        m_CompanyRectTransform.Object.Active = m_PacksToggle.IsOn && (UiRoot.IsBroad || !hasBaskets);
        RectTransform thanks = m_ThanksRectTransform;
        thanks.AnchoredPosition = thanks.AnchoredPosition with { Y = !UiRoot.IsBroad ? 40 : hasBaskets ? -780 : -310 };
    }

    async Task ShowGoods(bool again = false)
    {
        isFilledBroad = UiRoot.IsBroad;
        m_HmoePagePanelRectTransform.Object.Active = m_HomeToggle.IsOn;
        m_SkinPageScrollViewScrollRect.Object.Active = m_LooksToggle.IsOn;
        m_GoodsScrollViewScrollRect.Object.Active = m_ThingsToggle.IsOn || m_PacksToggle.IsOn;
        m_EyesScrollViewScrollRect.Object.Active = m_HostRectTransform.Object.Active = m_EyesToggle.IsOn;
        m_ThanksRectTransform.Object.Active = m_PacksToggle.IsOn;
        m_ShelvesRectTransform.Object.Active = m_ThingsToggle.IsOn;
        RectTransform goods = m_GoodsScrollViewScrollRect.Content!;
        if (m_HomeToggle.IsOn)
        {
            ShowLook(shownLook);
            ShopOffer[] picked = [.. Picked];
            m_PickedRichText.Object.Active = picked.Length > 0;
            await GiftPackItem.Fill(this, m_HomePageItemContentRectTransform, picked);
        }
        else if (m_LooksToggle.IsOn)
            await StoreOverseaSkinPageItem.Fill(this, m_SkinPageScrollViewScrollRect.Content!, looks);
        else if (m_PacksToggle.IsOn)
        {
            ThanksItem.Fill(this, m_ThanksRectTransform, Database.Get<AccumulatedRechargeDatabase>().Values).Forget();
            ShopOffer[] baskets = [.. Baskets.Where(static basket => basket.Left() != 0)];
            hasBaskets = baskets.Length > 0;
            await GiftPackItem.Fill(this, goods, baskets);
        }
        else if (m_EyesToggle.IsOn)
            await StoreOverSeaPropItem.Fill(this, m_EyesScrollViewScrollRect.Content!, Eyes);
        else
            await ShowShelf(Shelf, again);
    }

    static IEnumerable<ShopOffer> Offers(IEnumerable<StoreItemOverSeaBaseConfig> goods) => goods.Where(static item => !item.CurrentHide).Select(ShopOffer.Of);
    static IEnumerable<ShopOffer> Eyes => Offers(Database.Get<StoreItemOverSeaCurrencyDataBase>().Values);
    /// <summary>Peace from videos is sold only where there are any.</summary>
    internal static IEnumerable<StoreItemOverSeaGiftPackConfig> Packs => Database.Get<StoreItemOverSeaGiftPackDataBase>().Values
        .Where(static pack => !pack.CurrentHide && (pack is not StoreItemOverSeaNoAdsConfig || Videos.AreShown && !GameHost.Current.HasNoAds));
    /// <summary>Tickets of a season are sold where it is played.</summary>
    static IEnumerable<ShopOffer> Baskets => Offers(Packs.Where(static pack => pack is not StoreItemOverSeaPassConfig));

    /// <summary>What is there for heroes whom he doesn't have yet comes after all that he can use.</summary>
    /// <param name="again">What he has just bought, or bought something for, stays in its place: else the next press would mean another thing.</param>
    internal Task ShowShelf(int chosen, bool again = false)
    {
        (string Name, IEnumerable<ShopOffer> Goods)[] shelves =
        [
            (Ls("Store.Shelf"), Things), (Ls("Store.Bar"), OfTheBar),
            .. Database.Get<StoreItemOverSeaCommonPropDataBase>().PropExchangeLists.Where(IsOpen)
                .Select(static list => (Text(list.ListName), Offers(list.PropList))),
        ];
        Shelf = chosen = Math.Min(chosen, shelves.Length - 1); // one may have gone with its season
        ShelfTab.Fill(this, m_ShelvesRectTransform, shelves.Select((one, place) => (one.Name, place, place == chosen))).Forget();
        ShopOffer[] goods = [.. shelves[chosen].Goods];
        if (!again)
        {
            gone = [.. goods.Where(static offer => offer.Left() == 0).Select(static offer => offer.Name)];
            forStrangers = [.. goods.Where(static offer => offer.IsForStranger).Select(static offer => offer.Name)];
        }
        return StoreOverSeaPropItem.Fill(this, m_GoodsScrollViewScrollRect.Content!, goods.OrderBy(offer => gone.Contains(offer.Name))
            .ThenBy(offer => forStrangers.Contains(offer.Name)));
    }

    /// <summary>Some things are exchanged only for what a season brings, and while it is on.</summary>
    static bool IsOpen(PropExchangeList list) =>
        list.IsDefaultOpen || PassOverSeaUIForm.Current != null && Openings.IsOpen<PassOverSeaUIForm>()
            && list.PropList.Exists(static goods => goods.CurrencyType == CurrencyType.PassTokens);

    static IEnumerable<ShopOffer> Things => Offers(Database.Get<StoreItemOverSeaCommonPropDataBase>().Values);

    /// <summary>A surprise, what there is today, and what there always is.</summary>
    static IEnumerable<ShopOffer> OfTheBar => [ShopOffer.Of(Database.Get<UnknownBoxDatabase>()), ShopOffer.OtherSpecials,
        .. Across(SpecialsOfToday.Concat(Bar(SellItemDatabase.Common)).Concat(Bar(SellItemDatabase.Limited)))];

    /// <summary>
    /// What somebody thought of as an offer, then other baskets and things that are still to be had and that he can use, each day others.
    /// What costs more than twice what he has comes last, the dearest at the end.
    /// </summary>
    internal static IEnumerable<ShopOffer> Picked
    {
        get
        {
            ShopOffer[] others = [.. Baskets, .. Things.Where(static thing => thing is { Price.Amount: > 0, IsForStranger: false })];
            new Random(Account.Instance.NextResetTime.DayOfYear).Shuffle(others);
            return Offers(Database.Get<ProductRecommendOverseaDatabase>().Values.Select(static offer => offer.Product.Value)
                .OfType<StoreItemOverSeaBaseConfig>())
                .Concat(others).Where(static offer => offer.Left() != 0).DistinctBy(static offer => offer.Name)
                .OrderBy(static offer => offer.Lacking() is var share and > 0.5f ? share : 0).Take(UiRoot.IsBroad ? 2 * Picks : Picks);
        }
    }

    /// <summary>One stands in the middle, its neighbours look in from the sides.</summary>
    internal void ShowLook(int number)
    {
        if (looks.Length == 0)
            return;
        int Round(int place) => (place % looks.Length + looks.Length) % looks.Length;
        m_HomePageSkinContentRectTransform.AnchoredPosition = new Vector2(Math.Sign(number - shownLook) * StoreOveseaHmoePageSkinCell.ToSide, 0);
        m_HomePageSkinContentRectTransform.Move(Vector2.Zero, TurnSeconds).Forget();
        (shownLook, untilNextLook) = (Round(number), LookSeconds);
        StoreOveseaHmoePageSkinCell.Fill(this, m_HomePageSkinContentRectTransform,
            ((int[])[-1, 1, 0]).Select(side => (looks[Round(shownLook + side)], side, shownLook + side))).Forget();
        GachaListTipItem.Fill(this, m_DotsRectTransform, looks.Select(look => look == looks[shownLook])).Forget();
    }

    void Exchange(CurrencyType target)
    {
        if (Database.Get<StoreItemOverSeaCurrencyExchangeDataBase>().Values.FirstOrDefault(rule => rule.TargetCurrency == target) is { } rule)
            m_ExchangeCurrencyPanel.Open(rule);
    }
}

/// <summary>One thing on the shelf.</summary>
public sealed class StoreOverSeaPropItem : Cell<ShopOffer>
{
    Button m_LookButton;
    Image m_IconImage;
    RichText m_PropNameRichText;
    RichText m_CountRichText;
    RichText m_LeftRichText;
    Button m_BuyButton;
    RichText m_SoldOutRichText;
    RectTransform m_ExtraRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        ShopOffer offer = Given;
        int? left = offer.Left();
        Bind.Sprite(this, m_IconImage, offer.Picture);
        m_PropNameRichText.Text = offer.Name;
        m_CountRichText.Text = offer.CountText;
        m_ExtraRectTransform.Object.Active = offer.IsDouble;
        m_LeftRichText.Text = offer.IsBasket && left != 0 ? offer.Desc : left is > 0 ? Ls("Store.Left", left) : "";
        m_SoldOutRichText.Object.Active = left == 0;
        if (offer.IsOwned())
            m_SoldOutRichText.Text = Ls("Store.Yours");
        else if (offer.Again is { } next) // above the shelf stands when the others are new
            m_SoldOutRichText.Text = Ls("Store.Again", (int)Math.Ceiling(TrustedClock.Until(next).TotalDays));
        m_BuyButton.Object.Active = left != 0;
        m_BuyButton.ShowPrice(offer);
        m_BuyButton.Do(() => ((ShopUIForm)Parent).Choose(offer));
        m_LookButton.Interactable = left != 0 && offer.IsExplained;
        m_LookButton.Object.Tag = KeyFocus.Aside;
        m_LookButton.Do(() => ((ShopUIForm)Parent).Choose(offer));
        if (left != 0 && offer.Video is { } place)
            Reports.AdExposed(place);
    }
}

/// <summary>One of the shelves with things.</summary>
public sealed class ShelfTab : Cell<(string, int, bool)>
{
    [At("")] Button m_Button;
    Image m_ChosenImage;

    public override void OnInit()
    {
        base.OnInit();
        (string name, int place, bool isChosen) = Given;
        SceneObject.SetLabel(name);
        m_ChosenImage.Object.Active = isChosen;
        m_Button.Click += () => ((StoreOverSeaUIForm)Parent).ShowShelf(place).Forget();
    }
}

/// <summary>A basket, with all that is in it. The whole cell is the button.</summary>
public sealed class GiftPackItem : Cell<ShopOffer>
{
    [At("")] Button m_BuyButton;
    Image m_GiftPackImageImage;
    RichText m_CountRichText;
    RichText m_GiftPackNameRichText;
    RichText m_GiftPackDescRichText;
    Image m_PriceImage;
    RichText m_GiftPackPriceRichText;

    public override void OnInit()
    {
        base.OnInit();
        ShopOffer offer = Given;
        Bind.Sprite(this, m_GiftPackImageImage, offer.Picture);
        m_CountRichText.Text = offer.CountText;
        m_GiftPackNameRichText.Text = offer.Name;
        m_GiftPackDescRichText.Text = offer.Desc;
        m_PriceImage.ShowPrice(offer, m_GiftPackPriceRichText);
        m_BuyButton.Do(() => ((ShopUIForm)Parent).Choose(offer));
    }
}
