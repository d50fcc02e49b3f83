using Ecs;
using Vornhald.PlayerData;
using KillStatistics = Vornhald.Battle.Combat.LevelStatisticsSystem;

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

    void FellSmallBoss()
    {
        Entity boss = Director.GenerateEnemy(Director.EnemyDataDic.Keys.First(), new(5, 0), new LockPlayEnemySpawnDir());
        Battle.World.Add<SmallBoss>(boss);
        Battle.World.Put(boss, new Dead());
    }

    /// <summary>What happens before he leaves; true when it has been seen.</summary>
    (string Name, Action Begin, Func<bool>? Seen)[] Moments(string place) =>
    [
        ("in the middle", static () => { }, null),
        ("after the settings", GameHost.Current.SaveAccount, null),
        .. place == "first night" ? [] : new (string, Action, Func<bool>?)[]
        {
            ("at a level-up", static () => Battle.Gains.ModifyExp(Battle.Gains.LevelUpNeed(Battle.Gains.Level + 1)).Forget(), game.Forms.Has<LevelUpChooseUIForm>),
            ("in a chest", static () => Battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Normal)), game.Forms.Has<TreasureChestUIForm>),
            ("after a ticket", static () => Spend(isReborn: false), null),
            ("before other cards", static () => { Battle.Gains.ModifyExp(Battle.Gains.LevelUpNeed(Battle.Gains.Level + 1)).Forget(); Spend(isReborn: false); }, game.Forms.Has<LevelUpChooseUIForm>),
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
        }
        : place == "first night" ? [] :
        [
            ("while the boss bursts", Win, static () => Director.Snapshot!.m_IsOver),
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
            ResultUIForm.Show(BattleSettlement.LeftBy(mode));
            Purse stayed = Look();
            ResultUIForm.Show(BattleResult.Victory); // what was on its way when he left
            Assert.Equal(stayed, Look());
            var settled = Files();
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
                    BattleSnapshot night = Resume(files) ?? throw new InvalidOperationException($"{name}, {how}: the night is gone.");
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
                    if (how == "killed" && name == "after a ticket")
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

    /// <summary>A directory stands in the way of the account, as a full disk has room only for the smaller of two files.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void What_a_full_disk_did_not_take_is_not_lost_to_the_next_night(bool hasRoomLater)
    {
        Account.LoadSave(begun.Copy());
        game.Game.SaveAccount();
        GoOut();
        Earn();
        string obstacle = Path.Combine(game.Game.Save.DirPath, GameHost.AccountFile + ".new");
        Directory.CreateDirectory(obstacle);
        ResultUIForm.Show(BattleResult.Defeat);
        Purse earned = Look();
        Leave();
        GoOut();
        if (hasRoomLater)
            Directory.Delete(obstacle);
        Director.SaveMoment();
        var killed = Files();
        Leave();
        BattleSnapshot left = Resume(killed)!;
        if (!hasRoomLater)
            BattleSettlement.Book(left, BattleResult.Defeat);
        Assert.True(Look().IsLike(earned), $"{Look()} instead of {earned}");

        void GoOut()
        {
            game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
            game.WaitFor("start", () => Director.Start);
        }
    }

    void Earn()
    {
        Director.Time = Seconds;
        Battle.Gains.ModifyCoinWithOutAddition(Coins);
        Battle.Services.EnemySpawn.MaterialDictionary[material] = Materials;
        Battle.Frame.Find<Crates>()!.UsedPropList.Add(new(prop, AirDropFrom.Default));
        KillStatistics kills = Battle.Frame.Find<KillStatistics>()!;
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
