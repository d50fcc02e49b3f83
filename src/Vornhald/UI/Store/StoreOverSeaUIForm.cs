namespace Vornhald.UI;

/// <summary>The shop: looks and picked baskets in front, things for what was earned, eyes, and the whole wardrobe.</summary>
public sealed class StoreOverSeaUIForm : ShopUIForm
{
    const int Picks = 3;

    RichText m_CoinRichText;
    RichText m_BindDiamondRichText;
    RichText m_DiamondRichText;
    RichText m_ProofRichText;
    Button m_GetCoinButton;
    Button m_GetBindDiamondButton;
    Toggle m_HomeToggle;
    Toggle m_ThingsToggle;
    /// <summary>Something there is free today.</summary>
    [At("Tabs/Row/Things/Remind")] RectTransform m_ThingsRemindRectTransform;
    Toggle m_PacksToggle;
    Toggle m_EyesToggle;
    Toggle m_LooksToggle;
    ScrollRect m_GoodsScrollViewScrollRect;
    RectTransform m_HostRectTransform;
    RectTransform m_ShelvesRectTransform;
    RectTransform m_ThanksRectTransform;
    ScrollRect m_SkinPageScrollViewScrollRect;
    RectTransform m_HmoePagePanelRectTransform;
    RectTransform m_HomePageSkinContentRectTransform;
    RectTransform m_DotsRectTransform;
    RectTransform m_HomePageItemContentRectTransform;
    ExchangeCurrencyPanelUIGroup m_ExchangeCurrencyPanel;

    int shownLook, shelf;

    static List<StoreItemOverSeaSkinConfig> Looks => Database.Get<StoreItemOverSeaSkinDataBase>()!.Values;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_GetCoinButton.Click += () => Exchange(CurrencyType.Coin);
        m_GetBindDiamondButton.Click += () => Exchange(CurrencyType.BindDiamond);
        foreach (Toggle tab in (Toggle[])[m_HomeToggle, m_ThingsToggle, m_PacksToggle, m_EyesToggle, m_LooksToggle])
            tab.WhenChosen(ShowGoods);
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, _ => Refresh());
        Refresh();
    }

    /// <summary>Someone who needs eyes is led to them.</summary>
    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        if (userData is CurrencyType)
            ShowMoney();
    }

    internal void ShowMoney() => m_EyesToggle.IsOn = true;

    public override void Refresh()
    {
        Account account = Account.Instance;
        foreach ((RichText text, CurrencyType currency) in ((RichText, CurrencyType)[])[(m_CoinRichText, CurrencyType.Coin),
            (m_BindDiamondRichText, CurrencyType.BindDiamond), (m_DiamondRichText, CurrencyType.Diamond), (m_ProofRichText, CurrencyType.ProofOfHeroes)])
        {
            text.Text = Currencies.GetCurrencyText(account.GetValueByCurrency(currency), currency);
        }
        ShowGoods();
    }

    void ShowGoods()
    {
        m_HmoePagePanelRectTransform.Object.Active = m_HomeToggle.IsOn;
        m_SkinPageScrollViewScrollRect.Object.Active = m_LooksToggle.IsOn;
        m_GoodsScrollViewScrollRect.Object.Active = !m_HomeToggle.IsOn && !m_LooksToggle.IsOn;
        m_HostRectTransform.Object.Active = m_EyesToggle.IsOn;
        m_ThanksRectTransform.Object.Active = m_PacksToggle.IsOn;
        m_ShelvesRectTransform.Object.Active = m_ThingsToggle.IsOn;
        m_ThingsRemindRectTransform.Object.Active = Account.Instance.StoreOverSeaData.NeedShowStoreNewPoint();
        m_GoodsScrollViewScrollRect.Rect.OffsetMax = m_GoodsScrollViewScrollRect.Rect.OffsetMax with { Y = m_ThingsToggle.IsOn ? -508 : -420 };
        if (m_HomeToggle.IsOn)
        {
            ShowLook(shownLook);
            Cells.Fill<GiftPackItem>(this, m_HomePageItemContentRectTransform, Picked).Forget();
        }
        else if (m_LooksToggle.IsOn)
            Cells.Fill<StoreOverseaSkinPageItem>(this, m_SkinPageScrollViewScrollRect.Content!, Looks).Forget();
        else if (m_PacksToggle.IsOn)
        {
            Cells.Fill<GiftPackItem>(this, m_GoodsScrollViewScrollRect.Content!, Baskets.Where(static basket => basket.Left() != 0)).Forget();
            Cells.Fill<ThanksItem>(this, m_ThanksRectTransform, Database.Get<AccumulatedRechargeDatabase>()?.Values ?? []).Forget();
        }
        else if (m_EyesToggle.IsOn)
            Cells.Fill<StoreOverSeaPropItem>(this, m_GoodsScrollViewScrollRect.Content!, Eyes).Forget();
        else
            ShowShelf(shelf);
    }

    static IEnumerable<ShopOffer> Offers(IEnumerable<StoreItemOverSeaBaseConfig> goods) => goods.Where(static item => !item.CurrentHide).Select(ShopOffer.Of);
    static IEnumerable<ShopOffer> Eyes => Offers(Database.Get<StoreItemOverSeaCurrencyDataBase>()!.Values);
    /// <summary>Tickets of a season are sold where it is played.</summary>
    static IEnumerable<ShopOffer> Baskets => Offers(Database.Get<StoreItemOverSeaGiftPackDataBase>()!.Values.Where(static pack => pack is not StoreItemOverSeaPassConfig
        && (pack is not StoreItemOverSeaNoAdsConfig || Videos.AreShown && !GameHost.Current.HasNoAds)));

    internal void ShowShelf(int chosen)
    {
        shelf = chosen;
        (string Name, IEnumerable<ShopOffer> Goods)[] shelves =
        [
            (Ls("Store.Shelf"), Things), (Ls("Store.Bar"), OfTheBar),
            .. Database.Get<StoreItemOverSeaCommonPropDataBase>()!.PropExchangeLists.Where(IsOpen).Select(static list => (Text(list.ListName), Offers(list.PropList))),
        ];
        Cells.Fill<ShelfTab>(this, m_ShelvesRectTransform, shelves.Select((one, place) => (object)(one.Name, place, place == chosen))).Forget();
        Cells.Fill<StoreOverSeaPropItem>(this, m_GoodsScrollViewScrollRect.Content!, shelves[chosen].Goods).Forget();
    }

    /// <summary>Some things are exchanged only for what a season brings, and while it is on.</summary>
    static bool IsOpen(PropExchangeList list) =>
        list.IsDefaultOpen || PassOverSeaUIForm.Current != null && list.PropList.Exists(static goods => goods.CurrencyType == CurrencyType.PassTokens);

    static IEnumerable<ShopOffer> Things => Offers(Database.Get<StoreItemOverSeaCommonPropDataBase>()!.Values);

    /// <summary>A surprise, what there is today, and what there always is.</summary>
    static IEnumerable<ShopOffer> OfTheBar => [ShopOffer.Of(Database.Get<UnknownBoxDatabase>()!), ShopOffer.OtherSpecials,
        .. Across(SpecialsOfToday.Concat(Bar(SellItemDatabase.Common)).Concat(Bar(SellItemDatabase.Limited)))];

    /// <summary>What somebody thought of as an offer, then other baskets and things that are still to be had.</summary>
    static IEnumerable<ShopOffer> Picked => Offers((Database.Get<ProductRecommendOverseaDatabase>()?.Values ?? []).Select(static offer => offer.Product.Value).OfType<StoreItemOverSeaBaseConfig>())
        .Concat(Baskets).Concat(Things.Where(static thing => thing.Price.Amount > 0)).Where(static offer => offer.Left() != 0).DistinctBy(static offer => offer.Name).Take(Picks);

    /// <summary>One stands in the middle, its neighbours look in from the sides.</summary>
    internal void ShowLook(int number)
    {
        if (Looks.Count == 0)
            return;
        int Round(int place) => (place % Looks.Count + Looks.Count) % Looks.Count;
        shownLook = Round(number);
        Cells.Fill<StoreOveseaHmoePageSkinCell>(this, m_HomePageSkinContentRectTransform, ((int[])[-1, 1, 0]).Select(object (side) => (Looks[Round(shownLook + side)], side, shownLook + side))).Forget();
        Cells.Fill<GachaListTipItem>(this, m_DotsRectTransform, Looks.Select(object (look) => look == Looks[shownLook])).Forget();
    }

    void Exchange(CurrencyType target)
    {
        if (Database.Get<StoreItemOverSeaCurrencyExchangeDataBase>()?.Values.FirstOrDefault(rule => rule.TargetCurrency == target) is { } rule)
            m_ExchangeCurrencyPanel.Open(rule);
    }
}

/// <summary>One thing on the shelf.</summary>
public sealed class StoreOverSeaPropItem : UIGroupBase
{
    Image m_IconImage;
    RichText m_PropNameRichText;
    RichText m_CountRichText;
    RichText m_LeftRichText;
    Button m_BuyButton;
    RectTransform m_SoldOutRectTransform;
    RectTransform m_ExtraRectTransform;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not ShopOffer offer)
            return;
        RewardBaseConfig? first = offer.IsBasket || offer.IsSurprise ? null : offer.Contents().LastOrDefault();
        int? left = offer.Left();
        Bind.Sprite(this, m_IconImage, offer.Picture);
        m_PropNameRichText.Text = offer.Name;
        m_CountRichText.Text = first?.CanAccumulate() != true || first.GetCount() == 1 ? "" : $"x{first.GetCount()}";
        m_ExtraRectTransform.Object.Active = offer.IsDouble;
        m_LeftRichText.Text = offer.IsBasket && left != 0 ? offer.Desc : left is > 0 ? Ls("Store.Left", left) : "";
        m_SoldOutRectTransform.Object.Active = left == 0;
        m_BuyButton.Object.Active = left != 0;
        m_BuyButton.Object.SetLabel(offer.PriceText);
        m_BuyButton.Do(() => ((ShopUIForm)Parent).Choose(offer));
        if (left != 0 && offer.Video is { } place)
            Reports.AdExposed(place);
    }
}

/// <summary>One of the shelves with things.</summary>
public sealed class ShelfTab : UIGroupBase
{
    [At("")] Button m_Button;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not (string name, int place, bool isChosen))
            return;
        SceneObject.SetLabel(name);
        m_Button.Interactable = !isChosen;
        m_Button.Click += () => ((StoreOverSeaUIForm)Parent).ShowShelf(place);
    }
}

/// <summary>A basket, with all that is in it. The whole cell is the button.</summary>
public sealed class GiftPackItem : UIGroupBase
{
    [At("")] Button m_BuyButton;
    Image m_GiftPackImageImage;
    RichText m_GiftPackNameRichText;
    RichText m_GiftPackDescRichText;
    RichText m_GiftPackPriceRichText;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not ShopOffer offer)
            return;
        Bind.Sprite(this, m_GiftPackImageImage, offer.Picture);
        m_GiftPackNameRichText.Text = offer.Name;
        m_GiftPackDescRichText.Text = offer.Desc;
        m_GiftPackPriceRichText.Text = offer.PriceText;
        m_BuyButton.Do(() => ((ShopUIForm)Parent).Choose(offer));
    }
}

/// <summary>A look on the first page.</summary>
public sealed class StoreOveseaHmoePageSkinCell : UIGroupBase
{
    const float ToSide = 858;

    [At("Card")] RectTransform m_CardRectTransform;
    Figure m_SkinIconFigure;
    RichText m_HeroNameRichText;
    RichText m_SkinNameRichText;
    RichText m_SkinDescRichText;
    Button m_PurchaseSkinButton;
    RichText m_PriceRichText;
    RichText m_OwnedRichText;
    Button m_TurnButton;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not (StoreItemOverSeaSkinConfig look, int side, int number) || ShopOffer.SkinOf(look) is not { } skin)
            return;
        var form = (StoreOverSeaUIForm)Parent;
        SceneObject.Rect().AnchoredPosition = new Vector2(side * ToSide, 0);
        m_CardRectTransform.Scale = new Vector2(side == 0 ? 1 : 0.86f);
        m_SkinIconFigure.Show(skin.Poster);
        m_HeroNameRichText.Text = Text(Database.Get<HeroDatabase>()!.Find(look.HeroGuid)!.Name);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_SkinDescRichText.Text = Text(skin.Desc);
        bool isOwned = ShopOffer.Of(look).Left() == 0;
        m_PurchaseSkinButton.Object.Active = !isOwned;
        m_OwnedRichText.Object.Active = isOwned;
        m_PriceRichText.Text = new Price(look.Price, look.CurrencyType).Text;
        m_PurchaseSkinButton.Click += () => form.Open(look);
        m_TurnButton.Object.Active = side != 0;
        m_TurnButton.Click += () => form.ShowLook(number);
    }
}

/// <summary>A look in the wardrobe.</summary>
public sealed class StoreOverseaSkinPageItem : UIGroupBase
{
    Image m_PictureImage;
    RichText m_SkinNameRichText;
    RichText m_HeroNameRichText;
    [At("Mask/price")] RichText m_PriceRichText;
    Button m_Button;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not StoreItemOverSeaSkinConfig look || ShopOffer.SkinOf(look) is not { } skin)
            return;
        Bind.Sprite(this, m_PictureImage, skin.Figure);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_HeroNameRichText.Text = Text(Database.Get<HeroDatabase>()!.Find(look.HeroGuid)!.Name);
        m_PriceRichText.Text = ShopOffer.Of(look).Left() == 0 ? Ls("Store.Yours") : new Price(look.Price, look.CurrencyType).Text;
        m_Button.Click += () => ((ShopUIForm)Parent).Open(look);
    }
}

/// <summary>A look as large as it gets, and what it costs.</summary>
public sealed class SkinPreviewPanelUIGroup : UIGroupBase
{
    Figure m_SkinImageFigure;
    RichText m_SkinHeroNameRichText;
    RichText m_SkinTitleRichText;
    RichText m_JokeRichText;
    Button m_PurchaseSkinButton;
    RichText m_SkinPriceRichText;
    Button m_ExitSkinButton;
    RichText m_BalanceRichText;

    StoreItemOverSeaSkinConfig look = null!;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ExitSkinButton.Click += () => Close();
        m_PurchaseSkinButton.Do(Buy);
    }

    protected override void OnOpen(object? userData)
    {
        look = (StoreItemOverSeaSkinConfig)userData!;
        HeroSkinConfig skin = ShopOffer.SkinOf(look)!;
        m_SkinImageFigure.Show(skin.Poster);
        m_SkinHeroNameRichText.Text = Text(Database.Get<HeroDatabase>()!.Find(look.HeroGuid)!.Name);
        m_SkinTitleRichText.Text = Text(skin.SkinName);
        m_JokeRichText.Text = Text(skin.Desc);
        m_PurchaseSkinButton.Object.Active = ShopOffer.Of(look).Left() != 0;
        m_SkinPriceRichText.Text = new Price(look.Price, look.CurrencyType).Text;
        m_BalanceRichText.Text = Currencies.GetCurrencyText(Account.Instance.GetValueByCurrency(look.CurrencyType), look.CurrencyType);
    }

    /// <summary>A coat that nobody could wear isn't sold.</summary>
    async Task Buy()
    {
        if (Account.Instance.HeroData.GetHeroItemData(look.HeroGuid) == null)
        {
            await Dialogs.Tell(Ls("Tip"), Ls("Festival.NoHero", Text(Database.Get<HeroDatabase>()!.Find(look.HeroGuid)!.Name)));
            return;
        }
        if (!ShopOffer.Of(look).Buy())
            return;
        Reports.BuySkin(look);
        ((ShopUIForm)Parent).Refresh();
        Close();
    }
}

/// <summary>How many of it, and what that costs.</summary>
public sealed class StoreOverSeaPurchasePanelUIGroup : WindowUIGroup
{
    [At("Window/Icon")] Image m_IconImage;
    [At("Window/PropName")] RichText m_PropNameRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    [At("Window/Count")] RichText m_CountRichText;
    [At("Window/Minus")] Button m_MinusButton;
    [At("Window/Add")] Button m_AddButton;
    [At("Window/Max")] Button m_MaxButton;
    [At("Window/Buy")] Button m_BuyButton;
    [At("Window/Buy/Label")] RichText m_PriceRichText;

    ShopOffer offer = null!;
    int count;

    /// <summary>As many as can be paid and are left, but at least one to look at.</summary>
    int Most => (int)Math.Clamp(Account.Instance.GetValueByCurrency(offer.Price.Currency) / offer.Price.Amount, 1, Math.Max(1, offer.Left() ?? 999));

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_MinusButton.Repeat(() => Show(count - 1));
        m_AddButton.Repeat(() => Show(count + 1));
        m_MaxButton.Click += () => Show(Most);
        m_BuyButton.Click += () =>
        {
            if (!offer.Buy(count))
                return;
            ((ShopUIForm)Parent).Refresh();
            Close();
        };
    }

    protected override void OnOpen(object? userData)
    {
        offer = (ShopOffer)userData!;
        Bind.Sprite(this, m_IconImage, offer.Picture);
        m_PropNameRichText.Text = offer.Name;
        m_DescRichText.Text = offer.Desc;
        Show(1);
        foreach (Widget choice in (Widget[])[m_MinusButton, m_CountRichText, m_AddButton, m_MaxButton])
            choice.Object.Active = Most > 1;
    }

    void Show(int chosen)
    {
        count = Math.Clamp(chosen, 1, Most);
        m_CountRichText.Text = count.InDigits();
        m_MinusButton.Interactable = count > 1;
        m_AddButton.Interactable = m_MaxButton.Interactable = count < Most;
        m_PriceRichText.Text = (offer.Price with { Amount = offer.Price.Amount * count }).Text;
    }
}

/// <summary>One currency for another.</summary>
public sealed class ExchangeCurrencyPanelUIGroup : WindowUIGroup
{
    [At("Window/Origin")] RichText m_OriginRichText;
    [At("Window/Target")] RichText m_TargetRichText;
    [At("Window/Minus")] Button m_MinusButton;
    [At("Window/Add")] Button m_AddButton;
    [At("Window/Confirm")] Button m_ConfirmButton;

    StoreOverSeaUIForm Form => (StoreOverSeaUIForm)Parent;
    StoreItemOverSeaCurrencyExchangConfig rule = null!;
    int target;

    int Step => Math.Max(1, (int)(rule.Rate * rule.MinExchangeNum));
    long Cost(int amount) => (long)(amount / rule.Rate);
    /// <summary>What a full purse can't hold isn't taken.</summary>
    bool Fits(int amount) => Account.Instance.GetLongVariableByCurrency(rule.TargetCurrency) is not { } purse || purse.Value + amount <= purse.MaxValue;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_MinusButton.Repeat(() => Show(target - Step));
        m_AddButton.Repeat(() => Show(target + Step));
        m_ConfirmButton.Click += () =>
        {
            if (!Fits(target))
                RightTips.ShowTips(Ls("Store.PurseFull"));
            if (!Fits(target) || !Deal.Run(new Price(Cost(target), rule.OriginCurrency), [], () => Account.Instance.AddCurrency(target, rule.TargetCurrency)))
                return;
            Form.Refresh();
            Close();
        };
    }

    protected override void OnOpen(object? userData)
    {
        rule = (StoreItemOverSeaCurrencyExchangConfig)userData!;
        Show(Step);
    }

    void Show(int amount)
    {
        target = Math.Max(Step, amount);
        m_OriginRichText.Text = Currencies.GetCurrencyText(Cost(target), rule.OriginCurrency);
        m_TargetRichText.Text = Currencies.GetCurrencyText(target, rule.TargetCurrency);
        m_MinusButton.Interactable = target > Step;
        m_AddButton.Interactable = Fits(target + Step) && Account.Instance.CanAfford(Cost(target + Step), rule.OriginCurrency);
    }
}
