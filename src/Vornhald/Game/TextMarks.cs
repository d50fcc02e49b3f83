namespace Vornhald.Game;

public static partial class GameUtility
{
    const string Highlight = "<color=#FFC23D>";

    /// <summary>Texts mark what matters with &lt;h&gt; and &lt;/h&gt;.</summary>
    public static string ReplaceHighlight(string text) =>
        text.Replace("<h>", Highlight, StringComparison.Ordinal).Replace("</h>", "</color>", StringComparison.Ordinal);

    public static string RemoveHighlight(string text) =>
        text.Replace("<h>", "", StringComparison.Ordinal).Replace("</h>", "", StringComparison.Ordinal);
}
