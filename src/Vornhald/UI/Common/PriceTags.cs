namespace Vornhald.UI;

/// <summary>
/// Mustard says "press me". What the player can't pay yet may be pressed, since then he hears what he lacks, but it doesn't call him:
/// the plate with its price is grey. A price that has no plate is red.
/// </summary>
static class PriceTags
{
    const float Faded = 0.8f;

    public static void ShowWhetherAffordable(this Button button, Price price) => button.CallsFor(Deal.IsAffordable(price));

    public static void CallsFor(this Button button, bool isWorthIt)
    {
        button.Object.Get<Image>()!.CallsFor(isWorthIt);
        button.Object.Get<Breath>()?.Enabled = isWorthIt;
    }

    public static void CallsFor(this Image plate, bool isWorthIt) => plate.Grey = isWorthIt ? 0 : Faded;
    public static void CallsFor(this RichText price, bool isWorthIt) => price.Color = isWorthIt ? Palette.Bone : Palette.TooDear;
}
