namespace Tests.Battle.PetsProps;

/// <summary>Props with a will of their own, as the game has them.</summary>
public sealed class PlacedPropTests : IDisposable
{
    readonly PropsDatabase props = Content.Load<PropsDatabase>();
    readonly TestApp app = new();
    readonly TestWorld test = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes()
        .Where(static type => type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Name is not ("DamageSystem" or "MoveSystem"))]);
    readonly Entity hero;

    public PlacedPropTests()
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(100, 100, 1, new(-50), [.. Enumerable.Repeat(true, 10_000)]);
        test.Services.GetPlayerEntity = hero = test.Create(new Player(), new HPData(100), new SpeedData(4), new Translation(0, 0),
            new LocalToWorld(), new Buf<DamageEvent>(), new ORCAAgent(), new SpriteUv(), new DirectionData());
    }

    public void Dispose()
    {
        test.Dispose();
        app.Dispose();
        Assert.Empty(test.Logged);
    }

    T Prop<T>() where T : PropBaseConfig => props.Values.OfType<T>().First();

    Entity Enemy(float x, float y = 0, params object[] more) => test.Create([
        new Enemy(), new AttackData { Atk = 100 }, new HPData(1e6f), new Translation(x, y), new LocalToWorld(), new ORCAAgent(), .. more]);

    void Pass(float seconds, int ticksInFrame = 1)
    {
        for (int i = 0; i < seconds * 60 / ticksInFrame; i++)
        {
            test.Battle.Advance(ticksInFrame * BattleClock.Tick + 1e-6f);
            app.App.Frame(ticksInFrame * BattleClock.Tick);
        }
    }

    float Harm(Entity who) => test.Get<Buf<DamageEvent>>(who).Span.ToArray().Sum(static hit => hit.Damage);

    [Fact]
    public void A_barrier_keeps_walkers_out_until_it_is_worn_down()
    {
        var map = test.Battle.Get<PathFindingGrid>();
        var barrier = Prop<MagicBarrierPropConfig>();
        barrier.Invoke(test.Battle, default);
        Pass(0.7f);
        Assert.Equal((false, true, true), (map.EnemyMayStand(Vector2.Zero), map.PlayerMayStand(Vector2.Zero),
            map.EnemyMayStand(new(barrier.BarrierRadius + 1, 0))));
        Enemy(barrier.BarrierRadius);
        Pass(barrier.BarrierHp / 100 - 0.5f);
        Assert.False(map.EnemyMayStand(Vector2.Zero));
        Pass(1);
        Assert.True(map.EnemyMayStand(Vector2.Zero));
    }

    [Fact]
    public void Whoever_rushes_or_flies_comes_to_the_edge_of_a_barrier_and_no_further()
    {
        var barrier = Prop<MagicBarrierPropConfig>();
        barrier.Invoke(test.Battle, default);
        Pass(0.7f);
        Entity roller = Enemy(9, 0, new DirectionData(), new Dash { Speed = 20, IsFixTime = true, FixTime = 1 });
        Entity flier = Enemy(0, barrier.BarrierRadius - 0.1f, new IgnoreObstacles(), new Buf<ImmuneBuffData>());
        Entity caught = Enemy(1, 0, new IgnoreObstacles());
        Pass(0.8f);
        Assert.Equal([barrier.BarrierRadius, barrier.BarrierRadius, 1], new[] { roller, flier, caught }.Select(who => test.Get<Translation>(who).XY.Length()),
            static (wanted, real) => MathF.Abs(wanted - real) < 0.01f);
    }

    [Fact]
    public void A_cannon_ball_goes_one_way_and_its_lane_burns()
    {
        Entity ahead = Enemy(8, 0, new Buf<DamageEvent>()), behind = Enemy(-8, 0, new Buf<DamageEvent>());
        var cannon = Prop<CannonPropConfig>();
        cannon.Invoke(test.Battle, default);
        Pass(cannon.WaitTime + cannon.BulletTime);
        float hit = Harm(ahead);
        Assert.True(hit >= cannon.BulletDamage);
        Pass(2);
        Assert.True(Harm(ahead) > hit);
        Assert.Equal((0, 0), (Harm(behind), Harm(hero)));
    }

    [Theory, InlineData(0.5f, 1), InlineData(-1, 0)]
    public void An_interrupted_night_goes_on_with_a_cannon_until_that_is_fired(float untilFired, int atWork)
    {
        var cannon = Prop<CannonPropConfig>();
        Crates crates = test.Battle.Frame.Find<Crates>()!;
        crates.GoOn(new() { m_Prop = cannon.Guid, m_Left = cannon.DurationTime + untilFired });
        Assert.Equal(atWork, crates.AtWork.Count());
    }

    [Fact]
    public void Stars_fall_on_marks_and_hurt_everybody_there()
    {
        Entity[] crowd = [.. Enumerable.Range(0, 400).Select(i => Enemy(i % 20 - 10, i / 20 - 10, new Buf<DamageEvent>()))];
        Prop<MeteoritePropConfig>().Invoke(test.Battle, default);
        Pass(2);
        Assert.All(crowd, one => Assert.Equal(0, Harm(one)));
        Pass(8);
        Assert.InRange(crowd.Count(one => Harm(one) > 0), 20, 399);
    }

    [Fact]
    public void Ice_holds_everybody_as_long_as_the_last_of_it_lasts_and_nobody_for_good()
    {
        var ice = Prop<MagicIcePropConfig>();
        ice.Invoke(test.Battle, default);
        Entity early = Enemy(8), leftBehind = Enemy(9);
        Pass(ice.FreezeTime / 2);
        ice.Invoke(test.Battle, default);
        Entity late = Enemy(10);
        test.World.Add<Disabled>(leftBehind); // he comes back somewhere else
        Pass(ice.FreezeTime / 2 + 1);
        Assert.Equal((true, true), (test.Has<Freeze>(early), test.Has<Freeze>(late)));
        Pass(ice.FreezeTime / 2);
        Assert.Equal((false, false, false), (test.Has<Freeze>(early), test.Has<Freeze>(late), test.Has<Freeze>(leftBehind)));
    }

    [Theory]
    [InlineData(1, 1)]
    [InlineData(2, 1)]
    [InlineData(1, 1.5f)]
    public void Crackers_go_off_as_often_on_a_slow_screen_or_at_a_quick_pace_and_not_in_a_pause(int ticksInFrame, float pace)
    {
        test.Battle.Clock.GameSpeed = pace;
        Entity near = Enemy(20, 0, new Buf<DamageEvent>());
        new FirecrackersPropConfig { BombNumPerFrame = new(1, 2), BombRadiusRange = new(3, 3), DurationTime = 1, EnemyDamage = 1 }.Invoke(test.Battle,
            new(20, 0));
        test.Battle.Clock.TimeScale = 0;
        Pass(1, ticksInFrame);
        Assert.InRange(Harm(near), 0, 1);
        test.Battle.Clock.TimeScale = 1;
        Pass(2, ticksInFrame);
        Assert.InRange(Harm(near), 59, 61);
    }

    [Fact]
    public void Some_cant_stand_crackers()
    {
        var crackers = Prop<FirecrackersPropConfig>();
        Entity other = Enemy(20, 0, new Buf<DamageEvent>()), fish = Enemy(21, 0, new Buf<DamageEvent>());
        test.Get<Enemy>(fish).Index = Database.Get<EnemyDatabase>().Values.FindIndex(kind => kind.Guid == crackers.Scares);
        crackers.Invoke(test.Battle, new(20, 0));
        Pass(crackers.DurationTime);
        Assert.InRange(Harm(other), crackers.EnemyDamage, 9_999);
        Assert.Equal((true, false), (test.World.Exists(other), test.World.Exists(fish))); // of fright: nobody has dealt any damage
    }

    [Theory]
    [InlineData(1)]
    [InlineData(1.5f)] // in a frenzy
    public void The_doorman_throws_at_all_and_goes_off_in_the_end(float pace)
    {
        var gun = Prop<SentryGunPropConfig>();
        test.Battle.Clock.DefaultTimeSpeed = pace;
        gun.Invoke(test.Battle, new(20, 0));
        Pass(0.8f / pace);
        int thrown = test.World.Query<SentryGunBullet>().Count;
        test.Battle.Clock.TimeScale = 0;
        Pass(1);
        Assert.Equal(thrown, test.World.Query<SentryGunBullet>().Count);
        test.Battle.Clock.TimeScale = 1;
        Pass(0.4f / pace);
        Assert.Equal(62, test.World.Query<SentryGunBullet>().Count); // one round, before he rests
        Entity near = Enemy(22, 0, new Buf<DamageEvent>());
        Pass((gun.DurationTime - 1.1f) / pace);
        Assert.Equal(0, test.World.Query<SentryGun>().Count);
        Assert.Contains(test.Get<Buf<DamageEvent>>(near).Span.ToArray(), hit => hit.Damage == gun.SentryGun.DestoryDamage);
    }

    [Fact]
    public void Champagne_is_a_weapon_for_a_while()
    {
        var bottle = Prop<CarryingChampagnePropConfig>();
        bottle.Invoke(test.Battle, default);
        Assert.Equal(1, test.World.Query<EquipmentData, Buf<GenerateJob>>().Count);
        Pass(bottle.Duration + 0.5f);
        Assert.Equal(0, test.World.Query<EquipmentData, Buf<GenerateJob>>().Count);
    }
}
