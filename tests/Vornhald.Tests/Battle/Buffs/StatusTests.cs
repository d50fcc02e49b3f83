namespace Tests.Battle.Buffs;

public sealed class StatusTests
{
    const float Quarter = 0.25f;

    static TestWorld With<T>() where T : BattleSystem => TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(T));

    static Entity Enemy(TestWorld test, Vector2 place, params object[] more) => test.Create(
        [new Enemy(), new ORCAAgent(), new Translation(place), new LocalToWorld(), SpriteColor.White, new SpriteUv { SpriteQuadScale = Vector2.One },
        new Buf<DamageEvent>(), new Buf<ForceEvent>(), new HPData(1000), .. more]);

    static float[] Hits(TestWorld test, Entity unit)
    {
        ref var hits = ref test.Get<Buf<DamageEvent>>(unit);
        float[] damages = [.. hits.Span.ToArray().Select(hit => hit.Damage)];
        hits.Clear();
        return damages;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Fire_bites_as_often_in_quick_time(int pace)
    {
        using TestWorld test = With<OnFireBuffSystem>();
        test.Battle.Clock.GameSpeed = pace;
        Entity unit = Enemy(test, default, new OnFire { Damage = 10, DamageColdDown = 0.5f, Time = 2 });
        test.Tick(times: 150);
        Assert.Equal(4, Hits(test, unit).Length);
    }

    [Fact]
    public void The_second_glass_does_as_much_as_the_first()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(DrunkBuffSystem), typeof(VulnerableBuffSystem), typeof(SpeedChangeBuffSystem));
        Entity unit = Enemy(test, default, new SpeedData(4), new DirectionData());
        for (int glass = 0; glass < 2; glass++)
        {
            test.World.Put(unit, new Drunk { DamageAdd = 0.5f, SpeedDown = -0.5f, Time = 4 * Quarter });
            test.Tick(Quarter, times: 3);
            Assert.Equal((true, 2), (test.Has<Vulnerable>(unit), test.Get<SpeedData>(unit).Value));
            test.Tick(Quarter, times: 8);
            Assert.Equal((false, 4), (test.Has<Vulnerable>(unit), test.Get<SpeedData>(unit).Value));
        }
    }

    [Fact]
    public void Frost_shows_while_it_lasts()
    {
        using TestWorld test = With<FreezeBuffSystem>();
        Entity unit = Enemy(test, default, new Freeze { Time = 2 * Quarter });
        test.Tick(Quarter);
        Assert.Equal(StatusColors.Frozen, test.Get<SpriteColor>(unit).BasicColor);
        test.Tick(Quarter, times: 2);
        Assert.Equal(StatusColors.Normal, test.Get<SpriteColor>(unit).BasicColor);
        Assert.False(test.Has<FreezeState>(unit));
    }

    [Fact]
    public void Who_dies_frozen_freezes_those_around_if_the_hero_has_the_card()
    {
        using TestWorld test = With<FreezeBuffSystem>();
        test.Services.GetPlayerEntity = test.Create(new FrozenBlast { around = 3 });
        Entity near = Enemy(test, new Vector2(2, 0)), far = Enemy(test, new Vector2(4, 0)),
            held = Enemy(test, new Vector2(1, 0), new Freeze { Time = MathUtility.Infinity });
        Enemy(test, default, new Freeze { Time = 5 }, new Dead());
        test.Tick(Quarter);
        Assert.Equal((5, MathUtility.Infinity), (test.Get<Freeze>(near).Time, test.Get<Freeze>(held).Time));
        Assert.False(test.Has<Freeze>(far));
    }

    [Fact]
    public void Fire_hurts_at_a_steady_pace()
    {
        using TestWorld test = With<OnFireBuffSystem>();
        Entity unit = Enemy(test, default, new OnFire { Damage = 10, DamageColdDown = 2 * Quarter, Time = 6 * Quarter });
        var hits = new List<int>();
        for (int tick = 0; tick < 9; tick++)
        {
            test.Tick(Quarter);
            hits.Add(Hits(test, unit).Length);
        }
        Assert.Equal([0, 0, 1, 0, 1, 0, 0, 0, 0], hits); // the first tick lights it
        Assert.False(test.Has<OnFireInitState>(unit));
    }

    [Fact]
    public void Fire_spreads_once_with_the_card()
    {
        using TestWorld test = With<OnFireBuffSystem>();
        Entity hero = test.Services.GetPlayerEntity = Enemy(test, new Vector2(0, 1), new Prairie { around = 3, Delay = 2 * Quarter });
        Entity neighbour = Enemy(test, new Vector2(2, 0));
        Enemy(test, default, new OnFire { Damage = 10, DamageColdDown = 1, Time = -1 });
        test.Tick(Quarter, times: 2);
        Assert.False(test.Has<OnFire>(neighbour));
        test.Tick(Quarter);
        Assert.Equal(10, test.Get<OnFire>(neighbour).Damage);
        Assert.False(test.Has<OnFire>(hero));
    }

    [Theory, InlineData(false, 1, 50), InlineData(true, 1, 40), InlineData(true, 1.5f, 50)]
    public void Poison_may_be_limited_by_the_strength_of_its_weapon(bool isLimited, float strength, float damage)
    {
        using TestWorld test = With<OnPoisonedBuffSystem>();
        Entity weapon = test.Create(new EquipmentData { Atk = new FloatNumeric(10, strength - 1) });
        Entity unit = Enemy(test, default, new OnPoisoned
        {
            Damage = 0.05f, DamageColdDown = Quarter, IsUsePercentage = true, UseDynamicDamage = isLimited, Creator = weapon, Time = -1,
        });
        test.Get<HPData>(unit).Hp.MaxValue = new FloatNumeric(800, 0.25f);
        test.Tick(Quarter, times: 2);
        Assert.Equal(damage, Assert.Single(Hits(test, unit)), 0.01f);
    }

    [Fact]
    public void A_shock_wave_strikes_everybody_in_its_reach_once()
    {
        using TestWorld test = With<ShockWaveBuffSystem>();
        Entity hero = test.Services.GetPlayerEntity = Enemy(test, new Vector2(0, 0.5f));
        Entity near = Enemy(test, new Vector2(3, 0)), far = Enemy(test, new Vector2(6, 0)), immune = Enemy(test, new Vector2(0, 2), new IgnoreShockWave());
        test.Create(new Translation(), new LocalToWorld(), new Parent(), new ShockWave
        {
            Count = new(1), Interval = 99, Radius = 4, Distance = 3, Damage = 50, Time = 5,
        });
        test.Tick(times: 60);
        Assert.Equal([50f], Hits(test, near));
        ForceEvent push = test.Get<Buf<ForceEvent>>(near)[0];
        Assert.Equal((MathF.Sqrt(2 * 60 * 3), Vector2.UnitX), (push.Value, push.Dir));
        Assert.All([hero, far, immune], unit => Assert.Empty(Hits(test, unit)));
    }

    [Theory, InlineData(-0.5f, 1, 2), InlineData(-0.5f, 3, 3), InlineData(0.5f, 9, 6)]
    public void Units_get_no_slower_than_they_may(float ratio, float least, float expected)
    {
        using TestWorld test = With<SpeedChangeBuffSystem>();
        Entity unit = Enemy(test, default, new SpeedData(4), new SpeedChange { FixValue = new(ratio, 0), MinSpeed = least, Time = 2 * Quarter });
        test.Tick(Quarter);
        Assert.Equal(expected, test.Get<SpeedData>(unit).Value);
        test.Tick(Quarter, times: 2);
        Assert.Equal(4, test.Get<SpeedData>(unit).Value);
    }

    [Fact]
    public void Another_pace_takes_the_place_of_the_first()
    {
        using TestWorld test = With<SpeedChangeBuffSystem>();
        Entity unit = Enemy(test, default, new SpeedData(4), new SpeedChange { FixValue = new(-0.5f, 0), Time = 9 * Quarter });
        test.Tick(Quarter);
        test.World.Put(unit, new SpeedChange { FixValue = new(0.5f, 0), Time = 4 * Quarter });
        test.Tick(Quarter, times: 2);
        Assert.Equal(6, test.Get<SpeedData>(unit).Value);
        test.Tick(Quarter, times: 4);
        Assert.Equal(4, test.Get<SpeedData>(unit).Value);
    }

    [Theory, InlineData(-0.3f, 7), InlineData(-1.5f, 0), InlineData(0.5f, 15)]
    public void Attacks_change_for_a_while_but_never_heal(float ratio, float expected)
    {
        using TestWorld test = With<AttackChangeBuffSystem>();
        Entity unit = Enemy(test, default, new AttackData { Atk = 10 }, new AttackChange { FixValue = ratio, Time = 2 * Quarter });
        test.Tick(Quarter);
        Assert.Equal(expected, test.Get<AttackData>(unit).Touch, 0.001f);
        test.Get<AttackData>(unit).Atk *= 1.5f; // it begins to rush, and ends that later
        test.Tick(Quarter, times: 2);
        Assert.Equal(15, test.Get<AttackData>(unit).Touch);
    }

    [Fact]
    public void With_the_card_each_enemy_can_be_stunned_once()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(DizzinessBuffSystem), typeof(EndBuffSystem));
        test.Services.GetPlayerEntity = test.Create(new EnemyDizzinessOnlyOnce());
        Entity unit = Enemy(test, default, new BoneData());
        Entity creator = test.Create(new BuffCreator(), new Dizziness { Time = Quarter }, new Buf<ActingOnEntityBuffer>());
        int stunned = 0;
        for (int tick = 0; tick < 12; tick++)
        {
            if (tick % 4 == 0)
                test.Get<Buf<ActingOnEntityBuffer>>(creator).Add(new ActingOnEntityBuffer(creator, unit));
            test.Tick(Quarter);
            stunned += test.Has<Dizziness>(unit) ? 1 : 0;
        }
        Assert.Equal(1, stunned);
    }

    [Fact]
    public void A_charge_jumps_as_often_as_it_may()
    {
        using TestWorld test = With<InductiveBuffSystem>();
        Entity[] row = [.. Enumerable.Range(0, 4).Select(i => Enemy(test, new Vector2(i * 2, 0)))];
        test.World.Put(row[0], new Inductive { Damage = 5, DamageColdDown = 9, TransferLayer = 2, TransferRadius = 2.5f, Time = 9 });
        test.Tick(times: 20);
        Assert.Equal([1, 1, 1, 0], row.Select(unit => Hits(test, unit).Length));
    }

    [Fact]
    public void Nobody_is_pulled_towards_a_hero_who_is_near()
    {
        using TestWorld test = With<DragEnemyBuffSystem>();
        test.Services.PlayerPosProp = new Vector2(2, 0);
        Entity source = test.Create(new Translation(3, 4), new LocalToWorld());
        Entity unit = Enemy(test, default, new DragEnemy { AttractRatio = 5, HoldBackDragPlayerDis = 3, Creator = source, Time = -1 });
        test.Tick();
        ForceEvent pull = test.Get<Buf<ForceEvent>>(unit)[0];
        Assert.Equal((4f, Vector2.UnitY), (pull.Value, pull.Dir));
    }
}
