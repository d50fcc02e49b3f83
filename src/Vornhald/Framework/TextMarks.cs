namespace Vornhald.Framework;

/// <summary>Texts mark what matters with &lt;h&gt; and &lt;/h&gt;.</summary>
public static class TextMarks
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
}
