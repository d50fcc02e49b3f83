namespace Vornhald.Services.Local;

/// <summary>One function of a server: its address, and what it answers to a body.</summary>
public readonly record struct ServerFunction(string Address, Func<string, string?> Answer);

/// <summary>The account services: channel, time, bans, activities, mail and user data.</summary>
sealed class AccountFunctions(Signs signs, LocalServerState state)
{
    const string Version = "1.0"; // lower than any installed version, so nobody is asked to update
    static readonly ServerCommonMailResponse wrongSign = new(1, "wrong sign");

    readonly PostOffice post = new();

    public IEnumerable<ServerFunction> All =>
    [
        new(LocalServers.ServerList, _ => ServiceJson.Write(new ServerData(false, [LocalServers.AccountServer]))),
        On("/queryServerTime", static (string _) => "{}"), // the answer is the date in its header
        .. Both<QueryChannelRequest>("/queryChannelDetail", Channel),
        .. Both<QueryBanInfo>("/queryBan", Ban),
        .. Both<QueryActivitiesInActiveRequest>("/queryActivitiesInActive", Activities),
        .. Both<UserInfoRequest>("/queryUser", FindUser),
        On<FenmarlUser>("/userData", KeepUser),
        On<FenmarlUser>("/userDataWithSign", user => user.Sign == signs.UserUpload(user) ? KeepUser(user) : wrongSign),
        On<ValidMailRequest>("/mailsWithSign", Mails),
    ];

    object Channel(QueryChannelRequest request)
    {
        var info = new ChannelInfo { Channel = request.Channel, LatestVersionCode = Version, MinVersionCode = Version };
        var reply = new QueryChannelResponse(0, info, null);
        return reply with { Sign = signs.Channel(request, reply) };
    }

    object Ban(QueryBanInfo request)
    {
        var reply = new QueryBanInfoResponse(0, null, 0, 0, null);
        return reply with { Sign = signs.Ban(request, reply) };
    }

    object Activities(QueryActivitiesInActiveRequest request)
    {
        var reply = new QueryActivitiesInActiveResponse(0, Database.Get<FestivalCalendar>().On(TrustedClock.Now), null);
        return reply with { Sign = signs.Activity(request, reply) };
    }

    object Mails(ValidMailRequest request)
    {
        var reply = new ValidMailResponse(0, [.. post.Bring(request), .. state.Watch.MailsFor(request.ClientId ?? "")], null);
        return reply with { Sign = signs.MailReply(request, reply) };
    }

    object KeepUser(FenmarlUser user)
    {
        state.Keep(user);
        return new ServerCommonMailResponse(0, null);
    }

    object FindUser(UserInfoRequest request)
    {
        var reply = new UserInfoResponse(0, state.User(request.UserId), null);
        return reply with { Sign = signs.UserReply(request, reply) };
    }

    internal static ServerFunction On(string path, Func<string, string> answer) => new(LocalServers.AccountServer + path, answer);

    internal static ServerFunction On<T>(string path, Func<T, object> answer) where T : class =>
        On(path, body => ServiceJson.Read<T>(body) is { } request ? ServiceJson.Write(answer(request)) : "");

    /// <summary>Whoever doesn't ask for a sign gets one all the same.</summary>
    static ServerFunction[] Both<T>(string path, Func<T, object> answer) where T : class => [On(path, answer), On(path + "WithSign", answer)];
}
