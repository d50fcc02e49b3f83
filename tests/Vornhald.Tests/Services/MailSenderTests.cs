using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;
using MailKit.Net.Smtp;
using Vornhald.Services;

namespace Tests.Services;

public sealed class MailSenderTests : IDisposable
{
    readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    [Fact]
    public void An_installation_names_its_account_in_a_file()
    {
        string file = Path.Combine(app.Folder, "mail.json");
        Assert.False(new MailSender(MailSettings.Load(file)).CanSend);
        File.WriteAllText(file, """{ "host": "mail.example", "user": "game", "password": "sesame", "from": "game@mail.example", "to": "help@mail.example" }""");
        Assert.Equal(new MailSettings("mail.example", "game", "sesame", "game@mail.example", "help@mail.example", 587), MailSettings.Load(file));
        File.WriteAllText(file, "host = mail.example");
        Assert.False(new MailSender(MailSettings.Load(file)).CanSend);
    }

    [Theory]
    [InlineData("taken")]
    [InlineData("refused")]
    [InlineData("sent to a stranger")]
    public void A_mail_is_sent_once_its_server_has_taken_it(string outcome)
    {
        string file = Path.Combine(app.Folder, "Account");
        File.WriteAllText(file, "all that he has");
        using var server = new MailServer(takesMail: outcome == "taken");
        bool isTrusted = outcome != "sent to a stranger";
        MailSender sender = MailServer.Sender(server, isTrusted);
        string? fault = app.Finish(sender.SendEmail("A report", [file], "The door is stuck."));
        Assert.Equal(outcome == "taken", fault == null);
        Assert.Equal(isTrusted, server.Heard.Contains("AUTH"));
        Assert.Equal(isTrusted, server.Heard.Contains(Convert.ToBase64String("all that he has"u8)));
        Assert.DoesNotContain("sesame", string.Join('\n', app.Logged) + fault + MailServer.Settings(server));
    }
}

/// <summary>A mail server for one mail. Like any good one it wants no password before the line is safe.</summary>
sealed class MailServer : IDisposable
{
    readonly TcpListener listener = new(IPAddress.Loopback, 0);
    readonly bool takesMail;
    volatile string heard = ""; // asked for while it grows

    public MailServer(bool takesMail)
    {
        this.takesMail = takesMail;
        listener.Start();
        Task.Run(Serve);
    }

    public static MailSettings Settings(MailServer server) =>
        new("localhost", "game", "sesame", "game@vornhald.example", "help@vornhald.example", server.Port);

    public static MailSender Sender(MailServer server, bool isTrusted = true) => new(Settings(server))
    {
        NewClient = () => new SmtpClient { ServerCertificateValidationCallback = isTrusted ? static (_, _, _, _) => true : null },
    };

    public int Port => ((IPEndPoint)listener.LocalEndpoint).Port;
    public string Heard => heard;

    async Task Serve()
    {
        using TcpClient client = await listener.AcceptTcpClientAsync();
        await using NetworkStream plain = client.GetStream();
        await Answer(plain, "220 ready");
        await Hear(plain);
        await Answer(plain, "250-here\r\n250 STARTTLS");
        await Hear(plain);
        await Answer(plain, "220 go");
        await using var safe = new SslStream(plain);
        await safe.AuthenticateAsServerAsync(Certificate());
        while (await Hear(safe) is { } line)
        {
            await Answer(safe, line.Split(' ')[0].ToUpperInvariant() switch
            {
                "EHLO" => "250-here\r\n250 AUTH PLAIN",
                "AUTH" => "235 welcome",
                "DATA" => await Answer(safe, "354 go on") && await HearMail(safe) && takesMail ? "250 taken" : "554 no room",
                "QUIT" => "221 bye",
                _ => "250 fine",
            });
        }
    }

    async Task<bool> HearMail(Stream stream)
    {
        while (await Hear(stream) is not (null or "."))
        {
        }
        return true;
    }

    static async Task<bool> Answer(Stream stream, string line)
    {
        await stream.WriteAsync(Encoding.ASCII.GetBytes(line + "\r\n"));
        return true;
    }

    async Task<string?> Hear(Stream stream)
    {
        var line = new StringBuilder();
        byte[] letter = new byte[1];
        while (await stream.ReadAsync(letter) == 1)
        {
            if (letter[0] == '\n')
            {
                heard += line + "\n";
                return line.ToString().TrimEnd('\r');
            }
            line.Append((char)letter[0]);
        }
        return null;
    }

    static X509Certificate2 Certificate()
    {
        using var key = RSA.Create(2048);
        var request = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1);
        using X509Certificate2 made = request.CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        return X509CertificateLoader.LoadPkcs12(made.Export(X509ContentType.Pkcs12), null);
    }

    public void Dispose() => listener.Dispose();
}
