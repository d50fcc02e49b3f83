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
        Assert.Equal(game.Game.Texts.Get("Forms", "Feedback.Placeholder"),
            game.Forms.Get<SettingUIForm>()!.SceneObject.GetAll<InputField>().First().Placeholder);
        Assert.Contains(game.Forms.Get<SettingUIForm>()!.SceneObject.GetAll<RichText>(), static label => label.Text == Ls("Feedback.Pack"));
        game.Press("JoyStickMode/Choices/Row/Static");
        game.Press("ReturnClose");
        game.WaitFor("the hall", () => !game.Forms.Has<SettingUIForm>());
        game.Pass(1);
        game.Photograph("hall-in-chinese");
        Assert.Equal("今晚出门", game.Text("Function/Face/Text"));
        Assert.NotNull(game.Game.Stage.Control.Joystick!.Home);
        game.ExpectNoErrors();
    }

    /// <summary>Nobody has to leave the settings first, nor wait for the next save.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_has_changed_outlasts_a_window_that_is_closed(bool inSettings)
    {
        string folder = Directory.CreateTempSubdirectory("vornhald-").FullName;
        using (var game = new GameDriver(privateFolder: folder))
        {
            game.OldPlayer();
            if (inSettings)
                game.Open<SettingUIForm>();
            else
                game.Finish(game.Game.LoadHall());
            Account.Instance.SettingData.DamageTextVisible = false;
        }
        using (var next = new GameDriver(privateFolder: folder))
            Assert.False(next.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.SettingData.DamageTextVisible);
        Directory.Delete(folder, recursive: true);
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
            game.Finish(game.Open<SettingUIForm>().Close());
            Assert.Contains("\"BGMMute\":1", File.ReadAllText(Path.Combine(folder, "settings.json"))); // also when the game is killed now
        }
        using (var next = new GameDriver(privateFolder: folder))
            Assert.Equal((true, 0.5f), (next.Game.Audio.Mixer.Bus("BGM").Mute, next.Game.Audio.Mixer.Bus("SFX").Volume));
        Directory.Delete(folder, recursive: true);
    }

    /// <summary>The files of all players know them by these names.</summary>
    [Fact]
    public void Settings_keep_their_names_in_files() => Assert.Empty(((string[])
        ["m_GraphicLevel", "m_TargetFrame", "m_JoyStickMode", "m_DamageTextVisible", "m_PerformanceMode", "m_CompatibilityMode",
            "m_MusicVolume", "m_SfxVolume", "m_Transparency", "m_MusicMute", "m_SfxMute"])
        .Except(SavedType.Of(typeof(SettingData)).Fields.Select(SavedType.NameOf)));

    /// <summary>A line in the list is enough for a row that has a text, works, and lies on nothing.</summary>
    [Fact]
    public void Every_setting_has_a_row_that_changes_it()
    {
        using var game = new GameDriver();
        SettingData settings = game.NewPlayer().SettingData;
        game.Open<SettingUIForm>();
        game.Photograph("settings");
        game.Strike(Key.Down);
        Assert.Equal(game.Find("IsFullScreen/Switch"), game.Ui.Keys.Widget!.Object); // keys begin at the uppermost
        foreach (Setting setting in Setting.Of(settings).Where(static setting => setting.Line.Text != ""))
        {
            object before = setting.Value;
            SceneObject row = game.Find(setting.Name)!;
            RectTransform target = row.GetAll<Toggle>().FirstOrDefault(static toggle => toggle.Object.ActiveInTree
                && (!toggle.IsOn || toggle.Group == null))?.Rect ?? row.GetAll<Slider>().First().Rect;
            Assert.NotEqual("", row.GetAll<RichText>().First().PlainText);
            game.Click(target.Center);
            Assert.NotEqual(before, setting.Value);
            game.Pass(0.5);
            while (game.Forms.Top is not SettingUIForm) // it may have something to say
            {
                game.Forms.Close(game.Forms.Top!);
                game.Pass(0.1);
            }
            if (setting.Name == nameof(SettingData.CompatibilityMode))
                Assert.Equal(GraphicLevel.Low, settings.GraphicLevel);
        }
        // Half-way is half as loud to the ear, and the handle stays where it was put.
        Assert.InRange(settings.MusicVolume, 0.22f, 0.28f);
        Assert.InRange(game.Find(nameof(SettingData.MusicVolume))!.GetAll<Slider>().First().Value, 0.47f, 0.53f);
        game.ExpectNoErrors();
    }

    [Fact]
    public void Deleted_progress_never_comes_back()
    {
        using GameDriver game = InHall();
        game.Game.SaveAccount();
        game.Press("Menu");
        game.Press("Setting");
        void Delete()
        {
            game.Press("DeleteSave");
            game.WaitFor("time to think", () => game.Find("WarningButton")?.Get<Button>() is { CanPress: true });
            game.Press("WarningButton");
            game.WaitFor("answer", () => game.Find("ButtonGroup/Button") != null);
        }

        string obstacle = game.Game.Save.DirPath + ".deleted";
        File.WriteAllText(obstacle, "");
        Delete();
        Assert.Equal(LoadState.Loaded, game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).State); // all or nothing
        game.Press("ButtonGroup/Button");
        game.WaitFor("settings", () => !game.Forms.Has<UniversalDialogUIForm>());
        File.Delete(obstacle);
        Directory.CreateDirectory(Path.Combine(obstacle, "left over from another time"));
        Delete();
        game.Game.SaveAccount();
        Assert.False(Directory.Exists(game.Game.Save.DirPath));
        game.Press("ButtonGroup/Button");
        game.WaitFor("end", () => game.App.IsQuitting);
    }
}
