namespace Tests.Battle.Enemies;

public sealed class BehaviourTests : CreatureTests
{
    [Fact]
    public void A_rush_ends_where_the_hero_stood_and_hits_harder_on_the_way()
    {
        var enemy = Enemy(10, new Dash { Speed = 20, AttackAddRatio = 1, MinEndAnimationTime = 0.1f });
        test.Tick(0.05f, 5);
        Assert.Equal(20, test.Get<AttackData>(enemy).Atk);
        test.Tick(0.05f, 20);
        Assert.Equal(0, X(enemy), 0);
        test.Tick(0.05f, 10);
        Assert.False(test.Has<Dash>(enemy) || test.Has<Dashing>(enemy));
        Assert.Equal(10, test.Get<AttackData>(enemy).Atk);
    }

    /// <summary>Another skill of a boss may end while he winds up. He would stand there until something shows that animation again.</summary>
    [Theory]
    [InlineData(3, 10)]
    [InlineData(Animations.Walk, 0)]
    public void Whoever_winds_up_rushes_even_if_he_is_seen_to_do_something_else_by_then(int shown, float x)
    {
        var enemy = Enemy(10, new SpriteSheetAnimatorData { AnimationIndex = shown }, new SpriteIndex { MaxValue = 9 },
            new Dash { StartAnimationId = 3, MinStartAnimationTime = 0.2f, Speed = 20 });
        test.Tick(0.05f, 20);
        Assert.Equal(x, X(enemy), 0);
    }

    [Fact]
    public void A_cartwheel_ends_on_the_feet()
    {
        var enemy = Enemy(10, new Rotation(), new Dash
        {
            IsFixTime = true, FixTime = 1, Speed = 5, IsSpin = true, Spin = new() { Offset = 100 }, HasRebound = true,
        });
        test.Tick(0.05f, 10);
        Assert.Equal((true, true), (test.Has<Spin>(enemy), test.Get<Rebound>(enemy).IsOpenRecycle));
        test.Get<Rotation>(enemy).Angle = 2;
        test.Tick(0.05f, 25);
        Assert.Equal((false, false, 0), (test.Has<Spin>(enemy), test.Has<Rebound>(enemy), test.Get<Rotation>(enemy).Angle));
    }

    [Theory]
    [InlineData(0, 5)]
    [InlineData(1, 5)]
    [InlineData(0, 10)]
    [InlineData(1, 10)]
    public void Whoever_bounces_off_a_wall_or_the_edge_of_the_view_runs_on(float red, int wall)
    {
        const int View = 20, Size = 100;
        (test.Services.CameraRectWidth, test.Services.CameraRectHeight) = (View, View);
        test.Battle.Get<PathFindingGrid>().SetGrid(Size, Size, 1, new(-Size / 2),
            [.. Enumerable.Range(0, Size * Size).Select(cell => cell % Size != Size / 2 - wall - 1 || wall >= View / 2)]);
        var enemy = Enemy(9.9f, new Rotation(), new Dash { IsFixTime = true, FixTime = 1.5f, Speed = 20, HasRebound = true, WarningAreaRadius = red });
        test.Tick(0.02f, 78);
        Assert.Equal(30 - 9.9f - 2 * wall, X(enemy), 2f);
    }

    /// <summary>Between posts, and away from the middle of the world.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(2.5f)]
    public void A_rush_that_bounces_never_stays_at_what_it_hits(float red)
    {
        const float Speed = 10, Seconds = 2.5f;
        var dice = new Random(3);
        PathFindingGrid map = test.Battle.Get<PathFindingGrid>();
        map.SetGrid(60, 60, 1, new(-30), [.. Enumerable.Range(0, 60 * 60).Select(_ => dice.Next(25) > 0)]);
        for (int i = 0; i < 100; i++)
        {
            Vector2 place = new(300 + dice.NextSingle() * 40, -500 + dice.NextSingle() * 40);
            if (!map.IsWalkable(place))
                continue;
            test.Services.PlayerPosProp = place + 4 * EcsMath.ToVector(dice.NextSingle() * MathF.Tau);
            Entity enemy = Enemy(0, new Rotation(), new Dash { IsFixTime = true, FixTime = 3, Speed = Speed, HasRebound = true, WarningAreaRadius = red });
            test.Get<Translation>(enemy).XY = place;
            test.Get<LocalToWorld>(enemy) = LocalToWorld.At(place, 1);
            float way = 0;
            for (int tick = 0; tick < Seconds * 60; tick++)
            {
                test.Tick();
                way += Vector2.Distance(test.Get<Translation>(enemy).XY, place);
                place = test.Get<Translation>(enemy).XY;
            }
            Assert.InRange(way, 0.9f * Speed * Seconds, Speed * Seconds + 0.1f);
            test.World.Destroy(enemy);
        }
    }

    [Fact]
    public void A_pause_stops_behaviours_and_their_time()
    {
        var enemy = Enemy(10, new KeepDistanceWithPlayer { DistanceAround = 3, Duration = 0.2f });
        test.Battle.Clock.TimeScale = 0;
        test.Tick(0.1f, 5);
        Assert.Equal(0.2f, test.Get<KeepDistanceWithPlayer>(enemy).Duration);
        test.Battle.Clock.TimeScale = 1;
        test.Tick(0.1f, 2);
        Assert.False(test.Has<KeepDistanceWithPlayer>(enemy));
    }

    [Theory]
    [InlineData(3.5f, 1)]
    [InlineData(4.5f, 0)]
    [InlineData(6, -1)]
    public void A_careful_creature_hovers_around_its_distance(float x, float direction)
    {
        var enemy = Enemy(x, new KeepDistanceWithPlayer { DistanceAround = 5, Duration = -1 }, new KeepDistancing());
        test.Tick(times: 2);
        Assert.Equal(direction, test.Get<DirectionData>(enemy).Value.X);
    }

    [Fact]
    public void A_bomb_counts_down_near_the_hero_and_hits_all_around()
    {
        var bomb = new SelfDestruct
        {
            TriggerDistance = 3, CountDown = 0.5f, Range = 4, Damage = 30, SelfDestructRound = true, DamageToEnemy = 5,
            Duration = -1,
        };
        var far = Enemy(5, bomb);
        var near = Enemy(2.9f, bomb);
        test.Tick(0.1f, 5);
        Assert.Equal(0, test.Get<Buf<DamageEvent>>(hero).Count);
        test.Tick(0.1f, 2);
        Assert.Equal((30, true), (test.Get<Buf<DamageEvent>>(hero)[0].Damage, test.Get<Buf<DamageEvent>>(hero)[0].IsEnemySkillDamage));
        Assert.Equal(5, test.Get<Buf<DamageEvent>>(far)[0].Damage);
        test.Tick(0.1f);
        Assert.Equal((true, false), (test.World.Exists(far), test.World.Exists(near)));
    }

    [Theory]
    [InlineData(true, 0, true)]
    [InlineData(true, 1, false)]
    [InlineData(false, 0, false)]
    public void A_killed_bomb_explodes_only_if_it_may(bool whenDead, float safe, bool explodes)
    {
        Entity killed = Enemy(1, new Dead { Killer = hero }, new SelfDestruct
        {
            TriggerDistance = -1, TriggerWhenDead = whenDead, SafeCountDown = safe, Range = 4, Damage = 30, UseDeadLogic = true, Duration = -1,
        });
        test.Tick(times: 5);
        Assert.Equal((explodes ? 1 : 0, hero), (test.Get<Buf<DamageEvent>>(hero).Count, test.Get<Dead>(killed).Killer));
    }

    [Fact]
    public void A_bomb_killed_in_the_frost_leaves_no_body_behind()
    {
        Entity killed = Enemy(1, new Dead(), new Freeze { Time = MathUtility.Infinity }, new SelfDestructTriggerSession(),
            new SelfDestruct { CountDown = 1, Range = 4, Duration = -1 });
        test.Tick(times: 2);
        Assert.False(test.Has<SelfDestruct>(killed) || test.Has<SelfDestructTriggerSession>(killed));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Frost_holds_whoever_rushes_or_clings(bool isFrozen)
    {
        Entity runner = Enemy(10, new Dash { Speed = 20 });
        Entity leech = Enemy(1, ColliderShape2D.Circle(1), new Adhesion { Radius = 3, AdhesionDamage = 2, Duration = -1 });
        test.Tick(0.05f, 3);
        if (isFrozen)
            Array.ForEach([runner, leech], who => test.World.Put(who, new Freeze { Time = MathUtility.Infinity }));
        (float before, int hits) = (X(runner), test.Get<Buf<DamageEvent>>(hero).Count);
        test.Tick(0.05f, 3);
        Assert.Equal((isFrozen, isFrozen), (X(runner) == before, test.Get<Buf<DamageEvent>>(hero).Count == hits));
    }

    [Fact]
    public void A_shell_takes_one_point_a_hit_until_a_strong_one_breaks_it()
    {
        var enemy = Enemy(5, new Shell { Defence = 50, ShellHp = 9, SpeedChangeWhenLeaveShell = true, ChangeSpeed = 7, Duration = -1 });
        test.Get<Buf<DamageEvent>>(enemy).Add(new() { Damage = 50 });
        test.Get<Buf<DamageEvent>>(enemy).Add(new() { Damage = 1 });
        test.Tick();
        Assert.Equal(8, test.Get<HPData>(enemy).Hp.CurrentValue);
        Assert.True(test.Get<SpriteColor>(enemy).WhiteProgressTimer > 0); // or it would look as if he had missed
        test.Get<Buf<DamageEvent>>(enemy).Add(new() { Damage = 51 });
        test.Tick(times: 2);
        Assert.False(test.Has<Shell>(enemy) || test.Has<RemoveShell>(enemy));
        Assert.Equal((7, 7), (test.Get<SpeedData>(enemy).Value, test.Get<HPData>(enemy).Hp.CurrentValue));
    }

    /// <summary>It would keep what it does only in its shell otherwise.</summary>
    [Fact]
    public void Under_fire_a_shell_is_left_in_time_as_well()
    {
        var enemy = Enemy(5, new Shell { Defence = 50, ShellHp = 99, SpeedChangeWhenLeaveShell = true, ChangeSpeed = 7, Duration = 0.5f });
        test.Get<HPData>(enemy) = new HPData(100);
        for (int i = 0; i < 35; i++)
        {
            test.Get<Buf<DamageEvent>>(enemy).Add(new() { Damage = 1 });
            test.Tick();
        }
        Assert.Equal((false, 7), (test.Has<Shell>(enemy), test.Get<SpeedData>(enemy).Value));
    }

    [Fact]
    public void Whoever_has_had_enough_runs()
    {
        var enemy = Enemy(5, new WhenHpArriveValueToEscape
        {
            HpValue = 0.5f, Duration = -1, EscapeData = new() { EscapeSpeed = 9, DestroyAfterEscape = true, Duration = -1 },
        });
        test.Tick(times: 5);
        Assert.False(test.Has<Escaping>(enemy));
        test.Get<HPData>(enemy).Hp.CurrentValue = 5;
        test.Tick(times: 5);
        Assert.True(test.Get<Escaping>(enemy).DestroyAfterEscape);
        Assert.Equal((1, 9), (test.Get<DirectionData>(enemy).Value.X, test.Get<SpeedData>(enemy).Value));
    }

    /// <summary>What slows him takes no more back at its end than it has done, or he would run on faster than any hero.</summary>
    [Fact]
    public void Whoever_is_slowed_runs_slowly_and_then_as_fast_as_others()
    {
        using TestWorld slow = TestWorld.With(
            typeof(TransformSystem), typeof(EnemyControlSystem), typeof(EscapeLogicSystem), typeof(SpeedChangeBuffSystem));
        Entity thief = slow.Create(new Enemy(), new Translation(5, 0), new LocalToWorld(), new DirectionData(), new UpdateDir(), new SpeedData(3),
            new SpeedControl { SpeedStages = [new() { Speed = 3, Duration = 1 }] },
            new SpeedChange { FixValue = new(-0.5f, 0), isNotInitParticleParam = true, Time = 0.6f },
            new Escape { StayTime = 0.2f, EscapeSpeed = 9, Duration = -1 });
        slow.Tick(0.1f, times: 5);
        Assert.Equal((true, 4.5f), (slow.Has<Escaping>(thief), slow.Get<SpeedData>(thief).Value));
        slow.Tick(0.1f, times: 4);
        Assert.Equal(9, slow.Get<SpeedData>(thief).Value);
    }

    [Fact]
    public void A_nest_brings_its_batches_and_is_done()
    {
        var minion = test.World.MakeTemplate(test.Create(new Enemy { Index = 7 }, new Translation(), new ORCAAgent()));
        test.Services.Templates[Guid.Empty] = minion;
        var nest = Enemy(20);
        new SpawnUnitLogicVariable
        {
            Value = new() { PerEnemySpawnCount = 2, SpawnInterval = new(1), SpawnMaxLimit = 5, RandomLifeTime = true, RandomLifeRange = new(9), Duration = -1 },
            SpawnParams = [new()], EnemySpawnCenter = new RelativeEnemySpawnCenter(),
            EnemySpawnShape = new EllipseEnemySpawnShape { a = 4, b = 4 }, EnemySpawnDir = new LockPlayEnemySpawnDir(),
        }.AddUnitLogic(test.World, nest);
        test.Tick(0.25f, 2);
        Assert.Equal(2, Minions().Length);
        Assert.All(Minions(), minion => Assert.InRange(X(minion), 18, 22));
        test.Tick(0.25f, 12);
        Assert.Equal(5, Minions().Length);
        Assert.False(test.Has<SpawnUnit>(nest));

        Entity[] Minions() => [.. test.World.Query<Enemy, LifeData>().ToList()];
    }

    [Fact]
    public void Who_has_called_his_helpers_lowers_his_arm_and_walks_on()
    {
        test.Services.Templates[Guid.Empty] = test.World.MakeTemplate(test.Create(new Enemy { Index = 7 }, new Translation(), new LocalToWorld(),
            new ORCAAgent()));
        var boss = Enemy(20, new SpriteSheetAnimatorData { AnimationIndex = Animations.Walk });
        new SpawnUnitLogicVariable
        {
            Value = new()
            {
                PerEnemySpawnCount = 1, SpawnMaxLimit = 1, PlayAnimState = PlaySpawnAnimState.Meanwhile, AnimId = 3, PlayAnimTime = 0.5f,
                StopWhenPlay = true, Duration = -1
            },
            SpawnParams = [new()], EnemySpawnCenter = new RelativeEnemySpawnCenter(), EnemySpawnShape = new EllipseEnemySpawnShape(),
            EnemySpawnDir = new LockPlayEnemySpawnDir(),
        }.AddUnitLogic(test.World, boss);
        test.Tick(0.1f, 3);
        Assert.Equal((3, true), (test.Get<PlayAnim>(boss).AnimationIndex, test.Has<StopMove>(boss)));
        test.Tick(0.1f, 6);
        Assert.Equal((Animations.Walk, false, false), (test.Get<PlayAnim>(boss).AnimationIndex, test.Has<StopMove>(boss), test.Has<SpawnUnit>(boss)));
    }

    /// <summary>The middle of all particles of a kind that are seen.</summary>
    Vector2[] Seen(SpriteSheetParticleValue particle) => [.. test.World.Query<SpriteSheetParticleData, LocalToWorld>().ToList()
        .Where(one => test.Get<SpriteSheetParticleData>(one).Id == (int)particle).Select(one => test.Get<LocalToWorld>(one).Position)];

    [Fact]
    public void Whatever_comes_out_of_a_nest_is_seen_to_come_there()
    {
        test.Services.Templates[Guid.Empty] = test.World.MakeTemplate(test.Create(new Enemy { Index = 7 }, new Translation(), new LocalToWorld(),
            new ORCAAgent()));
        new SpawnUnitLogicVariable
        {
            Value = new()
            {
                PerEnemySpawnCount = 1, SpawnInterval = new(9), SpawnMaxLimit = 9, Duration = -1,
                FrontParticleParam = SpriteSheetParticleValue.BasicMonsterSpawn,
                CastFrontParticleParam = SpriteSheetParticleValue.SummonMonsterSpawn,
            },
            SpawnParams = [new()], EnemySpawnCenter = new RelativeEnemySpawnCenter { DistanceRange = new(3, 3) },
            EnemySpawnShape = new EllipseEnemySpawnShape(), EnemySpawnDir = new LockPlayEnemySpawnDir(),
        }.AddUnitLogic(test.World, Enemy(20));
        test.Tick(times: 3);
        Assert.Equal([new(20, 3)], Seen(SpriteSheetParticleValue.BasicMonsterSpawn));
        Assert.Equal([new(20, 0)], Seen(SpriteSheetParticleValue.SummonMonsterSpawn));
    }

    /// <summary>They come out once it is killed, in magic ice, too, or only if its time has run out.</summary>
    [Theory]
    [InlineData(false, 0, 3)]
    [InlineData(false, 0, 3, true)]
    [InlineData(true, 0, 0)]
    [InlineData(true, 10, 3)]
    public void Whoever_is_inside_another_comes_out_when_that_falls(bool onlyRunOut, float hp, int expected, bool isFrozen = false)
    {
        test.Services.Templates[Guid.Empty] = test.World.MakeTemplate(test.Create(new Enemy { Index = 7 }, new Translation(), new LocalToWorld(),
            new ORCAAgent()));
        var carrier = Enemy(20, new LifeData(1));
        new SpawnUnitWhenDeadLogicVariable
        {
            Value = new() { PerEnemySpawnCount = 3, SpawnMaxLimit = 3, Duration = -1 }, WhenDead = new() { OnlyLifeRunOut = onlyRunOut },
            SpawnParams = [new()], EnemySpawnCenter = new RelativeEnemySpawnCenter(), EnemySpawnShape = new EllipseEnemySpawnShape(),
            EnemySpawnDir = new LockPlayEnemySpawnDir(),
        }.AddUnitLogic(test.World, carrier);
        test.Tick(times: 3);
        int Passengers() => test.World.Query<Enemy>().ToList().Count(one => test.Get<Enemy>(one).Index == 7);
        Assert.Equal(0, Passengers());
        if (isFrozen)
            test.World.Add<Freeze>(carrier);
        test.Get<LifeData>(carrier).Timer = 1;
        test.Get<HPData>(carrier).Hp.CurrentValue = hp;
        test.World.Put(carrier, new Dead());
        test.Tick(times: 5);
        Assert.Equal((expected, false), (Passengers(), test.Has<SpawnUnit>(carrier)));
    }

    [Fact]
    public void A_burning_shape_opens_hurts_for_a_while_and_comes_again()
    {
        using TestWorld world = TestWorld.With(typeof(EnemyAttackShapeSystem), typeof(SpriteSheetParticleSystem), typeof(TransformSystem),
            typeof(DestroySystem));
        Entity victim = world.Create(new Buf<DamageEvent>()), lamp = world.Create(new Translation(), new LocalToWorld(), new EnemyAttackShape
        {
            StartParticleParam = SpriteSheetParticleValue.FlamethrowerFlameStart, LoopParticleParam = SpriteSheetParticleValue.FlamethrowerFlameLoop,
            EndParticleParam = SpriteSheetParticleValue.FlamethrowerFlameEnd, Damage = 15, DamageDuration = 2, EffectiveCooldown = 3, Duration = -1,
        });
        string burns = "";
        for (int i = 0; i < 60; i++)
        {
            world.Tick(0.1f);
            Entity shape = world.World.Query<EnemyAttackShapeLogic>(typeof(Destroy)).First();
            burns += shape.IsNull ? '.' : '#';
            if (!shape.IsNull)
                world.Get<Buf<CollisionEvent>>(shape).Add(new(victim));
        }
        Assert.Matches("^#{19,23}\\.{7,11}#{19,23}\\.{5,11}$", burns);
        DamageEvent hit = world.Get<Buf<DamageEvent>>(victim)[0];
        Assert.Equal((lamp, 15, true), (hit.Attacker, hit.Damage, hit.MulByDeltaTime));
    }

    [Theory]
    [InlineData(3.9f, 2)]
    [InlineData(4.1f, 0)]
    public void A_horn_hurts_whoever_is_near_and_is_seen(float x, int hits)
    {
        Enemy(x, new AreaContinuousDamage { ParticleParam = SpriteSheetParticleValue.ShockWave, Radius = 4, Damage = 3, DamageTimer = 1, Duration = -1 });
        test.Tick(0.25f, 9);
        Assert.Equal(hits, test.Get<Buf<DamageEvent>>(hero).Count);
        Assert.Equal(new Vector2(x, 0), Seen(SpriteSheetParticleValue.ShockWave)[0]);
    }

    [Fact]
    public void A_boss_draws_its_skills_by_their_weight_of_the_moment()
    {
        SkillVariable Skill(int weight, EffectiveObject where, UnitLogicVariableBase logic, params SkillWeightFunData[] terms) => new()
        {
            Weight = weight, Duration = 1, SkillWeightFunList = [.. terms],
            UnitLogicEffectiveConfigs = [new() { EffectiveObject = where, UnitLogicVariable = logic }],
        };
        var dash = new UnitLogicVariable<Dash> { Value = new() { Speed = 5, StartAnimationId = 1, MinStartAnimationTime = 99 } };
        var boss = Enemy(10, new LifeData(-1));
        new UniversalAIVariable
        {
            Value = new() { SkillColdDown = 0.1f },
            SkillVariables =
            [
                Skill(0, EffectiveObject.Self, new UnitLogicVariable<Escape>()),
                // Only a hurt boss has this skill.
                Skill(0, EffectiveObject.Self, dash, new SkillWeightFunData { WeightParamX = WeightParamX.Hp, K = 0.5f, A2 = 10 }),
            ],
        }.AddAI(test.World, boss, MapMode.Easy);
        test.Tick(0.1f, 5);
        Assert.False(test.Has<Dash>(boss) || test.Has<Escape>(boss));
        test.Get<HPData>(boss).Hp.CurrentValue = 4;
        test.Tick(0.1f, 5);
        Assert.True(test.Has<Dashing>(boss));
        Assert.False(test.Has<Escape>(boss));
    }

    [Fact]
    public void Creatures_fall_on_marked_places_around_the_hero()
    {
        var creature = test.World.MakeTemplate(test.Create(
            new Enemy { Index = 7 }, new Translation(), new DirectionData(), new ORCAAgent()));
        test.Services.Templates[Guid.Empty] = creature;
        var boss = Enemy(20);
        new SkyFallsLogicVariable
        {
            Value = new() { AreaCount = 2, PerCount = 3, PerFallInterval = 0.1f, FallsRadius = 1, ColdDown = 99, DeadAfterFall = true, Duration = -1 },
            FallingParams = [new() { Weight = 1 }],
        }.AddUnitLogic(test.World, boss);
        test.Tick(0.1f, 2);
        var marked = test.Get<Buf<SkyFallPoint>>(boss).Span.ToArray();
        Assert.Equal(2, marked.Length);
        test.World.Put(boss, new Freeze { Time = MathUtility.Infinity });
        test.Tick(0.1f, 34);
        Assert.Equal(0, test.World.Query<Fall>().Count); // nobody comes in the frost
        test.World.Remove<Freeze>(boss);
        test.Tick(0.1f, 34);
        Entity[] fallen = [.. test.World.Query<Enemy, Fall>().ToList()];
        Assert.Equal(6, fallen.Length);
        Assert.All(fallen, one => Assert.Contains(marked, point =>
            Vector2.Distance(point.Value, test.Get<Fall>(one).TargetPoint) <= 1.5f));
        test.Tick(0.1f, 30);
        Assert.All(fallen, one => Assert.Equal((true, false), (test.Has<Dead>(one), test.Has<Fall>(one))));
        Assert.Equal(0, test.Get<Buf<SkyFallPoint>>(boss).Count);
    }

    [Fact]
    public void A_purse_gives_exactly_what_is_in_it()
    {
        var enemy = Enemy(5, new DropCoinWhenHurt
        {
            OnceDropNum = 2, DropTotalNum = 12, DeadMaxDropCoinLimit = true, DeadMaxDropCoin = 4, SpeedRange = new(1, 2), Duration = -1,
        });
        test.Tick();
        test.Get<HPData>(enemy).Hp.CurrentValue = 8;
        test.Tick(times: 3);
        Assert.Equal([1, 1], Coins());
        test.World.Put(enemy, new Dead { Killer = hero });
        test.Tick();
        Assert.Equal([1, 1, 2, 2, 3, 3], Coins().Order());

        IEnumerable<int> Coins() => test.World.Query<Coin, Parabola>().ToList().Select(coin => test.Get<Coin>(coin).Count);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_holder_lets_the_hero_go_when_it_dies_or_is_swallowed(bool isSwallowed)
    {
        var enemy = Enemy(2, new ContinuousImprison { ImprisonRadius = 3, Duration = -1 });
        test.Tick();
        Assert.Equal((true, true), (test.Has<Imprison>(hero), test.Has<Imprison>(enemy)));
        if (isSwallowed)
            test.World.Add<Destroy>(enemy);
        else
            test.World.Put(enemy, new Dead());
        test.Tick();
        Assert.False(test.Has<Imprison>(hero));
    }

    [Fact]
    public void Whoever_is_carried_off_is_held_no_longer()
    {
        var enemy = Enemy(2, new ContinuousImprison { ImprisonRadius = 3, Duration = -1 });
        test.Tick();
        test.Services.PlayerPosProp = new(-2, 0); // a push
        test.Tick();
        Assert.True(test.Has<Imprison>(hero));
        test.Services.PlayerPosProp = new(-20, 0);
        test.Tick(times: 2);
        Assert.Equal((false, false), (test.Has<Imprison>(hero), test.Has<Imprison>(enemy)));
    }

    [Fact]
    public void The_end_of_one_cage_opens_no_other()
    {
        Entity first = Enemy(2, new ContinuousImprison { ImprisonRadius = 3, Duration = -1 });
        test.Tick();
        Entity second = Enemy(-2, new ContinuousImprison { ImprisonRadius = 3, Duration = -1 });
        test.Tick();
        test.World.Put(first, new Dead());
        test.Tick();
        Assert.Equal(second, test.Get<Imprison>(hero).Creator);
    }

    [Fact]
    public void Nobody_locks_up_a_hero_who_lies_about_in_parts()
    {
        test.World.Put(hero, new SelfAssemblyState());
        Enemy(2, new ContinuousImprison { ImprisonRadius = 3, Duration = -1 });
        test.Tick();
        Assert.False(test.Has<Imprison>(hero));
        test.World.Remove<SelfAssemblyState>(hero);
        test.Tick();
        Assert.True(test.Has<Imprison>(hero));
    }

    [Fact]
    public void Breath_draws_in_whoever_is_near()
    {
        test.Get<Translation>(hero).X = 3;
        test.World.Add<Buf<ForceEvent>>(hero);
        var whale = Enemy(0, new NonUniformScale(2), new BlackHole { Radius = 2, Distance = 0.3f, Duration = -1 });
        Entity near = Enemy(-3.9f), far = Enemy(-4.1f);
        test.Tick(times: 2);
        Assert.Equal((-1, 1, 6), (test.Get<Buf<ForceEvent>>(hero)[0].Dir.X, test.Get<Buf<ForceEvent>>(near)[0].Dir.X,
            test.Get<Buf<ForceEvent>>(near)[0].Value));
        Assert.Equal((0, 0), (test.Get<Buf<ForceEvent>>(far).Count, test.Get<Buf<ForceEvent>>(whale).Count));
        int pulls = test.Get<Buf<ForceEvent>>(hero).Count;
        test.World.Put(whale, new Freeze { Time = MathUtility.Infinity });
        test.Tick(times: 2);
        Assert.Equal(pulls, test.Get<Buf<ForceEvent>>(hero).Count);
    }

    [Fact]
    public void An_ambush_waits_unhurt_until_the_hero_comes()
    {
        var enemy = Enemy(5, new ProximityEffect { Radius = 4, SpecialTime = 0.5f, Duration = -1 });
        test.Tick(0.1f, 20);
        Assert.Equal((true, true), (test.Has<LockHp>(enemy), test.Has<StopMove>(enemy)));
        Assert.True(test.Get<ORCAAgent>(enemy).IgnoreQuadrant); // or every weapon would aim at it
        test.Services.PlayerPosProp = new(1, 0);
        test.Tick(0.1f, 2);
        Assert.False(test.Get<ORCAAgent>(enemy).IgnoreQuadrant);
        Assert.Equal((false, true), (test.Has<LockHp>(enemy), test.Has<StopMove>(enemy)));
        test.Tick(0.1f, 6);
        Assert.False(test.Has<StopMove>(enemy));
    }

    [Fact]
    public void A_path_is_walked_leg_by_leg()
    {
        var enemy = Enemy(10, new FollowPath
        {
            WorldPosition = true, Duration = -1, Path = [new() { Value = new(2, 0), Time = 1 }, new() { Value = new(2, 2), Time = 1 }],
        });
        test.Get<Translation>(enemy).Z = 0.01f;
        test.Tick(0.25f, 4);
        Assert.Equal(new Vector2(11, 0), test.Get<Translation>(enemy).XY, (a, b) => Vector2.Distance(a, b) < 0.6f);
        Assert.Equal(0.01f, test.Get<Translation>(enemy).Z); // or it would flicker behind others
        test.Tick(0.25f, 4);
        Assert.Equal(new Vector2(12, 1), test.Get<Translation>(enemy).XY, (a, b) => Vector2.Distance(a, b) < 0.6f);
        test.World.Remove<FollowPath>(enemy); // a skill ends so
        test.Tick(0.25f);
        Assert.False(test.Has<FollowPathLogic>(enemy));
    }

    [Fact]
    public void Who_was_thrown_while_he_was_frozen_goes_on_from_there()
    {
        var enemy = Enemy(10, new FollowPath { WorldPosition = true, Duration = -1, Path = [new() { Value = new(2, 0), Time = 1 }] });
        test.Tick(0.1f, 4);
        test.World.Put(enemy, new Freeze { Time = 9 });
        test.Tick(0.1f);
        test.Get<Translation>(enemy).XY = new(20, 5);
        test.Tick(0.1f);
        test.World.Remove<Freeze>(enemy);
        test.Tick(0.1f, 4);
        Assert.Equal(new Vector2(20.5f, 5), test.Get<Translation>(enemy).XY, (a, b) => Vector2.Distance(a, b) < 0.6f);
    }

    [Theory]
    [InlineData(true, 212)]
    [InlineData(false, 202)] // maps lie side by side, each 100 wide
    public void A_path_begins_where_somebody_stands_or_in_the_middle_of_the_map(bool worldPosition, float x)
    {
        var enemy = Enemy(210, new FollowPath { WorldPosition = worldPosition, Duration = -1, Path = [new() { Value = new(2, 0) }, new() { Time = 9 }] });
        test.Tick(times: 2);
        Assert.Equal(x, X(enemy));
    }

    [Theory]
    [InlineData(0, 1)]
    [InlineData(5, 0)]
    public void Ghosts_gather_then_fly_to_their_marks(float heroSteps, int hits)
    {
        var boss = Enemy(10);
        var skill = test.Create(new Parent(boss), new Translation(), new LocalToWorld(), new DisableWhenComplete(),
            new SummonGhost { LockTime = 0.5f, FireCount = 2, FireInterval = 1, BulletSpeed = 20, Damage = 9, Duration = -1 });
        test.Tick(0.1f, 10);
        Assert.Equal(2, test.World.Query<SummonGhostBullet>().Count);
        test.Services.PlayerPosProp = new(heroSteps, 0);
        test.Tick(0.1f, 7); // the first has left and arrived
        Assert.Equal((1, hits), (test.World.Query<SummonGhostBullet>().Count, test.Get<Buf<DamageEvent>>(hero).Count));
        test.Tick(0.1f, 20);
        Assert.Equal((0, true), (test.World.Query<SummonGhostBullet>().Count, test.Has<Disabled>(skill)));
    }

    // Maximum: (100 x (1 + sum of i^3 / 2 + 10, from the fifth loop on 20) + sum of 1500 x i^2).
    [Theory]
    [InlineData(0, 100, 10, 0, 2, 0.1f)]
    [InlineData(1, 2650, 25, 0.9f, 5, 0.3f)]
    [InlineData(2, 10050, 25, 0.9f, 8, 0.5f)]
    [InlineData(7, 259300, 27.5f, 1.05f, 23, 0.95f)]
    public void Creatures_of_an_endless_run_grow_once_with_its_loops(int loop, float hp, float attack, float speedRatio, float exp, float immunity)
    {
        using TestWorld w = TestWorld.With<EndlessGrowthSystem>();
        (w.Services.IsEndless, w.Services.EndlessLoopRound) = (true, loop);
        Entity enemy = w.Create(new Enemy(), new EndlessEnemy(), new HPData(100), new DefenseData(), new SpeedData(2), new ExpDrop { Count = 2 },
            new AttackData { Atk = 10, InitAtk = 10 }, new Shell { Defence = 15, ShellHp = 12 },
            new SelfDestruct { Damage = 14, TriggerDistance = MathUtility.Infinity }, new Buf<ImmuneBuffData>());
        w.Get<Buf<ImmuneBuffData>>(enemy).Add(new ImmuneBuffData(ComponentTypes.Of(typeof(Freeze)), 0.1f));
        w.Tick(times: 3);
        Assert.Equal(immunity, w.Get<Buf<ImmuneBuffData>>(enemy)[0].Probability, 3);
        Assert.Equal(attack + 4, w.Get<SelfDestruct>(enemy).Damage);
        Assert.InRange(w.Get<Shell>(enemy).ShellHp, 12, 100); // weak hits: nobody has a whole night for one shell
        Assert.Equal((hp, attack, speedRatio), (w.Get<HPData>(enemy).Hp.CurrentValue, w.Get<AttackData>(enemy).Atk,
            MathF.Round(w.Get<SpeedData>(enemy).FixValue.Ratio, 3)));
        Assert.Equal(exp, w.Get<ExpDrop>(enemy).Count);
    }
}
