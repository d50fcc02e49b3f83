namespace Vornhald.UI;

/// <summary>How much of something is done.</summary>
static class ProgressBar
{
    public static void Show(Image bar, RichText figures, int done, int all)
    {
        figures.Text = $"{Math.Min(done, all).InDigits()}/{all.InDigits()}";
        bar.FillAmount = Math.Min(1, (float)done / Math.Max(1, all));
    }
}
