using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle;

public sealed class TerrainTests : IDisposable
{
    readonly TestWorld w = TestWorld.With(typeof(TransformSystem), typeof(QuadrantSystem), typeof(FireTerrainSystem), typeof(SwampTerrainSystem),
        typeof(OxygenTerrainSystem), typeof(PlayerLimitSystem));
    readonly Entity hero;

    public TerrainTests()
    {
        w.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 1, Vector2.Zero, [.. Enumerable.Repeat(true, 100)]);
        w.Services.GetPlayerEntity = hero = w.Create(new Player(), new Translation(0, 0), new LocalToWorld(), new MoveData(), new HPData(100),
            new SpeedData(5), new Buf<DamageEvent>(), new Buf<RestoreHpEvent>(), new ORCAAgent());
    }

    public void Dispose() => w.Dispose();

    Entity Ground(object kind, float radius = 1) =>
        w.Create(kind, new TerrainData { Radius = radius }, new Translation(0, 0), new LocalToWorld());

    void Go(float x, float y = 0)
    {
        w.Services.PlayerPosProp = new(x, y);
        w.Get<Translation>(hero).XY = new(x, y);
    }

    [Fact]
    public void Magma_burns_the_hero_while_he_stands_on_it()
    {
        Ground(new FireTerrain { Damage = 7, Interval = 0.5f });
        Go(0.54f);
        w.Tick();
        Assert.False(w.Has<OnFire>(hero));
        Go(0.5f);
        w.Tick();
        Assert.Equal((7, 0.6f), (w.Get<OnFire>(hero).Damage, w.Get<OnFire>(hero).Time));
        w.Get<OnFire>(hero).Time = 0.1f;
        w.Tick();
        Assert.Equal(0.6f, w.Get<OnFire>(hero).Time);
        w.World.Remove<OnFire>(hero);
        w.World.Put(hero, new MagmaProtection { CanProtect = true });
        w.Tick();
        Assert.False(w.Has<OnFire>(hero));
    }

    [Fact]
    public void Mud_does_not_slow_whom_nothing_slows()
    {
        Ground(new SwampTerrain());
        w.World.Put(hero, new Buf<ImmuneBuffData>());
        w.Get<Buf<ImmuneBuffData>>(hero).Add(new ImmuneBuffData(ComponentTypes.Of(typeof(SpeedChange)), 1));
        w.Tick(times: 5);
        Assert.False(w.Has<SpeedChange>(hero));
    }

    [Fact]
    public void A_deep_swamp_swallows_whoever_stands_still()
    {
        Ground(new SwampTerrain());
        Go(1);
        w.Tick();
        Assert.False(w.Has<SpeedChange>(hero));
        Go(0.99f, -0.99f);
        w.Get<MoveData>(hero).StopTime = 1.1f;
        w.Tick();
        Assert.Equal(3, w.Get<SpeedChange>(hero).MinSpeed);
        w.Tick(0.1f, times: 12);
        Assert.InRange(w.Get<DeepIntoSwamp>(hero).DeepIntoTimer, 0.9f, 1.2f);
        w.World.Put(hero, new LockHp { Time = -1 });
        w.Tick(0.1f, times: 20);
        w.World.Remove<LockHp>(hero);
        w.World.Put(hero, new Imprison { Time = -1 }); // he would move if he could
        w.Tick(0.1f, times: 20);
        Assert.InRange(w.Get<DeepIntoSwamp>(hero).DeepIntoTimer, 0.9f, 1.2f);
        w.World.Remove<Imprison>(hero);
        w.Get<MoveData>(hero).StopTime = 0; // he moves, and comes out again
        w.Tick(0.1f, times: 13);
        Assert.False(w.Has<DeepIntoSwamp>(hero));
        w.Get<MoveData>(hero).StopTime = 2;
        w.Tick(0.1f, times: 25);
        Assert.True(w.Has<Dead>(hero));
    }

    [Fact]
    public void Who_has_got_out_of_a_swamp_sinks_no_deeper()
    {
        Ground(new SwampTerrain());
        Go(0);
        w.Get<MoveData>(hero).StopTime = 2;
        w.Tick(0.1f, times: 20);
        (w.Get<MoveData>(hero).StopTime, float sunk) = (0, w.Get<DeepIntoSwamp>(hero).DeepIntoTimer);
        Go(3);
        w.Tick(0.1f);
        w.Get<MoveData>(hero).StopTime = 2; // he rests on dry ground
        w.Tick(0.1f, times: 5);
        Assert.True(w.Get<DeepIntoSwamp>(hero).DeepIntoTimer < sunk);
        w.Tick(0.1f, times: 25);
        Assert.False(w.Has<DeepIntoSwamp>(hero) || w.Has<Dead>(hero));
    }

    [Fact]
    public void Air_goes_and_comes_back_by_the_second()
    {
        (w.Services.IsPlayerLimit, w.Services.LimitMaxValue, w.Services.LimitAddPerSceond) = (true, 100, 30);
        Ground(new LimitTerrain { ReduceSpeed = 35 }, radius: 3);
        Go(9);
        w.Tick(times: 2);
        Assert.Equal(100, Air());
        Go(2);
        w.Tick();
        Assert.Equal(65, Air()); // at once
        w.Tick(0.25f, times: 5);
        Assert.Equal((30, true), (Air(), w.Has<Hypoxia>(hero)));
        w.Tick(0.25f, times: 5);
        Assert.Equal((true, true), (Air() < 0, w.Get<Buf<DamageEvent>>(hero)[0] is { Damage: 100, IgnoreDefense: true }));
        Go(9);
        w.Tick(0.25f, times: 10);
        Assert.Equal((55, false), (Air(), w.Has<Hypoxia>(hero)));

        float Air() => w.Get<LimitData>(hero).Value;
    }

    [Fact]
    public void A_bubble_gives_air_and_bursts_when_it_is_used_up()
    {
        w.World.Put(hero, new LimitData { Value = 20 });
        Entity bubble = Ground(new OxygenTerrain { Timer = 0.5f, Radius = 2, PlayerDamage = 9 });
        Go(2);
        w.Tick(0.25f);
        Assert.Equal(20, w.Get<LimitData>(hero).Value);
        Go(1);
        w.Tick(0.25f);
        Assert.Equal((95, true), (w.Get<LimitData>(hero).Value, w.Has<InBubble>(hero)));
        w.Tick(0.25f, times: 3);
        Assert.Equal(120, w.Get<LimitData>(hero).Value);
        Assert.False(w.Has<OxygenTerrain>(bubble) || w.Has<InBubble>(hero));
        Assert.Equal(9, Assert.Single(w.Get<Buf<DamageEvent>>(hero).Span.ToArray()).Damage);
    }

    [Theory]
    [InlineData(false, 0, false)]
    [InlineData(false, 90, true)] // nobody has seen it for long
    [InlineData(true, 0, true)] // the map has gone round
    public void A_burst_bubble_is_full_again_once_it_is_left_behind(bool comesRound, float heroGoes, bool isFull)
    {
        w.World.Put(hero, new LimitData { Value = 20 });
        Entity bubble = Ground(new OxygenTerrain { Timer = 0.5f, Lasts = 3, Radius = 2 });
        w.Tick(0.25f, times: 4);
        if (comesRound)
            w.Get<Translation>(bubble).X += 10;
        Go(heroGoes);
        w.Tick(0.5f, times: 130);
        Assert.Equal(isFull, w.Has<OxygenTerrain>(bubble));
        Assert.True(!isFull || w.Get<OxygenTerrain>(bubble).Timer > 2);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_charged_tower_fetches_the_hero_back(bool isAnimated)
    {
        w.World.Put(hero, new ShortDistanceTransport { RestoreHp = 30 });
        Entity tower = w.Create(new TransportTower { Offset = new(0, 1), Radius = 2, PrepareTime = 1, ColdTime = 1 }, new Translation(0, 0),
            new LocalToWorld(), new SpriteColor());
        if (isAnimated)
            w.World.Put(tower, new SpriteSheetAnimatorData());
        Go(0);
        w.Tick(0.25f, times: 5);
        Assert.True(w.Get<ShortDistanceTransport>(hero).IsReady);
        Go(34); // three times round the map
        w.World.Add<ShortDistanceTransporting>(hero);
        w.World.Put(hero, new Imprison { Time = 5 }); // by somebody who stays where he was
        w.Tick(0.25f);
        Assert.Equal((new Vector2(30, 1), 30), (w.Get<Translation>(hero).XY, w.Get<Buf<RestoreHpEvent>>(hero)[0].Value));
        Assert.Equal((true, false), (w.Has<TransportTag>(hero), w.Has<Imprison>(hero)));
        w.Tick(0.25f);
        Assert.Equal(TransportTowerState.Cooling, w.Get<TransportTower>(tower).State);
        w.Tick(0.25f, times: 5);
        Assert.Equal(TransportTowerState.Idle, w.Get<TransportTower>(tower).State);
    }

    [Fact]
    public void Handrails_on_the_lighthouse_stairs_can_be_climbed()
    {
        using var app = new TestApp();
        MapConfig stairs = Content.Load<MapDatabase>().Values.Find(static map => map.Scene == "stairs")!;
        var battle = new HeadlessBattle(app.App, stairs) { Steer = static _ => Vector2.UnitX };
        battle.Enter(MapMode.Easy);
        var ground = battle.Battle.Get<PathFindingGrid>();
        Vector2 before = Enumerable.Range(-40, 1600).Select(static i => new Vector2(i % 40 - 20, i / 40 - 20) / 2)
            .First(place => ground.PlayerMayStand(place) && !ground.PlayerMayStand(place + Vector2.UnitX)
            && ground.PlayerMayStand(place + Vector2.UnitX * 2.5f));
        battle.World.Get<Translation>(battle.Hero).XY = before;
        battle.Play(1);
        Assert.True(battle.World.Get<Translation>(battle.Hero).X > before.X + 2.4f);
        battle.Leave();
    }
}
