using System.Text.RegularExpressions;

namespace Vornhald.UI;

/// <summary>What servers write into mails.</summary>
static partial class MailText
{
    [GeneratedRegex(@"L\(([^()]+)\)")]
    private static partial Regex InnerText { get; }

    /// <summary>
    /// "L@key" stands for a text of the game, "L@key_a,b" for one with arguments, in which "L(key)" are texts themselves.
    /// Everything else is shown as it came, but for its marks.
    /// </summary>
    public static string Localize(string? text)
    {
        if (text?.StartsWith("L@", StringComparison.Ordinal) != true)
            return TextMarks.Plain(text);
        text = TextMarks.Plain(text);
        return text[2..].Split('_') switch
        {
            [var key] => Ls(key),
            [var key, var arguments] => Ls(key,
                [.. arguments.Split(',').Select(static part => InnerText.Replace(part, static inner => Ls(inner.Groups[1].Value)))]),
            _ => text,
        };
    }

    /// <summary>Whoever is unknown here is at least named.</summary>
    public static void ShowSender(UIBase owner, MailInfo mail, Image icon, RichText name)
    {
        MailSenderConfig? sender = Database.Get<MailSenderDatabase>().FindByKey(mail.From ?? "");
        name.Text = sender == null ? TextMarks.Plain(mail.From) : sender.Name.Of(UIComponent.Current.Texts);
        Bind.Sprite(owner, icon, sender?.IconReference ?? "ui/icons/mail");
    }

    /// <summary>The last few stand out.</summary>
    public static string Days(MailInfo mail) => TrustedClock.Until(mail.InvalidDateTime).Days switch
    {
        > 730 => "",
        < 4 => $"<color=#FF9F8C>{Festivals.TimeLeft(mail.InvalidDateTime)}</color>",
        _ => Festivals.TimeLeft(mail.InvalidDateTime),
    };
}
