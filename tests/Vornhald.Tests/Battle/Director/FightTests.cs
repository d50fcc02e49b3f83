using System.Runtime.CompilerServices;
using Vornhald.PlayerData;

namespace Tests.Battle.Director;

/// <summary>Whole fights with the game's own content.</summary>
[TakesLong]
public sealed class FightTests : IDisposable
{
    readonly TestApp app = new();
    readonly HeadlessBattle battle;

    public FightTests() => battle = new HeadlessBattle(app.App, Content.Load<MapDatabase>().Values[0]);

    [Fact]
    public void Who_plays_well_wins_and_who_stands_still_loses_the_next_battle()
    {
        battle.Steer = ScriptedPlayer.Fight;
        battle.Enter(MapMode.Easy);
        // This is about the road, not about his luck.
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 50);
        battle.World.Get<Player>(battle.Hero).AtkAddition = 20;
        battle.Play(900);
        Assert.Equal(BattleResult.Victory, battle.Result);
        Assert.True(battle.Gains.TotalExp > 0);
        battle.Leave();

        battle.Steer = ScriptedPlayer.StandStill;
        battle.Enter(MapMode.Easy);
        Assert.Equal((0, 0f, 0f), (battle.Director.Round, battle.Director.Time, battle.Gains.TotalExp));
        battle.Play(400);
        Assert.Equal(BattleResult.Defeat, battle.Result);
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Whoever_the_tram_catches_has_fallen_once()
    {
        var run = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.OfType<ParkourMapConfig>().First());
        run.Enter(MapMode.Easy);
        run.Play(300);
        Assert.Equal((BattleResult.Defeat, 1), (run.Result, run.Battle.Frame.Find<NightLedger>()!.DeadCount));
        run.Leave();
        Assert.Empty(app.Logged);
    }

    /// <summary>The glass that doubles them names it.</summary>
    [Fact]
    public void A_fall_costs_the_share_of_coins_that_a_drink_says()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(1);
        battle.Director.LiquorData = new LiquorData { DeadLostCoinRatio = 0.3f };
        battle.Gains.ModifyCoinWithOutAddition(1000);
        battle.World.Get<Buf<DamageEvent>>(battle.Hero).Add(new DamageEvent { Damage = 1e6f });
        battle.Play(10);
        Assert.Equal((BattleResult.Defeat, 700f), (battle.Result, battle.Gains.Coin));
    }

    /// <summary>Loading may fail half-way; the next night must not begin with its drinks.</summary>
    [Fact]
    public void A_night_that_nobody_left_leaves_only_the_chosen_help_to_the_next()
    {
        var help = new TimeLimitedReinforcementConfig();
        battle.Director.SelectTimeLimitedReinforcementConfig = help;
        battle.Enter(MapMode.Easy);
        battle.Play(10);
        BattleContext before = battle.Battle;
        battle.Director.LiquorData = new LiquorData { ChestCount = 3 };
        battle.Enter(MapMode.Easy);
        Assert.NotSame(before, battle.Battle);
        Assert.Equal((0f, 0, help), (battle.Director.Time, battle.Director.LiquorData.ChestCount, battle.Director.SelectTimeLimitedReinforcementConfig));
        battle.Play(10);
        Assert.True(battle.Director.EnemyCount > 0);
        before.Dispose();
        Assert.Empty(app.Logged);
    }

    /// <summary>Whoever tunes the game or looks for a fault needs the same battle twice; and who has a wider window only sees more of it.</summary>
    [Fact]
    public void One_seed_gives_one_battle()
    {
        Assert.Equal(Play(new CanvasFit(9, 16)), Play(new CanvasFit(21, 9)));

        string Play(CanvasFit window)
        {
            var again = new HeadlessBattle(app.App, battle.MapConfig) { Steer = ScriptedPlayer.Fight };
            again.Enter(MapMode.Easy);
            (again.Battle.Get<RenderList>().View, again.Battle.Get<RenderList>().Fit) = (new SpriteView(default, 24), window);
            again.Play(60);
            Guid elite = again.Director.Night.Creatures.Templates.First(static kind =>
                kind.Value.EnemyDataConfig.DropConfigs.Exists(static drop => drop is TreasureChestDropConfig)).Key;
            IEnumerable<Rarity> chests = Enumerable.Range(0, 20).Select(_ => again.World.Get<TreasureChestDrop>(
                again.Director.Night.Creatures.GenerateEnemy(elite, default, new LockPlayEnemySpawnDir())).Rarity);
            string end = $"{again.Gains.TotalExp} {again.Gains.Coin} {again.World.Get<HPData>(again.Hero).Hp.CurrentValue} {string.Join(' ', chests)} "
                + string.Join(' ', again.Director.Night.Creatures.Fighting.ToList().Select(it => again.World.Get<Translation>(it).XY));
            again.Leave();
            return end;
        }
    }

    [Fact]
    public void The_last_boss_of_an_endless_run_begins_it_anew()
    {
        Account.Instance.IsCompleteBeginnerTutorial = true; // else nothing is written down
        battle.Steer = ScriptedPlayer.Fight;
        battle.Enter(MapMode.Endless);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 500);
        battle.World.Get<Player>(battle.Hero).AtkAddition = 100;
        float unwritten = 0;
        battle.StoreOpens = () => unwritten += battle.Gains.Coin - battle.Saved!.m_Coin;
        for (int seconds = 0; seconds < 600 && battle.Director.EndlessLoopRound == 0; seconds++)
        {
            battle.Play(1);
            battle.Gains.ModifyCoin(1);
            foreach (Entity boss in battle.World.Query<Boss>(typeof(Dead)).ToList()) // whether he would find him is another matter
                battle.World.Get<Buf<DamageEvent>>(boss).Add(new DamageEvent { Attacker = battle.Hero, Damage = 1e6f });
        }
        Assert.Equal((1, 0), (battle.Director.EndlessLoopRound, battle.Director.Round));
        Assert.Equal(0, unwritten); // who closes the game in a store comes back with what the boss has left
        battle.Play(60);
        Assert.Null(battle.Result);
        Assert.True(battle.Director.Round > 0);
        Assert.Empty(app.Logged);
    }

    /// <summary>Nobody may be strong enough for him yet, nor weak enough to fall to him.</summary>
    [Fact]
    public void A_small_boss_who_stays_does_not_hold_up_an_endless_run()
    {
        battle.Enter(MapMode.Endless);
        battle.World.Get<HPData>(battle.Hero).ModifyMaxValue(ratio: true, 1e5f);
        Entity boss = Entity.Null;
        for (int seconds = 0; seconds < 400 && boss.IsNull; seconds += 5)
        {
            battle.World.Query<Enemy>(typeof(Dead)).ToList().ForEach(creature => battle.World.Add<Dead>(creature));
            battle.Play(5);
            boss = battle.World.Query<SmallBoss>(typeof(Dead)).ToList().FirstOrDefault();
        }
        battle.World.Put(boss, new LockHp { Time = MathUtility.Infinity });
        int round = battle.Director.Round;
        battle.Play(150);
        Assert.Equal((true, true), (battle.World.Exists(boss), battle.Director.Round > round));

        battle.World.Put(boss, new Dead());
        battle.Steer = static _ => Vector2.UnitX;
        battle.Play(1); // the view rests on him, and the others fight on
        Assert.Equal((false, true), (battle.Center.FollowPlayer, battle.World.Has<LockHp>(battle.Hero)));
        Assert.InRange(Vector2.Distance(battle.World.Get<Translation>(battle.Hero).XY, battle.Center.PlayerPos), 0, 0.5f);
        for (int ticks = 0; ticks < 600 && Vector2.Distance(battle.Center.Position, battle.Center.PlayerPos) > 0.5f; ticks++)
            battle.Play(BattleClock.Tick);
        Assert.False(battle.Center.FollowPlayer); // whoever waits for it comes when it is back
        Assert.Empty(app.Logged);
    }

    /// <summary>What names no modes counts in all but endless nights, and is easily forgotten there.</summary>
    [Fact]
    public void Whoever_comes_in_endless_nights_says_what_he_does_there()
    {
        var wanted = new Queue<EnemyParam>(battle.MapConfig.OverseasEndlessEnemyGroupConfigAsset.Value!.EndlessEnemyGroupConfigs
            .SelectMany(static loop => loop.Value!.EnemyParams));
        var met = new HashSet<Guid>();
        var idle = new List<string>();
        while (wanted.TryDequeue(out EnemyParam? creature))
        {
            if (!met.Add(creature.DataGuid) || creature.GetEnemyDataConfig() is not ({ } kind, { } variant))
                continue;
            foreach (UnitLogicVariableBase behaviour in variant.Behaviours)
            {
                if (behaviour.SupportMode == MapMode.All)
                    idle.Add($"{kind.Name.Key} {variant.Name}: {behaviour.GetType().Name}");
                behaviour.EnemyParams.ToList().ForEach(wanted.Enqueue);
            }
        }
        Assert.NotEmpty(met);
        Assert.Empty(idle);
    }

    [Fact]
    public void A_record_on_the_ground_is_the_players_once_the_hero_walks_there()
    {
        battle.Enter(MapMode.Easy);
        Entity record = battle.Director.Night.Pickups.GenerateCdProps();
        battle.Steer = it => it.World.Exists(record)
            ? Vector2.Normalize(it.World.Get<Translation>(record).XY - it.World.Get<Translation>(it.Hero).XY)
            : Vector2.Zero;
        battle.Play(1);
        Assert.False(battle.Gains.HasCd);
        battle.Play(10);
        Assert.True(battle.Gains.HasCd);
    }

    [Fact]
    public void Twenty_battles_leave_nothing_behind()
    {
        battle.Steer = ScriptedPlayer.Fight;
        WeakReference[] battles = [.. Enumerable.Range(0, 20).Select(_ => PlayShortly())];
        GC.Collect();
        GC.WaitForPendingFinalizers();
        GC.Collect();
        Assert.DoesNotContain(battles, static battle => battle.IsAlive);
        Assert.Empty(app.Logged);
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    WeakReference PlayShortly()
    {
        battle.Enter(MapMode.Easy);
        battle.Play(8);
        var left = new WeakReference(battle.Battle);
        battle.Leave();
        return left;
    }

    public void Dispose()
    {
        BattleContext.Current?.Dispose();
        app.Dispose();
    }
}
