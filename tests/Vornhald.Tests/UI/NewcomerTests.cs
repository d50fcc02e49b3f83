using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>Somebody who has never seen the game, and does only what he is told.</summary>
public sealed class NewcomerTests : IDisposable
{
    /// <summary>What he presses on each screen, the first that is there.</summary>
    static readonly (Type Screen, string[] Buttons)[] answers =
    [
        (typeof(BeginnerUIForm), ["GoOn"]), (typeof(RewardUIForm), ["Mask"]), (typeof(LevelUpChooseUIForm), ["UpgradePartItem"]),
        (typeof(TreasureChestUIForm), ["Take", "Confirm", "NewWeapon", "TreasureChestUIForm/Chest"]), (typeof(BattleFinishUIForm), ["Comfirm"]),
        (typeof(MapOverseaUIForm), ["btnChoose"]),
    ];

    GameDriver game = new();
    readonly HashSet<Key> held = [];
    /// <summary>Whether the player has no keyboard, and whether he is pulling the stick.</summary>
    bool hasOnlyMouse, isPulling;
    readonly HashSet<string> seen = [];
    Vector2 last;
    /// <summary>The coins of his first night, as its end tells them.</summary>
    string promised = "";

    readonly string home = Directory.CreateTempSubdirectory("vornhald-").FullName;

    public void Dispose()
    {
        ChannelSetting.Edition = null;
        game.Dispose();
        Directory.Delete(home, recursive: true);
    }

    void Start(string locale)
    {
        game.Dispose();
        game = new GameDriver(locale: locale);
        game.Game.Start();
        game.Press("Agreement");
        game.Press("StartGame");
        game.WaitFor("first night", static () => BattleContext.Current != null);
        game.Haste = 4;
    }

    /// <summary>Follows the words and the arrows until the condition holds, and gives the seconds that it took.</summary>
    double Play(string locale, Func<bool> until, double most)
    {
        double begun = game.App.Clock.UnscaledNow;
        while (!until())
        {
            double now = game.App.Clock.UnscaledNow;
            game.WaitFor("screen or battle", () => BattleContext.Current != null || game.Forms.Top != null);
            begun += game.App.Clock.UnscaledNow - now; // loading takes none of his time
            Assert.True(game.App.Clock.UnscaledNow - begun < most,
                $"He is stuck at {string.Join(", ", game.Forms.GetAll().Select(static form => form.GetType().Name))}, told: {seen.LastOrDefault()}.");
            if (game.Forms.Top is { } top && Array.Find(answers, answer => answer.Screen == top.GetType()) is { Screen: not null } asked)
                Answer(locale, top, asked.Buttons);
            else
                Walk();
            game.Frames(3);
        }
        return game.App.Clock.UnscaledNow - begun;
    }

    void Answer(string locale, UIFormBase form, string[] buttons)
    {
        Steer(Vector2.Zero);
        string words = form is BeginnerUIForm ? game.Text("pic3/Title") : form.GetType().Name;
        if (form is BeginnerUIForm && game.Forms.Has<TreasureChestUIForm>())
            Assert.True(game.Find("TreasureChestUIForm/Chest")?.Get<Button>() is { CanPress: true }, "He is told to open what he has opened.");
        if (form is BattleFinishUIForm)
        {
            Assert.False(game.Find("Gains/Honor") is { Active: true }, "He is promised fame, and gets none.");
            promised = game.Text("Gains/Coins/CoinText").Trim();
        }
        if (Array.Find(buttons, button => game.Find(button) != null) is not { } button)
            return;
        if (seen.Add(words))
        {
            game.Pass(0.6);
            game.Photograph($"{locale}/lesson-{seen.Count:00}");
        }
        if (game.Find(button) is { } target)
            game.Click(target.Rect().Center);
    }

    void Walk()
    {
        if (BattleContext.Current is not { } battle || battle.Hero.IsNull)
        {
            Steer(Vector2.Zero); // in the tavern somebody leads him
            return;
        }
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        IEnumerable<Entity> wanted = battle.World.Query<TreasureChest>(typeof(Destroy)).ToList().Concat(battle.World.Query<Exp>(typeof(Destroy)).ToList());
        Vector2 goal = wanted.Select(thing => battle.World.Get<Translation>(thing).XY).OrderBy(place => Vector2.Distance(place, hero))
            .FirstOrDefault(hero + Vector2.UnitX);
        Steer(hero == last ? new Vector2(last.Y - goal.Y, goal.X - last.X) : goal - hero); // round what stands in his way
        last = hero;
        if (game.Find("NightWords") != null && seen.Add(game.Text("NightWords/Title")))
            game.Photograph($"night-{seen.Count:00}");
    }

    void Steer(Vector2 way)
    {
        if (hasOnlyMouse)
        {
            Pull(way);
            return;
        }
        foreach ((Key key, Vector2 side) in new[] { (Key.W, Vector2.UnitY), (Key.S, -Vector2.UnitY), (Key.A, -Vector2.UnitX), (Key.D, Vector2.UnitX) })
        {
            bool down = way != Vector2.Zero && Vector2.Dot(Vector2.Normalize(way), side) > 0.38f;
            if (down ? held.Add(key) : held.Remove(key))
                game.Hold(key, down);
        }
    }

    void Pull(Vector2 way)
    {
        Vector2 start = new(540, 700);
        if (way == Vector2.Zero)
        {
            if (isPulling)
                game.Pointer(PointerPhase.Up, start);
            isPulling = false;
            return;
        }
        if (!isPulling)
            game.Pointer(PointerPhase.Down, start);
        isPulling = true;
        game.Pointer(PointerPhase.Moved, start + Vector2.Normalize(way) * 200);
    }

    [Theory, InlineData("en", true), InlineData("zh-Hans"), InlineData("zh-Hant")]
    public void Chooses_his_first_card_of_a_real_night_within_five_minutes(string locale, bool byMouse = false)
    {
        hasOnlyMouse = byMouse;
        Start(locale);
        double taught = Play(locale, static () => Account.HasInstance && Account.Instance.HasLearnt(LessonKind.FirstNight) && !FirstNight.IsOn, 240);
        Assert.Equal(Account.Instance.Coin.Value.InDigits(), promised);
        Assert.True(Account.Instance.Coin.Value >= 250);
        Assert.Equal(0, HallScene.Nights);
        double chose = Play(locale, () => game.Forms.Top is LevelUpChooseUIForm, 300 - taught);
        Assert.True(Account.Instance.HasLearnt(LessonKind.Map));
        Assert.InRange(taught + chose, 0, 300);
        if (byMouse)
            GoHome(locale);
        game.ExpectNoErrors();
    }

    /// <summary>Out of the fight by the pause, and through the result.</summary>
    void GoHome(string locale)
    {
        Play(locale, () => game.Forms.Top is BattleInfoUIForm, 60);
        Steer(Vector2.Zero);
        game.Press("Menu");
        game.WaitFor<PauseUIForm>();
        game.Press("ExitBattle");
        game.Press("ButtonGroup/SecondButton");
        game.WaitFor<ResultUIForm>();
        game.Press("Confirm");
        game.WaitFor("the hall", () => game.Forms.Top is HallUIForm or BeginnerUIForm);
    }

    /// <summary>Skipped, given up, or the window closed in the middle: the tavern is always there.</summary>
    [Fact]
    public void May_leave_his_lesson_at_any_moment()
    {
        foreach (string[] way in (string[][])[[], ["Menu", "ExitBattle", "ButtonGroup/SecondButton"], ["Skip"]])
        {
            game.Dispose();
            game = new GameDriver(privateFolder: home);
            game.Game.Start();
            if (way.Length == 0)
                game.Press("Agreement");
            game.Press("StartGame");
            game.WaitFor<BattleInfoUIForm>();
            game.Pass(1);
            foreach (string button in way)
                game.Press(button);
            if (way.Length == 0)
                continue; // the window is closed
            game.WaitFor<HallUIForm>();
            Account saved = game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!;
            Assert.Equal((true, false), (saved.HasLearnt(LessonKind.FirstNight), saved.HasLearnt(LessonKind.Map)));
            game.ExpectNoErrors();
            Account.Instance.BeginLessons();
            game.Game.SaveAccount();
        }
    }

    /// <summary>Layouts change: what a lesson points at must still be there.</summary>
    [Fact]
    public void Each_screen_explains_itself_once()
    {
        Account account = game.NewPlayer();
        ChannelSetting.Edition = new ChannelSetting { FormerScreens = [nameof(GlobalEnhancementUIForm)] };
        BattleIncome.GiveFirstBox();
        var faults = new List<string>();
        foreach (LessonConfig lesson in Database.Get<LessonDatabase>().Values.Where(static lesson => lesson.Kind != LessonKind.FirstNight))
        {
            Type screen = UIForms.Find(lesson.Screen)!;
            account.BeginLessons();
            account.Learn(LessonKind.FirstNight);
            game.Forms.Open(screen);
            game.WaitFor<BeginnerUIForm>();
            Assert.True(account.HasLearnt(lesson.Kind));
            game.Pass(0.6);
            game.Photograph($"lessons/{lesson.Screen}");
            foreach (LessonStep step in lesson.Steps)
            {
                if (step.Target != "" && game.Find(step.Target) == null)
                    faults.Add($"{lesson.Kind}: {lesson.Screen} shows no {step.Target}.");
                else if (ScreenSpace.Area(game.Find("Lesson/Focus")!.Rect()).IntersectsWith(ScreenSpace.Area(game.Find("Lesson/pic3")!.Rect())))
                    faults.Add($"{lesson.Kind}: the words hide what {step.Target} says.");
                game.Press("GoOn");
                game.Pass(0.6);
            }
            game.WaitFor("end of the lesson", () => !game.Forms.Has<BeginnerUIForm>());
            game.Forms.Close(screen);
            game.Forms.Open(screen);
            game.Pass(1);
            Assert.False(game.Forms.Has<BeginnerUIForm>());
            game.Forms.CloseAll();
            game.Forms.ReleaseAll();
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        Assert.Contains("\"guide_group_id\":\"DailyWeeklyOverSeaTaskUIForm\",\"guide_id\":\"2\"",
            File.ReadAllText(Path.Combine(game.PrivateFolder, "analytics.log")));
        game.ExpectNoErrors();
    }

    /// <summary>Else he would be led there again on the next evening.</summary>
    [Fact]
    public void Who_has_come_for_his_first_victory_doesnt_end_the_lesson_about_tasks()
    {
        Account account = game.NewPlayer();
        account.BeginLessons();
        account.Learn(LessonKind.FirstNight);
        account.AchievementData.AddProgress("Victory", 1, liquorOrNot: false);
        game.Forms.Open(typeof(DailyWeeklyOverSeaTaskUIForm));
        game.WaitFor<RewardUIForm>();
        game.Pass(2);
        Assert.False(account.HasLearnt(LessonKind.Tasks));
        game.Press("Mask");
        game.WaitFor<BeginnerUIForm>();
        Assert.Equal((true, false), (account.HasLearnt(LessonKind.Tasks), game.Forms.Has<RewardUIForm>()));
    }

    /// <summary>What opens on an evening is shown then: a place by walking there, a button by pressing it for him.</summary>
    [Theory]
    [InlineData(0, LessonKind.Map)]
    [InlineData(1, LessonKind.HouseRules)]
    [InlineData(2, LessonKind.Tasks)]
    [InlineData(3, LessonKind.Storeroom)]
    [InlineData(5, LessonKind.Workshop)]
    [InlineData(6, LessonKind.Crates)]
    [InlineData(10, LessonKind.Pets)]
    public void Is_led_to_what_is_new_tonight(int nights, LessonKind kind)
    {
        Account account = game.NewPlayer();
        account.BeginLessons();
        account.Learn(LessonKind.FirstNight);
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        game.Finish(game.Game.LoadHall());
        game.WaitFor<BeginnerUIForm>();
        game.Pass(0.7);
        game.Photograph($"lessons/to-{kind}");
        game.Press("GoOn");
        game.WaitFor("lesson", () => account.HasLearnt(kind));
        game.ExpectNoErrors();
    }
}
