using System.Globalization;

namespace Vornhald.Framework;

/// <summary>
/// The language in which the game speaks: the one that the player has chosen, else that of his computer. Some channels leave
/// no choice.
/// </summary>
public sealed class LocalizationComponent : FrameworkComponent
{
    const string LanguageKey = "LanguageCode";

    readonly TextTables texts;
    readonly Preferences preferences;

    public LocalizationComponent(TextTables texts, Preferences preferences, ChannelSetting channel)
    {
        (this.texts, this.preferences) = (texts, preferences);
        texts.Locale = LocaleOf(CultureInfo.CurrentUICulture);
        texts.Locale = channel.Localization ? preferences.Get(LanguageKey, "") : channel.LocCode;
    }

    public string Locale => texts.Locale;

    /// <summary>Everything on the screen follows at once.</summary>
    public void ChangeLanguage(string locale)
    {
        preferences.Set(LanguageKey, locale);
        preferences.Flush();
        texts.Locale = locale;
    }

    /// <summary>How a language calls itself.</summary>
    public static string GetLanguageLabel(string locale) => locale switch
    {
        "en" => "English",
        "zh-Hans" => "简体中文",
        "zh-Hant" => "繁體中文",
        _ => throw new ArgumentOutOfRangeException(nameof(locale), locale, "The game doesn't speak it."),
    };

    /// <summary>English for whoever speaks nothing that the game does.</summary>
    internal static string LocaleOf(CultureInfo culture)
    {
        if (culture.TwoLetterISOLanguageName != "zh")
            return "en";
        return culture.Name.Contains("Hant") || culture.Name is "zh-TW" or "zh-HK" or "zh-MO" ? "zh-Hant" : "zh-Hans";
    }
}
