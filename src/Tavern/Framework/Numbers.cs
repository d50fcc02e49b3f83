using System.Globalization;

namespace Vornhald.Framework;

/// <summary>Numbers as players like to read them.</summary>
public static class Numbers
{
    static readonly string[] suffixes =
    [
        "", "K", "M", "B", "T",
        .. Letters(static letter => $"{letter}{letter}"), .. Letters(static letter => $"{letter}{letter}{letter}"),
        .. Letters(static letter => $"{letter}4"), .. Letters(static letter => $"{letter}5"), "e327",
    ];

    static IEnumerable<string> Letters(Func<char, string> suffix) => Enumerable.Range('A', 26).Select(letter => suffix((char)letter));

    /// <summary>Writes a number as the player's language groups it: 12,345.</summary>
    public static string InDigits(this long number) => number.ToString("N0", Host.Current.Texts.Culture);
    public static string InDigits(this int number) => InDigits((long)number);
    public static string Written(this float number, string format) => number.ToString(format, Host.Current.Texts.Culture);

    /// <summary>Shows at most three digits, cut off instead of rounded up: 999, 1.23K, 15.5K, 999K.</summary>
    public static string Short(double value, CultureInfo? culture = null)
    {
        if (double.IsNaN(value))
            return "NaN";
        if (double.IsInfinity(value))
            return "INF";
        string sign = value <= -1 ? "-" : "";
        value = Math.Abs(value);
        if (value < 1000)
            return $"{sign}{(int)(value + 0.00001)}";
        int suffix = 0;
        for (; value >= 1000; suffix++)
            value /= 1000;
        int decimals = value >= 100 ? 0 : value >= 10 ? 1 : 2;
        double cut = Math.Floor(value * Math.Pow(10, decimals) + 0.00001) / Math.Pow(10, decimals);
        return sign + cut.ToString($"F{decimals}", culture ?? CultureInfo.CurrentCulture) + suffixes[Math.Min(suffix, suffixes.Length - 1)];
    }
}
