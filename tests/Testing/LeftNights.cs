using Engine;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;

namespace Tests;

/// <summary>
/// Nights that somebody leaves at whatever moment, by whatever way. All that he has won, paid or used up is there exactly once: in the
/// end he has what he would have if he had stayed. A moment is described once, with what it brings, and so is a way;
/// <c>bench -- nights</c> tries each with each, tests a part of them.
/// </summary>
public class LeftNights : IDisposable
{
    protected const int Tickets = 5;
    const int Coins = 500, Materials = 3, Kills = 40, FestivalCoins = 20, Touched = 10, Parts = 3, Many = 9;
    protected const float Seconds = 300;
    const float Haste = 8;

    /// <summary>Going on takes a moment: time is paid, and teaches.</summary>
    static readonly Dictionary<string, long> tolerance = new() { ["coins"] = 5, ["coins here"] = 5, ["lessons"] = 10 };

    public static readonly IReadOnlyList<(string Place, MapMode Mode)> Kinds =
    [
        ("first night", MapMode.Easy), ("usual", MapMode.Easy), ("usual", MapMode.Normal), ("usual", MapMode.Nightmare), ("festival", MapMode.Easy),
        ("ranked", MapMode.Standard), ("ranked", MapMode.Wild), ("endless", MapMode.Endless), ("run", MapMode.Easy),
    ];

    /// <summary>One step after the other. Whoever is "on" goes on with his night, and is "left" when he gives it up in its pause.</summary>
    static readonly string[] ways =
    [
        "killed, home", "closed, home", "killed, on, left", "closed, on, left", "closed, on, closed, home", "closed, on, killed, on, left",
        "closed, a day later, home", "killed, a day later, on, left", "closed, on, fallen", "closed, on, won",
    ];

    /// <summary>What happens before he leaves, and what he has of it. It is there when it has been seen.</summary>
    sealed record Moment(string Name, Action Begin, Func<bool>? Seen = null)
    {
        /// <summary>What there has to be more of than before when the night is over.</summary>
        public Dictionary<string, long> Pays { get; init; } = [];
        /// <summary>What there has to be more of for whoever goes on.</summary>
        public Dictionary<string, long> Keeps { get; init; } = [];
    }

    protected readonly GameDriver game = new(270, 480);
    protected readonly Account begun;
    readonly Guid material, curiosity;
    readonly PropBaseConfig can;

    /// <param name="hero">Who has them; the first one by default.</param>
    public LeftNights(Guid? hero = null)
    {
        begun = game.NewPlayer();
        game.Haste = Haste;
        SetClock(days: 0);
        material = Database.Get<MaterialBaseDatabase>().Values.OfType<BartendingRawMaterial>().First().Guid;
        curiosity = Database.Get<CollectionDatabase>().Values[0].Guid;
        can = Database.Get<PropsDatabase>().Values.OfType<LockHpPropConfig>().First();
        begun.IsCompletePlayIndependently = true;
        if (hero != null)
        {
            begun.HeroData.AddHero(hero.Value);
            begun.CurrentHeroGuid = hero.Value;
        }
        BeginDay(begun);
        begun.PropData.AddProp(can.Guid, 3);
        begun.ModifyRefreshTick(Tickets);
        begun.ModifyRebornTick(Tickets);
        begun.BartendingData.PossessBartendPossessEffectiveDataList.Add(new() { Guid = Bartender.Recipes[0].Guid, isFormula = true });
    }

    public virtual void Dispose()
    {
        TrustedClock.Synchronise(null);
        game.Dispose();
        GC.SuppressFinalize(this);
    }

    protected static EnemySpawnComponent Director => GameHost.Current.Stage.Director;
    protected static BattleContext Battle => BattleContext.Running;

    protected static void Spend(bool isReborn)
    {
        if (!Account.Instance.SpendTicket(Director.Snapshot, isReborn))
            throw new InvalidOperationException("He has no tickets left.");
        GameHost.Current.SaveAccount();
    }

    static void Fall() => Battle.World.Put(Battle.Hero, new Dead());
    static void End(BattleResult result) => Battle.Events.Raise(new OnBattleFinish(result));

    protected static Entity Call(float x) =>
        Director.Night.Creatures.GenerateEnemy(Director.Night.Creatures.Templates.Keys.First(), new(x, 0), new LockPlayEnemySpawnDir());

    static void Fell<T>() where T : struct
    {
        Entity boss = Call(5);
        Battle.World.Add<T>(boss);
        Battle.World.Put(boss, new Dead());
    }

    protected static void FellSmallBoss() => Fell<SmallBoss>();

    /// <summary>Fells the boss together with those who stand around him.</summary>
    static void FellBoss()
    {
        for (int x = 6; x < 12; x++)
            Call(x);
        Fell<Boss>();
    }

    static void FallWithBoss()
    {
        Fall();
        FellBoss();
    }

    static void Bet()
    {
        Battle.Get<EndlessDeals>().Sign(Battle.Gains);
        Battle.Gains.ModifyCoinWithOutAddition(Touched);
    }

    static void WinBet()
    {
        Bet();
        Fell<Boss>();
    }

    void Rage()
    {
        Battle.World.Get<FanaticismData>(Battle.Hero).Value = 1;
        game.WaitFor("frenzy", static () => Battle.World.Has<FanaticismStatus>(Battle.Hero));
    }

    /// <summary>They come from so far away that he fells nobody meanwhile.</summary>
    static void ComeMany()
    {
        for (int i = 0; i < Many; i++)
            Call(30 + i);
    }

    static void PutGun() => Battle.Frame.Find<Crates>()!.Use(
        Database.Get<PropsDatabase>().Values.Find(static prop => prop is SentryGunPropConfig)!, Battle.Services.CenterControlComponent.PlayerPosProp);

    protected static void Rise() => Battle.Gains.ModifyExp(Battle.Gains.LevelUpNeed(Battle.Gains.Level + 1)).Forget();
    protected static void OpenChest(Rarity rarity) => Battle.Events.Raise(new OnClaimTreasureChestEvent(rarity));

    /// <summary>Rises two levels: he looks at other cards, takes none, and is offered some for the next level.</summary>
    void RiseTwice()
    {
        Rise();
        game.WaitFor<LevelUpChooseUIForm>();
        Spend(isReborn: false);
        game.Finish(game.Forms.Get<LevelUpChooseUIForm>()!.Close());
        game.WaitFor("street", static () => !Battle.Clock.IsPaused);
        Rise();
    }

    void TakeHalfOfChest()
    {
        while (Battle.Gains.CanAddNewWeapon)
            Battle.Gains.GetWeapon(Battle.Gains.GetNewWeaponList(1)[0]);
        OpenChest(Rarity.Epic);
        game.Press("Take");
        game.WaitFor("a part", static () => Battle.Gains.WeaponDictionary.Exists(static weapon => weapon.WeaponParts.Count > 0), seconds: 20);
    }

    void GetUp()
    {
        Battle.World.Get<MechanicsData>(Battle.Hero).ReviveCount = 0;
        Fall();
        game.WaitFor<BattleFinishUIForm>();
        game.Press("AdReborn");
        game.WaitFor("street", static () => !Director.Snapshot!.m_IsOver);
    }

    /// <summary>One of each kind comes into his hands in the same moment, and he leaves so many ticks later.</summary>
    void Touch(int ticks)
    {
        Vector2 here = Director.Snapshot!.m_HeroPos;
        Particles particles = Battle.Particles;
        int coins = (int)MathF.Ceiling(Touched / (1 + Battle.Gains.GetCoinAddition())); // higher tides pay more for them
        List<Entity> things =
        [
            particles.CreatePickup(Battle.World, SpriteSheetParticleValue.Exp1, here, new Exp { Count = Battle.Gains.LevelUpNeed(Battle.Gains.Level + 1) }),
            particles.CreatePickup(Battle.World, SpriteSheetParticleValue.Coin, here, new Coin { Count = coins }),
            particles.CreatePickup(Battle.World, SpriteSheetParticleValue.Coin, here, new EnemyMaterial { Count = 1, Guid = material }),
            Director.Night.Pickups.GenerateTreasureChest(here, Rarity.Epic),
        ];
        if (ticks > 0) // else it lies there again, and he takes it if he goes on
            things.Add(can.Create(Battle, new(can.Guid, AirDropFrom.Default), here));
        things.ForEach(Battle.World.Add<ClaimPropsState>);
        for (int i = 0; i < ticks; i++)
            Battle.Advance(BattleClock.Tick);
    }

    static void LoseThings()
    {
        Vector2 beside = Director.Snapshot!.m_HeroPos + new Vector2(0, 9);
        Battle.Particles.CreatePickup(Battle.World, SpriteSheetParticleValue.Coin, beside, new Coin { Count = Touched });
        Battle.Particles.CreatePickup(Battle.World, SpriteSheetParticleValue.Exp1, beside, new Exp { Count = 1 });
    }

    Moment[] Moments() =>
    [
        new("in the middle", static () => { }),
        new("after the settings", GameHost.Current.SaveAccount),
        .. place == "first night" ? [] : (Moment[])
        [
            new("at a level-up", Rise, game.Forms.Has<LevelUpChooseUIForm>),
            new("in a chest", static () => OpenChest(Rarity.Normal), game.Forms.Has<TreasureChestUIForm>) { Keeps = { ["parts in chests"] = 1 } },
            .. Enumerable.Range(0, 3).Select(ticks => new Moment($"{ticks} ticks after he has touched something", () => Touch(ticks))
            {
                Pays = { ["coins"] = ticks == 0 ? 0 : Touched, ["materials"] = 1, ["cans"] = ticks == 0 ? 0 : -1 },
                Keeps = { ["parts in chests"] = Parts, ["coins here"] = Touched },
            }),
            new("while coins and gems lie about", LoseThings) { Keeps = { ["coins here"] = Touched } },
            new("after a ticket", static () => Spend(isReborn: false)) { Pays = { ["tickets"] = -1 } },
            new("before other cards", static () => { Rise(); Spend(isReborn: false); }, game.Forms.Has<LevelUpChooseUIForm>),
            new("before other weapons", static () => { OpenChest(Rarity.Normal); Spend(isReborn: false); }, game.Forms.Has<TreasureChestUIForm>)
            {
                Keeps = { ["parts in chests"] = 1 },
            },
            new("after other cards", RiseTwice, game.Forms.Has<LevelUpChooseUIForm>) { Pays = { ["tickets"] = -1 } },
            new("in a frenzy", Rage, static () => Battle.World.Has<FanaticismStatus>(Battle.Hero)),
        ],
        .. place is "first night" or "run" ? [] : (Moment[])
        [
            new("falling", Fall, static () => Director.Snapshot!.m_IsOver),
            new("fallen", Fall, game.Forms.Has<BattleFinishUIForm>),
            new("after half a chest", TakeHalfOfChest, () => game.Find("Take") != null) { Keeps = { ["parts in chests"] = Parts - 1 } },
            new("up again", GetUp) { Pays = { ["tickets"] = -1 } },
            new("before a crowd", ComeMany, static () => Director.EnemyCount >= Many),
            new("beside a gun", PutGun, static () => Battle.World.Query<SentryGun>().Count == 1),
            .. begun.CurrentHero!.AdditionalFeatures.Exists(static entry => entry is SelfAssemblyStatEntry) ? (Moment[])
            [
                new("in pieces", static () => Battle.World.Put(Battle.Hero, new SelfAssemblyState()),
                    static () => Battle.World.Query<AssemblyPart>().Count > 0),
            ] : [],
        ],
        .. place == "endless" ? (Moment[])
        [
            new("before a store", FellSmallBoss, static () => Director.Snapshot!.m_FelledBosses.Count > 0),
            new("in a store", FellSmallBoss, game.Forms.Has<EndlessBossStoreUIForm>),
            new("with a bet open", Bet) { Pays = { ["coins"] = Touched - Coins }, Keeps = { ["coins here"] = Touched - Coins } },
            new("with a bet won before a store", WinBet, static () => Director.Snapshot!.m_FelledBosses.Count > 0)
            {
                Pays = { ["coins"] = 2 * Touched }, Keeps = { ["coins here"] = 2 * Touched },
            },
            new("with a bet won in a store", WinBet, game.Forms.Has<EndlessBossStoreUIForm>)
            {
                Pays = { ["coins"] = 2 * Touched }, Keeps = { ["coins here"] = 2 * Touched },
            },
        ]
        : place == "first night" ? [] :
        [
            place == "run" ? new("at the end of the lane", static () => End(BattleResult.Victory), static () => Director.Snapshot!.m_IsOver)
                : new("while the boss bursts", FellBoss, static () => !Battle.Clock.IsPaused && !Battle.Services.CenterControlComponent.FollowPlayer),
            new("on the finish screen", static () => End(BattleResult.Victory), game.Forms.Has<BattleFinishUIForm>),
            .. place == "run" ? [] : (Moment[])
            [
                new("fallen with the boss", FallWithBoss, () => game.Forms.Has<BattleFinishUIForm>() && Director.Snapshot!.m_Result == BattleResult.Victory),
            ],
        ],
    ];

    /// <summary>What was there twice, or not at all.</summary>
    /// <param name="isTried">By the numbers of moment and way.</param>
    public List<string> FindLosses(string place, MapMode mode, Func<int, int, bool> isTried)
    {
        (this.place, this.mode, plain) = (place, mode, null);
        map = Prepare();
        var losses = new List<string>();
        foreach ((int number, Moment moment) in Moments().Index())
        {
            try
            {
                losses.AddRange(Try(moment, ways.Where((_, way) => isTried(number, way))).Select(loss => $"{moment.Name}, {loss}"));
            }
            catch (TimeoutException error)
            {
                losses.Add($"{moment.Name}: {error.Message}");
                Leave();
            }
        }
        return losses;
    }

    string place = "";
    MapMode mode;
    MapConfig map = null!;
    /// <summary>What a night pays in which nothing happens.</summary>
    Dictionary<string, long>? plain;
    /// <summary>Coins that lay about when he went on. The hero of a run may have touched them before he leaves again.</summary>
    long withinReach;

    MapConfig Prepare()
    {
        List<MapConfig> maps = Database.Get<MapDatabase>().Values;
        begun.IsCompleteBeginnerTutorial = place != "first night";
        if (place != "festival")
            return place switch { "first night" => FirstNight.Map!, "run" => maps.OfType<ParkourMapConfig>().First(), _ => maps[0] };
        StoreActivityConfig festival = Database.Get<ActivityDatabase>().Values.OfType<StoreActivityConfig>().First();
        DateTime end = TrustedClock.Now.AddDays(festival.StoreDelayCloseDay).AddHours(5); // tomorrow nobody finds its coins any more
        begun.ActivityData.AddNewActivity(festival.CreateAccountData("festival", end.AddDays(-9), end)!);
        begun.ActivityData.ResetAllActivityData(TrustedClock.Now);
        return maps[0];
    }

    /// <summary>Begins a day without crates, for chance is in them, and with every gift for nights taken.</summary>
    static void BeginDay(Account account)
    {
        account.ResetIfDue(TrustedClock.Now);
        account.DoubleCoinCount = 0;
        foreach (MaterialBoxMaterial crate in Database.Get<MaterialBaseDatabase>().GetMaterials<MaterialBoxMaterial>())
        {
            account.MaterialPackData.UnlockBox(crate.Guid);
            account.MaterialPackData.RecordBox(crate.Guid, crate.MaxCount);
        }
    }

    static void SetClock(int days) => TrustedClock.Synchronise(TrustedClock.Computer.GetUtcNow().AddDays(days));

    IEnumerable<string> Try(Moment moment, IEnumerable<string> ways)
    {
        SetClock(days: 0);
        Account.LoadSave(begun.Copy());
        game.Game.SaveAccount();
        Arrive(game.Game.Stage.Enter(map, mode, place == "ranked" ? new(false, false, []) : null));
        Earn();
        Dictionary<string, long> kept = Keep();
        int saves = Director.Snapshot!.m_Number, chests = ChestsToCome;
        moment.Begin();
        if (moment.Seen != null)
            game.WaitFor(moment.Name, moment.Seen);
        (string, byte[]?)[] killed = Files();
        (bool isSaved, bool isOver) = (Director.Snapshot.m_Number > saves, Director.Snapshot.m_IsOver);
        Director.SaveMoment(); // as a closed window does
        (string, byte[]?)[] closed = Files();
        (kept, Dictionary<string, long> there) = (Sum(kept, moment.Keeps), Keep());
        kept["parts in chests"] += Math.Clamp(there["parts in chests"] - kept["parts in chests"], 0, chests - ChestsToCome); // one may come to his feet
        if (Difference(kept, there) is { } lost)
            yield return $"written down: {lost}";

        if (isOver)
            game.WaitFor("end", game.Forms.Has<BattleFinishUIForm>);
        ResultUIForm.Show(BattleSettlement.LeftBy(mode));
        Dictionary<string, long> stayed = Look();
        if (Director.Snapshot.m_Result != BattleResult.Victory && Difference(Sum(plain ??= stayed, moment.Pays), stayed) is { } unpaid)
            yield return $"given up: {unpaid}";
        ResultUIForm.Show(BattleResult.Victory); // what was on its way when he left
        if (Difference(stayed, Look()) is { } again)
            yield return $"counted again: {again}";
        (string, byte[]?)[] settled = Files();
        if (place == "first night")
            game.WaitFor<HallUIForm>(); // he is led home by himself, and that must not happen to the next one
        Leave();
        if (Resume(settled) != null)
            yield return "counted, and still offered";
        if (place == "first night")
            yield break; // it begins anew

        Dictionary<string, long> won = isOver ? stayed : Win(closed);
        foreach (string way in ways)
        {
            SetClock(days: 0);
            bool wins = way.EndsWith("won", StringComparison.Ordinal);
            if (wins && mode == MapMode.Endless)
                continue;
            Dictionary<string, long> wanted = wins ? won : isSaved || way.StartsWith("closed", StringComparison.Ordinal) ? stayed : plain!;
            if (Go(way, killed, closed, moment.Seen) is { } fault)
                yield return $"{way}: {fault}";
            else if (Difference(Sum(wanted, new() { ["coins"] = Math.Clamp(Look()["coins"] - wanted["coins"], 0, withinReach) }), Look()) is { } other)
                yield return $"{way}: {other}";
            Leave();
        }
    }

    /// <summary>Nobody looks at the way.</summary>
    protected void Arrive(Task going)
    {
        game.Haste = 5 * Haste;
        game.Finish(going);
        game.WaitFor("start", static () => Director.Start);
        game.Haste = Haste;
    }

    /// <summary>What is wrong on this way.</summary>
    string? Go(string way, (string, byte[]?)[] killed, (string, byte[]?)[] closed, Func<bool>? seen)
    {
        BattleSnapshot? night = null;
        withinReach = 0;
        foreach (string step in way.Split(", "))
        {
            switch (step)
            {
                case "killed" or "closed" when night == null || night.m_IsOver:
                    night = Resume(step == "killed" ? killed : closed);
                    break;
                case "killed" or "closed":
                    if (step == "closed")
                        Director.SaveMoment();
                    (string, byte[]?)[] files = Files();
                    Leave();
                    night = Resume(files);
                    break;
                case "a day later":
                    SetClock(days: 1);
                    BeginDay(Account.Instance);
                    break;
                case "on" when !night!.m_IsOver:
                    long coins = CoinsOf(night);
                    Arrive(game.Game.Stage.Resume(night));
                    long found = (long)Battle.Gains.Coin
                        + Battle.World.Query<Coin>(typeof(Destroy)).ToList().Sum(static coin => Battle.World.Get<Coin>(coin).Count);
                    if (Math.Abs(found - coins) > tolerance["coins here"])
                        return $"he goes on with {found} coins instead of {coins}";
                    if (place == "run")
                        withinReach = found - (long)night.m_Coin;
                    if (seen != null && way.StartsWith("closed", StringComparison.Ordinal))
                        game.WaitFor("the same again", seen); // what he hadn't chosen yet is offered again
                    break;
                case "fallen" or "won" when !night!.m_IsOver:
                    End(step == "won" ? BattleResult.Victory : BattleResult.Defeat);
                    game.WaitFor("end", static () => Director.Snapshot!.m_IsOver);
                    ResultUIForm.Show(Director.Snapshot!);
                    break;
                case "left" when !night!.m_IsOver:
                    ResultUIForm.Show(BattleSettlement.LeftBy(mode));
                    break;
                case "home" when !night!.m_IsOver:
                    ResultUIForm.GiveUp(night);
                    break;
                case "home" or "left" or "fallen" or "won":
                    ResultUIForm.Show(night!);
                    break;
            }
            if (night == null)
                return "the night is gone";
        }
        return null;
    }

    protected void Earn()
    {
        Director.Time = Seconds;
        Battle.Gains.ModifyCoinWithOutAddition(Coins);
        Battle.Gains.ActivityCoin = FestivalCoins;
        Battle.Services.EnemySpawn.MaterialDictionary[material] = Materials;
        Battle.Frame.Find<Crates>()!.UsedPropList.Add(new(can.Guid, AirDropFrom.Default));
        Battle.Frame.Find<GroundLoot>()!.CollectionList.Add(curiosity);
        Battle.Gains.HasCd = true;
        LevelStatisticsSystem kills = Battle.Frame.Find<LevelStatisticsSystem>()!;
        (kills.KillEnemyCnt, kills.KillEnemyTypeDic[0]) = (Kills, Kills);
        Director.SaveMoment(); // half a minute has passed
    }

    /// <summary>What it would have paid if he had won it then.</summary>
    Dictionary<string, long> Win((string, byte[]?)[] files)
    {
        BattleSnapshot night = Resume(files)!;
        (night.m_IsOver, night.m_Result) = (true, BattleResult.Victory);
        ResultUIForm.Show(night);
        Dictionary<string, long> won = Look();
        Leave();
        return won;
    }

    /// <summary>None when he has what he should.</summary>
    protected static string? Difference(Dictionary<string, long> wanted, Dictionary<string, long> found)
    {
        string[] other = [.. from thing in wanted
            where Math.Abs(found[thing.Key] - thing.Value) > tolerance.GetValueOrDefault(thing.Key)
            select $"{found[thing.Key]} {thing.Key} instead of {thing.Value}"];
        return other.Length > 0 ? string.Join(", ", other) : null;
    }

    static Dictionary<string, long> Sum(Dictionary<string, long> all, Dictionary<string, long> more) =>
        all.ToDictionary(static thing => thing.Key, thing => thing.Value + more.GetValueOrDefault(thing.Key));

    /// <summary>What he has at home.</summary>
    protected Dictionary<string, long> Look()
    {
        Account account = Account.Instance;
        return new()
        {
            ["coins"] = account.Coin.Value,
            ["materials"] = account.MaterialPackData.GetMaterialCount(material),
            ["cans"] = account.PropData.PropDic.GetValueOrDefault(can.Guid),
            ["tickets"] = account.RefreshTicket.Value + account.RebornTicket.Value,
            ["drinks"] = account.BartendingData.PossessBartendPossessEffectiveDataList.Count,
            ["nights"] = account.StatisticsData.Nights,
            ["kills"] = account.StatisticsData.GetStatisticsCount(AchievementDataType.Fight, "Kill"),
            ["lessons"] = account.HeroData.HeroExpGained,
            ["curiosities"] = account.CollectionData.GetCollectionsCount(),
            ["records"] = account.CdData.OwnedList.Count,
            ["festival coins"] = account.ActivityData.ActivityItemDatas.OfType<StoreActivityItemData>().Sum(static festival => festival.CoinCount),
        };
    }

    /// <summary>What there is to find for whoever goes on, as it was last written down.</summary>
    static Dictionary<string, long> Keep()
    {
        BattleSnapshot night = Director.Snapshot!;
        return new()
        {
            ["parts in chests"] = night.m_BattleTreasureChestDetails.Where(chest => Vector2.Distance(new(chest.m_Pos.X, chest.m_Pos.Y), night.m_HeroPos) < 1)
                .Sum(static chest => HeroGains.PartsInChest(chest.m_Rarity)),
            ["coins here"] = CoinsOf(night),
        };
    }

    static int ChestsToCome => Director.Snapshot!.m_ThingsOfRound?.Count(static thing => thing.X == (int)Thing.Chest) ?? 0;

    /// <summary>Counts the coins of a night with those that lie about, out of view and in it; beside them are those of festivals.</summary>
    static long CoinsOf(BattleSnapshot night) => (long)night.m_Coin
        + night.m_TypeStoreObjectQueue[typeof(GroundLoot)].OfType<int>().Where(static (_, index) => index % 2 == 0).Sum();

    protected void Leave()
    {
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Finish(game.Game.Stage.Leave());
    }

    protected string[] Names => [GameHost.AccountFile, BattleSnapshot.FileName];
    protected (string Name, byte[]? Content)[] Files() => [.. Names.Select(name => Path.Combine(game.Game.Save.DirPath, name))
        .Select(static file => (file, File.Exists(file) ? File.ReadAllBytes(file) : null))];

    /// <summary>A new start finds these files.</summary>
    protected BattleSnapshot? Resume((string Name, byte[]? Content)[] files)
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
