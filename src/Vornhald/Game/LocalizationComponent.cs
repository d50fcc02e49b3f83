using System.Globalization;

namespace Vornhald.Game;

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
        texts.Locale = Languages.Spoken(CultureInfo.CurrentUICulture).Locale()!;
        texts.Locale = channel.Localization ? preferences.Get(LanguageKey, "") : channel.LocCode;
    }

    public string Locale => texts.Locale;

    /// <summary>Everything on the screen follows at once.</summary>
    public void ChangeLanguage(string locale)
    {
        preferences.Set(LanguageKey, locale);
        texts.Locale = locale;
    }
}
