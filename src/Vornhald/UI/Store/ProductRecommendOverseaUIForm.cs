namespace Vornhald.UI;

/// <summary>What somebody thought of for him, once a day, as long as he can still have it.</summary>
public sealed class ProductRecommendOverseaUIForm : BaseUIForm
{
    const int Most = 3;

    [At("Panel/Offers")] RectTransform m_OffersRectTransform;
    Button m_BackButton;

    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    static StoreOverSeaData Bought => Account.Instance.StoreOverSeaData;
    static IEnumerable<ProductRecommendOverseaConfig> Offers => Database.Get<ProductRecommendOverseaDatabase>().Values
        .Where(static offer => offer.Product.Value is { } product && Bought.CanBuy(product, 1)).Take(Most);

    /// <summary>Nobody is shown what he can't pay, nor crate tickets before he knows crates.</summary>
    public static bool IsDue => Bought.ShowProductReCommend && Openings.IsOpen<SupplyBoxUIForm>()
        && Offers.Any(static offer => GameHost.Current.Purchases?.Lacking(offer.Product.Value!) == 0);

    public override void OnInit()
    {
        base.OnInit();
        m_BackButton.Do(Close);
        RegisterUIMessageReceiver(UIMessageKey.IAPBuyComplete, ShowOffers);
    }

    public override void OnOpen()
    {
        base.OnOpen();
        ShowOffers();
        Bought.ShowProductReCommend = false;
        GameHost.Current.SaveAccount();
    }

    internal void ShowOffers()
    {
        if (Offers.Any())
            ProductRecommendOverseaCell.Fill(this, m_OffersRectTransform, Offers).Forget();
        else
            Close().Forget();
    }
}

public sealed class ProductRecommendOverseaCell : Cell<ProductRecommendOverseaConfig>
{
    Image m_ShowRewardIconImage;
    RichText m_PackNameRichText;
    RichText m_ShowRewardDescRichText;
    RectTransform m_RewardsRectTransform;
    Button m_BuyButton;

    public override void OnInit()
    {
        base.OnInit();
        if (Given is not { Product.Value: { } product } recommended)
            return;
        ShopOffer offer = ShopOffer.Of(product);
        Bind.Sprite(this, m_ShowRewardIconImage, offer.Picture);
        m_PackNameRichText.Text = offer.Name;
        m_ShowRewardDescRichText.Text = Text(recommended.Desc);
        RewardList.Show(this, m_RewardsRectTransform, offer.Contents()).Forget();
        m_BuyButton.ShowPrice(offer);
        m_BuyButton.Do(async () =>
        {
            if (offer.StoreId != "")
                await GameHost.Current.Purchases!.Buy(offer.StoreId);
            else if (offer.Buy())
                ((ProductRecommendOverseaUIForm)Parent).ShowOffers();
        });
    }
}
