namespace Vornhald.UI;

/// <summary>
/// Mustard says "press me". What the player can't pay yet may be pressed, since then he hears what he lacks, but it doesn't call him:
/// the plate with its price is grey. A price that has no plate is red. Money comes and goes while a page is open, so the tag keeps looking.
/// </summary>
public sealed class PriceTag : Component
{
    const float Faded = 0.8f, LooksEvery = 0.2f;

    float untilLook;

    internal Func<bool> IsInReach
    {
        get;
        set
        {
            field = value;
            Look();
        }
    } = static () => true;

    protected override void OnUpdate()
    {
        if ((untilLook -= Time.UnscaledDelta) <= 0 && Account.HasInstance)
            Look();
    }

    void Look()
    {
        untilLook = LooksEvery;
        bool calls = IsInReach();
        if (Object.Get<RichText>() is { } price)
            price.Color = calls ? Palette.Bone : Palette.TooDear;
        else
            Object.Get<Image>()!.Grey = calls ? 0 : Faded;
        Object.Get<Breath>()?.Enabled = calls;
    }
}

/// <summary>Whatever names a price does it here.</summary>
static class PriceTags
{
    /// <param name="words">Where the price is written, if not on the label.</param>
    public static void ShowPrice(this Widget plate, Price price, RichText? words = null) =>
        plate.Show(price.Text, words, () => Deal.IsAffordable(price));

    public static void ShowPrice(this Widget plate, ShopOffer offer, RichText? words = null) =>
        plate.Show(offer.PriceText, words, () => offer.IsAffordable);

    /// <summary>Of what a video pays for, where there are any.</summary>
    public static void ShowPrice(this Button button, AdPlaceId place, string text) =>
        button.Show(Videos.Label(place, text), null, () => Videos.CanPay(place));

    static void Show(this Widget plate, string text, RichText? words, Func<bool> isInReach)
    {
        if (words != null)
            words.Text = text;
        else
            plate.Object.SetLabel(text);
        plate.CallsWhile(isInReach);
    }

    /// <summary>For prices of materials, which have cells of their own, and those within other words.</summary>
    public static void ShowWhetherAffordable(this Widget plate, Price price) => plate.CallsWhile(() => Deal.IsAffordable(price));
    public static void ShowWhetherAffordable(this Widget plate, string storeId) => plate.CallsWhile(() => Purchases.CanAfford(storeId));

    public static void CallsWhile(this Widget plate, Func<bool> isInReach) => plate.Object.GetOrAdd<PriceTag>().IsInReach = isInReach;
}
