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

/// <summary>Whatever names a price does it here: on the label of its plate, or in other words of the page.</summary>
static class PriceTags
{
    public static void ShowPrice(this Widget plate, Price price, RichText? words = null) =>
        plate.ShowPrice(price.Text, () => Deal.IsAffordable(price), words);

    public static void ShowPrice(this Widget plate, ShopOffer offer, RichText? words = null) =>
        plate.ShowPrice(offer.PriceText, () => offer.IsAffordable, words);

    /// <summary>Of what a video pays for, where there are any.</summary>
    public static void ShowPrice(this Button button, AdPlaceId place, string text) =>
        button.ShowPrice(Videos.Label(place, text), () => Videos.CanPay(place));

    public static void ShowPrice(this Widget plate, string price, Func<bool> isAffordable, RichText? words = null)
    {
        if (words != null)
            words.Text = price;
        else
            plate.Object.SetLabel(price);
        plate.DimUnless(isAffordable);
    }

    /// <summary>For prices that stand there already, as materials do, which have cells of their own.</summary>
    public static void DimUnlessAffordable(this Widget plate, Price price) => plate.DimUnless(() => Deal.IsAffordable(price));

    /// <summary>Greys a plate, or reddens a price without one, as long as it is out of his reach.</summary>
    public static void DimUnless(this Widget plate, Func<bool> isInReach) => plate.Object.GetOrAdd<PriceTag>().IsInReach = isInReach;
}
