using Vornhald.Battle.Director;
using Vornhald.Config;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.Services;
using Xunit.Sdk;
using Xunit.v3;

// These tests mostly wait. The longest one leaves time for all others, one after the other.
[assembly: Parallelization(Mode = ParallelMode.All, MaxThreads = 2)]

namespace Tests;

/// <summary>The built game in a real window, from the first start on, with nothing but mouse and keyboard.</summary>
public sealed class PlaythroughTests : IDisposable
{
    /// <summary>
    /// The limit lies above the garbage of a battle and the creatures that only the second one has, and below their pictures.
    /// </summary>
    const long MemoryPlay = 200 << 20; // the runtime tidies up when it likes, and has been seen with 60 to 130 more

    readonly Hands hands = new();
    /// <summary>A path as players have it, with letters of all kinds.</summary>
    readonly string home = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "玩家 " + Guid.NewGuid().ToString("N")[..8])).FullName;

    public void Dispose()
    {
        hands.Dispose();
        Directory.Delete(home, recursive: true);
    }

    GameProcess Start(string name, bool isOffline = false) => new(name, home, hands, isOffline);
    SaveComponent Saves => new(home);

    [Fact]
    public void From_the_first_start_through_a_battle_and_home()
    {
        using (GameProcess game = Start("first-night", isOffline: true))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("Agreement");
            game.Photograph("title");
            game.Click("StartGame");
            var fighter = new Fighter(game, hands);
            Learn(game, fighter);
            GoOut(game);
            game.Haste = 16;
            fighter.Fight(view => view.Battle?.Time > 40, 60);
            Rest(game, fighter);
            game.Haste = 16;
            fighter.Fight(static view => view.Battle?.Time > 200, 60);
            game.Haste = 1;
            fighter.Fight(static view => view.Forms is ["BattleInfoUIForm"] && view.Battle!.Enemies.Length > 30, 20);
            game.Photograph("crowd");
            game.Haste = 16;
            fighter.Fight(static _ => false, 150);
            Assert.Contains("LevelUpChooseUIForm", fighter.Seen);
            game.Haste = 1;
            game.WaitForForm("ResultUIForm");
            Thread.Sleep(1500);
            game.Photograph("result");
            game.Click("Confirm");
            SeeHall(game);
            long memory = game.Memory;
            GoOutAndGiveUp(game, fighter);
            Assert.InRange(game.Memory, 0, memory + MemoryPlay);
            Quit(game);
        }
        var earned = Earned();
        Assert.True(earned is { Coins: > 0, Nights: 2 }, $"The nights brought {earned}.");

        using (GameProcess game = Start("second-start"))
        {
            game.WaitForForm("TitleUIForm");
            EnterHall(game);
            Quit(game);
        }
        Assert.Equal(earned, Earned());
    }

    [Fact]
    public void A_battle_that_was_cut_off_goes_on()
    {
        BattleView cutOff;
        using (GameProcess game = Start("cut-off"))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("Agreement");
            EnterHall(game);
            GoOut(game);
            game.Haste = 16;
            new Fighter(game, hands).Fight(_ => Interrupted() is { m_EnemyGroupIndex: > 0, m_BattleSnapshotEvents.Count: > 1 }, 100);
            cutOff = game.Look().Battle!;
            Assert.DoesNotContain("Error", game.Log());
            game.Kill();
        }
        BattleSnapshot night = Interrupted()!;
        Assert.InRange(night.m_EnemyGroupIndex, cutOff.Round, cutOff.Round + 1); // no more than this round is lost
        using (GameProcess game = Start("gone-on"))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("StartGame");
            game.WaitForForm("ComeBackUIForm");
            Thread.Sleep(600);
            game.Photograph("asked");
            game.Click("Continue");
            BattleView goneOn = game.WaitForForm("BattleInfoUIForm").Battle!;
            Assert.InRange(goneOn.Time, night.m_Time, night.m_Time + 5);
            Assert.InRange(goneOn.Round, night.m_EnemyGroupIndex, night.m_EnemyGroupIndex + 1); // the next one may begin meanwhile
            Assert.Equal(night.m_Deeds.Kills, goneOn.Kills);
            Assert.True(goneOn.Level >= night.m_Level && goneOn.Coin >= night.m_Coin); // some of what lies near may be his already
            Assert.Equal(Weapons(night), goneOn.Weapons);
            Thread.Sleep(600);
            game.Photograph("battle");
            Quit(game);
        }
    }

    BattleSnapshot? Interrupted() => Saves.BinaryLoad<BattleSnapshot>(BattleSnapshot.FileName).Value;

    /// <summary>The weapons as the game tells them, each with what was put on it.</summary>
    static IEnumerable<string> Weapons(BattleSnapshot night) => night.m_BattleWeaponDetails.Select(slot => string.Join(' ',
        [slot.m_WeaponGuid, .. night.m_BattleSnapshotEvents.Where(gain => gain.WeaponIndex == slot.m_Index).Select(static gain => gain switch
        {
            BattleSnapshotWeaponPart part => part.m_PartGuid,
            BattleSnapshotBlessPart bless => bless.m_BlessGuid,
            _ => Guid.Empty,
        }).Where(static guid => guid != Guid.Empty).Order()]));

    [Fact]
    public void A_save_that_cannot_be_read_is_told_and_kept()
    {
        string saves = Directory.CreateDirectory(Saves.DirPath).FullName;
        File.WriteAllBytes(Path.Combine(saves, GameHost.AccountFile), [1, 2, 3]);
        using GameProcess game = Start("damaged-save");
        game.WaitForForm("TitleUIForm");
        game.Click("Agreement");
        game.Click("StartGame");
        game.WaitForForm("UniversalDialogUIForm");
        Thread.Sleep(600);
        game.Photograph("told");
        game.Click("Button");
        TakeFirstStep(game);
        game.Click("Skip");
        game.WaitForForm("HallUIForm");
        Assert.Contains(Directory.GetFiles(saves), static file => new FileInfo(file).Length == 3);
        Quit(game);
    }

    [Fact]
    public void A_full_disk_is_told_and_the_game_goes_on()
    {
        GameContent.Load(Path.Combine(AppContext.BaseDirectory, "content"));
        Account player = Account.CreateNew(new Version(1, 0, 0));
        player.Coin.Modify(77);
        Saves.BinarySave(GameHost.AccountFile, player);
        Saves.BinarySave(BattleSnapshot.FileName, new BattleSnapshot { m_IsValid = true, m_StartDateTime = DateTime.Now, m_Coin = 50 }); // to be paid out
        string full = Path.Combine(Saves.DirPath, GameHost.AccountFile + ".new");
        File.CreateSymbolicLink(full, "/dev/full"); // takes no byte, as a disk without room
        using GameProcess game = Start("full-disk");
        game.WaitForForm("TitleUIForm");
        game.Click("Agreement");
        game.Click("StartGame");
        game.WaitFor("words", static view => view.Forms.Contains("UniversalDialogUIForm") && view.Find("Button") != null); // above all that comes meanwhile
        Thread.Sleep(600);
        game.Photograph("told");
        Assert.Equal((77, true), (Earned().Coins, Interrupted()!.m_IsValid));
        File.Delete(full);
        game.Click("Button");
        game.WaitForForm("HallUIForm");
        Quit(game);
        Assert.Equal(77 + 50, Earned().Coins); // a night that ends at once pays once
    }

    [Fact]
    public void Without_its_server_the_game_says_so_and_tries_again()
    {
        File.WriteAllText(Path.Combine(home, ServiceSettings.FileName), """{ "serverList": "http://127.0.0.1:9/servers" }""");
        using GameProcess game = Start("dead-server");
        game.WaitForForm("TitleUIForm");
        game.Click("Agreement");
        game.Click("StartGame");
        for (int tries = 0; tries < 2; tries++)
        {
            game.WaitFor("question", static view => view.Find("Button") != null);
            Thread.Sleep(600);
            game.Photograph("told");
            game.Click("Button");
            game.WaitFor("another try", static view => view.Find("Button") == null);
        }
        Quit(game);
    }

    /// <summary>Who is new says that he knows it all, and is led to the boat.</summary>
    static void EnterHall(GameProcess game)
    {
        game.Click("StartGame");
        if (!TakeFirstStep(game))
        {
            SeeHall(game);
            return;
        }
        game.Photograph("first-task");
        game.Click("Skip");
        BeLed(game);
    }

    /// <summary>Who is new finds himself in the guided night, which waits for him; false for whoever is in the tavern.</summary>
    static bool TakeFirstStep(GameProcess game)
    {
        if (game.WaitFor("night or hall", static view => view.Forms.Contains("HallUIForm") || view.Battle != null && view.Forms.Length == 0).Forms.Contains(
            "HallUIForm"))
            return false;
        Thread.Sleep(500);
        game.Drag(0.2f, () => game.WaitFor("first task", static view => view.Find("Skip") != null));
        return true;
    }

    /// <summary>The guided night, from its first task to the tavern.</summary>
    static void Learn(GameProcess game, Fighter fighter)
    {
        TakeFirstStep(game);
        game.Photograph("first-task");
        game.Haste = 4;
        fighter.Fight(static view => view.Forms.Contains("HallUIForm"), 120);
        Assert.Contains("BeginnerUIForm", fighter.Seen);
        game.Haste = 1;
        BeLed(game);
    }

    static void BeLed(GameProcess game)
    {
        game.WaitForForm("HallUIForm");
        game.WaitFor("invitation", view =>
            view.Forms.Contains("BeginnerUIForm") || view.Forms.Contains("RewardUIForm") && game.TryClick(view, "Mask") && false);
        Thread.Sleep(600);
        game.Photograph("invitation");
        game.WaitFor("map", view => view.Forms.Contains("MapOverseaUIForm") || Press(game, view, "GoOn"));
        game.WaitForForm("BeginnerUIForm");
        Thread.Sleep(600);
        game.Photograph("map-lesson");
        game.WaitFor("end of the lesson", view => !view.Forms.Contains("BeginnerUIForm") || Press(game, view, "GoOn"));
    }

    /// <summary>Presses the first of these that is there, and leaves the rest to the next look: on a slow machine a lesson may still come between.</summary>
    static bool Press(GameProcess game, GameView view, params string[] widgets)
    {
        if (game.TryClick(view, widgets))
            Thread.Sleep(1500); // until it has been answered
        return false;
    }

    static void SeeHall(GameProcess game)
    {
        game.WaitForForm("HallUIForm");
        Thread.Sleep(1500); // until the wave is gone
        CloseNews(game);
        game.Photograph("hall");
    }

    /// <summary>News and lessons may lie over the hall.</summary>
    static void CloseNews(GameProcess game)
    {
        const int Most = 60;
        for (int quiet = 0, tries = 0; quiet < 7; quiet++)
        {
            GameView seen = game.Look();
            if (seen.Forms.Length > 1 && game.TryClick(seen, "Mask", "GoOn", "Return"))
                quiet = 0;
            Thread.Sleep(500);
            Assert.True(++tries < Most, "The hall doesn't come to rest.");
        }
    }

    /// <summary>Two presses lead out, at the tide that is chosen by itself.</summary>
    void GoOut(GameProcess game)
    {
        if (!game.Look().Forms.Contains("MapOverseaUIForm")) // a new player has been led there
            AskForMap(game);
        Thread.Sleep(2500);
        game.Photograph("map");
        float[] start = game.WaitFor("battle", view => view.Battle != null && view.Forms.Length == 0
            || view.Forms.Contains("MapOverseaUIForm") && Press(game, view, "GoOn", "btnChoose")).Battle!.Hero;
        Thread.Sleep(1000);
        game.Drag(0.2f, () => game.WaitFor("first step", view => view.Battle!.Hero[0] > start[0] + 1));
        game.WaitForForm("BattleInfoUIForm");
    }

    /// <summary>Asks for the map from wherever the hero stands.</summary>
    static void AskForMap(GameProcess game) =>
        game.WaitFor("map", view => view.Forms.Contains("MapOverseaUIForm") || Press(game, view, "GoOn", "Return", "Function"));

    void GoOutAndGiveUp(GameProcess game, Fighter fighter)
    {
        GoOut(game);
        game.Haste = 16;
        fighter.Fight(view => view.Battle?.Time > 60 && fighter.Seen.Contains("TreasureChestUIForm"), 100);
        Assert.Contains("TreasureChestUIForm", fighter.Seen);
        Pause(game, fighter);
        game.Click("ExitBattle");
        game.Click("SecondButton");
        game.Haste = 1;
        game.WaitForForm("ResultUIForm");
        game.Click("Confirm");
        SeeHall(game);
    }

    /// <summary>Pauses between two level-ups.</summary>
    static void Pause(GameProcess game, Fighter fighter)
    {
        const int Most = 60;
        game.Haste = 1;
        for (int tries = 0; !game.Look().Forms.Contains("PauseUIForm"); tries++)
        {
            Assert.True(tries < Most, "The battle can't be paused.");
            fighter.Fight(static view => view.Forms is ["BattleInfoUIForm"], 30);
            game.TryClick("Menu");
            Thread.Sleep(600);
        }
    }

    static void Rest(GameProcess game, Fighter fighter)
    {
        Pause(game, fighter);
        game.Photograph("pause");
        float time = game.Look().Battle!.Time;
        Thread.Sleep(400);
        Assert.Equal(time, game.Look().Battle!.Time);
        game.Click("Continue");
        fighter.Fight(view => view.Battle!.Time > time, 30); // a level may have waited for the end of the pause
        game.Photograph("battle");
    }

    void Quit(GameProcess game)
    {
        hands.CloseWindow();
        game.WaitForEnd();
        Assert.DoesNotContain("Error", game.Log());
    }

    (long Coins, long Nights, long Kills) Earned()
    {
        Account account = Saves.BinaryLoad<Account>(GameHost.AccountFile).Value!;
        long Count(AchievementDataType kind, string key) => account.StatisticsData.GetStatisticsCount(kind, key);
        return (account.Coin.Value, Count(AchievementDataType.Explore, "Times"), Count(AchievementDataType.Fight, "Kill"));
    }
}
