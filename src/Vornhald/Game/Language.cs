using System.Globalization;

namespace Vornhald.Game;

/// <summary>Languages by the names that dictionaries give them. The game speaks some of them.</summary>
public enum Language
{
    Unspecified, Afrikaans, Albanian, Arabic, Basque, Belarusian, Bulgarian, Catalan, ChineseSimplified, ChineseTraditional,
    ClassicalChinese, Cantonese, Croatian, Czech, Danish, Dutch, English, Estonian, Faroese, Finnish, French, Georgian, German, Greek,
    Hebrew, Hungarian, Icelandic, Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Macedonian, Malayalam, Norwegian, Persian,
    Polish, PortugueseBrazil, PortuguesePortugal, Romanian, Russian, SerboCroatian, SerbianCyrillic, SerbianLatin, Slovak, Slovenian,
    Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
}

public static class Languages
{
    /// <summary>The languages that the game speaks, with their codes and what they call themselves.</summary>
    static readonly (Language Language, string Locale, string Label)[] supported =
    [
        (Language.English, "en", "English"), (Language.ChineseSimplified, "zh-Hans", "简体中文"), (Language.ChineseTraditional, "zh-Hant", "繁體中文"),
    ];

    /// <summary>English for whoever speaks nothing that the game does.</summary>
    public static Language Spoken(CultureInfo culture) => Of(culture) is var own && own.Locale() != null ? own : Language.English;
    public static string? Locale(this Language language) => Array.Find(supported, entry => entry.Language == language).Locale;
    public static string LabelOf(string locale) => Array.Find(supported, entry => entry.Locale == locale).Label ?? locale;

    /// <summary>Unspecified for one that has no name here.</summary>
    public static Language Of(CultureInfo culture) => (culture.IsNeutralCulture ? culture : culture.Parent) switch
    {
        { Name: "zh-Hant" } => Language.ChineseTraditional,
        { Name: "zh" or "zh-Hans" } => Language.ChineseSimplified,
        { Name: "pt" } => Language.PortuguesePortugal,
        var language => Enum.TryParse(language.EnglishName, out Language named) ? named : Language.Unspecified,
    };
}
