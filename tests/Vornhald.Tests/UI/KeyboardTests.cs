using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>A whole evening without a mouse.</summary>
public class KeyboardTests
{
    [Fact]
    public void Keys_lead_through_the_tavern_into_the_night_and_home_again()
    {
        using var game = new GameDriver(960, 540);
        game.Finish(game.Game.LoadResource(null));
        Account account = AccountAfter.Week.Create();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = false;
        game.Finish(game.Game.LoadHall());
        game.Pass(3);
        while (game.Forms.Top is not HallUIForm)
            Leave();

        Choose("Store");
        game.WaitFor<StoreOverSeaUIForm>();
        game.Pass(1);
        Choose("Return");
        game.WaitFor("the hall", () => game.Forms.Top is HallUIForm);
        game.Pass(1);
        Choose("MenuArea/Menu");
        Vector2 place = game.Game.Hall!.Walker.Place;
        game.Strike(Key.Down);
        game.Strike(Key.Down);
        game.Strike(Key.Enter);
        game.WaitFor<HelpUIForm>();
        Assert.Equal(place, game.Game.Hall.Walker.Place); // arrows mean the open menu, not him
        game.Pass(1);
        Leave();
        string guest = UiRoot.Current.Object.GetAll<Button>().First(static button => button.Object.Name == "Bubble" && button.CanPress).Object.Path;
        Choose(guest);
        game.WaitFor<StoryUIForm>();
        for (int i = 0; i < 60 && game.Forms.Top is StoryUIForm; i++)
        {
            game.Strike(Key.Enter);
            game.Pass(0.5);
        }
        Assert.IsType<HallUIForm>(game.Forms.Top);

        game.Strike(Key.Enter); // the hero stands where one goes out
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1.5);
        game.Strike(Key.Left);
        game.Strike(Key.Right);
        game.Photograph("keys-map");
        Choose("btnChoose");
        game.Haste = 8;
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        game.Pass(1);

        BattleContext.Current!.Gains.ModifyExp(BattleContext.Current.Gains.LevelUpNeed(2)).Forget();
        game.WaitFor<LevelUpChooseUIForm>();
        game.Pass(1);
        game.Strike(Key.Down);
        game.Pass(0.4);
        Assert.InRange(UiRoot.Current.Keys.Numbered.Count, 2, 4);
        game.Photograph("keys-cards");
        game.Strike(Key.Two);
        game.WaitFor("the battle", () => !game.Forms.Has<LevelUpChooseUIForm>());
        game.Pass(1);
        game.Strike(Key.Escape);
        game.WaitFor<PauseUIForm>();
        game.Display.Resize(540, 960); // a broad window tells of a weapon without being asked
        game.Pass(1);
        for (int i = 0; i < 4 && UiRoot.Current.Keys.Widget is not Readable; i++)
            game.Strike(Key.Up);
        game.Hold(Key.Enter);
        game.Pass(1);
        Assert.NotNull(game.Find("EquipmentDetailPanel"));
        game.Photograph("keys-weapon");
        game.Hold(Key.Enter, down: false);
        Assert.Null(game.Find("EquipmentDetailPanel"));
        game.Display.Resize(960, 540);
        game.Pass(0.3);
        Choose("ExitBattle");
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        Choose("ButtonGroup/SecondButton");
        game.Haste = 4;
        for (int i = 0; i < 40 && game.Forms.Top is not HallUIForm; i++)
        {
            game.Pass(2);
            game.Strike(Key.Enter);
        }
        Assert.IsType<HallUIForm>(game.Forms.Top);
        game.Pass(1);
        while (game.Forms.Top is not HallUIForm)
            Leave();
        game.Strike(Key.Escape); // once too often
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(1);
        game.Strike(Key.Right);
        Assert.Equal("SecondButton", UiRoot.Current.Keys.Widget?.Object.Name); // the first arrow means the one on its side
        game.Strike(Key.Left);
        game.Strike(Key.Enter);
        game.Pass(1);
        Assert.True(game.Forms.Top is HallUIForm && !game.App.IsQuitting);
        game.ExpectNoErrors();

        void Leave()
        {
            game.Strike(Key.Escape);
            game.Pass(1);
        }

        void Choose(string name)
        {
            for (int i = 0; i < 80; i++)
            {
                game.Strike(Key.Tab);
                if (UiRoot.Current.Keys.Widget?.Object.Path.EndsWith(name, StringComparison.Ordinal) == true)
                {
                    game.Strike(Key.Enter);
                    game.Pass(0.5);
                    return;
                }
            }
            Assert.Fail($"No key leads to {name}.");
        }
    }

    /// <summary>Things that only explain themselves don't ask for an answer.</summary>
    [Fact]
    public void Enter_goes_on_from_gifts()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        IEnumerable<RewardBaseConfig> gifts = [new CoinRewardConfig(5), new MaterialRewardConfig(Database.Get<MaterialBaseDatabase>().Values[0].Guid, 5)];
        game.Open(RewardUIForm.OpenAsync(gifts));
        game.Strike(Key.Enter);
        game.Pass(1); // it goes by itself after three
        Assert.False(game.Forms.Has<RewardUIForm>());
    }

    /// <summary>There may be more of them than the list shows.</summary>
    [Fact]
    public void Arrows_go_from_gift_to_gift()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open(RewardUIForm.OpenAsync(Database.Get<MaterialBaseDatabase>().Values.Take(14)
            .Select(static RewardBaseConfig (thing) => new MaterialRewardConfig(thing.Guid, 5))));
        game.Pass(4);
        Vector2 first = Next(), second = Next();
        Assert.Equal((true, first.Y, true), (second.X > first.X, second.Y, game.Find("RewardScrollView")!.Rect().Contains(second)));

        Vector2 Next()
        {
            game.Strike(Key.Right);
            game.Pass(0.4);
            return UiRoot.Current.Keys.Widget!.Rect.Center;
        }
    }

    [Fact]
    public void Enter_means_the_window_that_it_has_opened()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<OverseasHeroManageUIForm>();
        game.Strike(Key.Tab);
        UiRoot.Current.Keys.Widget = game.Find("HeroDetailButton")!.Get<Button>();
        foreach (string window in (string[])["OverseasHeroDetailPanel", "HeroUpgradePanel"])
        {
            game.Strike(Key.Enter);
            game.Pass(0.6);
            Assert.NotNull(game.Find(window));
        }
    }

    /// <summary>While a page is made, while it comes, while it goes, while the hero is put down again, and instead of an answer.</summary>
    [Fact]
    public void N_leads_to_the_map_at_any_moment()
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        AccountAfter.Week.Create().SignInData.CanSignIn = false;
        game.Finish(game.Game.LoadHall());
        game.Pass(3);
        var lost = new List<string>();
        Type[] pages =
        [
            typeof(StoreOverSeaUIForm), typeof(RepositoryUIForm), typeof(OverseasHeroManageUIForm), typeof(CollectionUIForm),
            typeof(GlobalEnhancementOverSeaUIForm), typeof(WeaponWorkingUIForm),
        ];
        foreach ((int i, Type page) in pages.Index())
        {
            foreach (string moment in (string[])["it comes", "it goes", "the map goes"])
            {
                GoHome(game);
                int frames = 5 * i;
                if (moment == "the map goes")
                    game.Open<MapOverseaUIForm>();
                else
                    game.Forms.Open(page);
                if (moment != "it comes")
                {
                    game.Pass(1.5);
                    game.Strike(Key.Escape);
                }
                game.Frames(frames);
                game.Strike(Key.N);
                game.Pass(2.5);
                if (game.Forms.Top is not MapOverseaUIForm)
                    lost.Add($"{page.Name}, {frames} frames after {moment}: "
                        + $"{string.Join(", ", game.Forms.GetAll().Select(static form => form.GetType().Name))}");
            }
        }
        GoHome(game);
        game.App.LateUpdating += ReachSign;
        game.Strike(Key.N);
        game.WaitFor<MapOverseaUIForm>();
        GoHome(game);
        game.Strike(Key.Escape); // whether he wants to quit
        game.WaitFor<UniversalDialogUIForm>();
        game.Strike(Key.N);
        game.WaitFor<MapOverseaUIForm>();
        Assert.True(lost.Count == 0, string.Join('\n', lost));
        game.ExpectNoErrors();

        void ReachSign() // in the very frame
        {
            game.App.LateUpdating -= ReachSign;
            game.Forms.Open<StoreOverSeaUIForm>();
        }
    }

    static void GoHome(GameDriver game)
    {
        for (int i = 0; i < 9 && game.Forms.Top is not HallUIForm; i++)
        {
            game.Strike(Key.Escape);
            game.Pass(1);
        }
        game.Pass(1);
    }

    /// <summary>By one Escape more than it takes, as nobody knows how many steps it has.</summary>
    static void Skip<T>(GameDriver game) where T : UIFormBase
    {
        for (int presses = 0; presses < 40 && game.Forms.Has<T>(); presses++)
        {
            game.Strike(Key.Escape);
            game.Pass(0.2);
        }
        game.Strike(Key.Escape);
        game.Pass(1);
    }

    [Fact]
    public void Who_skips_a_lesson_stays_where_it_was_given()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.BeginLessons();
        account.Learn(LessonKind.FirstNight);
        game.Forms.Open(typeof(WeaponWorkingUIForm));
        game.WaitFor<BeginnerUIForm>();
        Skip<BeginnerUIForm>(game);
        Assert.IsType<WeaponWorkingUIForm>(game.Forms.Top);
        game.Strike(Key.Escape);
        game.WaitFor("the way out", () => !game.Forms.Has<WeaponWorkingUIForm>());
    }

    [Fact]
    public void Who_skips_a_talk_isnt_asked_whether_he_wants_to_go()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Open(StoryUIForm.OpenAsync(Database.Find<Flowchart>("balena-first")!));
        Skip<StoryUIForm>(game);
        Assert.IsType<HallUIForm>(game.Forms.Top);
    }

    /// <summary>Each page shows one of several things; the first arrow goes on from there.</summary>
    [Fact]
    public void The_first_arrow_goes_on_from_what_a_page_shows()
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        AccountAfter.Month.Create().SupplyBoxData.BeginnerBoxDic[Database.Get<SupplyBoxDataBase>().Values.OfType<BeginnerSupplyBoxConfig>()
            .First().Guid] = new BeginnerBoxData { Count = 20 };
        Look<GlobalEnhancementOverSeaUIForm>("beingElect");
        Look<OverseasHeroManageUIForm>("HeroChoosedBg");
        Look<PetUIForm>("ActiveBackGround");
        Look<WeaponWorkingUIForm>("WeaponActiveImage");
        Look<SupplyBoxUIForm>("EnableImage");
        game.Open<StoreOverSeaUIForm>();
        game.Strike(Key.Down);
        Assert.IsType<Toggle>(game.Ui.Keys.Widget); // its first tab, not the small signs above that change money
        game.ExpectNoErrors();

        void Look<T>(string mark) where T : UIFormBase, new()
        {
            game.Open<T>();
            for (int i = 0; i < 5 && game.Forms.Top is not T; i++)
            {
                game.Strike(Key.Escape); // what is new lies over it
                game.Pass(1);
            }
            RectTransform chosen = game.Forms.Top!.SceneObject.GetAll<Button>().Single(thing => thing.Object.Find(mark) is { Active: true }).Rect;
            game.Strike(Key.Right);
            RectTransform next = UiRoot.Current.Keys.Widget!.Rect;
            Assert.True(next.Center.X > chosen.Center.X && next.Object.Name == chosen.Object.Name,
                $"{typeof(T).Name}: from {chosen.Object.Name} to {next.Object.Name}");
            game.Forms.Close<T>();
            game.Pass(0.8);
        }
    }

    /// <summary>The shelf is filled anew by a purchase, and what was in the parcel has lain over it.</summary>
    [Fact]
    public void Whoever_has_bought_something_is_still_there()
    {
        using var game = new GameDriver();
        game.NewPlayer().AddCoin(50_000);
        game.Open<StoreOverSeaUIForm>();
        game.Press("Things");
        game.Pass(0.5);
        string? bought = null;
        for (int i = 0; i < 2; i++)
        {
            foreach (Key key in i == 0 ? [Key.Down, Key.Down, Key.Down, Key.Down, Key.Down] : (Key[])[Key.Down])
                game.Strike(key);
            game.Pass(0.5);
            SceneObject shelf = game.Ui.Keys.Widget!.Object.Parent!;
            string name = shelf.Find("PropName")!.Get<RichText>()!.Text;
            Assert.Equal(bought ??= name, name);
            game.Strike(Key.Enter);
            game.Pass(0.5);
            game.Strike(Key.Enter);
            game.WaitFor<RewardUIForm>();
            game.Pass(1);
            game.Strike(Key.Enter);
            game.WaitFor("the shop", () => game.Forms.Top is StoreOverSeaUIForm);
            game.Pass(0.5);
        }
    }

    /// <summary>A busy machine hears of both keys when they are up again.</summary>
    [Fact]
    public void Alt_and_Enter_change_the_window_however_quick_they_are()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Strike(Key.Tab);
        bool before = game.Display.IsFullScreen;
        game.Display.Pending.Enqueue(static input =>
        {
            foreach ((Key key, bool isDown) in (ReadOnlySpan<(Key, bool)>)[(Key.Alt, true), (Key.Enter, true), (Key.Enter, false), (Key.Alt, false)])
                input.Add(new KeyEvent(key, isDown));
        });
        game.Pass(1);
        Assert.NotEqual(before, game.Display.IsFullScreen);
        Assert.IsType<HallUIForm>(game.Forms.Top);
    }
}
