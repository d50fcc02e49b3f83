using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.Services;

/// <summary>Whatever is wrong with the server, the title says so, and lets the player in as soon as it is mended.</summary>
public sealed class TitleTests : IDisposable
{
    const string List = "/servers.json", Channel = "/queryChannelDetailWithSign", Ban = "/queryBan", Nobody = "Nobody answers", Nonsense = "makes no sense";

    readonly string home = Directory.CreateTempSubdirectory("vornhald-").FullName;

    public void Dispose() => Directory.Delete(home, recursive: true);

    [Theory]
    [InlineData(List, ServerFault.Silent, Nobody)]
    [InlineData(List, ServerFault.NoJson, Nonsense)]
    [InlineData(Channel, ServerFault.Silent, Nobody)]
    [InlineData(Channel, ServerFault.Slow, Nobody)]
    [InlineData(Channel, ServerFault.CutOff, Nobody)]
    [InlineData(Channel, ServerFault.NoJson, Nonsense)]
    [InlineData(Channel, ServerFault.WrongSign, Nonsense)]
    [InlineData(Channel, ServerFault.Status500, Nonsense)]
    [InlineData(Ban, ServerFault.NoDate, Nonsense)]
    [InlineData(Ban, ServerFault.NoJson, Nonsense)]
    public void A_broken_server_can_be_asked_again(string path, ServerFault fault, string told)
    {
        using var server = new BrokenServer(path, fault);
        using GameDriver game = Start(server);
        game.Press("StartGame");
        int lost = 0;
        game.WaitFor("word of it", () =>
        {
            if (fault is ServerFault.Silent or ServerFault.Slow && server.TimesAsked(path) > lost)
            {
                lost++;
                game.Game.Http.CancelPendingRequests(); // as when the game loses its patience
            }
            return game.Forms.Has<UniversalDialogUIForm>();
        });
        game.Pass(0.5);
        Assert.Contains(told, game.Text("Content"));
        server.Fault = ServerFault.None;
        game.Press("Button");
        game.WaitFor<HallUIForm>();
        game.ExpectNoErrors();
    }

    /// <summary>Days that began in 2099 would be the last ones.</summary>
    [Fact]
    public void A_server_with_a_wrong_date_lets_in_but_is_not_believed()
    {
        using var server = new BrokenServer("/queryServerTime", ServerFault.Year2099);
        using GameDriver game = Start(server);
        game.Press("StartGame");
        game.WaitFor<HallUIForm>();
        Assert.False(TrustedClock.IsSynchronised);
        server.Fault = ServerFault.None;
        game.Haste = 20; // the next attempt comes after half a minute
        game.WaitFor("the right time", static () => TrustedClock.IsSynchronised && Account.Instance.SignInData.NoviceTaskDay == 1);
        DateTime now = TrustedClock.Computer.GetLocalNow().DateTime;
        Assert.InRange(Account.Instance.NextResetTime, now, now.AddDays(1));

        // The time is asked for again when the player comes back, until the answer is of use.
        server.Fault = ServerFault.Year2099;
        game.App.Input.HasFocus = false;
        game.Pass(0.1);
        game.App.Input.HasFocus = true;
        game.WaitFor("doubts", static () => !TrustedClock.IsSynchronised);
        server.Fault = ServerFault.None;
        game.WaitFor("the right time", static () => TrustedClock.IsSynchronised);
        game.ExpectNoErrors();
    }

    GameDriver Start(BrokenServer server)
    {
        File.WriteAllText(Path.Combine(home, ServiceSettings.FileName), $$"""{ "serverList": "{{server.Address}}{{List}}" }""");
        var game = new GameDriver(privateFolder: home);
        game.OldPlayer();
        game.Game.Start();
        game.Press("Agreement");
        return game;
    }
}
