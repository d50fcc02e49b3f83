namespace Vornhald.UI;

/// <summary>Mustard says "press me". What the player can't pay yet may be pressed, since then he hears what he lacks, but it doesn't call him.</summary>
static class PriceTags
{
    const float Faded = 0.8f;

    public static void ShowWhetherAffordable(this Button button, Price price) => button.CallsFor(Deal.IsAffordable(price));

    public static void CallsFor(this Button button, bool isWorthIt)
    {
        button.Object.Get<Image>()!.Grey = isWorthIt ? 0 : Faded;
        button.Object.Get<Breath>()?.Enabled = isWorthIt;
    }
}
