namespace Vornhald.UI;

static class Labels
{
    /// <summary>A number as the player's language groups it: 12,345.</summary>
    public static string InDigits(this long number) => number.ToString("N0", UIComponent.Current.Texts.Culture);
    public static string InDigits(this int number) => InDigits((long)number);

    /// <summary>Writes on a button, or on whatever else has a label.</summary>
    public static void SetLabel(this SceneObject thing, string text) => thing.Find("Label")!.Get<RichText>()!.Text = text;
}
