using Vornhald.Game;
using Vornhald.PlayerData;

namespace Tests;

/// <summary>The built game in a real window, from the first start on, with nothing but mouse and keyboard.</summary>
public sealed class PlaythroughTests : IDisposable
{
    readonly Hands hands = new();
    /// <summary>A path as players have it, with letters of all kinds.</summary>
    readonly string home = Directory.CreateDirectory(Path.Combine(Path.GetTempPath(), "玩家 " + Guid.NewGuid().ToString("N")[..8])).FullName;

    public void Dispose()
    {
        hands.Dispose();
        Directory.Delete(home, recursive: true);
    }

    GameProcess Start(string name) => new(name, home, hands);

    [Fact]
    public void From_the_first_start_through_a_battle_and_home()
    {
        using (GameProcess game = Start("first-night"))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("Agreement");
            game.Photograph("title");
            EnterHall(game);
            GoOut(game);
            game.Haste = 10;
            var fighter = new Fighter(game, hands);
            fighter.Fight(view => view.Battle?.Time > 40, 60);
            Rest(game);
            fighter.Fight(static _ => false, 150);
            Assert.Contains("LevelUpChooseUIForm", fighter.Seen);
            game.Haste = 1;
            game.WaitForForm("ResultUIForm");
            Thread.Sleep(1500);
            game.Photograph("result");
            game.Click("Confirm");
            game.WaitForForm("HallUIForm");
            Quit(game);
        }
        long earned = Coins();
        Assert.True(earned > 0, "The night brought nothing.");

        using (GameProcess game = Start("second-start"))
        {
            game.WaitForForm("TitleUIForm");
            EnterHall(game);
            Quit(game);
        }
        Assert.Equal(earned, Coins());
    }

    [Fact]
    public void A_battle_that_was_cut_off_goes_on()
    {
        float cutOff;
        using (GameProcess game = Start("cut-off"))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("Agreement");
            EnterHall(game);
            GoOut(game);
            game.Haste = 10;
            new Fighter(game, hands).Fight(static view => view.Battle?.Time > 60, 60);
            cutOff = game.Look().Battle!.Time;
            game.Kill();
        }
        using (GameProcess game = Start("gone-on"))
        {
            game.WaitForForm("TitleUIForm");
            game.Click("StartGame");
            game.WaitForForm("ComeBackUIForm");
            Thread.Sleep(600);
            game.Photograph("asked");
            game.Click("Continue");
            game.WaitForForm("BattleInfoUIForm");
            Assert.InRange(game.Look().Battle!.Time, 10, cutOff + 5);
            Thread.Sleep(600);
            game.Photograph("battle");
            Quit(game);
        }
    }

    [Fact]
    public void A_save_that_cannot_be_read_is_told_and_kept()
    {
        string saves = Directory.CreateDirectory(new SaveComponent(home).DirPath).FullName;
        File.WriteAllBytes(Path.Combine(saves, GameHost.AccountFile), [1, 2, 3]);
        using GameProcess game = Start("damaged-save");
        game.WaitForForm("TitleUIForm");
        game.Click("Agreement");
        game.Click("StartGame");
        game.WaitForForm("UniversalDialogUIForm");
        Thread.Sleep(600);
        game.Photograph("told");
        game.Click("Button");
        game.WaitForForm("HallUIForm");
        Assert.Contains(Directory.GetFiles(saves), static file => new FileInfo(file).Length == 3);
    }

    static void EnterHall(GameProcess game)
    {
        game.Click("StartGame");
        game.WaitForForm("HallUIForm");
        Thread.Sleep(1000);
        game.Photograph("hall");
    }

    /// <summary>Walks to where the nights begin, and chooses the first map.</summary>
    void GoOut(GameProcess game)
    {
        hands.Key("s", true);
        game.WaitFor("place with a button", static view => view.Find("Function") != null);
        hands.Key("s", false);
        game.Click("Function");
        game.WaitForForm("MapOverseaUIForm");
        Thread.Sleep(2500);
        game.Photograph("map");
        game.Click("btnChoose");
        game.Click("Easy/Btn");
        game.WaitFor("battle", static view => view.Battle != null);
        hands.Key("d", true); // the first step begins the night
        game.WaitForForm("BattleInfoUIForm");
        hands.Key("d", false);
    }

    static void Rest(GameProcess game)
    {
        game.Photograph("battle");
        game.Click("Menu");
        game.WaitForForm("PauseUIForm");
        Thread.Sleep(600);
        game.Photograph("pause");
        float time = game.Look().Battle!.Time;
        Thread.Sleep(400);
        Assert.Equal(time, game.Look().Battle!.Time);
        game.Click("Continue");
        game.WaitFor("battle", view => view.Battle!.Time > time);
    }

    void Quit(GameProcess game)
    {
        hands.CloseWindow();
        game.WaitForEnd();
        Assert.DoesNotContain("Error", game.Log());
    }

    long Coins() => new SaveComponent(home).BinaryLoad<Account>(GameHost.AccountFile).Value!.Coin.Value;
}
