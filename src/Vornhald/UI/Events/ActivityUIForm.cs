namespace Vornhald.UI;

/// <summary>The shop of a festival: its coins lie about at night, and buy what there is only now, a look of a hero first of all.</summary>
public sealed class ActivityUIForm : FestivalUIForm<StoreActivityItemData>
{
    [At("Night")] Image m_NightImage;
    [At("Stage/Scene")] Image m_SceneImage;
    [At("Stage/Scene/Floor")] Image m_FloorImage;
    [At("Stage/Hanging_{0}")] Image[] m_Hanging;
    Button m_StageButton;
    Figure m_SkinFigure;
    RichText m_HeroNameRichText;
    RichText m_SkinNameRichText;
    Image m_SkinFillImage;
    RichText m_ToGoRichText;
    Button m_BuySkinButton;
    ScrollRect m_ItemScrollViewScrollRect;
    RichText m_DescRichText;
    RichText m_CoinNameRichText;
    RichText m_FoundRichText;
    [At("Title/Bar")] RectTransform m_FoundRectTransform;
    Image m_FoundFillImage;
    RichText m_DropRichText;
    Button m_MoreCoinsButton;
    RichText m_TodayRichText;
    [At("TopBar/Label")] RichText m_TitleRichText;
    Image m_CoinImage;
    RichText m_CoinCountRichText;
    ActivityPurchasePanel m_PurchasePanel;

    StoreActivityItemData festival = null!;
    SellHeroSkinConfig? look;

    StoreActivityConfig Config => festival.GetStoreActivityConfig()!;
    internal StoreActivityItemData Festival => festival;

    /// <summary>Writes a number of coins of the festival with their picture.</summary>
    internal string Coins(int count) => $"<sprite name={Config.IconReference}> {count.InDigits()}";

    internal void ShowPrice(Widget plate, int coins, RichText? words = null) => plate.ShowPrice(Coins(coins), () => coins <= festival.CoinCount, words);

    public override void OnInit()
    {
        base.OnInit();
        festival = Given;
        Decorate(Config.Look);
        m_TitleRichText.Text = Text(Config.Name);
        m_CoinNameRichText.Text = Text(Config.CoinName);
        m_DescRichText.Text = Text(Config.Desc);
        Bind.Sprite(this, m_CoinImage, Config.IconReference);
        m_MoreCoinsButton.Do(async () =>
        {
            if (await Videos.Pay(AdPlaceId.ActivityStore))
                Claim.Pay([new ActivityLimitMaterialRewardConfig(festival) { Count = Config.ActivityCoinAdsSingleValue }]);
            if (SceneObject.IsAlive()) // he may have left meanwhile
                Refresh();
        });
        Reports.AdExposed(AdPlaceId.ActivityStore);
        ShowLook();
        StoreActivityItem.Fill(this, m_ItemScrollViewScrollRect.Content!, festival.Goods.Where(static goods => goods is not SellHeroSkinConfig)).Forget();
        Refresh();
    }

    /// <summary>The name of the goods, with how many come at a time.</summary>
    internal static string NameOf(SellItemBaseConfig goods) => Text(goods.GetItemName()) + (goods.Lot > 1 ? $" x{goods.Lot.InDigits()}" : "");

    void Decorate(FestivalLook festive)
    {
        (m_NightImage.Color, m_SceneImage.Color, m_FloorImage.Color) = (festive.Night.Color, festive.Stage.Color, festive.Floor.Color);
        foreach (Image thing in m_Hanging)
            Bind.Sprite(this, thing, festive.Decoration);
        Sounds.Play(festive.OpenSound);
    }

    /// <summary>The first look that the shop has stands on its stage.</summary>
    void ShowLook()
    {
        look = festival.Goods.OfType<SellHeroSkinConfig>().FirstOrDefault();
        HeroConfig? hero = Content.Heroes.Find(look?.HeroGuid ?? default);
        if (look == null || hero?.FindSkin(look.SkinGuid) is not { } skin)
            return;
        m_SkinFigure.Show(skin.Poster);
        m_HeroNameRichText.Text = Text(hero.Name);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_StageButton.Click += () => SkinPreviewUIFrom.Open(skin);
        m_BuySkinButton.Click += () =>
        {
            if (Account.Instance.HeroData.GetHeroItemData(hero.Guid) == null)
                RightTips.ShowTips(Ls("Festival.NoHero", Text(hero.Name)));
            else
                Open(look);
        };
    }

    internal void Open(SellItemBaseConfig goods) => m_PurchasePanel.Open(goods);

    internal void Refresh()
    {
        bool isFalling = festival.DropEndTime > TrustedClock.Now;
        int videos = festival.GetAdsMaxCount() - festival.GetCurAdsCount();
        m_CoinCountRichText.Text = festival.CoinCount.InDigits();
        m_FoundRichText.Text = isFalling ? Ls("Festival.Found", festival.GetCoinCountInBattle.InDigits(), festival.MaxGetCoinLimit.InDigits()) : "";
        m_FoundFillImage.FillAmount = (float)festival.GetCoinCountInBattle / Math.Max(1, festival.MaxGetCoinLimit);
        m_DropRichText.Text = !isFalling ? Ls("Festival.Closing") : TrustedClock.Until(festival.DropEndTime).Days is > 0 and var days
            ? Ls("Festival.Falls", Text(Config.DropDesc), days) : Ls("Festival.LastNight", Text(Config.DropDesc));
        m_MoreCoinsButton.Object.Active = m_FoundRectTransform.Object.Active = isFalling;
        m_MoreCoinsButton.Interactable = festival.CanAddActivityCoinByAds();
        m_MoreCoinsButton.ShowPrice(AdPlaceId.ActivityStore, $"+{Config.ActivityCoinAdsSingleValue}");
        m_TodayRichText.Text = Ls("Festival.Today", Math.Max(0, videos));
        if (look != null)
        {
            bool isOwned = Account.Instance.HeroData.HasSkin(look.HeroGuid, look.SkinGuid);
            int missing = look.Price - festival.CoinCount;
            m_SkinFillImage.FillAmount = isOwned ? 1 : Math.Min(1, (float)festival.CoinCount / look.Price);
            m_ToGoRichText.Text = isOwned ? Ls("Festival.Owned") : missing > 0 ? Ls("Festival.Missing", missing.InDigits()) : "";
            m_BuySkinButton.Object.Active = !isOwned;
            ShowPrice(m_BuySkinButton, look.Price);
        }
        SendUIMessage(UIMessageKey.UpdateStoreActivityItemDataEventItem);
    }
}

/// <summary>A piece of the goods.</summary>
public sealed class StoreActivityItem : Cell<SellItemBaseConfig>
{
    [At("")] Button m_ItemButton;
    Image m_ItemRarityImage;
    Image m_ItemIconImage;
    RichText m_ItemNameRichText;
    RectTransform m_LeftRectTransform;
    RichText m_NumRichText;
    Image m_PriceImage;
    RichText m_ItemPriceRichText;
    RectTransform m_GoneRectTransform;

    SellItemBaseConfig goods = null!;

    ActivityUIForm Form => (ActivityUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        goods = Given;
        Bind.Sprite(this, m_ItemRarityImage, Content.Props.GetSprite(goods.GetRarity()));
        Bind.Sprite(this, m_ItemIconImage, goods.GetItemIcon());
        m_ItemNameRichText.Text = ActivityUIForm.NameOf(goods);
        m_ItemButton.Click += () => Form.Open(goods);
        RegisterUIMessageReceiver(UIMessageKey.UpdateStoreActivityItemDataEventItem, Refresh);
        Refresh();
    }

    void Refresh()
    {
        bool isEndless = goods.PurchasesNum < 0;
        int left = isEndless ? 1 : Form.Festival.GetPurchaseNum(goods.Itemguid);
        m_LeftRectTransform.Object.Active = !isEndless && left > 0;
        m_NumRichText.Text = Ls("Store.Left", left);
        m_ItemButton.Interactable = m_PriceImage.Object.Active = left > 0;
        Form.ShowPrice(m_PriceImage, goods.Price, m_ItemPriceRichText);
        m_GoneRectTransform.Object.Active = left <= 0;
        if (goods.IsOwned)
            m_GoneRectTransform.Object.SetLabel(Ls("Store.Yours"));
    }
}
