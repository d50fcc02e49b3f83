using System.Text.RegularExpressions;

namespace Vornhald.UI;

/// <summary>Texts mark what matters with &lt;h&gt; and &lt;/h&gt;.</summary>
public static partial class TextMarks
{
    const string Highlight = "<color=yellow>";

    public static string ReplaceHighlight(string text) =>
        text.Replace("<h>", Highlight, StringComparison.Ordinal).Replace("</h>", "</color>", StringComparison.Ordinal);

    /// <summary>
    /// What came from outside, as it is read: its marks would be obeyed. Taking one away may make another of what is left.
    /// </summary>
    public static string Plain(string? text)
    {
        string plain = text ?? "";
        for (string before = ""; before != plain;)
            (before, plain) = (plain, RichText.WithoutMarks(plain));
        return plain;
    }

    public static string Highlighted(string text) => $"{Highlight}{text}</color>";

    public static string RemoveHighlight(string text) =>
        text.Replace("<h>", "", StringComparison.Ordinal).Replace("</h>", "", StringComparison.Ordinal);

    /// <summary>What a thing does, which each description says first; the remark behind it stays out.</summary>
    public static string Effect(string description) =>
        string.Join('\n', Highlights().Replace(description, "").Split('\n').Select(static line => FirstSentence().Match(line) is { Success: true } first
        ? first.Value : line));

    [GeneratedRegex("</?(h|color)[^>]*>")]
    private static partial Regex Highlights();

    [GeneratedRegex(@"^.*?([。！？]|[.!?](?=\s|$))")]
    private static partial Regex FirstSentence();
}
