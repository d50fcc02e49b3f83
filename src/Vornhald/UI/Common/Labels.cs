namespace Vornhald.UI;

static class Labels
{
    static readonly string[] numerals = ["N", "I", "II", "III", "IV", "V", "VI", "VII", "VIII", "IX", "X"];

    /// <summary>The name of a place behind other words: only English writes "the Baths" there.</summary>
    public static string WithinSentence(this string name) => name.StartsWith("The ", StringComparison.Ordinal) ? $"t{name[1..]}" : name;

    /// <summary>Writes a number as cards and clocks do: up to X, and N for nothing.</summary>
    public static string IntToRoman(int num) => numerals[num < 0 ? 1 : Math.Min(num, 10)];

    /// <summary>Writes seconds as 05:09. Minutes go on beyond the hour.</summary>
    public static string AsClock(this int seconds) => $"{seconds / 60:00}:{seconds % 60:00}";

    /// <summary>Writes seconds that have added up over many nights as 343:07:16.</summary>
    public static string InHours(this int seconds) => seconds < 3600 ? seconds.AsClock() : $"{seconds / 3600}:{seconds / 60 % 60:00}:{seconds % 60:00}";

    /// <summary>05:12:44, or days as long as there are some.</summary>
    public static string AsTimeLeft(this TimeSpan left) => left.TotalDays >= 1 ? Ls("DaysLeft", (int)left.TotalDays)
        : left <= TimeSpan.Zero ? "00:00:00" : left.ToString(@"hh\:mm\:ss", System.Globalization.CultureInfo.InvariantCulture);

    /// <summary>10 Nov 2026, or with the time of day behind it.</summary>
    public static string AsDate(this DateTime day) => day.ToString(Ls("d MMM yyyy|yyyy年M月d日|yyyy年M月d日"), UIComponent.Current.Texts.Culture);
    public static string AsMoment(this DateTime time) => $"{time.AsDate()} {time.ToString("HH:mm", System.Globalization.CultureInfo.InvariantCulture)}";

    /// <summary>Writes on a button, or on whatever else has a label.</summary>
    public static void SetLabel(this SceneObject thing, string text) => thing.Find("Label")!.Get<RichText>()!.Text = text;
}

/// <summary>Stars and other marks of which the first ones are lit.</summary>
static class Pips
{
    public static void Show(IReadOnlyList<Image> marks, int lit, int all = int.MaxValue)
    {
        for (int i = 0; i < marks.Count; i++)
        {
            marks[i].Object.Active = i < all;
            marks[i].Fade(i < lit ? 1 : 0.15f, 0.3f).Forget();
        }
    }
}
