using System.Runtime.CompilerServices;

namespace Vornhald.UI;

/// <summary>What servers write into mails.</summary>
static class MailText
{
    /// <summary>
    /// "L@key" stands for a text of the game, "L@key_a,b" for one with arguments, of which "L(key)" are texts themselves.
    /// Everything else is shown as it came.
    /// </summary>
    public static string Localize(string? text)
    {
        if (text?.StartsWith("L@", StringComparison.Ordinal) != true)
            return text ?? "";
        return text[2..].Split('_') switch
        {
            [var key] => Ls(key),
            [var key, var arguments] => Ls(key, [.. arguments.Split(',').Select(static part =>
                part.StartsWith("L(", StringComparison.Ordinal) && part.EndsWith(')') ? Ls(part[2..^1]) : part)]),
            _ => text,
        };
    }

    /// <summary>Asked for every second by the hall, and so read once.</summary>
    static readonly ConditionalWeakTable<MailInfo, List<RewardBaseConfig>> rewards = [];

    public static List<RewardBaseConfig> Rewards(MailInfo mail) => rewards.GetValue(mail, static mail => RewardText.Read(mail.ExtraInfo));

    public static string Days(MailInfo mail) => (mail.InvalidDateTime - DateTime.Now).Days switch
    {
        > 730 => "",
        var days => Ls("MailUI.InvalidTime", days),
    };
}
