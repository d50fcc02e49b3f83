namespace Tests.UI;

/// <summary>What a window shows beside the canvas of 9:16 belongs to the game, too.</summary>
public class WideWindowTests
{
    static readonly Vector2 farLeft = new(-1100, 700);

    [Fact]
    public void Beside_the_canvas_one_steers_until_a_form_covers_it()
    {
        using var game = new GameDriver(960, 540);
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.Equal("Joystick", UiRoot.Current.Pointer.Hit(farLeft)?.Name);

        game.Press("Menu");
        game.Press("Setting");
        game.Pass(1);
        Assert.Contains(nameof(SettingUIForm), UiRoot.Current.Pointer.Hit(farLeft)?.Path);
        game.Photograph("settings-in-a-wide-window");

        game.Strike(Key.Down);
        Assert.NotNull(UiRoot.Current.Keys.Widget);
        game.Strike(Key.Escape);
        game.WaitFor("the hall", () => !game.Forms.Has<SettingUIForm>());
        game.ExpectNoErrors();
    }
}
