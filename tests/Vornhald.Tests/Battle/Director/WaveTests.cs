using Engine;
using Engine.Audio;
using Engine.Services;
using Microsoft.Extensions.Logging.Abstractions;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public sealed class WaveTests : IDisposable
{
    static readonly EnemyConfig kind = Content.Load<EnemyDatabase>().Values.Find(kind => kind.FolderName == "" && kind.EnemyDataConfigs[0].Name == "plain")!;

    readonly TestApp app = new();

    HeadlessBattle Play(params EnemyGroupConfig[] rounds) => Play(new EnemyGroupConfigAsset { EnemyGroupConfigs = [.. rounds] });

    HeadlessBattle Play(EnemyGroupConfigAsset waves, MapMode mode = MapMode.Easy, IAnalytics? analytics = null)
    {
        string own = $"{Guid.NewGuid()}", endless = $"{Guid.NewGuid()}"; // others play at the same time
        Database.SetConfig(waves, own);
        Database.SetConfig(new EndlessEnemyGroupConfigAsset { EndlessEnemyGroupConfigs = [own] }, endless);
        var map = new MapConfig
        {
            OverseasEasyEnemyGroupConfigAsset = own, OverseasStandardEnemyGroupConfigAsset = own, OverseasEndlessEnemyGroupConfigAsset = endless,
        };
        var battle = new HeadlessBattle(app.App, map)
        {
            Systems =
            [
                typeof(HeroGains), typeof(NightLedger), typeof(LevelStatisticsSystem),
                typeof(GroundLoot), typeof(Crates), typeof(DamageSystem), // which the snapshot asks
                typeof(DropSystem),
            ],
            Steer = static _ => Vector2.UnitX, // his first step sets the hero free
            Analytics = analytics, Audio = new AudioSystem("", NullLogger.Instance, withDevice: false),
        };
        battle.Enter(mode);
        battle.Play(0.1f);
        return battle;
    }

    static EnemySubGroupConfig Creatures(int count, float overSeconds = 0, float delay = 0) => new()
    {
        TotalCount = count,
        Delay = delay,
        RefreshType = overSeconds == 0 ? EnemySpawnRefreshType.Instant : EnemySpawnRefreshType.Continuous,
        RefreshTime = overSeconds,
        EnemyParams = [new EnemyParam { Guid = kind.Guid, DataGuid = kind.EnemyDataConfigs[0].Guid }],
        EnemySpawnCenter = new RelativeEnemySpawnCenter(),
        EnemySpawnShape = new OutOfScreenRectangularRingShape { Width = 3 },
        EnemySpawnDir = new LockPlayEnemySpawnDir { UpdatePlayerPos = true },
    };

    [Fact]
    public void Rounds_follow_each_other_and_spread_their_creatures()
    {
        HeadlessBattle battle = Play(
            new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(10, overSeconds: 5)] },
            new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(4, delay: 1)] });
        battle.Play(2.4f);
        Assert.Equal((0, 4), (battle.Director.Round, battle.Director.EnemyCount));
        battle.Play(2.8f);
        Assert.Equal((1, 10), (battle.Director.Round, battle.Director.EnemyCount));
        battle.Play(1);
        Assert.Equal([10, 4], battle.Director.Night.Creatures.Fighting.ToList().CountBy(it => battle.World.Get<Recycle>(it).GroupID)
            .Select(static group => group.Value));
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void The_song_pauses_after_a_verse_and_its_chorus_and_before_the_night_rises()
    {
        const int Seconds = 22;
        HeadlessBattle battle = Play([.. new[] { 0, 0, 0, 0, 1, 2, 2 }.Select(static stage =>
            new EnemyGroupConfig { StageIndex = stage, EnemySubGroupConfigs = [Creatures(1, overSeconds: Seconds)] })]);
        float[][] stages = [.. Enumerable.Range(0, 7).Select(_ => Enumerable.Range(0, Seconds).Select(_ =>
        {
            battle.Play(1);
            return battle.Audio!.Mixer.Stage;
        }).ToArray())];
        Assert.Equal([false, false, true, false, true, true, false], stages.Select(static wave => wave.Any(static stage => stage < 0)));
        Assert.Equal([0, 0, 0, 0, 1, 2, 2], stages.Select(static wave => wave[^3]));
    }

    [Theory]
    [InlineData(MapMode.Easy, 10, 50)]
    [InlineData(MapMode.Easy, 610, 45)]
    [InlineData(MapMode.Standard, 1000, 25)]
    public void A_crowd_slows_down_those_who_want_to_come(MapMode mode, int crowd, int come)
    {
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset
        {
            EnemyGroupConfigs = [new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(crowd), Creatures(100, overSeconds: 10)] }],
        }, mode);
        battle.Play(4.95f);
        Assert.InRange(battle.Director.EnemyCount - crowd, come - 1, come + 1);
    }

    /// <summary>A pet hastens the creatures in a frenzy: they come sooner one after the other, but not all at once.</summary>
    [Fact]
    public void A_new_pace_counts_from_now_on()
    {
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(100, overSeconds: 10)] });
        battle.Play(5);
        int before = battle.Director.EnemyCount;
        battle.Battle.Get<StagePets>().FanaticismEnemySpawnAddRatio = 0.5f;
        battle.World.Put(battle.Hero, new FanaticismStatus(99));
        battle.Play(0.5f);
        Assert.InRange(battle.Director.EnemyCount, before + 9, before + 11);
        battle.World.Remove<FanaticismStatus>(battle.Hero);
        battle.Play(1);
        Assert.InRange(battle.Director.EnemyCount, before + 18, before + 22);
    }

    /// <summary>They come every ten seconds.</summary>
    [Fact]
    public void Who_closes_the_game_holds_up_nobody()
    {
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, delay: 99)] });
        battle.Director.Night.Groups.StartSpawnGroup(new EnemyGroupConfig(), Creatures(2, overSeconds: 20), default, past: 9).Forget();
        battle.Play(1.5f);
        Assert.Equal(1, battle.Director.EnemyCount);
    }

    /// <summary>
    /// They come although the waves send hardly anybody, after him and not all at once, and make nobody richer. Those who only pass by
    /// are no company.
    /// </summary>
    [Theory, InlineData(MapMode.Standard, true), InlineData(MapMode.Endless, true), InlineData(MapMode.Easy, false)]
    public void In_nights_that_boards_count_nobody_walks_alone(MapMode mode, bool hasCompany)
    {
        EnemySubGroupConfig passing = Creatures(1000, overSeconds: 100, delay: 500);
        (passing.DeadInNextGroup, passing.EnemySpawnDir) = (true, new FixedEnemySpawnDir());
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset
        {
            EnemyGroupConfigs = [new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(10, overSeconds: 500), passing] }],
        }, mode);
        battle.Play(60);
        Assert.Equal(hasCompany, battle.Director.EnemyCount > 40);
        Assert.All(battle.Director.Night.Creatures.Fighting.ToList(), creature => Assert.True(battle.World.Has<UpdateDir>(creature)));
        foreach (Entity creature in battle.Director.Night.Creatures.Fighting.ToList())
            battle.World.Add<Dead>(creature);
        battle.Play(0.1f);
        Assert.InRange(battle.World.Query<Exp>().Count, 0, 2);
        battle.Play(1);
        Assert.InRange(battle.Director.EnemyCount, hasCompany ? 10 : 0, 30);
    }

    /// <summary>Whatever the tide: the strong meet many at once, and the boss brings a crowd that lasts. Neither gives more away.</summary>
    [Fact]
    public void Strong_heroes_begin_in_a_crowd_and_bosses_bring_one()
    {
        foreach (MapConfig map in Content.Load<MapDatabase>().Values.Where(static map => map is not ParkourMapConfig && !map.IsBeginnerMap))
        {
            foreach (MapMode mode in (ReadOnlySpan<MapMode>)[MapMode.Easy, MapMode.Normal, MapMode.Nightmare])
            {
                if (map.GetEnemyGroupConfigAsset(mode) is not { } waves)
                    continue;
                List<EnemyGroupConfig> rounds = waves.EnemyGroupConfigs;
                Assert.Same(rounds[0], Crowds.For(waves, 0, strength: 0));
                EnemyGroupConfig first = Crowds.For(waves, 0, strength: 1), boss = Crowds.For(waves, rounds.Count - 1, strength: 0);
                Assert.InRange(Pace(first) / Pace(rounds[0]), 1.5f, 6);
                Assert.Equal(Pace(rounds[0]) * rounds[0].Ratio, Pace(first) * first.Ratio, 0.1f);
                Assert.True(boss.MaxTime >= 600 && Pace(boss) > Pace(rounds[^1]), $"{map.Scene} {mode}");
            }
        }

        static float Pace(EnemyGroupConfig round) => round.EnemySubGroupConfigs.Sum(static group => group.TotalCount) / round.MaxTime;
    }

    [Theory]
    [InlineData(1, true, false, false)]
    [InlineData(1, false, false, true)]
    [InlineData(1, false, true, false)]
    [InlineData(100, false, false, false)]
    public void At_the_end_of_a_tide_the_water_takes_who_lets_go(float untilEnd, bool steers, bool isHeld, bool falls)
    {
        EnemyGroupConfig later = new() { EnemySubGroupConfigs = [Creatures(1, delay: 200)] };
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, delay: untilEnd)] }, later, later, later);
        battle.Steer = _ => steers ? Vector2.UnitX : Vector2.Zero;
        if (isHeld)
            battle.World.Put(battle.Hero, new Imprison { Time = 30 });
        battle.Play(25);
        var deeds = new NightDeeds();
        HeroRecord.WriteDeeds(battle.Battle, deeds);
        Assert.Equal((falls, falls), (battle.World.Has<Dead>(battle.Hero), deeds.HasLetGo));
    }

    [Fact]
    public void The_water_waits_for_whoever_reads()
    {
        EnemyGroupConfig later = new() { EnemySubGroupConfigs = [Creatures(1, delay: 200)] };
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, delay: 1)] }, later, later, later);
        battle.Steer = _ => Vector2.UnitX;
        battle.Play(8);
        battle.Steer = _ => Vector2.Zero;
        battle.Play(4);
        float health = Health();
        TimeSystem.Pause();
        battle.Play(30);
        TimeSystem.Resume();
        battle.Play(4);
        Assert.Equal(health, Health());
        battle.Play(2);
        Assert.True(Health() < health);

        float Health() => battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue;
    }

    [Fact]
    public void Who_gathers_nothing_still_has_something_to_choose()
    {
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, delay: 200)] });
        battle.Gains.ChooseLevelUp = (_, _) => Task.CompletedTask;
        battle.Play(44);
        Assert.Equal(2, battle.Gains.Level);
        battle.Play(44);
        Assert.Equal(3, battle.Gains.Level);
        Assert.Empty(app.Logged);
    }

    /// <summary>However dear a level has become: whoever gathers what falls has it in time, and sooner than who doesn't.</summary>
    [Theory]
    [InlineData(1, 20, 32)]
    [InlineData(0.6f, 20, 32)]
    [InlineData(0.1f, 38, 44)]
    public void Gems_count_to_the_end(float gathered, float least, float most)
    {
        const int Level = 24;
        const float Falls = 200; // a fifth of what he would need, and less with each level
        HeadlessBattle battle = Play(new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, delay: 900)] });
        var levels = new List<float>();
        battle.Gains.ChooseLevelUp = (_, _) =>
        {
            levels.Add(battle.Director.Time);
            return Task.CompletedTask;
        };
        battle.Gains.GainExp(Enumerable.Range(2, Level - 1).Sum(battle.Gains.LevelUpNeed));
        for (int seconds = 0; seconds < 200; seconds++)
        {
            battle.World.Create(new ExpDrop { Count = Falls }, new Dead(), new LocalToWorld());
            battle.Director.GatherExp(Falls * gathered);
            battle.Play(1);
        }
        float[] waits = [.. levels.Zip(levels.Skip(1), static (one, next) => next - one).TakeLast(3)];
        Assert.All(waits, wait => Assert.InRange(wait, least, most));
    }

    /// <summary>A chest and some gems lie in his way, whoever counts the night; later loops have only what their waves name.</summary>
    [Theory, InlineData(MapMode.Easy), InlineData(MapMode.Standard), InlineData(MapMode.Endless)]
    public void Every_night_begins_with_something_to_choose(MapMode mode)
    {
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset
        {
            EnemyGroupConfigs = [new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1,
            overSeconds: 20)] }]
        }, mode);
        battle.Play(20);
        Assert.Equal(1, battle.World.Query<TreasureChest>().Count);
        Assert.InRange(battle.World.Query<Exp>().ToList().Sum(gem => battle.World.Get<Exp>(gem).Count), battle.Gains.LevelUpNeed(2) * 0.9f, 100);
    }

    /// <summary>Where a night ends with its boss the others wait for him; without end they don't.</summary>
    [Theory, InlineData(MapMode.Easy, 0), InlineData(MapMode.Endless, 1)]
    public void An_endless_night_goes_on_while_a_boss_lives(MapMode mode, int round)
    {
        EnemySubGroupConfig boss = Creatures(1);
        boss.WaitAllDead = true;
        EnemyGroupConfig next = new() { EnemySubGroupConfigs = [Creatures(1, delay: 60)] };
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset
        {
            EnemyGroupConfigs = [new EnemyGroupConfig { EnemySubGroupConfigs = [boss,
            Creatures(1, delay: 2)] }, next]
        }, mode);
        battle.Play(4);
        Assert.Equal(round, battle.Director.Round);
    }

    /// <summary>How long a boss takes nobody knows, so nobody is told.</summary>
    [Theory, InlineData(MapMode.Easy, 0, 25), InlineData(MapMode.Easy, 1, 5), InlineData(MapMode.Easy, 2, 0), InlineData(MapMode.Endless, 0, 0)]
    public void Who_falls_hears_when_the_boss_would_have_come(MapMode mode, int round, float seconds)
    {
        EnemyGroupConfig Round(float length) => new() { EnemySubGroupConfigs = [Creatures(1, delay: length)] };
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset { EnemyGroupConfigs = [Round(20), Round(10), Round(96)] }, mode);
        Assert.Equal(seconds, new BattleSnapshot { m_MapMode = mode, m_EnemyGroupIndex = round, m_RoundTime = 5 }.SecondsLeft(battle.MapConfig));
    }

    [Fact]
    public void Waves_like_others_keep_their_rounds_and_change_their_guests()
    {
        EnemyParam common = new() { DataGuid = Guid.NewGuid(), Weight = 3 }, rare = new() { DataGuid = Guid.NewGuid() };
        EnemyParam stranger = new() { DataGuid = Guid.NewGuid(), Weight = 2 };
        EnemyGroupConfig Round(string name, params EnemyParam[] guests) =>
            new() { Comment = name, EnemySubGroupConfigs = [new EnemySubGroupConfig { TotalCount = 7, EnemyParams = [.. guests] }] };
        Database.SetConfig(new EnemyGroupConfigAsset
        {
            CoinPutInterval = 35, EnemyGroupConfigs = [Round("first", common, rare), Round("second", rare),
            Round("third", common)]
        }, "as usual");
        EnemyGroupConfigAsset waves = new EnemyGroupConfigAsset
        {
            Like = "as usual", Recasts = [new Recast { Instead = common, Comes = [stranger] }], Rounds = { [1] = Round("new", stranger) },
        }.Whole;
        Assert.Equal(["first", "new", "third"], waves.EnemyGroupConfigs.ConvertAll(static round => round.Comment));
        Assert.Equal([(stranger.DataGuid, 6), (rare.DataGuid, 1)],
            waves.EnemyGroupConfigs[0].EnemyParams.Select(static guest => (guest.DataGuid, guest.Weight)));
        Assert.Equal((7, 35), (waves.EnemyGroupConfigs[0].EnemySubGroupConfigs[0].TotalCount, waves.CoinPutInterval));
    }

    [Fact]
    public void Creatures_of_a_round_fall_when_it_ends_and_when_its_loop_does()
    {
        EnemySubGroupConfig guests = Creatures(3);
        guests.DeadInNextGroup = true;
        HeadlessBattle battle = Play(
            new EnemyGroupConfig { EnemySubGroupConfigs = [guests, Creatures(1, overSeconds: 2)] },
            new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, overSeconds: 60)] });
        battle.Play(1.5f);
        Assert.Equal(3, battle.Director.EnemyCount);
        battle.Play(2);
        Assert.Equal((1, 1), (battle.Director.Round, battle.Director.EnemyCount));

        using var loop = new CancellationTokenSource();
        battle.Director.Night.Groups.StartSpawnGroup(new EnemyGroupConfig(), guests, loop.Token).Forget();
        battle.Play(0.2f);
        Assert.Equal(4, battle.Director.EnemyCount);
        loop.Cancel();
        battle.Play(1.2f);
        Assert.Equal(1, battle.Director.EnemyCount);
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void A_group_that_has_missed_its_round_doesnt_hold_up_the_next()
    {
        HeadlessBattle battle = Play(
            new EnemyGroupConfigAsset
            {
                EnemyGroupConfigs =
                [
                    new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, overSeconds: 1)] },
                    new EnemyGroupConfig { PartLoopUse = true, UseLoop = new(1, -1) },
                    new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, overSeconds: 60)] },
                ],
                AsyncEnemyGroupConfigs =
                [
                    new AsyncEnemyGroupConfig { RoundRange = new(1, 1), EnemySubGroupConfigs = [Creatures(50)] },
                    new AsyncEnemyGroupConfig { RoundRange = new(2, 2), EnemySubGroupConfigs = [Creatures(5)] },
                ],
            }, MapMode.Endless);
        battle.Play(2);
        Assert.Equal((2, 6), (battle.Director.Round, battle.Director.EnemyCount));
    }

    [Theory]
    [InlineData(MapMode.Easy, 5)]
    [InlineData(MapMode.Standard, 0)]
    public void An_open_festival_sends_its_guests_once_but_not_into_ranked_battles(MapMode mode, int guests)
    {
        var fair = Guid.NewGuid();
        Database.SetConfig<FestivalConfig>(new StoreActivityConfig
        {
            ContentConfigs = [new SpecialEnemySpawnConfig { SpawnRange = new(1, 3), SpawnProbability = 1,
                EnemyGroupConfig = new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(5)] } }],
        }, $"{fair}");
        Account.Instance.ActivityData.AddNewActivity(new BaseActivityItemData("fair", fair, TrustedClock.Now, TrustedClock.Now.AddDays(1)));
        EnemyGroupConfig round = new() { EnemySubGroupConfigs = [Creatures(1, overSeconds: 1)] };
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset { EnemyGroupConfigs = [round, round, round, round] }, mode);
        battle.Play(0.8f);
        Assert.Equal(0, battle.Director.EnemyCount);
        battle.Play(5);
        Assert.Equal(4 + guests, battle.Director.EnemyCount);
    }

    sealed class Notes : IAnalytics
    {
        public List<Dictionary<string, object?>> Rounds { get; } = [];
        public void SetUser(string key, object? value) { }
        public void Track(string name, params (string Key, object? Value)[] properties)
        {
            if (name == "play_independently")
                Rounds.Add(properties.ToDictionary(static property => property.Key, static property => property.Value));
        }
    }

    [Fact]
    public void It_is_told_how_far_new_players_come()
    {
        var notes = new Notes();
        HeadlessBattle battle = Play(new EnemyGroupConfigAsset
        {
            EnemyGroupConfigs = [new EnemyGroupConfig { EnemySubGroupConfigs = [Creatures(1, overSeconds: 1)] }, new EnemyGroupConfig()],
        }, analytics: notes);
        battle.Play(2);
        Assert.Equal([0, 1], notes.Rounds.Select(static round => round["enemy_group_index"]));
        Assert.InRange((float)notes.Rounds[0]["time"]!, 1, 1.1f);
    }

    public void Dispose()
    {
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
