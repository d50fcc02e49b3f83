using System.Net.Http.Headers;
using System.Text;

namespace Vornhald.Services;

/// <summary>
/// The client of the account services: finds a server, asks it about versions, bans, activities and the time, and
/// fetches the player's mail. Whatever goes wrong on the way counts as "no reply".
/// </summary>
public sealed partial class FenmarlMailRuntime(HttpClient http, ServiceSettings settings, string gameVersion)
{
    static readonly TimeSpan timeout = TimeSpan.FromSeconds(5);
    readonly Signs signs = new(settings.Keys);

    public ChannelInfo? ChannelInfo { get; private set; }

    /// <summary>The address before every path. Discovery sets it to the first server that answers.</summary>
    public string ServerUrl { get; set; } = "";

    /// <summary>Finds a server that knows this channel. Also tells whether playing without one is forbidden.</summary>
    public async Task<(bool Found, bool IsForceServer)> Init(string channelName)
    {
        if (await QueryServerInfo() is not { } servers)
            return (false, true);
        foreach (string address in servers.Urls ?? [])
        {
            ServerUrl = address;
            if (await QueryChannelDetailWithSign(channelName) != null)
                return (true, servers.IsForceServer);
        }
        return (false, servers.IsForceServer);
    }

    /// <summary>Does nothing where the settings name none.</summary>
    public void UseTestServer()
    {
        if (settings.TestServer != "")
            ServerUrl = settings.TestServer;
    }

    public async Task<ServerData?> QueryServerInfo()
    {
        string address = settings.AreLocal ? Local.LocalServers.ServerList : settings.ServerList;
        Reply? reply = await Exchange(new HttpRequestMessage(HttpMethod.Get, address));
        return reply == null ? null : ServiceJson.Read<ServerData>(reply.Text);
    }

    public async Task<ChannelInfo?> QueryChannelDetailWithSign(string channelName)
    {
        var request = new QueryChannelRequest(channelName);
        var answer = await Ask<QueryChannelResponse>("/queryChannelDetailWithSign", request,
            reply => reply.Sign == signs.Channel(request, reply));
        if (answer?.Record is not { Code: 0 } found)
            return null;
        ChannelInfo = found.ChannelInfo;
        return ChannelInfo;
    }

    /// <summary>Whether this version of the game may still play.</summary>
    public bool CanEnterGame() => Version.TryParse(ChannelInfo?.MinVersionCode, out Version? lowest)
        && Version.TryParse(gameVersion, out Version? own) && own >= lowest;

    public async Task<QueryBanInfoResponse?> QueryBanInfo(string clientId, string deviceId)
    {
        var answer = await Ask<QueryBanInfoResponse>("/queryBan", new QueryBanInfo(clientId, deviceId));
        if (answer is not { Date: { } date })
            return null;
        answer.Record.SetServerNowTime(date);
        return answer.Record;
    }

    public async Task<ServerCommonMailResponse?> UploadUserDataWithSign(string userId, string userName, string userData)
    {
        var user = new FenmarlUser(userId, userName, userData, null);
        return (await Ask<ServerCommonMailResponse>("/userDataWithSign", user with { Sign = signs.UserUpload(user) }))?.Record;
    }

    public async Task<UserInfoResponse?> QueryUserInfoWithSign(string userId)
    {
        var request = new UserInfoRequest(userId);
        return (await Ask<UserInfoResponse>("/queryUserWithSign", request,
            reply => reply.Sign == signs.UserReply(request, reply)))?.Record;
    }

    /// <summary>Null when nobody could be asked; an empty list when nothing runs.</summary>
    public async Task<IReadOnlyList<ActiveActivity>?> QueryActivitiesInActive()
    {
        if (ChannelInfo == null)
            return null;
        var answer = await Ask<QueryActivitiesInActiveResponse>(
            "/queryActivitiesInActive", new QueryActivitiesInActiveRequest(ChannelInfo.Channel));
        return answer?.Record is { ErrorCode: 0 } reply ? reply.ActivitiesConfig ?? [] : null;
    }

    public async Task<DateTimeOffset?> QueryServerTime() => (await Post("/queryServerTime", "{}"))?.Date;

    async Task<Answer<T>?> Ask<T>(string path, object request, Func<T, bool>? isGenuine = null) where T : class
    {
        Reply? reply = await Post(path, ServiceJson.Write(request));
        if (reply == null || ServiceJson.Read<T>(reply.Text) is not { } record)
            return null;
        if (isGenuine == null || isGenuine(record))
            return new Answer<T>(record, reply.Date);
        Log.Warning($"The reply to {path} has a wrong sign and is ignored.");
        return null;
    }

    Task<Reply?> Post(string path, string json)
    {
        var content = new ByteArrayContent(Encoding.UTF8.GetBytes(json));
        content.Headers.ContentType = new MediaTypeHeaderValue("application/json");
        return Exchange(new HttpRequestMessage(HttpMethod.Post, ServerUrl + path) { Content = content });
    }

    async Task<Reply?> Exchange(HttpRequestMessage request)
    {
        using (request)
        {
            try
            {
                using var patience = new CancellationTokenSource(timeout);
                using HttpResponseMessage response = await http.SendAsync(request, patience.Token);
                string text = await response.Content.ReadAsStringAsync(patience.Token);
                if (response.IsSuccessStatusCode)
                    return new Reply(text, response.Headers.Date);
                Log.Warning($"{request.RequestUri} answered {(int)response.StatusCode}.");
            }
            catch (Exception error) when (error is HttpRequestException or OperationCanceledException or IOException
                or UriFormatException or InvalidOperationException)
            {
                Log.Warning($"{request.RequestUri} can't be reached: {error.Message}");
            }
            return null;
        }
    }

    sealed record Reply(string Text, DateTimeOffset? Date);
    sealed record Answer<T>(T Record, DateTimeOffset? Date);
}
