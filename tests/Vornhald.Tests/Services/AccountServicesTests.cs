using System.Net;
using Vornhald.Framework;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.Services;

public sealed class AccountServicesTests : IDisposable
{
    readonly TestApp app = new();

    public void Dispose() => app.Dispose();

    FenmarlMailRuntime Client(HttpMessageHandler? server = null)
    {
        var settings = new ServiceSettings();
        return new(new HttpClient(server ?? new LocalServers(settings, new LocalServerState()) { InnerHandler = new NoNetwork() }), settings, "1.0.0");
    }

    [Fact]
    public void Without_a_network_the_built_in_servers_let_a_player_in()
    {
        FenmarlMailRuntime client = Client();
        Assert.Equal((true, false), app.Finish(client.Init("google")));
        Assert.True(client.CanEnterGame());
        Assert.False(app.Finish(client.QueryBanInfo("player", "device"))!.IsBanned);
        Assert.NotNull(app.Finish(client.QueryActivitiesInActive()));
        DateTimeOffset time = app.Finish(client.QueryServerTime())!.Value;
        Assert.InRange(time, TrustedClock.UtcNow.AddMinutes(-1), TrustedClock.UtcNow.AddMinutes(1));
        Assert.Equal(0, app.Finish(client.UploadUserDataWithSign("player", "小明", "{}"))!.Code);
        Assert.Equal("小明", app.Finish(client.QueryUserInfoWithSign("player"))!.Info!.Name);
        // Each question can be asked with and without signs.
        Assert.NotNull(app.Finish(client.QueryChannelDetail("google")));
        Assert.False(app.Finish(client.QueryBanInfoWithSign("player", "device"))!.IsBanned);
        Assert.NotNull(app.Finish(client.QueryActivitiesInActiveWithSign()));
        Assert.Equal(0, app.Finish(client.UploadUserData("player", "小红", "{}"))!.Code);
        Assert.Equal("小红", app.Finish(client.QueryUserInfo("player"))!.Info!.Name);
        Assert.DoesNotContain(app.Logged, line => line.StartsWith("Error"));
    }

    const int Silence = 0;

    public static TheoryData<string, int, string> Faults => new()
    {
        { "no JSON", 200, "<html>Sign in to this hotel's network</html>" },
        { "nothing", 200, "" },
        { "wrong sign", 200, "{\"code\":0,\"channelInfo\":{\"channel\":\"google\"},\"sign\":\"0\"}" },
        { "server error", 500, "{}" },
        { "half a reply", 200, "{\"code\":0,\"channelInfo\":{\"chan" },
        { "silence", Silence, "" },
    };

    [Theory, MemberData(nameof(Faults))]
    public void A_broken_server_is_no_server(string fault, int status, string body)
    {
        var broken = new Fake(request => request.RequestUri!.AbsoluteUri == LocalServers.ServerList
            ? (200, "{\"isForceServer\":true,\"urls\":[\"http://[\",\"http://a.invalid\",\"http://b.invalid\"]}")
            : (status, body));
        Assert.Equal((false, true), app.Finish(Client(broken).Init("google")));
        Assert.True(app.Finish(Client(broken).QueryServerTime()) == null, fault + " has no date");
        Assert.Equal(2, broken.Asked.Count(address => address.EndsWith("/queryChannelDetailWithSign")));
    }

    [Fact]
    public void Questions_are_written_as_servers_expect()
    {
        string asked = "";
        FenmarlMailRuntime client = Client(new Fake(request =>
        {
            using var body = new StreamReader(request.Content!.ReadAsStream());
            asked = $"{request.Method} {request.RequestUri} {request.Content.Headers.ContentType} {body.ReadToEnd()}";
            return (200, "{\"sign\":\"E0CFAFB0D681C9CA4955BEE98F988C86\"}");
        }));
        client.ServerUrl = "https://far.invalid";
        Assert.NotNull(app.Finish(client.QueryUserInfoWithSign("u")));
        Assert.Equal("POST https://far.invalid/queryUserWithSign application/json {\"userId\":\"u\"}", asked);
    }

    [Theory]
    [InlineData(0, 60, 0)]
    [InlineData(1000, 1, 40)]
    [InlineData(1000, 0, 0)]
    [InlineData(long.MaxValue, long.MaxValue, int.MaxValue)]
    [InlineData(long.MinValue, 60, 0)]
    public void A_ban_ends_by_the_servers_clock(long start, long minutes, double seconds)
    {
        var reply = new QueryBanInfoResponse(0, null, start, minutes, null);
        reply.SetServerNowTime(DateTimeOffset.FromUnixTimeSeconds(1020));
        Assert.Equal(seconds, reply.LeftTime.TotalSeconds);
    }

    [Fact]
    public void Strangers_are_asked_over_https_only()
    {
        using var http = new HttpClient(new LocalServers(new ServiceSettings(), new LocalServerState()));
        var far = new ServerComponent(http, new ServiceSettings { GameServer = "http://192.0.2.1" });
        Assert.Null(app.Finish(far.CheckBan("player")));
        Assert.Contains(app.Logged, static line => line.Contains("HTTPS"));
        Assert.Equal(0, app.Finish(new ServerComponent(http, new ServiceSettings { ServerList = "https://far.invalid" }).CheckBan("player")));
    }

    [Theory]
    [InlineData("{\"status\":0}", 0)]
    [InlineData("{\"status\":\"0\"}", 0)]
    [InlineData("{\"status\":\"3\"}", 3)]
    [InlineData("{\"status\":\"\"}", null)]
    [InlineData("[0]", null)]
    public void Wishes_are_answered_by_number_or_text(string reply, int? code)
    {
        using var http = new HttpClient(new Fake(_ => (200, reply)));
        Assert.Equal(code, app.Finish(new ServerComponent(http, new ServiceSettings()).Ask("modifyName", ("playerName", "Mo"))));
    }

    /// <summary>Each start of the game is a new office. What the neighbours send is there, and can be shown.</summary>
    [Fact]
    public void Neighbours_send_a_letter_a_start()
    {
        int letters = Content.Load<LetterDatabase>().Values.Count;
        long received = 0;
        while (new PostOffice() is var office && office.Bring(new(received, "me", "google", null)) is [var letter])
        {
            Assert.Equal(++received, letter.Id);
            Assert.Empty(office.Bring(new(received, "me", "google", null)));
            Assert.NotEqual("", Assert.Single(letter.Gifts).GetItemName().Key);
        }
        Assert.Equal(letters, received);
    }

    [Fact]
    public void Mail_that_cannot_be_kept_is_asked_for_again()
    {
        var signs = new Signs(new SigningKeys());
        var post = new Fake(_ =>
        {
            var reply = new ValidMailResponse(0, [new() { Id = 3, InvalidTime = TrustedClock.UtcNow.AddDays(1).ToUnixTimeSeconds() }], null);
            return (200, ServiceJson.Write(reply with { Sign = signs.MailReply(new(0, "me", "google", null), reply) }));
        });
        FenmarlMailRuntime client = Client(post);
        client.ServerUrl = "http://post.invalid";
        client.Mailbox.CheckMails("me", "google", new Overfull(), []);
        app.App.Clock.Haste = 600;
        for (int tenSeconds = 0; tenSeconds < 66; tenSeconds++)
            app.App.Frame(1 / 60f);
        Assert.InRange(post.Asked.Count, 2, 3);
    }

    [Fact]
    public void Mail_arrives_once_and_is_kept()
    {
        string file = Path.Combine(app.Folder, "mail.bytes");
        long tomorrow = TrustedClock.UtcNow.AddDays(1).ToUnixTimeSeconds();
        var signs = new Signs(new SigningKeys());
        var post = new Fake(_ =>
        {
            var reply = new ValidMailResponse(0,
                [new() { Id = 3_000_000_000, Title = "Hello", InvalidTime = tomorrow }, new() { Id = 7, InvalidTime = 1 }], null);
            return (200, ServiceJson.Write(reply with { Sign = signs.MailReply(new(0, "me", "google", null), reply) }));
        });
        FenmarlMailRuntime client = Client(post);
        client.ServerUrl = "http://post.invalid";
        client.Mailbox.Cache = new MailCache(file);
        client.Mailbox.CheckMails("me", "google", new Listener(), [7]);
        for (int i = 0; i < 3; i++)
            app.Finish(client.Mailbox.CheckNewMails("me"));

        ClientMailData kept = new MailCache(file).Of("me");
        Assert.Equal([3_000_000_000], kept.ReceivedMails.Where(static mail => !mail.IsOver(TrustedClock.UtcNow)).Select(static mail => mail.Id));
        Assert.Equal(3_000_000_000, kept.LastReceivedId);
        Assert.True(kept.GotReward(3_000_000_000));
        Assert.True(kept.DeleteMail(3_000_000_000));
        kept.RestoreRewardMailState([3_000_000_000, 8]); // as at the next start
        Assert.Equal((EnumMailReadState.Deleted, EnumMailReadState.GotReward), (kept.MailStates[3_000_000_000], kept.MailStates[8]));
    }

    [Fact]
    public void Mail_that_never_expires_can_be_shown()
    {
        var mail = new MailInfo { CreateTime = long.MinValue, InvalidTime = long.MaxValue };
        Assert.True(mail.CreateDateTime < TrustedClock.Now && mail.InvalidDateTime > TrustedClock.Now);
    }

    [Theory]
    [InlineData("vornhald://openUI?formName=PetUIForm&tab=2", "openUI", "PetUIForm")]
    [InlineData("vornhald://openUI", "openUI", null)]
    [InlineData("vornhald:", null, null)]
    [InlineData("https://vornhald.invalid/openUI?formName=PetUIForm", null, null)]
    [InlineData(null, null, null)]
    public void A_notice_asks_the_game_by_links(string? link, string? path, string? form)
    {
        PageMessage? message = PageMessage.Parse(link);
        Assert.Equal((path, form), (message?.Path, message?.Arguments.GetValueOrDefault("formName")));
    }

    /// <summary>A computer whose clock is ahead must not throw presents away, for the server sends each only once.</summary>
    [Fact]
    public void Mail_expires_by_the_right_time()
    {
        DateTimeOffset right = TrustedClock.UtcNow.AddYears(-3);
        TrustedClock.Synchronise(right);
        var mails = new ClientMailData { ReceivedMails = [new() { Id = 1, InvalidTime = right.AddDays(1).ToUnixTimeSeconds() }] };
        bool IsOver()
        {
            Client().Mailbox.Save(mails);
            return mails.ReceivedMails[0].IsOver(TrustedClock.UtcNow);
        }

        bool first = IsOver();
        TrustedClock.Synchronise(null); // the network is gone, and the computer's clock counts for an evening
        bool meanwhile = IsOver();
        TrustedClock.Synchronise(right);
        Assert.Equal((false, true, false), (first, meanwhile, IsOver()));
        TrustedClock.Synchronise(null);
    }

    [Theory]
    [InlineData("""{"DllHashs":{"same.dll":{"Name":"same.dll","Size":3,"Md5":"900150983cd24fb0d6963f7d28e17f72"},"new.dll":{"Size":5,"Md5":"x"}}}""", 5)]
    [InlineData("""{"DllHashs":{"same.dll":{"Size":4,"Md5":"x"},"new.dll":{}}}""", 4)]
    [InlineData("{}", 0)]
    [InlineData("<html>", null)]
    public void What_a_new_version_would_fetch_is_what_differs_here(string answer, int? bytes)
    {
        File.WriteAllText(Path.Combine(app.Folder, "same.dll"), "abc");
        var modules = new ModuleUpdates(new HttpClient(new Fake(_ => (200, answer))), "https://modules.invalid", app.Folder);
        HotFixVersionInfo? newest = app.Finish(modules.CheckServerInfo("desktop", "1.0.0"));
        Assert.Equal(bytes, newest == null ? null : (int)modules.CheckDllUpdate(newest).Sum(static module => module.Size));
    }

    sealed class NoNetwork : HttpMessageHandler
    {
        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation) =>
            throw new InvalidOperationException($"{request.RequestUri} is somewhere else.");
    }

    /// <summary>Takes no news.</summary>
    sealed class Overfull : IMailUpdate
    {
        public void OnMailUpdateSuccess(ClientMailData mailData)
        {
            if (mailData.ReceivedMails.Count > 0)
                throw new IOException("No space left on device");
        }

        public void OnMailUpdateFailed(ClientMailData mailData, string errorMsg) { }
    }

    sealed class Listener : IMailUpdate
    {
        public void OnMailUpdateSuccess(ClientMailData mailData) { }
        public void OnMailUpdateFailed(ClientMailData mailData, string errorMsg) => Assert.Fail(errorMsg);
    }

    sealed class Fake(Func<HttpRequestMessage, (int Status, string Body)> answer) : HttpMessageHandler
    {
        public List<string> Asked { get; } = [];

        protected override Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellation)
        {
            Asked.Add(request.RequestUri!.AbsoluteUri);
            (int status, string body) = answer(request);
            if (status == Silence)
                return Task.FromException<HttpResponseMessage>(new TaskCanceledException()); // as a client ends its patience
            return Task.FromResult(new HttpResponseMessage((HttpStatusCode)status) { Content = new StringContent(body) });
        }
    }
}
