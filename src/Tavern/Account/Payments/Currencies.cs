namespace Vornhald.PlayerData;

/// <summary>What money looks like in a text.</summary>
public static class Currencies
{
    /// <summary>What a currency looks like in a text, and the key of its name. Cash has neither.</summary>
    static (string Icon, string Name) Look(CurrencyType type) => type switch
    {
        CurrencyType.Coin => ("<sprite name=coin>", "RewardUI.Coin"),
        CurrencyType.BindDiamond => ("<sprite name=purpleEye>", "BindDiamond"),
        CurrencyType.Diamond => ("<sprite name=pureEyeBall>", "Diamond"),
        CurrencyType.PassTokens => ("<sprite name=passToken>", "PassToken"),
        CurrencyType.ProofOfHeroes => ("<sprite name=proofOfHeroes>", "ProofOfHeroes"),
        _ => ("", ""),
    };

    public static string GetCurrencyIcon(CurrencyType type) => Look(type).Icon;

    public static string GetCurrencyName(CurrencyType type) => Look(type).Name is { Length: > 0 } key ? Ls(key) : "";

    public static string GetCurrencyText(long amount, CurrencyType type) =>
        $"{GetCurrencyIcon(type)} {amount.InDigits()}";
}
