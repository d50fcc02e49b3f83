using MailKit.Net.Smtp;
using MailKit.Security;
using MimeKit;

namespace Vornhald.Services;

/// <summary>
/// From where mail goes out, and to whom players' reports go. Each installation has its own in "mail.json" in the private
/// folder; there is none in the game.
/// </summary>
public sealed record MailSettings(string Host, string User, string Password, string From, string To = "", int Port = 587)
{
    /// <summary>Null without the file: then nothing can be sent.</summary>
    public static MailSettings? Load(string file) =>
        SafeFile.Read<MailSettings>(file, App.Current.Log, "no mail can be sent", ServiceJson.Options);

    public override string ToString() => $"{User} at {Host}:{Port}"; // the password stays out of every log
}

/// <summary>Sends texts and files to those who look after the game. The connection is always encrypted.</summary>
public sealed class MailSender(MailSettings? settings)
{
    static readonly TimeSpan patience = TimeSpan.FromMinutes(1);

    /// <summary>There is an account, and somebody who reads what it sends.</summary>
    public bool CanSend => settings is { To: not "" };

    /// <summary>Makes the connection. Tests bring their own, as nobody vouches for their servers.</summary>
    internal Func<SmtpClient> NewClient { get; init; } = static () => new SmtpClient();

    /// <summary>Null once the server has taken it, else why it hasn't.</summary>
    public async Task<string?> SendEmail(string subject, IEnumerable<string> filePath, string body)
    {
        if (settings is not { To: not "" })
            return "No mail account is set.";
        try
        {
            using MimeMessage message = Compose(settings, subject, filePath, body);
            using SmtpClient client = NewClient();
            using var limit = new CancellationTokenSource(patience);
            await client.ConnectAsync(settings.Host, settings.Port, SecureSocketOptions.StartTls, limit.Token);
            await client.AuthenticateAsync(settings.User, settings.Password, limit.Token);
            await client.SendAsync(message, limit.Token);
            await Leave(client, limit.Token);
            return null;
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            Log.Warning($"A mail could not be sent by {settings}: {error.Message}");
            return error.Message;
        }
    }

    /// <summary>The mail is taken, whatever happens to the goodbye.</summary>
    static async Task Leave(SmtpClient client, CancellationToken limit)
    {
        try
        {
            await client.DisconnectAsync(quit: true, limit);
        }
        catch (Exception error) when (error is IOException or OperationCanceledException or MailKit.ProtocolException)
        {
            Log.Info($"The mail server is gone: {error.Message}");
        }
    }

    static MimeMessage Compose(MailSettings settings, string subject, IEnumerable<string> files, string text)
    {
        var message = new MimeMessage { Subject = subject };
        message.From.Add(MailboxAddress.Parse(settings.From));
        message.To.Add(MailboxAddress.Parse(settings.To));
        var body = new BodyBuilder { TextBody = text };
        foreach (string file in files)
            body.Attachments.Add(file);
        message.Body = body.ToMessageBody();
        return message;
    }
}
