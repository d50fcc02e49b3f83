using Tests.Accounts;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>The hall between two nights: the room, its door, the square, and who is there.</summary>
public class HallTests
{
    static void MeetEverybody()
    {
        foreach (HeroConfig hero in Database.Get<HeroDatabase>().Values)
            Account.Instance.HeroData.AddHero(hero.Guid);
    }

    /// <summary>After a month, with all heroes in it or on the square.</summary>
    static GameDriver FullHall()
    {
        var game = new GameDriver();
        game.NewPlayer();
        AccountAfter.Month.Create();
        MeetEverybody();
        game.Finish(game.Game.LoadHall());
        return game;
    }

    [Fact]
    public void The_hero_steps_out_of_the_door_and_comes_back()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        MeetEverybody();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        float Of(string name) => game.Find(name)!.Get<CanvasGroup>()!.Alpha;
        Assert.Equal((1, 0), (Of("Guests"), Of("Front")));
        Assert.Equal("Visitors", game.Find("Diver")!.Parent!.Name);
        game.Steer(-Vector2.UnitY, 0.9);
        game.Photograph("hall-door");
        game.Steer(-Vector2.UnitY, 0.7);
        game.Pass(1.5);
        game.Photograph("hall-square");
        Assert.Equal((0, 1), (Of("Guests"), Of("Front")));
        game.Steer(-Vector2.UnitY, 1.5);
        game.Pass(1.5);
        game.Photograph("hall-boat");
        Assert.True(game.Find("Function")!.Get<Button>()!.CanPress, "One can go out from anywhere");
        game.Steer(Vector2.UnitY, 2.5);
        game.Pass(1);
        Assert.Equal((1, 0), (Of("Guests"), Of("Front")));

        // Whoever is out leaves a seat that is taken now and then, and a drink shows.
        Account.Instance.CurrentHeroGuid = Database.Get<HeroDatabase>().Values.First(static hero => hero.HallTemplateName == "").Guid;
        Bartender.FreeBartend();
        SendUIMessage(TavernNews.DrinksChanged);
        for (int evening = 0; evening < 50 && game.Find("Barkeep") == null; evening++)
            game.Game.ShowHero();
        game.Pass(1);
        game.Photograph("hall-captain");
        Assert.NotNull(game.Find("Barkeep"));
        Assert.NotNull(game.Find("Walker/Drink"));
        Account.Instance.CurrentHeroGuid = Database.Get<HeroDatabase>().Values[0].Guid;
        game.Game.ShowHero();
        Assert.Null(game.Find("Barkeep"));
        game.ExpectNoErrors();
    }

    /// <summary>Whom a victory has brought to the door, what he could wear and what lies about for weeks, nobody finds who isn't told.</summary>
    [Fact]
    public void Whatever_would_make_the_next_night_easier_is_marked_on_its_sign_and_on_the_heroes_page()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        foreach (Type page in (Type[])[typeof(OverseasHeroManageUIForm), typeof(AirDropUIForm), typeof(PetUIForm), typeof(BartendingUIForm)])
            Openings.See(page.Name);
        MaterialPackData pack = account.MaterialPackData;
        PetItemData pet = account.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
        game.Finish(game.Game.LoadHall());
        ExpectMarks();

        account.AddTaskProgress("Victory", 1);
        ExpectMarks("HeroManager");
        Claim.Take([], () => account.HeroData.AddHero(OverseasHeroManageUIForm.Everybody.First(HeroPreviewUIForm.Waits).Guid));
        ExpectMarks();
        OrnamentItemData ring = account.OrnamentData.AddOrnament(Database.Get<OrnamentDatabase>().Values[0].Guid);
        ExpectMarks("HeroManager");
        OrnamentData.EquipOrnament(account.CurrentHeroGuid, ring);
        ExpectMarks();
        Guid book = Database.Get<MaterialBaseDatabase>().GetMaterials<CharacterExpMaterial>()[0].Guid;
        pack.AddMaterial(book, 100);
        ExpectMarks("HeroManager");
        pack.RemoveMaterial(book, 100);
        ExpectMarks();

        Guid bottle = Database.Get<MaterialBaseDatabase>().GetMaterials<BartendingRawMaterial>()[0].Guid;
        pack.AddMaterial(bottle, Bartender.FewestUnits);
        ExpectMarks("Bartending");
        Bartender.Blend([.. Enumerable.Repeat(bottle, Bartender.FewestUnits)]);
        pack.AddMaterial(bottle, Bartender.FewestUnits); // one drink stands there
        ExpectMarks();

        Guid flare = Database.Get<PropsDatabase>().Values[0].Guid;
        account.PropData.AddProp(flare, 2);
        ExpectMarks("AirDrop");
        account.PropData.AddCarryProp(flare);
        account.PropData.UnLockAirDropField(); // a free place, and nothing else for it
        ExpectMarks();

        pack.AddMaterial(Database.Get<MaterialBaseDatabase>().GetMaterials<PetExpMaterial>()[0].Guid, 100);
        ExpectMarks(); // its next level takes more than food
        foreach (MaterialParam needed in Database.Get<PetsDatabase>().Find(pet.Guid)!.MaterialList[0])
            pack.AddMaterial(needed.Material.Value!.Guid, needed.Count);
        ExpectMarks("Pet");
        pack.AddMaterial(Database.Get<HeroDatabase>().Find(account.CurrentHeroGuid)!.HeroProficiencyUpgradeMaterial, 1);
        ExpectMarks("HeroManager", "Pet");

        game.Forms.Open<OverseasHeroManageUIForm>();
        game.Pass(1);
        game.Forms.Get<OverseasHeroManageUIForm>()!.Select(account.HeroData.GetHeroItemData(account.CurrentHeroGuid)!);
        game.Pass(1);
        Assert.Equal(["ProficiencyButton"], new[] { "ProficiencyButton", "HeroDetailButton", "OrnamentButton" }
            .Where(button => game.Find(button + "/New") != null));
        account.HeroData.GetHeroItemData(account.CurrentHeroGuid)!.LearnTalent();
        Assert.False(OverseasHeroManageUIForm.HasNews); // the next talent sleeps until a breakthrough
        game.ExpectNoErrors();

        void ExpectMarks(params string[] signs)
        {
            game.Pass(1);
            Assert.Equal(signs, new[] { "Bartending", "HeroManager", "AirDrop", "Pet" }.Where(sign => game.Find(sign + "/Sign/Label/New") != null));
        }
    }

    /// <summary>His first pet has a place then, and his other heroes have seats enough.</summary>
    [Fact]
    public void What_he_gets_in_another_screen_opens_its_place()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.Null(game.Find("HeroManager"));
        game.Forms.Open<HelpUIForm>();
        game.Pass(1);
        MeetEverybody();
        Account.Instance.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
        Account.Instance.MaterialPackData.AddMaterial(SupplyBoxes.OnOffer.First(static box => box.BoxTicketSupported).TicketGuid, 1); // out of a basket
        game.Forms.Close<HelpUIForm>();
        game.WaitFor("places", () => game.Find("HeroManager") != null && game.Find("Places/Pet") != null && game.Find("Entries/SupplyBoxArea") != null);
        game.Game.ShowHero();
        game.Pass(1);
        Assert.All(Database.Get<HeroDatabase>().Values.Where(static hero => hero.HallTemplateName != "" && hero.Guid != Account.Instance.CurrentHeroGuid),
            hero => Assert.NotNull(game.Find(hero.HallTemplateName)));
        game.Press("GoWest");
        game.Pass(3);
        game.Photograph("hall-back-room");
        game.ExpectNoErrors();
    }

    [Fact]
    public void Whoever_goes_out_is_caught_and_put_down_again_when_he_stays()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Vector2 place = game.Game.Hall!.Walker.Place;
        game.Press("Function");
        game.Pass(0.25);
        game.Photograph("hall-caught");
        game.Steer(Vector2.UnitY, 0.05);
        Assert.Equal((true, place), (game.Game.Hall.Walker.IsHeld, game.Game.Hall.Walker.Place));
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        game.Press("Return");
        game.WaitFor("his way down", () => game.Game.Hall.Walker.IsPutDown);
        Task.WhenAll(HallUIForm.GoOut(), HallUIForm.GoOut()).Forget(); // by a key and by a sign
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        game.Press("Return");
        game.WaitFor("the hall", () => game.Forms.GetOpeningFormCount() == 1);
        game.Pass(1);
        game.Steer(Vector2.UnitY, 0.3);
        Assert.Equal((false, true), (game.Game.Hall.Walker.IsHeld, game.Game.Hall.Walker.Place.Y > place.Y));
        game.ExpectNoErrors();
    }

    /// <summary>The menu lies over the room, and nobody wants to put it away by hand.</summary>
    [Fact]
    public void The_menu_goes_with_whatever_comes_next()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        AccountAfter.Week.Create();
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        foreach (Action next in (Action[])[() => game.Strike(Key.Escape), () => game.Click(new Vector2(540, 500)), () => game.Press("Help")])
        {
            game.Press("Menu");
            game.Pass(0.5);
            Assert.True(game.Find("Help")!.Get<Button>()!.CanPress);
            next();
            game.Pass(0.5);
            Assert.False(game.Find("Help")!.Get<Button>()!.CanPress);
        }
        Assert.IsType<HelpUIForm>(game.Forms.Top);
        game.ExpectNoErrors();
    }

    /// <summary>Guests stand about on the square, and the hero finds his way between them, out and home again.</summary>
    [Fact]
    public void He_goes_round_his_guests_and_still_gets_everywhere()
    {
        using GameDriver game = FullHall();
        game.Pass(2);
        HallScene hall = game.Game.Hall!;
        foreach (string sign in (string[])["Near/Doorway/Sign", "Outside/Ranks/Sign", "Outside/ColdDrinkTruck/Sign", "Outside/Boat/Sign",
            "Outside/Doorway/Sign", "Near/Doorway/Sign"])
        {
            for (int i = 0; i < 5; i++) // the board asks for a name first
            {
                if (game.Forms.GetOpeningFormCount() > 1)
                    game.Strike(Key.Escape);
                game.Pass(0.6);
            }
            Vector2 from = hall.Walker.Place;
            game.Find(sign)!.Descendants().First(static thing => thing.Name == "Press").Get<Button>()!.PointerClick(default);
            int through = 0;
            for (int frame = 0; frame < 300 && game.Forms.GetOpeningFormCount() == 1; frame++)
            {
                game.Frames(1);
                through += hall.IsTaken(hall.Walker.Place) ? 1 : 0;
            }
            game.Photograph($"hall-way-{sign.Split('/')[1]}");
            Assert.True(through == 0 && Vector2.Distance(hall.Walker.Place, from) > 100, $"{sign}: {through} {from} {hall.Walker.Place}");
        }
        game.ExpectNoErrors();
    }

    /// <summary>With their bubbles, and also when the player pulls the window open.</summary>
    [Fact]
    public void Guests_of_the_square_use_the_width_that_is_there()
    {
        using GameDriver game = FullHall();
        foreach ((string name, float x) in new[] { ("Dot", 1.1f), ("Tuner", 12.4f) })
            new CreateNpcInBar { DialogKey = name, HallTemplate = "battle/guests/dot@3", HallPos = new(x, -10.2f, 0) }.InvokeEffect(EffectScene.Hall);
        SceneObject square = game.Find("Visitors")!;
        float[] Places() => [.. square.Children.Select(static guest => guest.Rect().AnchoredPosition.X).Order()];
        game.Frames(2);
        float[] upright = Places();
        Assert.Equal(4, upright.Length);
        foreach ((int width, int height) in new[] { (1280, 960), (1280, 720), (1280, 540) })
        {
            game.Display.Resize(width, height);
            game.Frames(3);
            float[] places = Places();
            Assert.All(places.Zip(places.Skip(1)), static two => Assert.InRange(two.Second - two.First, 340, 3000));
            Assert.All(places, static x => Assert.InRange(x, UiRoot.Shown.Left + 125, UiRoot.Shown.Right - 215));
            Assert.DoesNotContain(places, static x => x is > -100 and < 1180); // where the truck, the board and the cat are
        }
        game.Display.Resize(540, 960);
        game.Frames(3);
        Assert.Equal(upright, Places());
    }

    /// <summary>The hero goes from one end of the house to the other, along walls and past everybody.</summary>
    [Fact]
    public void Nobody_waits_long_for_a_place_whose_sign_he_has_pressed()
    {
        using var game = new GameDriver(1280, 720); // where all signs are seen
        game.Finish(game.Game.LoadResource(null));
        Account account = AccountAfter.Month.Create();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = false;
        game.Finish(game.Game.LoadHall());
        game.Pass(6);
        foreach (string sign in (string[])["Pet", "AirDrop", "Pet", "HeroManager", "Collection", "Bartending", "CdPlayer", "AirDrop", "Task", "Bartending"])
        {
            game.Press($"{sign}/Sign/Label/Above/Press");
            double pressed = game.App.Clock.UnscaledNow;
            game.Haste = sign == "Bartending" ? 7 : 1; // on a slow machine each step is a long one
            game.WaitFor($"arrival at {sign}", () => !game.Game.Hall!.IsOnErrand);
            game.Haste = 1;
            Assert.True(game.App.Clock.UnscaledNow - pressed < 4.5, $"{sign} took {game.App.Clock.UnscaledNow - pressed} s.");
            game.WaitFor(sign, () => game.Forms.Top is not HallUIForm); // which the machine has to draw
            while (game.Forms.Top is not HallUIForm)
            {
                game.Strike(Key.Escape);
                game.Pass(0.6);
            }
        }
        game.Press("Pet/Sign/Label/Above/Press");
        game.Strike(Key.Escape); // the wrong one
        Assert.False(game.Game.Hall!.IsOnErrand);
        Assert.IsType<HallUIForm>(game.Forms.Top);
        Vector2 place = game.Game.Hall!.Walker.Place;
        void Press() => game.Press("Pet/Sign/Label/Above/Press");
        foreach (Action again in (Action[])[Press, () => game.Strike(Key.Enter)])
        {
            Press();
            again(); // at once
            game.WaitFor<PetUIForm>();
            Assert.True(Vector2.Distance(place, game.Game.Hall.Walker.Place) < 500);
            game.Pass(1);
            game.Strike(Key.Escape);
            game.Pass(1);
        }
    }

    /// <summary>The page that he has asked for would lie over the night into which he has gone meanwhile.</summary>
    [Fact]
    public void Nobody_walks_on_behind_another_screen()
    {
        using var game = new GameDriver();
        game.Finish(game.Game.LoadResource(null));
        AccountAfter.Month.Create();
        game.Finish(game.Game.LoadHall());
        game.Pass(2);
        game.Press("CdPlayer/Sign/Label/Above/Press");
        game.Forms.CloseAll();
        game.Open<HelpUIForm>(); // alone, as the way into a night is
        game.Pass(3);
        Assert.IsType<HelpUIForm>(game.Forms.Top);
    }

    /// <summary>After his first nights the player has his tavern before anything else, then one gift, and one arrow to where he can get better.</summary>
    [Fact]
    public void Who_comes_home_sees_his_tavern_first()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "0-Easy", 2); // one of them with a drink
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        account.AddCoin(500);
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = true;
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.Equal(1, game.Forms.GetOpeningFormCount());
        game.Photograph("hall-second-night");
        Assert.Equal("Task", game.Find("Peak/Arrow")!.Parent!.Parent!.Name); // new tonight
        Assert.NotNull(game.Find("GlobalEnhancement/Sign/Label/New")); // and his coins are worth something there
        game.Pass(3);
        game.Photograph("hall-gift");
        Assert.Equal((1, false, false), (game.Forms.GetOpeningFormCount(), account.SignInData.CanSignIn, account.SignInData.CanMonthlySignIn));

        // A sign that is pressed brings the hero there, and before it, however large the steps of a slow machine are.
        game.Haste = 8;
        game.Press("GlobalEnhancement/Sign/Label/Above/Press");
        game.WaitFor<GlobalEnhancementOverSeaUIForm>();
        game.Haste = 1;
        RectTransform board = game.Find("GlobalEnhancement/Board")!.Rect();
        Assert.InRange(game.Find("World/Walker")!.Rect().Center.X - board.Center.X, board.Size.X / 2 + 30, board.Size.X);
        game.Press("Return");
        game.Pass(1);
        Assert.Null(game.Find("GlobalEnhancement/Sign/Label/New")); // he knows
        game.Game.UnloadHall();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "0-Easy", 8);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.Equal("GlobalEnhancement", game.Find("Peak/Arrow")!.Parent!.Parent!.Name); // nothing new, but something to afford
        game.Open<StoreOverSeaUIForm>();
        account.Coin.Modify(-account.Coin.Value);
        game.Press("Return");
        game.Pass(1);
        Assert.Null(game.Find("GlobalEnhancement/Sign/Label/New")); // no longer
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData(0, 190)] // sandbags
    [InlineData(1, 310)] // the board with the house rules
    public void He_stops_before_what_stands_there(int nights, float west)
    {
        using var game = new GameDriver();
        game.NewPlayer().StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Steer(-Vector2.UnitX, 1.5);
        Assert.InRange(game.Game.Hall!.Walker.Place.X, west - 1, west + 12);
    }

    [Fact]
    public void Enter_means_the_board_before_which_he_stands()
    {
        using var game = new GameDriver();
        game.NewPlayer().StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        foreach ((Key key, double seconds) in new[] { (Key.S, 0.2), (Key.A, 1.5) }) // before its lower end
        {
            game.Hold(key);
            game.Pass(seconds);
            game.Hold(key, down: false);
        }
        game.Pass(0.3);
        game.Strike(Key.Enter);
        game.WaitFor<GlobalEnhancementOverSeaUIForm>();
    }

    [Fact]
    public void From_a_battle_that_cannot_be_loaded_one_comes_back()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Finish(game.Game.LoadHall());
        Task battle = game.Game.EnterBattle(new MapConfig { Guid = Guid.NewGuid() }, MapMode.Easy);
        game.Press("ButtonGroup/Button");
        game.Finish(battle);
        Assert.True(game.Forms.Has<HallUIForm>());
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        Assert.Single(game.Errors);
    }

    /// <summary>Two heroes who share a seat take turns; one whose rivals the player doesn't have never misses an evening.</summary>
    [Fact]
    public void Heroes_who_share_a_seat_take_turns()
    {
        static HeroConfig Hero(string name, params string[] rivals) => new() { Guid = Guid.NewGuid(), HallTemplateName = name, NpcRandomList = [.. rivals] };
        HeroConfig playing = Hero("Player"), one = Hero("One", "Two"), two = Hero("Two", "One"), lucky = Hero("Lucky", "Absent"),
            absent = Hero("Absent", "Lucky");
        HeroConfig[] all = [playing, one, two, lucky, absent];
        Guid[] owned = [playing.Guid, one.Guid, two.Guid, lucky.Guid];
        var dice = new Random(3);
        string[] evenings = [.. Enumerable.Range(0, 1000).Select(_ =>
            string.Join(' ', HallCast.Choose(all, owned, playing.Guid, static _ => false, dice).Select(static hero => hero.HallTemplateName)))];
        Assert.Equal(["One Lucky", "Two Lucky"], evenings.Distinct().Order());
        Assert.InRange(evenings.Count(static evening => evening == "One Lucky"), 440, 560);
        Assert.Empty(HallCast.Choose(all, [one.Guid, two.Guid], playing.Guid, static name => name == "One", dice));
    }

    [Theory]
    [InlineData(540, 260, 0, -50, 540, 210)] // into the door
    [InlineData(300, 260, 0, -50, 300, 250)] // against the wall
    [InlineData(300, 260, -500, -50, 110, 250)] // along it
    [InlineData(600, 100, 90, -90, 620, 10)] // through the door, along its frame
    [InlineData(540, -35, 0, -90, 540, -125)]
    [InlineData(300, 960, 0, -50, 300, 900)] // back from beyond the wall
    public void Walls_stop_and_doors_let_through(float x, float y, float dx, float dy, float toX, float toY) =>
        Assert.Equal(new Vector2(toX, toY), HallFloor.Step(new Vector2(x, y), new Vector2(x + dx, y + dy)));
}
