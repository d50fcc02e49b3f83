namespace Vornhald.UI;

/// <summary>How much of something is done.</summary>
static class ProgressBar
{
    public static void Show(Image bar, RichText figures, int done, int all)
    {
        string Written(int count) =>
            all < 1_000_000 ? count.InDigits() : Numbers.Short(count, UIComponent.Current.Texts.Culture); // else it is too small to read
        figures.Text = $"{Written(Math.Min(done, all))}/{Written(all)}";
        bar.FillAmount = Math.Min(1, (float)done / Math.Max(1, all));
    }
}
