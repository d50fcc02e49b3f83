using Tests.Services;
using Vornhald.PlayerData;
using Vornhald.Services;

namespace Tests.UI;

/// <summary>Who gets in, and what those are told who don't.</summary>
public sealed class EntryTests : IDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("vornhald-").FullName;
    readonly BrokenServer server = new(null, ServerFault.None);

    public void Dispose()
    {
        server.Dispose();
        Directory.Delete(folder, recursive: true);
    }

    GameDriver Start(ServiceSettings settings, Action<Account>? prepare = null)
    {
        File.WriteAllText(Path.Combine(folder, ServiceSettings.FileName), ServiceJson.Write(settings));
        var game = new GameDriver(privateFolder: folder);
        prepare?.Invoke(game.NewPlayer());
        if (prepare != null)
            game.Game.SaveAccount();
        game.Game.Preferences.Set("Agreement", 1);
        game.Game.Start();
        return game;
    }

    [Fact]
    public void A_ban_that_has_ended_is_forgotten_once_the_game_server_says_so()
    {
        server.Answers["/game/checkBan"] = new(["who?", "0"]);
        using GameDriver game = Start(new() { GameServer = server.Address + "/game" }, static account => account.Ban = true);
        game.Press("StartGame");
        game.WaitFor<UniversalDialogUIForm>();
        Assert.False(game.Forms.Has<HallUIForm>());
        game.Press("ButtonGroup/Button"); // try again
        game.WaitFor<HallUIForm>();
        Assert.False(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.Ban);
    }

    [Fact]
    public void Who_is_banned_can_only_leave()
    {
        server.Answers["/game/checkBan"] = new(["2"]);
        using GameDriver game = Start(new() { GameServer = server.Address + "/game" }, static account => account.Ban = true);
        game.Press("StartGame");
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        Assert.Contains(Account.Instance.UserId, game.Text("Background/Content"));
        game.Open<CertificationUIForm>(); // nothing that opens later hides it
        game.Press("ButtonGroup/Button");
        game.WaitFor("end", () => game.App.IsQuitting);
        Assert.False(game.Forms.Has<HallUIForm>());
    }

    /// <summary>He hears of it on his way into the guided night, which closes all screens as it begins.</summary>
    [Fact]
    public void Who_is_banned_can_only_leave_his_first_night_too()
    {
        server.Answers["/game/checkBan"] = new(["1"]);
        using GameDriver game = Start(new() { GameServer = server.Address + "/game" });
        game.Press("StartGame");
        game.WaitFor<BattleInfoUIForm>();
        game.Pass(1);
        game.Press("ButtonGroup/Button");
        game.WaitFor("end", () => game.App.IsQuitting);
    }

    [Fact]
    public void Who_presses_Enter_again_while_he_waits_comes_in_all_the_same()
    {
        using GameDriver game = Start(new() { ServerList = server.Address + "/servers.json" }, static _ => { });
        game.WaitFor("the start", () => game.Pressable().Any(static button => button.Object.Name == "StartGame"));
        game.Pass(1);
        var answer = new TaskCompletionSource();
        server.Pause = answer.Task;
        game.Strike(Key.Enter);
        game.Pass(0.6);
        game.Strike(Key.Enter);
        game.Pass(0.6);
        Assert.False(game.App.IsQuitting);
        game.Strike(Key.Enter); // he is asked whether he means to go
        answer.SetResult();
        game.WaitFor<HallUIForm>();
        Assert.False(game.App.IsQuitting);
    }

    /// <summary>Directories stand where files should go, so nothing can be written, as on a full disk.</summary>
    [Fact]
    public void Who_has_no_room_left_can_play_all_the_same()
    {
        using GameDriver game = Start(new());
        foreach (string name in new[] { "settings.json", "mail.bytes", "servers.json", "purchases.json", "Save/Account" })
            Directory.CreateDirectory(Path.Combine(folder, name + ".new"));
        Directory.CreateDirectory(Path.Combine(folder, "analytics.log"));
        game.Press("StartGame");
        game.WaitFor<UniversalDialogUIForm>();
        game.Press("ButtonGroup/Button"); // the progress can't be saved
        game.WaitFor<BattleInfoUIForm>();
        game.Press("Skip");
        game.WaitFor<HallUIForm>();
        Directory.Delete(Path.Combine(folder, "Save/Account.new"));
        game.WaitFor("another try", () => !game.Game.HasUnsaved);
    }

    /// <summary>Whatever stands in them, and if they never end.</summary>
    [Theory]
    [InlineData("{ half"), InlineData("[null]"), InlineData("""{ "a": null, "b": { "Entries": null, "ReceivedMails": [null] } }"""), InlineData("")]
    public void No_side_file_keeps_anybody_out(string content)
    {
        foreach (string name in new[] { "settings.json", "mail.bytes", "mail.json", "servers.json", "watch.json", "purchases.json" })
        {
            if (content == "" && OperatingSystem.IsLinux())
                System.Diagnostics.Process.Start("mkfifo", [Path.Combine(folder, name)]).WaitForExit();
            else
                File.WriteAllText(Path.Combine(folder, name), content);
        }
        using GameDriver game = Start(new(), static _ => { });
        game.Press("StartGame");
        game.WaitFor<HallUIForm>();
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_save_that_is_gone_or_never_ends_gives_way_to_the_one_before()
    {
        string save = Path.Combine(folder, "Save", GameHost.AccountFile);
        foreach (bool isGone in new[] { true, false })
        {
            using GameDriver game = Start(new(), static account => account.AddCoin(4321));
            game.Game.SaveAccount();
            File.Delete(save);
            if (!isGone)
                File.WriteAllText(save, "");
            Account.LoadSave(null);
            game.Press("StartGame");
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.6);
            game.Press("ButtonGroup/Button");
            game.WaitFor<HallUIForm>();
            Assert.InRange(Account.Instance.Coin.Value, 4321, 100_000);
        }
    }

    /// <summary>Nearly everybody comes on a new day, and starts the game for it.</summary>
    [Fact]
    public void A_new_day_reaches_what_was_on_when_the_game_was_closed()
    {
        using GameDriver game = Start(new(), static _ => { });
        game.Finish(game.Game.AccountServices.Init(game.Game.Channel));
        TrustedClock.Synchronise(TrustedClock.Computer.GetUtcNow().AddDays(-1));
        game.Game.Login.OnLoginIn();
        static PassOverSeaData? Season() => Account.Instance.ActivityData.OpenActivityItemList.OfType<PassOverSeaData>().FirstOrDefault();
        game.WaitFor("the season", static () => Season() != null);
        Assert.NotEmpty(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.ActivityData.OpenActivityItemList); // it is announced once
        Account.LoadSave(Account.Instance.Copy());
        object yesterday = Season()!.DayTaskDatas;
        TrustedClock.Synchronise(TrustedClock.Computer.GetUtcNow());
        game.Game.Login.OnLoginIn();
        game.WaitFor("a new day", static () => Account.Instance.SignInData.NoviceTaskDay == 2);
        Assert.NotSame(yesterday, Season()!.DayTaskDatas);
        Assert.Equal(2, game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.SignInData.NoviceTaskDay); // the next start has the same tasks
    }

    /// <summary>The gifts of an update come before the hall, one press each.</summary>
    [Fact]
    public void What_an_update_thanks_for_is_told_at_the_door()
    {
        SaveMigration.Thanks.Clear();
        using GameDriver game = Start(new(), static account => Account.UpgradeAccountDataLogic(account, 0));
        game.Press("StartGame");
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        game.Photograph("thanks");
        game.Press("ButtonGroup/Button");
        game.WaitFor<RewardUIForm>();
        game.Pass(1);
        game.Forms.Close<RewardUIForm>();
        game.WaitFor<HallUIForm>();
    }

    [Fact]
    public void A_new_version_is_told_of_once()
    {
        List<string> servers = ["ftp://127.0.0.1", null!, "nowhere", "http://127.0.0.1:1", server.Address];
        server.Answers["/servers.json"] = new([ServiceJson.Write(new ServerData(false, servers))]);
        var request = new QueryChannelRequest("desktop");
        var reply = new QueryChannelResponse(0, new ChannelInfo
        {
            Channel = "desktop", LatestVersionCode = "99.1", MinVersionCode = "1.0", ChangeLog = "The cellar has a cellar now.",
        }, null);
        server.Answers["/queryChannelDetailWithSign"] = new([ServiceJson.Write(reply with { Sign = new Signs(new SigningKeys()).Channel(request, reply) })]);
        using (GameDriver game = Start(new() { ServerList = server.Address + "/servers.json" }))
        {
            game.WaitFor<UpdateTipUIForm>();
            game.Pass(1);
            game.Photograph("update");
            Assert.Equal("The cellar has a cellar now.", game.Text("ChangeLog"));
            game.Press("Cancel");
        }
        using GameDriver again = Start(new() { ServerList = server.Address + "/servers.json" });
        again.Press("Corners/Update");
        again.WaitFor<UpdateTipUIForm>();
    }
}
