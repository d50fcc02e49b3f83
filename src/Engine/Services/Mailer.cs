using System.Text.Json;
using MailKit.Net.Smtp;
using MailKit.Security;
using MimeKit;

namespace Engine.Services;

/// <summary>From where mail goes out. Each installation has its own in a file; there is none in the game.</summary>
public sealed record MailSettings(string Host, string User, string Password, string From, int Port = 587)
{
    /// <summary>Null without the file: then nothing can be sent.</summary>
    public static MailSettings? Load(string file)
    {
        try
        {
            return File.Exists(file) ? JsonSerializer.Deserialize<MailSettings>(File.ReadAllText(file)) : null;
        }
        catch (JsonException error)
        {
            Log.Error($"{file} can't be read, so no mail can be sent: {error.Message}");
            return null;
        }
    }

    public override string ToString() => $"{User} at {Host}:{Port}"; // the password stays out of every log
}

/// <summary>Sends texts and files. The connection is always encrypted.</summary>
public sealed class Mailer(MailSettings? settings)
{
    static readonly TimeSpan patience = TimeSpan.FromSeconds(20);

    public bool CanSend => settings != null;

    /// <summary>Null when it is on its way, else why it isn't.</summary>
    public async Task<string?> Send(IEnumerable<string> recipients, string subject, string text, IEnumerable<string>? files = null)
    {
        if (settings == null)
            return "No mail account is set.";
        try
        {
            using MimeMessage message = Compose(settings.From, recipients, subject, text, files ?? []);
            using var client = new SmtpClient { Timeout = (int)patience.TotalMilliseconds };
            using var limit = new CancellationTokenSource(patience);
            await client.ConnectAsync(settings.Host, settings.Port, SecureSocketOptions.StartTls, limit.Token);
            await client.AuthenticateAsync(settings.User, settings.Password, limit.Token);
            await client.SendAsync(message, limit.Token);
            await client.DisconnectAsync(true, limit.Token);
            return null;
        }
        catch (Exception error) when (error is not OutOfMemoryException)
        {
            Log.Warning($"A mail could not be sent by {settings}: {error.Message}");
            return error.Message;
        }
    }

    internal static MimeMessage Compose(string from, IEnumerable<string> recipients, string subject, string text, IEnumerable<string> files)
    {
        var message = new MimeMessage { Subject = subject };
        message.From.Add(MailboxAddress.Parse(from));
        message.To.AddRange(recipients.Select(MailboxAddress.Parse));
        var body = new BodyBuilder { TextBody = text };
        foreach (string file in files)
            body.Attachments.Add(file);
        message.Body = body.ToMessageBody();
        return message;
    }
}
