namespace Vornhald.UI;

/// <summary>The shop: things for what was earned, baskets, eyes and looks.</summary>
public sealed class StoreOverSeaUIForm : PageUIForm
{
    RichText m_CoinRichText;
    RichText m_BindDiamondRichText;
    RichText m_DiamondRichText;
    RichText m_ProofRichText;
    Button m_GetCoinButton;
    Button m_GetBindDiamondButton;
    Toggle m_ThingsToggle;
    Toggle m_PacksToggle;
    Toggle m_EyesToggle;
    Toggle m_LooksToggle;
    ScrollRect m_GoodsScrollViewScrollRect;
    StoreOverSeaPurchasePanelUIGroup m_StoreOverSeaPurchasePanel;
    ExchangeCurrencyPanelUIGroup m_ExchangeCurrencyPanel;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_GetCoinButton.Click += () => Exchange(CurrencyType.Coin);
        m_GetBindDiamondButton.Click += () => Exchange(CurrencyType.BindDiamond);
        m_LooksToggle.Object.Active = Database.Get<StoreItemOverSeaSkinDataBase>()?.Values.Count > 0;
        foreach (Toggle tab in (Toggle[])[m_ThingsToggle, m_PacksToggle, m_EyesToggle, m_LooksToggle])
            tab.WhenChosen(ShowGoods);
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, _ => Refresh());
        Refresh();
    }

    /// <summary>Someone who needs eyes is led to them.</summary>
    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        if (userData is CurrencyType)
            m_EyesToggle.IsOn = true;
    }

    public void Refresh()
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
        IEnumerable<StoreItemOverSeaBaseConfig> goods =
            m_PacksToggle.IsOn ? Database.Get<StoreItemOverSeaGiftPackDataBase>()!.Values.Where(static pack => pack is not StoreItemOverSeaPassConfig)
            : m_EyesToggle.IsOn ? Database.Get<StoreItemOverSeaCurrencyDataBase>()!.Values
            : m_LooksToggle.IsOn ? Database.Get<StoreItemOverSeaSkinDataBase>()!.Values
            : Things;
        Cells.Fill<StoreOverSeaPropItem>(this, m_GoodsScrollViewScrollRect.Content!, goods.Where(static item => !item.CurrentHide)).Forget();
    }

    static IEnumerable<StoreItemOverSeaBaseConfig> Things
    {
        get
        {
            StoreItemOverSeaCommonPropDataBase things = Database.Get<StoreItemOverSeaCommonPropDataBase>()!;
            return things.Values.Concat(things.PropExchangeLists.Where(static list => list.IsDefaultOpen).SelectMany(static list => list.PropList));
        }
    }

    void Exchange(CurrencyType target)
    {
        if (Database.Get<StoreItemOverSeaCurrencyExchangeDataBase>()?.Values.FirstOrDefault(rule => rule.TargetCurrency == target) is { } rule)
            m_ExchangeCurrencyPanel.Open(rule);
    }

    /// <summary>Gifts and videos need no questions, the platform's store asks its own.</summary>
    public async Task Choose(StoreItemOverSeaBaseConfig goods)
    {
        if (goods is StoreItemOverSeaCommonPropConfig { IsAdPay: true } video)
        {
            if (await Videos.Watch(video.AdPlaceId))
                Buy(video, 1);
        }
        else if (goods.CurrencyType == CurrencyType.Cash)
        {
            await GameHost.Current.Purchases!.Buy(goods.StoreId);
        }
        else if (goods.Price == 0)
        {
            Buy(goods, 1);
        }
        else
        {
            m_StoreOverSeaPurchasePanel.Open(goods);
        }
    }

    /// <summary>False when there isn't enough of it, or of the money.</summary>
    public bool Buy(StoreItemOverSeaBaseConfig goods, int count)
    {
        StoreOverSeaData data = Account.Instance.StoreOverSeaData;
        if (!data.CanBuy(goods, count))
            return false;
        bool bought = Deal.Run(new Price((long)goods.Price * count, goods.CurrencyType),
            Enumerable.Repeat(Purchases.Contents(goods), count).SelectMany(static contents => contents), () => data.BuyProp(goods.Guid, count));
        if (bought && goods is StoreItemOverSeaSkinConfig skin)
            Reports.BuySkin(skin);
        Refresh();
        return bought;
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

    StoreOverSeaUIForm Form => (StoreOverSeaUIForm)Parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        var goods = (StoreItemOverSeaBaseConfig)userData!;
        List<RewardBaseConfig> contents = Purchases.Contents(goods);
        RewardBaseConfig? first = contents.LastOrDefault();
        Bind.Sprite(this, m_IconImage, Picture(goods));
        m_PropNameRichText.Text = Text(goods.PropName);
        m_CountRichText.Text = goods is StoreItemOverSeaGiftPackConfig || first?.CanAccumulate() != true ? "" : $"x{first.GetCount()}";
        m_ExtraRectTransform.Object.Active = goods is StoreItemOverSeaCurrencyConfig && contents.Count > 1;
        bool soldOut = !Account.Instance.StoreOverSeaData.CanBuy(goods, 1)
            || goods is StoreItemOverSeaSkinConfig skin && Account.Instance.HeroData.HasSkin(skin.HeroGuid, skin.SkinGuid);
        m_LeftRichText.Text = goods.MaxBuyTimes == -1 || soldOut ? "" : Ls("Store.Left", Account.Instance.StoreOverSeaData.MaxBuyTimes(goods, int.MaxValue));
        m_SoldOutRectTransform.Object.Active = soldOut;
        m_BuyButton.Object.Active = !soldOut;
        m_BuyButton.Object.SetLabel(PriceText(goods));
        m_BuyButton.Do(() => Form.Choose(goods));
        if (!soldOut && goods is StoreItemOverSeaCommonPropConfig { IsAdPay: true } video)
            Reports.AdExposed(video.AdPlaceId);
    }

    public static AssetRef Picture(StoreItemOverSeaBaseConfig goods) => goods switch
    {
        StoreItemOverSeaGiftPackConfig pack => pack.PackImage,
        StoreItemOverSeaCurrencyConfig eyes => eyes.Icon,
        StoreItemOverSeaSkinConfig skin => Database.Get<HeroDatabase>()!.Find(skin.HeroGuid)?.FindSkin(skin.SkinGuid)?.Figure ?? default,
        _ => Purchases.Contents(goods).FirstOrDefault()?.GetItemIcon() ?? default,
    };

    static string PriceText(StoreItemOverSeaBaseConfig goods) => goods switch
    {
        StoreItemOverSeaCommonPropConfig { IsAdPay: true } => Videos.IsOnTheHouse ? Ls("Ads.Free") : "<sprite name=play tint> " + Ls("Store.Free"),
        { CurrencyType: CurrencyType.Cash } => GameHost.Current.Purchases?.PriceOf(goods.StoreId) ?? "",
        { Price: 0 } => Ls("Store.Free"),
        _ => Currencies.GetCurrencyText(goods.Price, goods.CurrencyType),
    };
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

    StoreOverSeaUIForm Form => (StoreOverSeaUIForm)Parent;
    StoreItemOverSeaBaseConfig goods = null!;
    int count;

    /// <summary>As many as can be paid and are left, but at least one to look at.</summary>
    int Most => goods is StoreItemOverSeaSkinConfig ? 1
        : Math.Max(1, Account.Instance.StoreOverSeaData.MaxBuyTimes(goods, (int)Math.Min(999, Account.Instance.GetValueByCurrency(goods.CurrencyType) / goods.Price)));

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_MinusButton.Repeat(() => Show(count - 1));
        m_AddButton.Repeat(() => Show(count + 1));
        m_MaxButton.Click += () => Show(Most);
        m_BuyButton.Click += () =>
        {
            if (Form.Buy(goods, count))
                Close();
        };
    }

    protected override void OnOpen(object? userData)
    {
        goods = (StoreItemOverSeaBaseConfig)userData!;
        RewardBaseConfig? content = Purchases.Contents(goods).FirstOrDefault();
        Bind.Sprite(this, m_IconImage, StoreOverSeaPropItem.Picture(goods));
        m_PropNameRichText.Text = Text(goods.PropName);
        m_DescRichText.Text = Text(goods.Desc.IsEmpty ? content?.GetItemDesc() ?? default : goods.Desc);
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
        m_PriceRichText.Text = Currencies.GetCurrencyText((long)goods.Price * count, goods.CurrencyType);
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
