namespace Vornhald.Services.Local;

/// <summary>One function of a server: its address, and what it answers to a body.</summary>
public readonly record struct ServerFunction(string Address, Func<string, string> Answer);

/// <summary>The account services: channel, time, bans, activities, mail and user data.</summary>
sealed class AccountFunctions(Signs signs, LocalServerState state)
{
    const string Version = "1.0"; // lower than any installed version, so nobody is asked to update

    public IEnumerable<ServerFunction> All =>
    [
        new(LocalServers.ServerList, _ => ServiceJson.Write(new ServerData(false, [LocalServers.AccountServer]))),
        On<QueryChannelRequest>("/queryChannelDetailWithSign", Channel),
        On("/queryServerTime", "{}"), // the answer is the date in its header
        On("/queryBan", "{\"errorCode\":0}"),
        On<QueryActivitiesInActiveRequest>("/queryActivitiesInActive", static _ =>
            new QueryActivitiesInActiveResponse(0, Database.Get<FestivalCalendar>()?.On(DateTime.Now), null)),
        On<ValidMailRequest>("/mailsWithSign", Mails),
        On<FenmarlUser>("/userDataWithSign", KeepUser),
        On<UserInfoRequest>("/queryUserWithSign", FindUser),
    ];

    object Channel(QueryChannelRequest request)
    {
        var info = new ChannelInfo { Channel = request.Channel, LatestVersionCode = Version, MinVersionCode = Version };
        var reply = new QueryChannelResponse(0, info, null);
        return reply with { Sign = signs.Channel(request, reply) };
    }

    object Mails(ValidMailRequest request)
    {
        var reply = new ValidMailResponse(0, request.RecievedId < 1 ? [Welcome(request)] : null, null);
        return reply with { Sign = signs.MailReply(request, reply) };
    }

    static MailInfo Welcome(ValidMailRequest request) => new()
    {
        Id = 1,
        From = "Marlo",
        To = request.ClientId,
        Channel = request.Channel,
        Title = "L@Mail.Welcome",
        Content = "L@Mail.WelcomeText",
        CreateTime = DateTimeOffset.UtcNow.ToUnixTimeSeconds(),
        InvalidTime = DateTimeOffset.UtcNow.AddDays(60).ToUnixTimeSeconds(),
        ExtraInfo = """[{ "$type": "CoinRewardConfig", "RewardCoin": 500 }]""",
    };

    object KeepUser(FenmarlUser user)
    {
        if (user.Sign != signs.UserUpload(user))
            return new ServerCommonMailResponse(1, "wrong sign");
        state.Keep(user);
        return new ServerCommonMailResponse(0, null);
    }

    object FindUser(UserInfoRequest request)
    {
        var reply = new UserInfoResponse(0, state.User(request.UserId), null);
        return reply with { Sign = signs.UserReply(request, reply) };
    }

    static ServerFunction On(string path, string answer) => new(LocalServers.AccountServer + path, _ => answer);

    static ServerFunction On<T>(string path, Func<T, object> answer) where T : class =>
        new(LocalServers.AccountServer + path,
            body => ServiceJson.Read<T>(body) is { } request ? ServiceJson.Write(answer(request)) : "");
}
