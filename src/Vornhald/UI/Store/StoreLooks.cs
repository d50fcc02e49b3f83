namespace Vornhald.UI;

/// <summary>A look on the first page.</summary>
public sealed class StoreOveseaHmoePageSkinCell : Cell<(StoreItemOverSeaSkinConfig, int, int)>
{
    internal const float ToSide = 858;

    [At("Card")] RectTransform m_CardRectTransform;
    Figure m_SkinIconFigure;
    RichText m_HeroNameRichText;
    RichText m_SkinNameRichText;
    RichText m_SkinDescRichText;
    Button m_PurchaseSkinButton;
    RichText m_PriceRichText;
    RichText m_OwnedRichText;
    Button m_TurnButton;

    public override void OnInit()
    {
        base.OnInit();
        (StoreItemOverSeaSkinConfig look, int side, int number) = Given;
        if (ShopOffer.SkinOf(look) is not { } skin)
            return;
        var form = (StoreOverSeaUIForm)Parent;
        SceneObject.Rect().AnchoredPosition = new Vector2(side * ToSide, 0);
        m_CardRectTransform.Scale = new Vector2(side == 0 ? 1 : 0.86f);
        m_SkinIconFigure.Show(skin.Poster);
        m_HeroNameRichText.Text = Text(look.HeroName);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_SkinDescRichText.Text = Text(skin.Desc);
        bool isOwned = ShopOffer.Of(look).Left() == 0;
        m_PurchaseSkinButton.Object.Active = !isOwned && side == 0;
        m_OwnedRichText.Object.Active = isOwned;
        m_PurchaseSkinButton.ShowPrice(new Price(look.Price, look.CurrencyType), m_PriceRichText);
        m_PurchaseSkinButton.Click += () => form.Open(look);
        m_TurnButton.Object.Active = side != 0;
        m_TurnButton.Click += () => form.ShowLook(number);
    }
}

/// <summary>A look in the wardrobe.</summary>
public sealed class StoreOverseaSkinPageItem : Cell<StoreItemOverSeaSkinConfig>
{
    Image m_PictureImage;
    RichText m_SkinNameRichText;
    RichText m_HeroNameRichText;
    [At("Mask/price")] RichText m_PriceRichText;
    Button m_Button;

    public override void OnInit()
    {
        base.OnInit();
        StoreItemOverSeaSkinConfig look = Given;
        if (ShopOffer.SkinOf(look) is not { } skin)
            return;
        Bind.Sprite(this, m_PictureImage, skin.Figure);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_HeroNameRichText.Text = Text(look.HeroName);
        if (ShopOffer.Of(look).Left() == 0)
            m_PriceRichText.Text = Ls("Store.Yours");
        else
            m_PriceRichText.ShowPrice(new Price(look.Price, look.CurrencyType), m_PriceRichText);
        m_Button.Click += () => ((ShopUIForm)Parent).Open(look);
    }
}

/// <summary>A look as large as it gets, and what it costs.</summary>
public sealed class SkinPreviewPanelUIGroup : Cell<StoreItemOverSeaSkinConfig>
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

    public override void OnInit()
    {
        base.OnInit();
        m_ExitSkinButton.Click += () => Close();
        m_PurchaseSkinButton.Do(Buy);
    }

    protected override void OnOpen()
    {
        look = Given;
        HeroSkinConfig skin = ShopOffer.SkinOf(look)!;
        m_SkinImageFigure.Show(skin.Poster);
        m_SkinHeroNameRichText.Text = Text(look.HeroName);
        m_SkinTitleRichText.Text = Text(skin.SkinName);
        m_JokeRichText.Text = Text(skin.Desc);
        m_PurchaseSkinButton.Object.Active = ShopOffer.Of(look).Left() != 0;
        m_PurchaseSkinButton.ShowPrice(new Price(look.Price, look.CurrencyType), m_SkinPriceRichText);
        m_BalanceRichText.Text = Currencies.GetCurrencyText(Account.Instance.GetValueByCurrency(look.CurrencyType), look.CurrencyType);
    }

    /// <summary>A coat that nobody could wear isn't sold.</summary>
    async Task Buy()
    {
        if (Account.Instance.HeroData.GetHeroItemData(look.HeroGuid) == null)
        {
            RightTips.ShowTips(Ls("Festival.NoHero", Text(look.HeroName)));
            return;
        }
        if (!ShopOffer.Of(look).Buy())
            return;
        Reports.BuySkin(look);
        ((ShopUIForm)Parent).Refresh();
        Close();
    }
}
