using SkiaSharp;
using Tests.Accounts;
using Vornhald.PlayerData;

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

    /// <summary>
    /// A page has room in a broad window for everything that an upright one scrolls to, also when the player pulls it open.
    /// </summary>
    [Fact]
    public void A_page_takes_the_shape_of_the_window()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        WeaponWorkingUIForm workshop = game.Open<WeaponWorkingUIForm>();
        ScrollRect rack = game.Find("WeaponScrollView")!.Get<ScrollRect>()!;
        Assert.True(rack.Excess.X > 1);
        game.Display.Resize(960, 540);
        game.Frames(3);
        Assert.True(rack.Excess is { X: < 1, Y: < 1 });
        WeaponConfig first = workshop.WeaponConfig;
        game.Click(rack.Content!.Object.Children.Last(static cell => !cell.Find("Lock")!.Active).Rect().Center);
        Assert.NotEqual(first, workshop.WeaponConfig);
        game.Display.Resize(540, 960);
        game.Pass(0.5); // until the way out has moved, too
        Assert.True(rack.Excess is { X: > 1, Y: < 1 });
        Assert.Empty(ScreenFaults.Find(workshop.SceneObject));
        game.ExpectNoErrors();
    }

    /// <summary>Each window shows what lay below it when it came, also the way out.</summary>
    [Fact]
    public void The_way_out_stays_in_its_place_while_windows_come_over_a_page()
    {
        using var game = new GameDriver(960, 540);
        game.OldPlayer();
        game.Finish(game.Game.LoadHall());
        game.Open<OverseasHeroManageUIForm>();
        game.Pass(1);
        float Place() => game.Find("WayOut/Canvas/Door")!.Rect().AnchoredPosition.X;
        float place = Place();
        game.Press("HeroDetailButton");
        game.Pass(1);
        Assert.Equal(place, Place());
        game.Open(RewardUIForm.OpenAsync(new CoinRewardConfig(1)));
        game.Pass(1);
        Assert.Equal(place, Place());
        game.ExpectNoErrors();
    }

    /// <summary>Else a small part of the old picture would fill the window.</summary>
    [Fact]
    public void What_shows_behind_open_windows_takes_the_shape_of_the_window()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        SettingUIForm settings = game.Open<SettingUIForm>();
        game.Pass(1);
        Dialogs.Tell("Above", "another window").Forget();
        UniversalDialogUIForm dialog = game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        game.Display.Resize(960, 540);
        game.Pass(1);
        SKBitmap[] pulled = [Behind(settings), Behind(dialog)];
        game.Photograph("pulled-behind-windows");
        game.Strike(Key.Escape);
        game.WaitFor("its end", () => !game.Forms.Has<UniversalDialogUIForm>());
        game.Strike(Key.Escape);
        game.WaitFor("the hall", () => !game.Forms.Has<SettingUIForm>());
        game.Pass(1);
        settings = game.Open<SettingUIForm>();
        game.Pass(1);
        Dialogs.Tell("Above", "another window").Forget();
        dialog = game.WaitFor<UniversalDialogUIForm>();
        SKBitmap[] opened = [Behind(settings), Behind(dialog)];
        Assert.All(pulled.Zip(opened), static pair => Assert.InRange(Difference(pair.First, pair.Second), 0, 3));
        game.ExpectNoErrors();

        static SKBitmap Behind(UIFormBase form) => SKBitmap.FromImage(form.SceneObject.Find("Backdrop")!.Get<Image>()!.Sprite!.Atlas.Image);
        static double Difference(SKBitmap one, SKBitmap other) => one.Info.Size != other.Info.Size ? 255
            : one.Bytes.Zip(other.Bytes).Average(static pair => Math.Abs(pair.First - pair.Second));
    }

    [Fact]
    public void The_shop_picks_as_many_offers_as_the_window_has_room_for()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        StoreOverSeaUIForm shop = game.Open<StoreOverSeaUIForm>();
        foreach ((int width, int height, int picks) in ((int, int, int)[])[(960, 540, 6), (540, 960, 3)])
        {
            game.Display.Resize(width, height);
            game.Pass(0.5);
            Assert.Equal(picks, game.Find("HomePageItemContent")!.Children.Count);
            Assert.Empty(ScreenFaults.Find(shop.SceneObject));
        }
    }

    /// <summary>Lessons find what they speak of where a broad window has it, and hide nothing of it.</summary>
    [Fact]
    public void Lessons_stand_beside_what_they_are_about()
    {
        using var game = new GameDriver(960, 540);
        FullHouse.Prepare(game, isRich: false);
        foreach (LessonConfig lesson in Database.Get<LessonDatabase>().Values.Where(static lesson => UIForms.Find(lesson.Screen) is { } screen
            && screen.IsSubclassOf(typeof(PageUIForm))))
        {
            Type page = UIForms.Find(lesson.Screen)!;
            FullHouse.Open(game, page, null);
            BeginnerUIForm.Open(new Lecture(lesson.Steps));
            foreach ((int i, LessonStep step) in lesson.Steps.Index())
            {
                game.Pass(0.8);
                game.Photograph($"lessons/{page.Name}-{i}");
                Assert.True(LessonUIGroup.Find(step.Target) != null, $"{lesson.Screen} shows no {step.Target}.");
                SKRect words = ScreenSpace.Area(game.Find("Lesson/pic3")!.Rect()), light = ScreenSpace.Area(game.Find("Lesson/Focus")!.Rect());
                Assert.False(words.IntersectsWith(light), $"{lesson.Screen}: the words about {step.Target} lie on it.");
                game.Strike(Key.Escape);
            }
            FullHouse.Leave(game);
        }
        game.ExpectNoErrors();
    }
}
