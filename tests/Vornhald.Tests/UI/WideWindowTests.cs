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

    /// <summary>Nothing has to be scrolled then, and whatever lies out there answers like the rest.</summary>
    [Theory]
    [InlineData(960, 540, false)]
    [InlineData(540, 960, true)]
    public void A_row_that_scrolls_takes_the_room_beside_the_canvas(int width, int height, bool isCut)
    {
        using var game = new GameDriver(width, height);
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        WeaponWorkingUIForm workshop = game.Open<WeaponWorkingUIForm>();
        ScrollRect row = game.Find("WeaponScrollView")!.Get<ScrollRect>()!;
        Assert.Equal(isCut, row.Excess.X > 1);
        WeaponConfig first = workshop.WeaponConfig;
        RectTransform far = row.Content!.Object.Children.Last(static cell => !cell.Find("Lock")!.Active).Rect();
        if (isCut)
            game.Finish(row.ScrollTo(far));
        game.Frames(2);
        game.Click(far.Center);
        Assert.NotEqual(first, workshop.WeaponConfig);
        game.ExpectNoErrors();
    }
}
