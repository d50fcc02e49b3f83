namespace Tests.Battle.Buffs;

public sealed class HeroBuffTests
{
    const float Tenth = 0.1f;

    static TestWorld With(params Type[] systems) => TestWorld.With([typeof(TriggerEventSystem), typeof(TransformSystem), typeof(QuadrantSystem),
        typeof(CollisionVarSystem), typeof(EcsEventSystem), .. systems, typeof(DestroySystem)]);

    static Entity Hero(TestWorld test, params object[] more)
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(40, 40, 1, new(-20, -20), [.. Enumerable.Repeat(true, 1600)]);
        return test.Services.GetPlayerEntity = test.Create([new Player(), new Translation(), new LocalToWorld(), new DirectionData(), new SpeedData(4),
            new HPData(100), new Buf<DamageEvent>(), new Buf<ForceEvent>(), new SpriteUv(), new SpriteColor(Vector4.One), new SpritePivot(), new PlayAnim(),
            new SpriteSheetAnimatorData(), ColliderShape2D.Circle(0.5f), TriggerBody.Player, .. more]);
    }

    static Entity Enemy(TestWorld test, Vector2 place) => test.Create(new Enemy(), new ORCAAgent(), new Translation(place), new LocalToWorld(),
        new Buf<DamageEvent>(), new Buf<ForceEvent>(), ColliderShape2D.Circle(0.3f), TriggerBody.Enemy, new SpriteUv { UnitAreaSize = 1 });

    static float[] Hits(TestWorld test, Entity unit) => [.. test.Get<Buf<DamageEvent>>(unit).Span.ToArray().Select(hit => hit.Damage)];

    /// <summary>Pulled round, held for a moment, and on to another side: that is a dash. Anything slower isn't.</summary>
    [Theory]
    [InlineData(1, true)]
    [InlineData(6, false)]
    public void A_flick_of_the_stick_makes_the_hero_dash(int held, bool dashes)
    {
        using TestWorld test = With(typeof(TurnSprintBuffSystem));
        Entity hero = Hero(test, new TurnSprint
        {
            MaxJobStickValueDuration = 0.3f, DashPrepareTime = 0.3f, MoveSpeedAddRatio = 1, DashTime = 0.45f, DashCD = 0.5f, Time = -1,
        });
        Steer(Vector2.UnitX, held);
        Steer(new Vector2(0.7f, 0.7f), 1);
        Steer(Vector2.UnitY, 2);
        Assert.Equal((dashes, dashes ? 8 : 4), (test.World.Has<TurnSprintStartDash>(hero), test.Get<SpeedData>(hero).Value));
        Steer(-Vector2.UnitY, 1);
        Assert.Equal(dashes ? Vector2.UnitY : default, test.Get<DirectionData>(hero).Value); // the stick has no say
        Steer(default, 5);
        Assert.Equal((false, 4), (test.World.Has<TurnSprintStartDash>(hero), test.Get<SpeedData>(hero).Value));

        void Steer(Vector2 stick, int times)
        {
            test.Services.JoyStickValue = stick;
            test.Tick(Tenth, times);
        }
    }

    [Fact]
    public void Who_sits_stays_where_he_is_and_walks_on_as_fast_as_before()
    {
        using TestWorld test = With(typeof(StillStateBuffSystem));
        Entity hero = Hero(test, new StillState { Time = 0.45f });
        test.Tick(Tenth, times: 3);
        Assert.Equal(0, test.Get<SpeedData>(hero).Value);
        test.Tick(Tenth, times: 6);
        Assert.Equal(4, test.Get<SpeedData>(hero).Value);
    }

    /// <summary>He may be held from the start, or in the middle of his dash.</summary>
    [Theory, InlineData(0), InlineData(4)]
    public void Who_is_held_when_he_dashes_is_as_fast_as_before_in_the_end(int from)
    {
        using TestWorld test = With(typeof(StillStateBuffSystem), typeof(TurnSprintBuffSystem));
        Entity hero = Hero(test, new TurnSprint
        {
            MaxJobStickValueDuration = 0.3f, DashPrepareTime = 0.3f, MoveSpeedAddRatio = 1, DashTime = 0.45f, DashCD = 0.5f, Time = -1,
        });
        Vector2[] flick = [Vector2.UnitX, new(0.7f, 0.7f), Vector2.UnitY];
        for (int tick = 0; tick < 20; tick++)
        {
            if (tick == from)
                test.World.Put(hero, new StillState { Time = 0.45f });
            test.Services.JoyStickValue = flick.ElementAtOrDefault(tick);
            test.Tick(Tenth);
        }
        Assert.Equal(4, test.Get<SpeedData>(hero).Value);
    }

    /// <summary>Nobody would ever empty the gauge of a hero who can't get into a frenzy.</summary>
    [Theory, InlineData(false, 0.6f), InlineData(true, 0)]
    public void Some_weapons_fill_the_gauge_faster_if_there_can_be_a_frenzy(bool isBanned, float expected)
    {
        using TestWorld test = With(typeof(KillToGetAdditionalFanaticalBuffSystem));
        Entity hero = Hero(test, new FanaticismData { PerKillIncreaseValue = 0.1f });
        if (isBanned)
            test.World.Add<BanFanaticism>(hero);
        test.Create(new KillToGetAdditionalFanatical { Magnification = 2, Time = -1 }, new KillData { KillPerFrame = 3 });
        test.Tick(Tenth);
        Assert.Equal(expected, test.Get<FanaticismData>(hero).Value, 0.001f);
    }

    [Fact]
    public void The_faster_the_hero_the_harder_he_runs_others_over()
    {
        using TestWorld test = With(typeof(RoarPartyBuffSystem));
        Entity hero = Hero(test, new RoarParty
        {
            DamageRatio = 2, DashRatio = 0.5f, SpeedLimitValue = 5, DamageInterval = 9, IsFlyingBody = true, FlyingBodyUnitSize = 2,
            FlyingBody = new FlyingBody { FlyingSpeedValue = 5, Time = 3 }, Time = -1,
        });
        Entity unit = Enemy(test, new(0.5f, 0));
        test.Tick(Tenth, times: 3);
        Assert.Empty(Hits(test, unit)); // he stands
        test.Get<SpeedData>(hero).DeltaValue = 3;
        test.Tick(Tenth);
        Assert.Equal([18f], Hits(test, unit));
        Assert.Equal(Vector2.UnitX, test.Get<FlyingBody>(unit).FlyingDir);
        test.Get<SpeedData>(hero).DeltaValue = 10;
        test.World.Put(hero, new TurnSprintStartDash());
        Entity next = Enemy(test, new(0, 0.5f));
        test.Tick(Tenth, times: 2);
        Assert.Equal([[18f], [75f]], new[] { unit, next }.Select(who => Hits(test, who))); // each once
        test.World.Remove<RoarParty>(hero);
        test.Tick(Tenth, times: 3);
        Assert.Equal(0, test.World.Query<RoarPartyTag>().Count);
    }

    [Fact]
    public void A_hurt_hero_hides_and_leaves_a_decoy()
    {
        using TestWorld test = With(typeof(HidingBuffSystem), typeof(UpdateSubstitutePositionSystem));
        Entity hero = Hero(test, new Hiding { moveAdditionPersent = 0.5f, hidingTime = 0.35f, splitEntityTime = 0.6f, alpha = 0.2f, ColdTime = 9, Time = -1 });
        test.Get<Buf<DamageEvent>>(hero).Add(new DamageEvent { Damage = 1 });
        test.World.Put(hero, new LockHp { Time = -1 });
        test.Tick(Tenth, times: 2);
        Assert.False(test.Has<HidingState>(hero)); // it couldn't hurt him
        test.World.Remove<LockHp>(hero);
        test.Tick(Tenth, times: 2);
        ICenterControlComponent center = test.Battle.Services.CenterControlComponent;
        Assert.Equal((6, 0.2f, true), (test.Get<SpeedData>(hero).Value, test.Get<SpriteColor>(hero).BasicColor.W, center.IsSubstituteProp));
        test.Tick(Tenth, times: 4);
        Assert.Equal((4, 1, true), (test.Get<SpeedData>(hero).Value, test.Get<SpriteColor>(hero).BasicColor.W, center.IsSubstituteProp));
        test.Tick(Tenth, times: 5);
        Assert.False(center.IsSubstituteProp);
    }

    [Fact]
    public void The_hero_falls_apart_and_gathers_himself()
    {
        using TestWorld test = With(typeof(SelfAssemblyBuffSystem));
        Entity hero = Hero(test, new SelfAssembly { LockValue = 30, AssemblyDistance = 5, AddSpeedRatio = 0.5f, WaveRadius = 3, DizzinessTime = 2, Time = -1 },
            new SelfAssemblyState(), new Buf<RestoreHpEvent>(), new Imprison { Time = -1 }, new StillState { Time = -1 });
        Entity near = Enemy(test, new(2, 0)), far = Enemy(test, new(9, 0));
        test.Tick(Tenth, times: 2);
        WeaponControl weapons = test.Battle.Get<WeaponControl>();
        Assert.Equal((30, 6, false), (test.Get<HPData>(hero).Hp.CurrentValue, test.Get<SpeedData>(hero).Value, weapons.EnableGenerateJob));
        Assert.Equal((true, false), (test.World.Has<Dizziness>(near), test.World.Has<Dizziness>(far)));
        Assert.False(test.World.Has<Imprison>(hero) || test.World.Has<StillState>(hero)); // he has to gather himself
        List<Entity> parts = test.World.Query<AssemblyPart>().ToList();
        Assert.All(parts, part => Assert.Equal(5, test.Get<LocalToWorld>(part).Position.Length(), 0.01f));
        foreach (Entity part in parts.Skip(1))
            test.World.Add<ClaimPropsState>(part);
        test.Tick(Tenth);
        Assert.False(test.World.Has<SelfAssembly>(hero));
        test.World.Add<ClaimPropsState>(parts[0]);
        test.Tick(Tenth, times: 4);
        Assert.Equal((true, 4, true, 5), (test.World.Has<SelfAssembly>(hero), test.Get<SpeedData>(hero).Value, weapons.EnableGenerateJob,
            test.Get<Buf<RestoreHpEvent>>(hero).Count));
        Assert.Equal(0, test.World.Query<AssemblyPart>().Count);
    }

    [Fact]
    public void Who_can_gather_himself_falls_apart_when_standing_costs_him_the_last_hit_points()
    {
        using TestWorld test = With(typeof(MovingHpControlBuffSystem), typeof(SelfAssemblyBuffSystem));
        Entity hero = Hero(test, new SelfAssembly { LockValue = 30, Time = -1 }, new MovingHpControl { ReduceHpRatio = 5, Time = -1 },
            new MoveData { StopTime = 1 }, new Buf<RestoreHpEvent>());
        test.Tick(Tenth, times: 4);
        Assert.Equal((false, true), (test.World.Has<Dead>(hero), test.World.Has<SelfAssemblyState>(hero)));
    }

    [Fact]
    public void The_last_hit_points_hold_below_a_fish_of_the_bell_and_a_moment_longer()
    {
        using TestWorld test = With(typeof(BulletLockHpBuffSystem));
        Entity hero = Hero(test, new BulletLockHp { LockValue = 1, RemoveMaxTime = 0.25f, Time = -1 });
        Entity fish = test.Create(new BellLogic(), new Translation(1.5f, 0), new Rotation(), new LocalToWorld(), new EquipmentData { BulletSize = 2 },
            ColliderShape2D.Circle(0.6f));
        Assert.False(Holds());
        test.Get<Translation>(fish).X = 1;
        Assert.True(Holds());
        test.Get<Translation>(fish).X = 9;
        Assert.Equal((true, false), (Holds(), Holds()));

        bool Holds()
        {
            test.Tick(Tenth, times: 2);
            return !test.Get<BulletLockHp>(hero).NearBullet.IsNull;
        }
    }

    [Fact]
    public void Cursed_coins_are_worth_double_and_burst_unless_he_takes_them()
    {
        using TestWorld test = With(typeof(CurseOfGoldSystem));
        Entity hero = Hero(test, new CurseOfGold
        {
            TipTime = 0.25f, DestructTip = SpriteSheetParticleValue.CoinWarning, Time = -1, Destruct = new CoinDestruct
            {
                BoomTime = 0.55f, CountDown = 0.75f, EnemyDamage = 40, PlayerDamage = 5, ColliderShape2D = ColliderShape2D.Circle(2),
                ParticleParam = SpriteSheetParticleValue.CoinBoom,
            },
        });
        Entity unit = Enemy(test, new(2, 0)), taken = Coin(30), left = Coin(1);
        test.Tick(Tenth, times: 4);
        Assert.Equal((6, 0), (test.Get<Coin>(taken).Count, test.Get<SpriteColor>(taken).BasicColor.W)); // the warning covers it
        test.Get<Props>(taken).Pick = true;
        test.Tick(Tenth, times: 7);
        Assert.Equal((6, 1, false), (test.Get<Coin>(taken).Count, test.Get<SpriteColor>(taken).BasicColor.W, test.World.Exists(left)));
        Assert.Equal([[40f], [5f]], new[] { unit, hero }.Select(hurt => Hits(test, hurt)));

        Entity Coin(float x) => test.Create(new Coin { Count = 3 }, new Props(), new Translation(x, 0), new LocalToWorld(), new NonUniformScale(1),
            new SpriteColor(Vector4.One));
    }

    [Fact]
    public void Gates_carry_the_hero_once_and_freeze_those_in_his_way()
    {
        using TestWorld test = With(typeof(TeleportingBuffSystem));
        Entity hero = Hero(test, new Teleporting { Distance = 6, FreezeTime = 2, Duration = 5, Interval = 9, TeleportCount = new(1, 1), Time = -1 });
        Entity between = Enemy(test, new(13, 1)), aside = Enemy(test, new(13, 8));
        test.Services.LastJoyStickValue = Vector2.UnitX;
        test.Tick(Tenth, times: 2);
        test.Services.PlayerPosProp = new(10, 0);
        test.Tick(Tenth);
        Assert.Equal(16, test.Get<Translation>(hero).X);
        Assert.Equal((true, false), (test.World.Has<Freeze>(between), test.World.Has<Freeze>(aside)));
        test.Services.PlayerPosProp = new(16, 0);
        test.Tick(Tenth, times: 3);
        Assert.Equal(16, test.Get<Translation>(hero).X);
    }

    [Fact]
    public void A_black_hole_opens_at_a_distance_and_draws_creatures_in()
    {
        using TestWorld test = With(typeof(CreateBlackHoleBuffSystem));
        Hero(test, new CreateBlackHole { BlackHoleRadius = 3, ForceValue = 2, Interval = 9, Duration = 0.5f, Time = -1 });
        test.Tick(Tenth, times: 2);
        Vector2 place = test.Get<LocalToWorld>(Assert.Single(test.World.Query<BlackHoleArea>().ToList())).Position;
        Assert.InRange(place.Length(), 10, 25); // in view
        Entity near = Enemy(test, place + Vector2.UnitX), far = Enemy(test, place + Vector2.UnitX * 4);
        test.Tick(Tenth, times: 2);
        Assert.Equal(-1, test.Get<Buf<ForceEvent>>(near)[0].Dir.X, 0.001f);
        Assert.Equal(0, test.Get<Buf<ForceEvent>>(far).Count);
    }

    /// <summary>Ticks go on in a pause, and what gathered in them would break loose afterwards.</summary>
    [Fact]
    public void In_a_pause_nobody_is_drawn_pushed_spun_or_bitten_by_frost()
    {
        using TestWorld test = With(typeof(CreateBlackHoleBuffSystem), typeof(PropulsionBuffSystem), typeof(DragEnemyBuffSystem), typeof(FreezeBuffSystem),
            typeof(LaunchGrenadeBuffSystem));
        Entity hero = Hero(test, new FrostBite { damageRadio = 0.1f });
        Entity unit = Enemy(test, new(1, 0)), hole = test.Create(new BlackHoleArea(3, 2), new Translation(2, 0), new LocalToWorld());
        test.World.Put(unit, new AttackData { AttackRange = 5 });
        test.World.Put(unit, new Freeze { Time = -1 });
        test.World.Put(unit, new DragEnemy { AttractRatio = 1, Creator = hole, Time = -1 });
        test.Create(new Propulsion { Speed = 2, Time = -1 }, new Rotation());
        Entity grenade = test.Create(new LaunchGrenadeLogic { Buff = new LaunchGrenade { Radian = 1 }, ClockWise = 1 },
            new Parabola { GroundCountTimer = 1, VetricalSpeed = 5 }, new Rotation(), new LocalToWorld(), new Buf<CollisionEvent>());
        test.Services.JoyStickValue = Vector2.UnitY; // nobody is carried where he doesn't steer to
        test.Tick(Tenth, times: 2); // the first one tells where everybody stands
        (int, int, int, float) Felt() => (Hits(test, hero).Length, test.Get<Buf<ForceEvent>>(hero).Count, test.Get<Buf<ForceEvent>>(unit).Count,
            test.Get<LaunchGrenadeLogic>(grenade).AngleOffset);
        var felt = Felt();
        Assert.True(felt is ( > 0, > 0, > 1, > 0));
        test.Battle.Clock.TimeScale = 0;
        test.Tick(Tenth, times: 3);
        Assert.Equal(felt, Felt());
    }

    [Fact]
    public void Fish_carry_nobody_out_of_his_bonds()
    {
        using TestWorld test = With(typeof(PropulsionBuffSystem));
        Entity hero = Hero(test, new Imprison { Time = -1 });
        test.Create(new Propulsion { Speed = 2, Time = -1 }, new Rotation());
        test.Services.JoyStickValue = Vector2.One;
        test.Tick(Tenth, times: 2);
        Assert.Equal(0, test.Get<Buf<ForceEvent>>(hero).Count);
        test.World.Remove<Imprison>(hero);
        test.Tick(Tenth);
        Assert.Equal(1, test.Get<Buf<ForceEvent>>(hero).Count);
    }

    [Fact]
    public void A_machine_throws_coins_until_its_time_is_up()
    {
        using TestWorld test = With(typeof(CreateCoinMachineSystem), typeof(CoinMachineSystem), typeof(SpriteSheetParticleSystem));
        Hero(test, new CreateCoinMachine
        {
            MachinData = new CoinMachinData { CoinMachine = SpriteSheetParticleValue.CoinMachine, Duration = 1, SpeedRange = new(2, 2) },
            DistanceRange = new(3, 3),
            AngleRange = new(0, 360), CoinMachineInterval = 99, CoinCntRange = new(3, 3), MultiCoinInterval = new(0.1f, 0.1f),
            CoinIntervalRange = new(0.1f, 0.1f), Time = -1,
        });
        test.Tick(Tenth, times: 6);
        Assert.InRange(test.World.Query<Coin>().Count, 2, 4);
        test.Tick(Tenth, times: 9);
        Assert.Equal(0, test.World.Query<CoinMachinData>().Count);
    }

    /// <summary>Who closes the window and goes on has the machine that stood there, not another one.</summary>
    [Theory]
    [InlineData(7, 2)]
    [InlineData(5, 0)]
    public void A_machine_goes_on_with_an_interrupted_night(float untilNext, float left)
    {
        using TestWorld test = With(typeof(CreateCoinMachineSystem), typeof(CoinMachineSystem), typeof(SpriteSheetParticleSystem));
        Entity hero = Hero(test, new CreateCoinMachine
        {
            MachinData = new CoinMachinData { CoinMachine = SpriteSheetParticleValue.CoinMachine, Duration = 5 }, CoinMachineInterval = 10, Time = -1,
        });
        test.Battle.Settle();
        test.Battle.Settle();
        test.Get<CreateCoinMachine>(hero).Timer = untilNext; // as the hero remembers it
        test.Tick(Tenth, times: 3);
        Assert.Equal(left, test.World.Query<CoinMachinData>().ToList().Sum(machine => test.Get<CoinMachinData>(machine).Duration), 0.3f);
    }

    [Fact]
    public void Standing_costs_nothing_after_a_victory()
    {
        using TestWorld test = With(typeof(MovingHpControlBuffSystem), typeof(DamageSystem));
        Entity hero = Hero(test, new MovingHpControl { ReduceHpRatio = 5, Time = -1 }, new MoveData { StopTime = 1 });
        test.Battle.Frame.Find<DamageSystem>()!.Enabled = false;
        test.Tick(Tenth, times: 5);
        Assert.Equal(100, test.Get<HPData>(hero).Hp.CurrentValue);
    }

    [Fact]
    public void Magma_burns_only_after_a_while()
    {
        using TestWorld test = With(typeof(FireTerrainSystem), typeof(MagmaProtectionBuffSystem));
        Entity hero = Hero(test, new MagmaProtection { ProtectionTime = 0.45f, Time = -1 });
        test.Tick(Tenth);
        test.Create(new Translation(), new LocalToWorld(), new FireTerrain { Damage = 1, Interval = 1 });
        test.Tick(Tenth, times: 5);
        Assert.False(test.World.Has<OnFire>(hero));
        test.Tick(Tenth, times: 4);
        Assert.True(test.World.Has<OnFire>(hero));
    }

    [Theory]
    [InlineData(0)]
    [InlineData(0.3f)]
    [InlineData(0.5f)]
    public void Magma_burns_who_walks_over_it_on_whatever_line(float aside)
    {
        using TestWorld test = With(typeof(FireTerrainSystem), typeof(MagmaProtectionBuffSystem));
        Entity hero = Hero(test, new MagmaProtection { ProtectionTime = 1, Time = -1 });
        for (int i = 0; i < 20; i++)
            test.Create(new Translation(i, 0), LocalToWorld.At(new Vector2(i, 0), 1), new FireTerrain { Damage = 1, Interval = 1 });
        float x = -1;
        for (; x < 15 && !test.World.Has<OnFire>(hero); x += 5 / 60f)
        {
            test.Services.PlayerPosProp = test.Get<Translation>(hero).XY = new Vector2(x, aside);
            test.Tick();
        }
        Assert.InRange(x, 4, 6);
    }

    [Fact]
    public void Kills_lend_hit_points_for_a_while_and_the_bar_shows_them()
    {
        using TestWorld test = With(typeof(KillToGetTempHpBuffSystem), typeof(HpBarSystem));
        Entity hero = Hero(test, new KillToGetTempHp { PerKillTmpHp = 15, MaxTmpHp = 40, Duration = 0.35f, Time = -1 }, new NeedTempHpBar(),
            new NeedHpBar { AlwaysExist = true, Scale = 1 });
        Entity weapon = test.Create(new KillData { KillPerFrame = 3 }, new EmissionPointData());
        test.Tick(Tenth, times: 3);
        Assert.Equal(40, test.Get<HPData>(hero).CurTmpHp);
        test.Get<KillData>(weapon).KillPerFrame = 0;
        test.Tick(Tenth);
        Assert.Equal(0.4f, test.Get<NonUniformScale>(Assert.Single(test.World.Query<TempHpBar>().ToList())).X);
        test.Tick(Tenth, times: 4);
        Assert.Equal(0, test.Get<HPData>(hero).CurTmpHp);
    }

    [Fact]
    public void Who_runs_into_the_saw_is_pushed_along_and_the_hero_is_slower()
    {
        using TestWorld test = With(typeof(DesperateResistBuffSystem));
        Entity hero = Hero(test);
        (test.Get<DirectionData>(hero).Value, test.Get<SpeedData>(hero).DeltaValue) = (Vector2.UnitX, 4);
        Entity unit = Enemy(test, new(1, 0));
        test.World.Put(unit, new DirectionData { Value = -Vector2.UnitX });
        test.World.Put(unit, new SpeedData(2));
        test.World.Put(unit, new DefenseData { AntiRepulseForce = 3 });
        Entity saw = test.Create(new Translation(1, 0), new LocalToWorld(), new ChainSawLogic { State = SawStage.Open },
            new EquipmentData { DamageColdDown = 1 },
            new DesperateResist { AntiRepulseForceLimitValue = 5, PlayerSpeedReduceRatio = 0.5f, Time = -1 }, ColliderShape2D.Circle(1), TriggerBody.Weapon,
            new Buf<CollisionEvent>());
        test.Tick(Tenth, times: 7);
        Assert.Equal((2, 0), (test.Get<SpeedData>(hero).Value, test.Get<SpeedData>(unit).Value));
        Assert.InRange(test.Get<Translation>(unit).X, 1.3f, 1.9f);
        test.Get<DirectionData>(hero).Value = -Vector2.UnitX; // he gives way
        test.Tick(Tenth, times: 2);
        Assert.Equal((4, 2, 3), (test.Get<SpeedData>(hero).Value, test.Get<SpeedData>(unit).Value, test.Get<DefenseData>(unit).AntiRepulseForce));
    }

    [Fact]
    public void A_purple_saw_sticks_in_whom_it_has_cut_for_long()
    {
        using TestWorld test = With(typeof(DamageCalcTimeBuffSystem));
        Hero(test);
        Entity saw = test.Create(new Translation(0, 1), new LocalToWorld(), new Rotation(), new ChainSawLogic(), new Purple(), new NonUniformScale(1, 1),
            new SpriteSheetParticleData(), new EquipmentLogicData { Timer = 5 });
        Entity unit = Enemy(test, new(3, 0));
        test.World.Put(unit, new DamageCalcTime { AddTime = 0.1f, TargetTime = 0.25f, Time = -1 });
        test.Get<Buf<DamageEvent>>(unit).Add(new DamageEvent { AttackerBullet = saw });
        Entity giver = test.Create(new BuffCreator(), new DamageCalcTime(), new Buf<ActingOnEntityBuffer>());
        test.Get<Buf<ActingOnEntityBuffer>>(giver).Add(new ActingOnEntityBuffer(saw, unit));
        test.Tick(Tenth, times: 2);
        Assert.Equal(5, test.Get<EquipmentLogicData>(saw).Timer);
        test.Tick(Tenth, times: 3);
        Assert.Equal(0, test.Get<EquipmentLogicData>(saw).Timer); // a full life from then on
        test.Get<Translation>(unit).X += 2;
        test.Tick(Tenth, times: 2);
        Assert.Equal(new Vector2(2, 1), test.Get<Translation>(saw).XY); // its blade stays where it is in him
        test.Get<SpriteUv>(unit).FlipX ^= true;
        test.Tick(Tenth);
        Assert.Equal(new Vector2(8, 1), test.Get<Translation>(saw).XY); // and turns with him
        test.World.Add<Dead>(unit);
        test.Tick(Tenth);
        Assert.Equal(new Vector2(0, 1), test.Get<Translation>(saw).XY);
    }
}
