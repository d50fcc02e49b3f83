using Vornhald.PlayerData;

namespace Tests.Game;

/// <summary>
/// Whoever leaves a night, at whatever moment, by closing the window or because the computer died, and then goes on or gives
/// up, has in the end what he would have if he had never left.
/// </summary>
public sealed class NightTests : IDisposable
{
    const int Coins = 500, Materials = 3, Tickets = 5, Kills = 40;
    const float Seconds = 300, Wages = 5, Lessons = 10; // going on takes a moment, and time is paid

    readonly GameDriver game = new(270, 480);
    readonly Guid material, prop;
    readonly Account begun;

    public NightTests()
    {
        begun = game.NewPlayer();
        game.Haste = 8;
        material = Database.Get<MaterialBaseDatabase>().Values.OfType<CommonMaterial>().First().Guid;
        prop = Database.Get<PropsDatabase>().Values[0].Guid;
        begun.IsCompletePlayIndependently = true;
        foreach (MaterialBoxMaterial crate in Database.Get<MaterialBaseDatabase>().GetMaterials<MaterialBoxMaterial>())
        {
            begun.MaterialPackData.UnlockBox(crate.Guid);
            begun.MaterialPackData.RecordBox(crate.Guid, crate.MaxCount); // the day has no more of them: chance is in them
        }
        begun.PropData.AddProp(prop, 2);
        begun.ModifyRefreshTick(Tickets);
        begun.ModifyRebornTick(Tickets);
        begun.BartendingData.PossessBartendPossessEffectiveDataList.Add(new() { Guid = Bartender.Recipes[0].Guid, isFormula = true });
    }

    public void Dispose() => game.Dispose();

    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    static BattleContext Battle => BattleContext.Running;

    static void Spend(bool isReborn)
    {
        Assert.True(Account.Instance.SpendTicket(Director.Snapshot, isReborn));
        GameHost.Current.SaveAccount();
    }

    static void Fall() => Battle.World.Put(Battle.Hero, new Dead());
    static void Win() => Battle.Events.Raise(new OnBattleFinish(BattleResult.Victory));

    static Entity Call(float x) => Director.GenerateEnemy(Director.EnemyDataDic.Keys.First(), new(x, 0), new LockPlayEnemySpawnDir());

    static void Fell<T>() where T : struct
    {
        Entity boss = Call(5);
        Battle.World.Add<T>(boss);
        Battle.World.Put(boss, new Dead());
    }

    static void FellSmallBoss() => Fell<SmallBoss>();

    static void WinBet()
    {
        Battle.Get<EndlessDeals>().Sign(Battle.Gains);
        Fell<Boss>();
    }

    /// <summary>With those who stand around him.</summary>
    static void FellBoss()
    {
        for (int x = 6; x < 12; x++)
            Call(x);
        Fell<Boss>();
    }

    void Rage()
    {
        Battle.World.Get<FanaticismData>(Battle.Hero).Value = 1;
        game.WaitFor("frenzy", static () => Battle.World.Has<FanaticismStatus>(Battle.Hero));
    }

    static void Rise() => Battle.Gains.ModifyExp(Battle.Gains.LevelUpNeed(Battle.Gains.Level + 1)).Forget();

    /// <summary>He looks at other cards, takes none, and is offered some for the next level.</summary>
    void RiseTwice()
    {
        Rise();
        game.WaitFor<LevelUpChooseUIForm>();
        Spend(isReborn: false);
        game.Finish(game.Forms.Get<LevelUpChooseUIForm>()!.Close());
        game.WaitFor("street", static () => !Battle.Clock.IsPaused);
        Rise();
    }

    /// <summary>What happens before he leaves; true when it has been seen.</summary>
    (string Name, Action Begin, Func<bool>? Seen)[] Moments(string place) =>
    [
        ("in the middle", static () => { }, null),
        ("after the settings", GameHost.Current.SaveAccount, null),
        .. place == "first night" ? [] : new (string, Action, Func<bool>?)[]
        {
            ("at a level-up", Rise, game.Forms.Has<LevelUpChooseUIForm>),
            ("in a chest", static () => Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Normal)), game.Forms.Has<TreasureChestUIForm>),
            ("after a ticket", static () => Spend(isReborn: false), null),
            ("before other cards", static () => { Rise(); Spend(isReborn: false); }, game.Forms.Has<LevelUpChooseUIForm>),
            ("before other weapons", static () => { Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Normal)); Spend(
                isReborn: false); }, game.Forms.Has<TreasureChestUIForm>),
            ("after other cards", RiseTwice, game.Forms.Has<LevelUpChooseUIForm>),
            ("in a frenzy", Rage, null),
        },
        .. place is "first night" or "run" ? [] : new (string, Action, Func<bool>?)[]
        {
            ("falling", Fall, static () => Director.Snapshot!.m_IsOver),
            ("fallen", Fall, game.Forms.Has<BattleFinishUIForm>),
        },
        .. place == "endless" ? new (string, Action, Func<bool>?)[]
        {
            ("before a store", FellSmallBoss, static () => Director.Snapshot!.m_FelledBosses.Count > 0),
            ("in a store", FellSmallBoss, game.Forms.Has<EndlessBossStoreUIForm>),
            ("with a bet won before a store", WinBet, static () => Director.Snapshot!.m_FelledBosses.Count > 0),
        }
        : place == "first night" ? [] :
        [
            place == "run" ? ("at the end of the lane", Win, static () => Director.Snapshot!.m_IsOver)
                : ("while the boss bursts", FellBoss, static () => !Battle.Clock.IsPaused && !Battle.Services.CenterControlComponent.FollowPlayer),
            ("on the finish screen", Win, game.Forms.Has<BattleFinishUIForm>),
        ],
    ];

    [Theory]
    [InlineData("first night", MapMode.Easy)]
    [InlineData("usual", MapMode.Easy)]
    [InlineData("usual", MapMode.Normal)]
    [InlineData("usual", MapMode.Nightmare)]
    [InlineData("ranked", MapMode.Standard)]
    [InlineData("ranked", MapMode.Wild)]
    [InlineData("endless", MapMode.Endless)]
    [InlineData("run", MapMode.Easy)]
    public void A_night_is_worth_the_same_to_whoever_leaves_it(string place, MapMode mode)
    {
        List<MapConfig> maps = Database.Get<MapDatabase>().Values;
        MapConfig map = place switch { "first night" => FirstNight.Map!, "run" => maps.OfType<ParkourMapConfig>().First(), _ => maps[0] };
        begun.IsCompleteBeginnerTutorial = place != "first night";
        var wrong = new List<string>();
        foreach ((string name, Action begin, Func<bool>? seen) in Moments(place))
        {
            Account.LoadSave(begun.Copy());
            game.Game.SaveAccount();
            game.Finish(game.Game.Stage.Enter(map, mode, place == "ranked" ? new(false, false, []) : null));
            game.WaitFor("start", () => Director.Start);
            Earn();
            begin();
            if (seen != null)
                game.WaitFor(name, seen);
            var killed = Files();
            Director.SaveMoment(); // as a closed window does
            var closed = Files();
            if (Director.Snapshot!.m_IsOver)
                game.WaitFor("end", game.Forms.Has<BattleFinishUIForm>);
            ResultUIForm.Show(BattleSettlement.LeftBy(mode));
            Purse stayed = Look();
            ResultUIForm.Show(BattleResult.Victory); // what was on its way when he left
            if (Look() != stayed)
                wrong.Add($"{name}, counted again: {Look()} after {stayed}");
            var settled = Files();
            if (place == "first night")
                game.WaitFor<HallUIForm>(); // he is led home by himself, and that must not happen to the next one
            Leave();
            if (Resume(settled) is { } again)
                wrong.Add($"{name}: counted, and still offered");
            if (place == "first night")
                continue; // it begins anew

            foreach ((string how, var files) in new[] { ("killed", killed), ("closed", closed) })
            {
                foreach (bool goesOn in (bool[])[false, true])
                {
                    if (goesOn == (how == "closed") && mode is MapMode.Normal or MapMode.Nightmare)
                        continue; // seen in the easy tide
                    if (Resume(files) is not { } night)
                    {
                        wrong.Add($"{name}, {how}: the night is gone");
                        continue;
                    }
                    if (goesOn && !night.m_IsOver)
                    {
                        game.Finish(game.Game.Stage.Resume(night));
                        // What he hadn't chosen yet is offered again.
                        if (name.EndsWith("a store", StringComparison.Ordinal))
                            game.WaitFor("store", game.Forms.Has<EndlessBossStoreUIForm>);
                        else if (how == "closed" && seen != null)
                            game.WaitFor($"{name} again", seen);
                        ResultUIForm.Show(BattleSettlement.LeftBy(mode));
                    }
                    else if (night.m_IsOver)
                        ResultUIForm.Show(night);
                    else
                        ResultUIForm.GiveUp(night);
                    Purse left = Look();
                    if (how == "killed" && name is "after a ticket" or "after other cards")
                        left = left with { Tickets = left.Tickets - 1 }; // he goes on from before it
                    if (!left.IsLike(stayed))
                        wrong.Add($"{name}, {how}, {(goesOn ? "gone on" : "given up")}: {left} instead of {stayed}");
                    Leave();
                }
            }
        }
        Assert.True(wrong.Count == 0, string.Join('\n', wrong));
        game.ExpectNoErrors();
    }

    [Fact]
    public void Who_leaves_before_the_same_cards_again_and_again_loses_no_ticket()
    {
        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor("start", () => Director.Start);
        Rise();
        for (int leaves = 0; leaves < 3; leaves++)
        {
            game.WaitFor<LevelUpChooseUIForm>();
            Assert.Equal((leaves, Tickets, "Level 2"), (leaves, Account.Instance.RefreshTicket.Value, game.Text("TitleContent/Title")));
            Spend(isReborn: false);
            Director.SaveMoment();
            var files = Files();
            Leave();
            game.Finish(game.Game.Stage.Resume(Resume(files)!));
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Chests_that_open_after_a_card_are_his_until_each_has_been_opened()
    {
        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor("start", () => Director.Start);
        int Chests()
        {
            Director.SaveMoment();
            return Director.Snapshot!.m_BattleTreasureChestDetails.Count;
        }
        int lying = Chests();
        Rise();
        game.WaitFor<LevelUpChooseUIForm>();
        for (int i = 0; i < 2; i++)
            Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Normal));
        game.Pass(1);
        game.Click(game.Find("UpgradeInfo")!.Children[0].Rect().Center);
        for (int left = 2; left > 0; left--)
        {
            game.WaitFor("weapons", () => game.Find("Weapons")?.Children.Count == 3);
            Assert.Equal(lying + left, Chests());
            game.Pass(0.5);
            game.Click(game.Find("Weapons")!.Children[0].Rect().Center);
            game.WaitFor("an empty chest", () => Chests() < lying + left);
            game.WaitFor("another one", () => game.Find("Weapons") == null);
        }
        Assert.Equal(lying, Chests());
        game.ExpectNoErrors();
    }

    [Fact]
    public void What_is_left_in_a_chest_is_found_again_and_what_it_gave_is_not()
    {
        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Normal));
        game.WaitFor("start", () => Director.Start);
        Battle.Gains.MaxWeaponCount = 1;
        int lying = Director.Snapshot!.m_BattleTreasureChestDetails.Count;
        Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Epic));
        foreach ((string answer, Rarity[] rest) in new (string, Rarity[])[] { ("Take", [Rarity.Rare]), ("Discard", [Rarity.Normal]), ("Discard", []) })
        {
            game.WaitFor("part", () => game.Find(answer) != null);
            game.Pass(0.5);
            game.Press(answer);
            Director.SaveMoment();
            Assert.Equal(rest, Director.Snapshot!.m_BattleTreasureChestDetails.Skip(lying).Select(static chest => chest.m_Rarity));
            Assert.Equal(rest.Length == 0, Battle.Gains.Coin > 0);
        }
        game.ExpectNoErrors();
    }

    [Fact]
    public void Two_bosses_who_fall_together_have_a_store_each()
    {
        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Endless));
        game.WaitFor("start", () => Director.Start);
        FellSmallBoss();
        FellSmallBoss();
        for (int left = 2; left > 0; left--)
        {
            game.WaitFor($"store {left}", () => game.Forms.Has<EndlessBossStoreUIForm>() && Director.Snapshot!.m_FelledBosses.Count == left);
            game.Pass(2);
            game.Press("Continue");
            game.WaitFor("street", () => Director.Snapshot!.m_FelledBosses.Count == left - 1);
        }
        game.ExpectNoErrors();
    }

    /// <summary>As a damaged save tells it.</summary>
    [Theory]
    [InlineData(-1)]
    [InlineData(int.MaxValue)]
    public void However_many_loops_a_run_had_it_pays_what_was_found(int loops) => Assert.InRange(BattleSettlement.CountCoins(
        new BattleSnapshot { m_MapMode = MapMode.Endless, m_EndlessLoopRound = loops, m_Coin = 300 }, isVictory: false).All, 300, 1_000_000);

    /// <summary>A directory stands in the way of a file that can't be written: a full disk has room only for the smaller of two.</summary>
    [Theory]
    [InlineData("no room for the progress")]
    [InlineData("no room for the progress, but later")]
    [InlineData("no room for the night")]
    [InlineData("the progress is damaged")]
    [InlineData("the night is gone")]
    public void Whatever_happens_to_its_files_a_night_is_paid_once(string fault)
    {
        Account.LoadSave(begun.Copy());
        game.Game.SaveAccount();
        GoOut();
        Earn();
        (string Name, byte[]? Content)[] before = Files();
        string obstacle = fault.StartsWith("no room", StringComparison.Ordinal) ? Names[fault == "no room for the night" ? 1 : 0] + ".new" : "nothing";
        obstacle = Directory.CreateDirectory(Path.Combine(game.Game.Save.DirPath, obstacle)).FullName;
        ResultUIForm.Show(BattleResult.Defeat);
        Purse earned = Look();
        Leave();
        BattleSnapshot? offered = fault switch
        {
            "the progress is damaged" => Recover(),
            "the night is gone" => Resume([before[0], before[1] with { Content = null }]),
            _ => GoOutAgain(),
        };
        if (offered != null)
            BattleSettlement.Book(offered, BattleResult.Defeat);
        Assert.True(Look().IsLike(earned), $"{Look()} instead of {earned}");

        void GoOut()
        {
            Task going = game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy);
            if (game.Game.HasUnsaved)
                game.Press("ButtonGroup/Button"); // he has to hear of it first
            game.Finish(going);
            game.WaitFor("start", () => Director.Start);
        }

        BattleSnapshot? GoOutAgain()
        {
            GoOut();
            if (fault.EndsWith("later", StringComparison.Ordinal))
                Directory.Delete(obstacle);
            Director.SaveMoment();
            if (fault == "no room for the night")
            {
                BattleSettlement.Book(Director.Snapshot!, BattleResult.Defeat); // he turns back at once, and the file still has the first one
                earned = Look();
            }
            Leave();
            BattleSnapshot? found = Resume(Files());
            return found?.m_Time < Seconds ? null : found;
        }

        BattleSnapshot? Recover()
        {
            Account.LoadSave(game.Game.Save.LoadBackup<Account>(GameHost.AccountFile).Value);
            game.Game.Stage.TakeBackBook();
            return game.Game.Stage.FindInterrupted();
        }
    }

    void Earn()
    {
        Director.Time = Seconds;
        Battle.Gains.ModifyCoinWithOutAddition(Coins);
        Battle.Services.EnemySpawn.MaterialDictionary[material] = Materials;
        Battle.Frame.Find<Crates>()!.UsedPropList.Add(new(prop, AirDropFrom.Default));
        LevelStatisticsSystem kills = Battle.Frame.Find<LevelStatisticsSystem>()!;
        (kills.KillEnemyCnt, kills.KillEnemyTypeDic[0]) = (Kills, Kills);
        Director.SaveMoment(); // half a minute has passed
    }

    record Purse(long Coins, int Materials, int Props, long Tickets, int Drinks, int Nights, int Kills, int Lessons)
    {
        public bool IsLike(Purse other) => Math.Abs(Coins - other.Coins) <= Wages && Math.Abs(Lessons - other.Lessons) <= NightTests.Lessons
            && this with { Coins = 0, Lessons = 0 } == other with { Coins = 0, Lessons = 0 };
    }

    Purse Look()
    {
        Account account = Account.Instance;
        return new(account.Coin.Value, account.MaterialPackData.GetMaterialCount(material), account.PropData.PropDic.GetValueOrDefault(prop),
            account.RefreshTicket.Value + account.RebornTicket.Value, account.BartendingData.PossessBartendPossessEffectiveDataList.Count,
            account.StatisticsData.Nights, account.StatisticsData.GetStatisticsCount(AchievementDataType.Fight, "Kill"), account.HeroData.HeroExpGained);
    }

    void Leave()
    {
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Finish(game.Game.Stage.Leave());
    }

    string[] Names => [GameHost.AccountFile, BattleSnapshot.FileName];
    (string Name, byte[]? Content)[] Files() => [.. Names.Select(name => Path.Combine(game.Game.Save.DirPath, name))
        .Select(static file => (file, File.Exists(file) ? File.ReadAllBytes(file) : null))];

    /// <summary>A new start finds these files.</summary>
    BattleSnapshot? Resume((string Name, byte[]? Content)[] files)
    {
        foreach ((string name, byte[]? content) in files)
        {
            if (content == null)
                File.Delete(name);
            else
                File.WriteAllBytes(name, content);
        }
        Account.LoadSave(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value);
        return game.Game.Stage.FindInterrupted();
    }
}
