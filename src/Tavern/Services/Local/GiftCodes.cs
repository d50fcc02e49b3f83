namespace Vornhald.Services.Local;

/// <summary>The words at which the built-in services hand out a gift. Each account gets each once.</summary>
public sealed class GiftCodes
{
    public const int Unknown = 1, Over = 2;

    public List<GiftCode> Codes = [];

    /// <summary>What the server says about a word: 0 and the gift, or why not.</summary>
    internal (int Code, string Content) Use(string word, DateTime now) => Codes.Find(code => code.Word.Equals(word, StringComparison.OrdinalIgnoreCase)) switch
    {
        null => (Unknown, ""),
        { Until: { } end } when end <= now => (Over, ""),
        var code => (0, RewardText.Write(code.Rewards)),
    };
}

public sealed class GiftCode
{
    /// <summary>What the player types, in capitals or not.</summary>
    public string Word = "";
    /// <summary>The time after which the code is worth nothing. Without one it is good for ever.</summary>
    public DateTime? Until;
    public List<RewardBaseConfig> Rewards = [];
}
