using System.Text.Json.Serialization;

namespace Vornhald.Services;

/// <summary>
/// Which servers the game talks to. "local" means the built-in ones, which need no network. A file "services.json" in
/// the private folder overrides any of these values; a real server has signing keys of its own.
/// </summary>
public sealed record ServiceSettings
{
    public const string Local = "local";
    public const string FileName = "services.json";

    /// <summary>The address of the list of account servers, or "local".</summary>
    public string ServerList { get; init; } = Local;

    /// <summary>The address of the game server (boards, bans), or "local".</summary>
    public string GameServer { get; init; } = Local;

    /// <summary>The address that tells the notices, or "local".</summary>
    public string NoticeServer { get; init; } = Local;

    /// <summary>The address that lists what else is recommended, or "local".</summary>
    public string RecommendServer { get; init; } = Local;

    /// <summary>Game servers that testers may choose from.</summary>
    public IReadOnlyList<string> TestGameServers { get; init; } = ["http://127.0.0.1:8080"];

    /// <summary>The account server that test builds ask; empty for the usual one.</summary>
    public string TestAccountServer { get; init; } = "";

    /// <summary>
    /// Who is asked for the time, one after another, when real account services don't tell it, or another one than this
    /// computer. Two can confirm each other. None is built in: public ones give makers of programs names of their own.
    /// </summary>
    public IReadOnlyList<string> TimeServers { get; init; } = [];

    public SigningKeys Keys { get; init; } = new();

    [JsonIgnore]
    public bool AreLocal => ServerList == Local;

    public static ServiceSettings Load(string privateFolder) => SafeFile.Read<ServiceSettings>(
        Path.Combine(privateFolder, FileName), App.Current.Log, "the built-in servers are used", ServiceJson.Options) ?? new ServiceSettings();
}

/// <summary>
/// What client and server know and never send: one text for each kind of message they sign. The defaults only protect
/// against damage, not against people.
/// </summary>
public sealed record SigningKeys
{
    public string Channel { get; init; } = "vornhald-channel-0";
    public string MailRequest { get; init; } = "vornhald-mail-rq";
    public string MailReply { get; init; } = "vornhald-mail-reply-0000";
    public string UserUpload { get; init; } = "vornhald-user-0";
    public string UserReply { get; init; } = "vornhald-user-reply0";
    public string Ban { get; init; } = "vornhald-ban-0";
    public string Activity { get; init; } = "vornhald-events";
    public string CloudRequest { get; init; } = "vornhald-copy-0";
    public string CloudReply { get; init; } = "vornhald-copy-reply";
    public string GiftReply { get; init; } = "vornhald-gifts";
    public string PhoneRequest { get; init; } = "vornhald-sms";
    public string PhoneCheck { get; init; } = "vornhald-sm2";
}
