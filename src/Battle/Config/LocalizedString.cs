namespace Vornhald.Config;

/// <summary>
/// Refers to a text by table and key, written "Config/Hero.Marlo.Name"; without a table it is in "Config". Or it is the text
/// itself in all languages: "Lobster|龙虾|龍蝦".
/// </summary>
public readonly record struct LocalizedString(string Table, string Key)
{
    public const string DefaultTable = "Config";

    public bool IsEmpty => string.IsNullOrEmpty(Key);

    public static LocalizedString Parse(string text)
    {
        int cut = TextTables.IsWritten(text) ? -1 : text.IndexOf('/');
        return cut < 0 ? new(DefaultTable, text) : new(text[..cut], text[(cut + 1)..]);
    }

    public static implicit operator LocalizedString(string text) => Parse(text);
    public override string ToString() => IsEmpty ? "" : $"{Table}/{Key}";

    /// <summary>What it is about, in one word: "Echo" in "Part.Bow.Echo.Name" and in "Echo|回声|回聲".</summary>
    public string Subject => TextTables.IsWritten(Key) ? Key.Split('|')[0].Replace(" ", "") : Key.Split('.') is [.., var subject, _] ? subject : Key;

    /// <summary>The text in the player's language.</summary>
    public string Of(TextTables texts, params ReadOnlySpan<object?> arguments) => IsEmpty ? "" : texts.Get(Table, Key, arguments);
}
