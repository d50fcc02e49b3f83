namespace Vornhald.Framework;

/// <summary>Texts mark what matters with &lt;h&gt; and &lt;/h&gt;.</summary>
public static class TextMarks
{
    const string Highlight = "<color=yellow>";

    public static string ReplaceHighlight(string text) =>
        text.Replace("<h>", Highlight, StringComparison.Ordinal).Replace("</h>", "</color>", StringComparison.Ordinal);

    public static string Highlighted(string text) => $"{Highlight}{text}</color>";

    public static string RemoveHighlight(string text) =>
        text.Replace("<h>", "", StringComparison.Ordinal).Replace("</h>", "", StringComparison.Ordinal);
}
