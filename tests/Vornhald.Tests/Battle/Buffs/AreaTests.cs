namespace Tests.Battle.Buffs;

public sealed class AreaTests
{
    const float Tenth = 0.1f;

    static TestWorld With<T>() where T : BattleSystem =>
        TestWorld.With(typeof(TriggerEventSystem), typeof(TransformSystem), typeof(QuadrantSystem), typeof(CollisionVarSystem), typeof(T),
        typeof(DestroySystem));

    static Entity Enemy(TestWorld test, Vector2 place) => test.Create(new Enemy(), new ORCAAgent(), new Translation(place), new LocalToWorld(), new BoneData(),
        new HPData(1000), new Buf<DamageEvent>(), ColliderShape2D.Circle(0.5f), TriggerBody.Enemy, new SpriteUv { SpriteQuadScale = Vector2.One });

    static Entity Shot(TestWorld test, Vector2 place, params object[] more) => test.Create([new Translation(place), new LocalToWorld(), new Rotation(),
        new NonUniformScale(1), new SpeedData(5), new EquipmentLogicData(), new EquipmentData { Atk = 10, BulletSize = 1, BulletDuration = 9 },
        ColliderShape2D.Circle(0.4f), TriggerBody.Weapon, new Buf<CollisionEvent>(), .. more]);

    sealed record FirstWeapon(Entity DefaultWeaponEntity, float Coin = 0) : IPlayerControlSystem;

    static float[] Hits(TestWorld test, Entity unit) => [.. test.Get<Buf<DamageEvent>>(unit).Span.ToArray().Select(hit => hit.Damage)];

    [Fact]
    public void The_ground_burns_once_in_each_place_and_goes_out()
    {
        using TestWorld test = With<FirePathBuffSystem>();
        test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 1, default, [.. Enumerable.Repeat(true, 100)]);
        Entity unit = Enemy(test, new(5.5f, 5.5f)), other = Enemy(test, new(8.5f, 5.5f));
        Entity shot = Shot(test, new(5.5f, 5.5f), new FirePath
        {
            Damage = 0.5f, IsUseWeaponAtk = true, Interval = 0.35f, Duration = 1, Probability = 1,
            Time = -1
        });
        test.Tick(Tenth, times: 8);
        Assert.Equal(1, test.World.Query<FirePathTag>().Count);
        Assert.Equal([5f, 5], Hits(test, unit));
        Assert.Empty(Hits(test, other));
    }

    [Fact]
    public void A_sticky_bomb_waits_bursts_and_draws_others_in()
    {
        using TestWorld test = With<StickyBombBuffSystem>();
        test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 1, default, [.. Enumerable.Repeat(true, 100)]);
        Entity unit = Enemy(test, new(5, 5)), other = Enemy(test, new(7, 5));
        Entity shot = Shot(test, new(5.5f, 5), new StickyBomb
        {
            DelayExplodeTime = 0.5f, PercentageDamage = true, Percent = 0.1f, DamageLimit = 60, DragEnemyRadius = 3, DragLifeTime = 1,
            DragEnemy = new DragEnemy { AttractRatio = 2, Time = 1 }, Time = -1,
        });
        test.Tick(Tenth, times: 2);
        Assert.Equal(0, test.Get<SpeedData>(shot).Value);
        Assert.Empty(Hits(test, unit));
        test.Tick(Tenth, times: 6);
        Assert.Equal([60f], Hits(test, unit));
        Assert.Equal(5, test.Get<DragEnemy>(other).PosBackUp.X);
    }

    [Fact]
    public void The_fourth_wound_bursts()
    {
        using TestWorld test = With<AccumulateWoundBuffSystem>();
        Entity unit = Enemy(test, new(5, 5));
        var wound = new AccumulateWound { Value = 1, ReduceValue = 1, ExceedValue = 9, DamageRatio = 0.2f, BloodExplodeTime = 0.25f, Time = -1 };
        for (int i = 0; i < 4; i++)
        {
            Entity shot = Shot(test, new(5, 5), wound);
            test.Tick(Tenth);
            if (i > 0)
                test.Get<Buf<DamageEvent>>(unit).Add(new DamageEvent { AttackerBullet = shot });
            test.Tick(Tenth, times: 2); // the same shot counts once
            test.World.Destroy(shot);
            Assert.Equal(i + 1, test.Get<AccumulateWound>(unit).WoundCount);
        }
        Assert.Contains(200, Hits(test, unit));
        test.Tick(Tenth, times: 4);
        Assert.False(test.Has<AccumulateWound>(unit));
    }

    /// <summary>It would remember every shot of a long night.</summary>
    [Fact]
    public void Who_is_never_wounded_keeps_no_list_of_shots()
    {
        using TestWorld test = With<AccumulateWoundBuffSystem>();
        Entity unit = Enemy(test, new(5, 5));
        test.World.Add<Buf<ImmuneBuffData>>(unit);
        test.Get<Buf<ImmuneBuffData>>(unit).Add(new ImmuneBuffData(ComponentTypes.Of(typeof(AccumulateWound)), 1));
        Shot(test, new(5, 5), new AccumulateWound { Value = 1, ReduceValue = 1, Time = -1 });
        test.Tick(Tenth, times: 3);
        Assert.False(test.Has<Buf<WoundingBullet>>(unit));
    }

    [Fact]
    public void Marked_enemies_throw_needles_at_others_when_they_are_hurt()
    {
        using TestWorld test = With<ShootNeedlingBuffSystem>();
        Entity marked = Enemy(test, new(5, 5)), other = Enemy(test, new(5.2f, 5));
        test.World.Put(marked, new ShootNeedling
        {
            Damage = 4, DamageDuration = 9, Size = 1, Duration = 1, OnDamageDuration = 9,
            ColliderShape2D = ColliderShape2D.Circle(1), Time = -1
        });
        test.Tick(Tenth, times: 3);
        Assert.Empty(Hits(test, other));
        test.Get<Buf<DamageEvent>>(marked).Add(new DamageEvent { Damage = 1 });
        test.Tick(Tenth, times: 2);
        Assert.Equal([4f], Hits(test, other));
        Assert.Equal([1f], Hits(test, marked));
    }

    [Fact]
    public void Shots_grow_once_when_they_cross_the_barrier()
    {
        using TestWorld test = With<AmplificationBarrierBuffSystem>();
        test.Create(new AmplificationBarrier { ScaleRatio = 0.5f, DamageRatio = 1, Length = 8, Duration = 9, Interval = 9, Time = -1 });
        Entity shot = Shot(test, new(1, -1));
        test.Tick(Tenth, times: 4);
        Assert.Equal(10, test.Get<EquipmentData>(shot).Atk.Value);
        foreach (float y in (float[])[1, -1, 1])
        {
            test.Get<Translation>(shot).Y = y;
            test.Tick(Tenth, times: 2);
        }
        Assert.Equal((20, 1.5f), (test.Get<EquipmentData>(shot).Atk.Value, test.Get<NonUniformScale>(shot).X));
    }

    [Fact]
    public void Champagne_hurts_intoxicates_and_runs_dry()
    {
        using TestWorld test = With<ChampagneWaveBuffSystem>();
        Entity unit = Enemy(test, new(0, 3));
        Entity weapon = test.Create(new Translation(), new LocalToWorld(), new ChampagneWaveLaunchLine(), new Buf<GenerateJob>(),
            new EquipmentData { Atk = 10, BulletSize = 1, BulletDuration = 1, DamageColdDown = 0.5f }, new ChampagneWave
            {
                OnlyGenerateOnce = true, Size = 1, Duration = 1, StartNeedTime = 0.2f, Offset = new Vector2(3, 0), Collider = ColliderShape2D.Circle(1),
                Damage = 2, DamageInterval = 1, DrunkAdd = 200, DrunkDuration = 3, Time = -1,
                ParticleStartParam = SpriteSheetParticleValue.ChampagneBasicPoolStart,
                ParticleContinueParam = SpriteSheetParticleValue.ChampagneBasicPoolContinue, ParticleEndParam = SpriteSheetParticleValue.ChampagneBasicPoolEnd,
            });
        test.Get<Buf<GenerateJob>>(weapon).Add(new GenerateJob(1));
        test.Tick(Tenth);
        test.Get<Buf<GenerateJob>>(weapon).Clear();
        Assert.Equal(1, test.World.Query<ChampagneBulletData>().Count);
        test.Tick(Tenth, times: 5);
        Assert.All(Hits(test, unit), damage => Assert.Equal(20, damage));
        Assert.Equal(3, test.Get<Drunk>(unit).Time);
        test.Tick(Tenth, times: 8);
        Assert.Equal(0, test.World.Query<ChampagneBulletData>().Count);
    }

    [Fact]
    public void Ice_of_the_oldest_shots_melts()
    {
        using TestWorld test = With<IceRoadBuffSystem>();
        test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 1, default, [.. Enumerable.Repeat(true, 100)]);
        test.Services.GetPlayerEntity = test.Create(new Player(), new Translation(1.5f, 1.5f), new LocalToWorld());
        test.Services.PlayerPosProp = new(1.5f, 1.5f);
        Entity unit = Enemy(test, new(5.5f, 5.5f)), weapon = test.Create();
        Entity Lay(float x) => Shot(test, new(x, 5.5f), new DirectionData { Value = Vector2.UnitX }, new EquipmentLogicData { EquipmentEntity = weapon },
            new IceRoad
            {
                ColliderShape2D = ColliderShape2D.Circle(0.5f), Damage = 4, IceRoadDamageInterval = 0.35f, DecelerateRatio = -0.5f, MaxLimitCount = 2,
                Time = -1,
                ParticleParam = SpriteSheetParticleValue.HeartLessBowLingIceRoad
            });
        Lay(5.5f);
        test.Tick(Tenth, times: 5);
        Assert.Equal([4f], Hits(test, unit));
        Assert.Equal(-0.5f, test.Get<SpeedChange>(unit).FixValue.Ratio);
        Lay(7.5f);
        test.Tick(Tenth, times: 12);
        Assert.Equal(2, test.World.Query<IceRoadSlotEffect>().Count);
        Lay(8.5f);
        test.Tick(Tenth, times: 13);
        Assert.Equal([7f, 8], test.World.Query<IceRoadSlotEffect>().ToList().Select(ice => MathF.Floor(test.Get<Translation>(ice).X)).Order());
    }

    [Fact]
    public void In_a_frenzy_rockets_come_down_and_hurt_as_much_as_the_first_weapon()
    {
        using TestWorld test = With<RocketBombingZoneBuffSystem>();
        Entity hero = test.Create(new Player(), new Translation(), new LocalToWorld(), new FanaticismStatus(9), new RocketBombingZone
        {
            BombingZoneColdDown = 9, DetectionRadius = 0.1f, BombingZoneRadius = 0.5f, BombingZoneLifeTime = 9, BombingTimesPerSecond = 10, RocketBornPos = 5,
            RocketReachTime = 0.5f, RocketBombRadius = 2, BombEffect = SpriteSheetParticleValue.CoinBoom, BombingZoneRate = 1, DamageRate = 30, ForceRate = 0,
            Time = -1,
        });
        test.Services.GetPlayerEntity = hero;
        Entity weapon = test.Create(new EquipmentData { Atk = 10 });
        test.Get<EquipmentData>(weapon).Atk.ModifyRatio(0.5f);
        test.Battle.PlayerControlSystem = new FirstWeapon(weapon);
        Entity unit = Enemy(test, new(1, 0));
        test.World.Add<Buf<ForceEvent>>(unit);
        test.Tick(Tenth, times: 4);
        Assert.Empty(Hits(test, unit)); // they are still in the air
        test.Tick(Tenth, times: 15);
        Assert.NotEmpty(Hits(test, unit));
        Assert.All(Hits(test, unit), damage => Assert.Equal(45, damage));
        test.World.Remove<FanaticismStatus>(hero);
        test.Tick(Tenth, times: 3);
        Assert.Equal(0, test.World.Query<BombingZone>().Count);
    }

    [Fact]
    public void A_kill_explodes_crosswise()
    {
        using TestWorld test = TestWorld.With(typeof(TriggerEventSystem), typeof(TransformSystem), typeof(ExplodeBuffSystem), typeof(DeathCrossBuffSystem),
            typeof(DamageSystem), typeof(DestroySystem));
        Entity shot = Shot(test, new(0, 0), new Destroy(), new DeathCross
        {
            Explode = new Explode { Scale = 1, ExplodeCount = 1, ColliderShape2D = ColliderShape2D.Box(new Vector2(8, 1)) }, BulletDamageRatio = 2, Time = -1,
        });
        Entity victim = Enemy(test, default), beside = Enemy(test, new(3, 0)), above = Enemy(test, new(0, 3)), aslant = Enemy(test, new(3, 3));
        test.World.Put(victim, new NonUniformScale(1));
        test.World.Put(victim, new DefenseData());
        test.Get<Buf<DamageEvent>>(victim).Add(new DamageEvent { AttackerBullet = shot, Damage = 5000 });
        test.Tick(Tenth, times: 6);
        Assert.Equal([[20f], [20f], []], new[] { beside, above, aslant }.Select(unit => Hits(test, unit)));
    }
}
