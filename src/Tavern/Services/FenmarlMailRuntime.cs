using System.Net.Http.Headers;
using System.Text;

namespace Vornhald.Services;

/// <summary>
/// The client of the account services: finds a server, and asks it about versions, bans, activities and the time. Whatever
/// goes wrong on the way counts as "no reply".
/// </summary>
public sealed partial class FenmarlMailRuntime
{
    const int MostServers = 20;

    readonly HttpClient http;
    readonly ServiceSettings settings;
    readonly Signs signs;
    readonly string gameVersion;

    public FenmarlMailRuntime(HttpClient http, ServiceSettings settings, string gameVersion)
    {
        (this.http, this.settings, this.gameVersion) = (http, settings, gameVersion);
        signs = new Signs(settings.Keys);
        Mailbox = new Mailbox(this, signs, gameVersion);
    }

    public Mailbox Mailbox { get; }

    public ChannelInfo? ChannelInfo { get; private set; }

    /// <summary>Somebody answered the last question, if only with nonsense.</summary>
    public bool IsAnswered { get; private set; }

    /// <summary>The address before every path. Discovery sets it to the first server that answers.</summary>
    public string ServerUrl { get; set; } = "";

    /// <summary>Finds a server that knows this channel. Also tells whether playing without one is forbidden.</summary>
    public async Task<(bool Found, bool IsForceServer)> Init(string channelName)
    {
        if (await QueryServerInfo() is not { } servers)
            return (false, true);
        // All at once: however many are silent, the player waits for one.
        IsAnswered = false;
        var asked = (servers.Urls ?? []).Take(MostServers)
            .Select(address => (Address: address, Answer: Ask<QueryChannelRequest, QueryChannelResponse>("/queryChannelDetail", new(channelName), signs.Channel,
            address))).ToArray();
        foreach ((string address, Task<Answer<QueryChannelResponse>?> answer) in asked)
        {
            if ((await answer)?.Record is not { Code: 0, ChannelInfo: { } channel })
                continue;
            (ServerUrl, ChannelInfo) = (address, channel);
            return (true, servers.IsForceServer);
        }
        return (false, servers.IsForceServer);
    }

    public async Task<ServerData?> QueryServerInfo()
    {
        string address = settings.AreLocal ? Local.LocalServers.ServerList : settings.ServerList;
        Reply? reply = await Exchange(HttpMethod.Get, address);
        IsAnswered = reply != null;
        return reply == null ? null : ServiceJson.Read<ServerData>(reply.Text);
    }

    // Here is all that the servers answer, also what this game never asks. Most questions exist twice: of the answers to those
    // with a sign, only genuine ones count.

    public Task<ChannelInfo?> QueryChannelDetail(string channelName) => QueryChannel(new(channelName), null);
    public Task<ChannelInfo?> QueryChannelDetailWithSign(string channelName) => QueryChannel(new(channelName), signs.Channel);

    async Task<ChannelInfo?> QueryChannel(QueryChannelRequest request, Func<QueryChannelRequest, QueryChannelResponse, string>? sign)
    {
        if ((await Ask("/queryChannelDetail", request, sign))?.Record is not { Code: 0 } found)
            return null;
        ChannelInfo = found.ChannelInfo;
        return ChannelInfo;
    }

    /// <summary>Whether this version of the game may still play.</summary>
    public bool CanEnterGame() => Version.TryParse(ChannelInfo?.MinVersionCode, out Version? lowest)
        && Version.TryParse(gameVersion, out Version? own) && own >= lowest;

    public Task<QueryBanInfoResponse?> QueryBanInfo(string clientId, string deviceId) => QueryBan(new(clientId, deviceId), null);
    public Task<QueryBanInfoResponse?> QueryBanInfoWithSign(string clientId, string deviceId) => QueryBan(new(clientId, deviceId), signs.Ban);

    async Task<QueryBanInfoResponse?> QueryBan(QueryBanInfo request, Func<QueryBanInfo, QueryBanInfoResponse, string>? sign)
    {
        var answer = await Ask("/queryBan", request, sign);
        if (answer is not { Date: { } date })
            return null;
        answer.Record.SetServerNowTime(date);
        return answer.Record;
    }

    public async Task<ServerCommonMailResponse?> UploadUserData(string userId, string userName, string userData) =>
        (await Ask<FenmarlUser, ServerCommonMailResponse>("/userData", new(userId, userName, userData, null)))?.Record;

    public async Task<ServerCommonMailResponse?> UploadUserDataWithSign(string userId, string userName, string userData)
    {
        var user = new FenmarlUser(userId, userName, userData, null);
        return (await Ask<FenmarlUser, ServerCommonMailResponse>("/userDataWithSign", user with { Sign = signs.UserUpload(user) }))?.Record;
    }

    public async Task<UserInfoResponse?> QueryUserInfo(string userId) =>
        (await Ask<UserInfoRequest, UserInfoResponse>("/queryUser", new(userId)))?.Record;

    public async Task<UserInfoResponse?> QueryUserInfoWithSign(string userId) =>
        (await Ask<UserInfoRequest, UserInfoResponse>("/queryUser", new(userId), signs.UserReply))?.Record;

    public Task<IReadOnlyList<ActiveActivity>?> QueryActivitiesInActive() => QueryActivities(null);
    public Task<IReadOnlyList<ActiveActivity>?> QueryActivitiesInActiveWithSign() => QueryActivities(signs.Activity);

    /// <summary>Null when nobody could be asked; an empty list when nothing runs.</summary>
    async Task<IReadOnlyList<ActiveActivity>?> QueryActivities(Func<QueryActivitiesInActiveRequest, QueryActivitiesInActiveResponse, string>? sign)
    {
        if (ChannelInfo == null)
            return null;
        var answer = await Ask("/queryActivitiesInActive", new(ChannelInfo.Channel), sign);
        return answer?.Record is { ErrorCode: 0 } reply ? reply.ActivitiesConfig ?? [] : null;
    }

    public async Task<DateTimeOffset?> QueryServerTime() => (await Post("/queryServerTime", "{}"))?.Date;

    /// <summary>
    /// Puts the trusted clock right. Each time server is asked only when those before it didn't settle the matter. The built-in
    /// services know only this computer's clock, so they count where nobody else answers.
    /// </summary>
    public async Task SynchronizeWebTime()
    {
        DateTimeOffset computer = TrustedClock.Computer.GetUtcNow();
        if (!settings.AreLocal)
        {
            TrustedClock.Synchronise(await TrustedClock.Agreed(computer, settings.TimeServers.Select(static host => NetworkTime.Ask(host))
                .Prepend(QueryServerTime())));
            return;
        }
        Task<DateTimeOffset?>[] asked = [.. settings.TimeServers.Select(static host => NetworkTime.Ask(host))];
        DateTimeOffset? agreed = await TrustedClock.Agreed(computer, asked);
        if (agreed == null && (await Task.WhenAll(asked)).All(static answer => answer == null))
            agreed = await QueryServerTime();
        TrustedClock.Synchronise(agreed);
    }

    /// <summary>With a sign, the question goes to the path for signed answers.</summary>
    /// <param name="server">One of several that are asked at the same time.</param>
    internal async Task<Answer<TReply>?> Ask<TRequest, TReply>(string path, TRequest request, Func<TRequest, TReply, string>? sign = null,
        string? server = null)
        where TReply : class
    {
        Reply? reply = await Post(sign == null ? path : path + "WithSign", ServiceJson.Write(request), server);
        IsAnswered = reply != null || server != null && IsAnswered;
        if (reply == null || ServiceJson.Read<TReply>(reply.Text) is not { } record)
            return null;
        if (sign == null || sign(request, record) == (record as ISigned)?.Sign)
            return new Answer<TReply>(record, reply.Date);
        Log.Warning($"The reply to {path} has a wrong sign and is ignored.");
        return null;
    }

    Task<Reply?> Post(string path, string json, string? server = null)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(json));
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return Exchange(HttpMethod.Post, (server ?? ServerUrl) + path, content);
    }

    async Task<Reply?> Exchange(HttpMethod method, string address, HttpContent? content = null)
    {
        Uri.TryCreate(address, UriKind.RelativeOrAbsolute, out Uri? place); // at one that is none, nobody can be reached
        using var request = new HttpRequestMessage(method, place) { Content = content };
        try
        {
            using HttpResponseMessage response = await http.SendAsync(request);
            string text = await response.Content.ReadAsStringAsync();
            if (response.IsSuccessStatusCode)
                return new Reply(text, response.Headers.Date);
            Log.Warning($"{place.InLog()} answered {(int)response.StatusCode}.");
            return new Reply("", null);
        }
        catch (Exception error) when (error.MeansNoAnswer())
        {
            Log.Warning($"{place.InLog()} can't be reached: {error.Message}");
        }
        return null;
    }

    sealed record Reply(string Text, DateTimeOffset? Date);
    internal sealed record Answer<T>(T Record, DateTimeOffset? Date);
}
