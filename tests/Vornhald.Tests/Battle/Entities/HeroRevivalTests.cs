using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Entities;

public sealed class HeroRevivalTests
{
    [Fact]
    public void Who_fell_in_parts_and_bound_gets_up_whole_and_fights_on()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f);
        (World world, Entity hero) = (battle.World, battle.Hero);
        float pace = world.Get<SpeedData>(hero).FixValue.Ratio;
        world.Get<SpeedData>(hero).FixValue.Ratio += 0.3f;
        world.Put(hero, new SelfAssemblyState { AddSpeedRatio = 0.3f, LockValue = 30 });
        world.Create(new AssemblyPart());
        world.Put(hero, new Imprison { Time = 10 });
        world.Put(hero, new Climb { InClimb = true });
        world.Put(hero, new DeepIntoSwamp { DeepIntoTimer = 1.5f, Particle = world.Create(new Translation()) });
        BattleContext.Current!.Get<WeaponControl>().EnableGenerateJob = false;
        world.Get<MechanicsData>(hero).LockHpRatio = 0.5f;
        int revivals = world.Get<MechanicsData>(hero).TotalReviveCount;
        world.Get<HPData>(hero).Hp.CurrentValue = 0;
        world.Put(hero, new Dead());
        world.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent { Damage = 1 }); // of those who went on striking him
        world.Get<Buf<ForceEvent>>(hero).Add(new ForceEvent(1, Vector2.UnitX));

        HeroRevival.GetUp(BattleContext.Current, hero, Database.Get<HeroDatabase>().Values[0]);
        Assert.False(world.Has<Dead>(hero) || world.Has<SelfAssemblyState>(hero) || world.Has<Imprison>(hero) || world.Get<Climb>(hero).InClimb
            || world.Has<DeepIntoSwamp>(hero));
        Assert.Equal((1, 4.5f, 30), (world.Get<HPData>(hero).Hp.FillAmount, world.Get<LockHp>(hero).Time, world.Get<SelfAssembly>(hero).LockValue));
        Assert.Equal((0, 0), (world.Get<Buf<DamageEvent>>(hero).Count, world.Get<Buf<ForceEvent>>(hero).Count));
        Assert.Equal(pace, world.Get<SpeedData>(hero).FixValue.Ratio, 4);
        Assert.True(world.Query<AssemblyPart>().IsEmpty);
        Assert.True(BattleContext.Current.Get<WeaponControl>().EnableGenerateJob);
        Assert.Equal(revivals - 1, world.Get<MechanicsData>(hero).TotalReviveCount);
        battle.Leave();
        BattleContext.Current?.Dispose();
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Who_gets_up_still_sees_what_he_has_borrowed()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        new KillToGetTempHpBuffVariable { Value = new() { Duration = 9, MaxTmpHp = 9, PerKillTmpHp = 1, Time = -1 } }.AddBuff(battle.World, battle.Hero);
        Assert.Equal(1, BarsIn(0.5f));
        battle.World.Put(battle.Hero, new Dead());
        Assert.Equal(0, BarsIn(0.5f));
        HeroRevival.GetUp(battle.Battle, battle.Hero, Database.Get<HeroDatabase>().Values[0]);
        Assert.Equal(1, BarsIn(0.5f));
        battle.Leave();

        int BarsIn(float seconds)
        {
            for (float left = seconds; left > 0; left -= BattleClock.Tick)
            {
                battle.Battle.Advance(BattleClock.Tick);
                app.App.Frame(BattleClock.Tick);
            }
            return battle.World.Query<TempHpBar>().Count;
        }
    }

    [Fact]
    public void Who_gets_up_above_the_dark_is_seen_there_at_once()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]);
        battle.Enter(MapMode.Easy);
        battle.Play(0.5f);
        float dark = battle.World.Get<Translation>(battle.Hero).Y + 5;
        battle.World.Create(new DespairShadow(), LocalToWorld.At(new(0, dark), 1));
        battle.World.Put(battle.Hero, new Dead());
        HeroRevival.GetUp(battle.Battle, battle.Hero, Database.Get<HeroDatabase>().Values[0]);
        battle.Center.Tick();
        Assert.InRange(battle.Center.PlayerPos.Y, dark + 9, dark + 99);
        battle.Battle.Advance(BattleClock.Tick);
        Assert.InRange(battle.World.Get<SpeedData>(battle.Hero).DeltaValue, 0, 10);
        battle.Leave();
    }

    /// <summary>Whoever comes for him may come to the very spot where he lies.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(7.5f)]
    public void Who_gets_up_has_room(float distance)
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        battle.Play(0.5f);
        battle.Steer = ScriptedPlayer.StandStill;
        Vector2 place = battle.World.Get<Translation>(battle.Hero).XY;
        Entity foe = battle.Director.Night.Creatures.GenerateEnemy(
            battle.Director.Night.Creatures.Templates.Keys.First(), place, new LockPlayEnemySpawnDir { UpdatePlayerPos = true });
        battle.World.Put(foe, new HPData(1e6f));
        battle.World.Put(battle.Hero, new Dead());
        for (int i = 0; i < 60; i++)
        {
            battle.World.Get<Translation>(foe).XY = place + new Vector2(0, distance);
            battle.Battle.Advance(BattleClock.Tick);
            app.App.Frame(BattleClock.Tick);
        }
        HeroRevival.GetUp(battle.Battle, battle.Hero, Database.Get<HeroDatabase>().Values[0]);
        battle.Director.ResumeBattle();
        battle.Play(0.5f);
        Assert.InRange(Vector2.Distance(battle.World.Get<Translation>(foe).XY, place), 8, 11);
        battle.Leave();
        BattleContext.Current?.Dispose();
        Assert.Empty(app.Logged);
    }

    /// <summary>He may fall anywhere: nights go far from the middle of the map.</summary>
    [Fact]
    public void Who_falls_lies_before_the_crowd_and_has_it_pushed_away()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        battle.Play(0.5f);
        Vector2 place = battle.World.Get<Translation>(battle.Hero).XY;
        battle.World.Put(battle.Hero, new Dead());
        for (int i = 0; i < 20; i++)
        {
            battle.Battle.Advance(BattleClock.Tick);
            app.App.Frame(BattleClock.Tick);
        }
        Assert.Equal(place, battle.World.Get<ShockWaveLogic>(Assert.Single(battle.World.Query<ShockWaveLogic>().ToList())).CenterPos);
        Assert.Equal(place, battle.World.Get<Translation>(Assert.Single(battle.World.Query<StandsOut>().ToList())).XY);
        battle.Leave();
        BattleContext.Current?.Dispose();
        Assert.Empty(app.Logged);
    }

    [Fact]
    public void Who_is_blown_up_hears_by_whom()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App, Tests.Content.Load<MapDatabase>().Values[0]) { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        battle.Play(0.1f);
        Entity creature = battle.Director.Night.Creatures.GenerateEnemy(
            battle.Director.Night.Creatures.Templates.Keys.First(), battle.Center.Position + 3 * Vector2.One, new LockPlayEnemySpawnDir());
        battle.World.Put(creature, new SelfDestruct { TriggerDistance = 9, Range = 9, Damage = 9999, UseDeadLogic = true, Duration = -1 });
        Guid bomb = Database.Get<EnemyDatabase>().Values[battle.World.Get<Enemy>(creature).Index].Guid;
        battle.Play(1);
        var deeds = new NightDeeds();
        HeroRecord.WriteDeeds(battle.Battle, deeds);
        Assert.Equal((BattleResult.Defeat, bomb), (battle.Result, deeds.Foe));
        battle.Leave();
        BattleContext.Current?.Dispose();
    }

    [Fact]
    public void Who_drowns_was_felled_by_nobody()
    {
        using var app = new TestApp();
        var battle = new HeadlessBattle(app.App,
            Tests.Content.Load<MapDatabase>().Values.Single(static map => map.IsPlayerLimit))
        { Steer = ScriptedPlayer.Fight };
        battle.Enter(MapMode.Easy);
        battle.Play(0.5f);
        battle.World.Get<LimitData>(battle.Hero).Value = -1;
        battle.World.Put(battle.Hero, new Dead());
        var deeds = new NightDeeds { Foe = Database.Get<EnemyDatabase>().Values[0].Guid }; // of an earlier fall
        HeroRecord.WriteDeeds(battle.Battle, deeds);
        Assert.Equal((true, Guid.Empty), (deeds.HasDrowned, deeds.Foe));
        battle.Leave();
        BattleContext.Current?.Dispose();
    }

    [Fact]
    public void A_place_is_sought_above_first_then_to_the_right_and_to_the_left()
    {
        var map = new PathFindingGrid();
        bool[] walkable = new bool[9 * 9];
        walkable[7 + 4 * 9] = walkable[1 + 4 * 9] = true;
        map.SetGrid(9, 9, 1, Vector2.Zero, walkable);
        Assert.Equal(new Vector2(7.5f, 4.5f), HeroRevival.NearestFree(map, new Vector2(4.5f, 4.5f)));
        Assert.Equal(new Vector2(1.5f, 4.5f), HeroRevival.NearestFree(map, new Vector2(1.5f, 4.5f)));
    }
}
