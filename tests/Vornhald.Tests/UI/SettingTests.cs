using Vornhald.PlayerData;

namespace Tests.UI;

public class SettingTests
{
    static GameDriver InHall()
    {
        var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        return game;
    }

    [Fact]
    public void The_hall_speaks_a_new_language_at_once()
    {
        using GameDriver game = InHall();
        game.Press("Menu");
        game.Press("Setting");
        game.Press("Languange");
        game.WaitFor("languages", () => game.Find("LanguageSettingsGroup/Rows")?.Children.Count == 3);
        game.Click(game.Find("LanguageSettingsGroup/Rows")!.Children[1].Rect().Center);
        game.Photograph("languages");
        game.Press("Panel/Confirm");
        game.Press("RockerSettingsToggle_2");
        game.Press("ReturnClose");
        game.WaitFor("the hall", () => !game.Forms.Has<SettingUIForm>());
        game.Pass(1);
        game.Photograph("hall-in-chinese");
        Assert.Equal("今晚出门", game.Text("Function/Face/Text"));
        Assert.NotNull(game.Game.Stage.Control.Joystick!.Home);
        game.ExpectNoErrors();
    }

    /// <summary>Nobody is woken by a title that he had silenced.</summary>
    [Fact]
    public void The_next_title_is_as_loud_as_the_last_evening()
    {
        string folder = Directory.CreateTempSubdirectory("vornhald-").FullName;
        using (var game = new GameDriver(privateFolder: folder))
        {
            game.NewPlayer().SettingData.MusicMute = true;
            Account.Instance.SettingData.SfxVolume = 0.5f;
        }
        using (var next = new GameDriver(privateFolder: folder))
            Assert.Equal((true, 0.5f), (next.Game.Audio.Mixer.Bus("BGM").Mute, next.Game.Audio.Mixer.Bus("SFX").Volume));
        Directory.Delete(folder, recursive: true);
    }

    [Fact]
    public void Deleted_progress_never_comes_back()
    {
        using GameDriver game = InHall();
        game.Game.SaveAccount();
        game.Press("Menu");
        game.Press("Setting");
        game.Press("DeleteSave");
        game.WaitFor("time to think", () => game.Find("WarningButton")?.Get<Button>() is { CanPress: true });
        game.Press("WarningButton");
        game.WaitFor("end", () => game.Find("ButtonGroup/Button") != null);
        game.Game.SaveAccount();
        Assert.False(Directory.Exists(game.Game.Save.DirPath));
        game.Press("ButtonGroup/Button");
        game.WaitFor("end", () => game.App.IsQuitting);
    }
}
