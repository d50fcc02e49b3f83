namespace Vornhald.Game;

public static partial class GameUtility
{
    const string Highlight = "<color=#FFC23D>";

    /// <summary>Texts mark what matters with &lt;h&gt; and &lt;/h&gt;.</summary>
    public static string ReplaceHighlight(string text) =>
        text.Replace("<h>", Highlight, StringComparison.Ordinal).Replace("</h>", "</color>", StringComparison.Ordinal);

    public static string RemoveHighlight(string text) =>
        text.Replace("<h>", "", StringComparison.Ordinal).Replace("</h>", "", StringComparison.Ordinal);

    /// <summary>Empty for money that has no name in the game.</summary>
    public static string GetCurrencyName(CurrencyType type) => type switch
    {
        CurrencyType.Coin => Main.Ls("RewardUI.Coin"),
        CurrencyType.BindDiamond => Main.Ls("BindDiamond"),
        CurrencyType.Diamond => Main.Ls("Diamond"),
        CurrencyType.PassTokens => Main.Ls("PassToken"),
        CurrencyType.ProofOfHeroes => Main.Ls("ProofOfHeroes"),
        _ => "",
    };
}
