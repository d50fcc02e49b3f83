namespace Tests.Battle.Buffs;

public sealed class SpecialShotTests
{
    const float Tenth = 0.1f;

    static TestWorld With<T>() where T : BattleSystem => TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(T));

    static Entity Weapon(TestWorld test, params object[] more)
    {
        test.Services.GetPlayerEntity = test.Create(new Player(), new Translation(), new LocalToWorld(), new Buf<DamageEvent>(), new Buf<ForceEvent>());
        return test.Create([new Translation(), new LocalToWorld(), new Buf<GenerateJob>(), new Buf<EmissionData>(), new EmissionPointData(),
            new EquipmentData { Atk = 10, BulletCount = new(2), BulletSpeed = 5, BulletSize = 1, BulletDuration = 4 },
            new Buf<NewGenerateEquipmentLogicData>(), .. more]);
    }

    static Entity[] Made(TestWorld test, Entity weapon) =>
        [.. test.Get<Buf<NewGenerateEquipmentLogicData>>(weapon).Span.ToArray().Select(shot => shot.Value)];

    [Fact]
    public void Every_second_volley_brings_a_large_shot_that_pierces()
    {
        using TestWorld test = With<ChargePenetrateBulletBuffSystem>();
        Entity weapon = Weapon(test, new ChargePenetrateBullet { CompleteChargeCount = 2, DamageMultipler = 1.5f, PenetrateCount = 3, Time = -1 });
        test.Create(new Enemy(), new Translation(-2, 0), new LocalToWorld(), new ORCAAgent());
        ref Buf<GenerateJob> shots = ref test.Get<Buf<GenerateJob>>(weapon);
        shots.Add(new GenerateJob(2));
        shots.Add(new GenerateJob(2));
        test.Tick();
        Assert.Empty(Made(test, weapon));
        test.Tick();
        Entity shot = Assert.Single(Made(test, weapon));
        Assert.Equal((25, 3), (test.Get<EquipmentData>(shot).Atk.Value, test.Get<Penetrate>(shot).Count));
        Assert.Equal(-1, test.Get<DirectionData>(shot).Value.X, 0.001f);
    }

    [Fact]
    public void Who_hurts_the_hero_is_answered()
    {
        using TestWorld test = TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(QuickSpellBuffSystem),
            typeof(BeInjuredAttackToPlayerPosBuffSystem));
        Entity weapon = Weapon(test, new QuickSpell { CoolDown = Tenth, BulletDuration = 2, BulletSpeedIncrease = 1, Time = -1 });
        Entity cat = test.Create(new Translation(3, 4), new LocalToWorld(), new Buf<EmissionData>(), new EquipmentData { BulletSpeed = 5 },
            new Buf<NewGenerateEquipmentLogicData>(), new BeInjuredAttackToPlayerPos { AttackCount = 2, ColdDown = 1, Time = -1 });
        Entity enemy = test.Create(new Enemy(), new Translation(0, 7), new LocalToWorld());
        test.Tick(Tenth, times: 2);
        Assert.Empty(Made(test, weapon));
        test.Get<Buf<DamageEvent>>(test.Services.GetPlayerEntity).Add(new DamageEvent { Attacker = enemy, Damage = 1 });
        test.Tick(Tenth);
        Entity spell = Assert.Single(Made(test, weapon));
        Assert.Equal((Vector2.UnitY, 10), (test.Get<DirectionData>(spell).Value, test.Get<SpeedData>(spell).Value));
        Entity[] rockets = Made(test, cat);
        Assert.Equal(2, rockets.Length);
        Assert.All(rockets, rocket => Assert.Equal(1, test.Get<RocketCatLogic>(rocket).RotationTotalTime)); // 5 away, 5 a second
    }

    [Fact]
    public void In_a_frenzy_whirlwinds_come_closer_and_leave()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(WindScatterBuffSystem), typeof(DestroySystem));
        Entity weapon = Weapon(test, new WindScatter
        {
            BulletCount = 3, GenerateRange = new Vector2(8, 8), SpeedTowardPlayer = 4, LeaveSpeed = 10, Stage1Duration = 1, Stage2Duration = 1,
            CanActivate = true, Time = -1,
        });
        test.Tick(Tenth);
        Assert.Empty(Made(test, weapon));
        test.World.Put(test.Services.GetPlayerEntity, new FanaticismStatus(9));
        test.Tick(Tenth, times: 2);
        Entity[] winds = Made(test, weapon);
        Assert.Equal(3, winds.Length);
        test.Tick(Tenth);
        Assert.All(winds, wind => Assert.Equal(4, Approach(wind), 0.01f));
        test.Tick(Tenth, times: 10);
        Assert.All(winds, wind => Assert.Equal(-10, Approach(wind), 0.01f));
        test.Tick(Tenth, times: 12);
        Assert.DoesNotContain(winds, test.World.Exists);
        Assert.Equal(3, Made(test, weapon).Length); // once for each frenzy

        float Approach(Entity wind) =>
            -Vector2.Dot(test.Get<DirectionData>(wind).Value * test.Get<SpeedData>(wind).Value, Vector2.Normalize(test.Get<LocalToWorld>(wind).Position));
    }

    [Fact]
    public void Fireflies_rise_from_the_infected_and_infect_nobody()
    {
        using TestWorld test = With<FireflyParasitismBuffSystem>();
        ComponentType parasitism = ComponentTypes.Of(typeof(FireflyParasitism)), fire = ComponentTypes.Of(typeof(OnFire));
        Entity weapon = Weapon(test, new FireflyEquipment());
        Entity corpse = test.Create(new Enemy(), new Dead(), new Translation(5, 0), new LocalToWorld(),
            new FireflyParasitism
            {
                Value = 2, FireflyParasitismRatio = 2, FireflyParasitismMaxCount = 3, BulletAtkRatio = 0.5f, BulletSpeedRatio = 1,
                Time = -1
            });
        test.Tick(times: 2);
        Entity[] fireflies = Made(test, weapon);
        Assert.Equal(3, fireflies.Length);
        Assert.All(fireflies, firefly => Assert.Equal(15, test.Get<EquipmentData>(firefly).Atk.Value));
        Assert.False(test.World.Has<FireflyParasitism>(corpse));

        Entity one = fireflies[0]; // the weapon hands over its buffs
        test.Get<Buf<AttackBuffCreatorData>>(one).Add(new AttackBuffCreatorData(weapon, parasitism, 1));
        test.Get<Buf<AttackBuffCreatorData>>(one).Add(new AttackBuffCreatorData(weapon, fire, 1));
        test.World.Remove<DisableLogic>(one);
        test.Tick();
        Assert.Equal([fire], test.Get<Buf<AttackBuffCreatorData>>(one).Span.ToArray().Select(buff => buff.BuffType));
    }

    [Fact]
    public void Recoil_gathers_until_it_strikes()
    {
        using TestWorld test = TestWorld.With(typeof(TriggerEventSystem), typeof(TransformSystem), typeof(EcsEventSystem), typeof(RecoilLightningSystem));
        Entity weapon = Weapon(test, new Recoil { RepulseForce = 2 });
        Entity hero = test.Services.GetPlayerEntity;
        test.World.Put(hero, new RecoilLightning
        {
            DamageRadiusRate = 1, DamageRate = 10, ImpackRate = 1, LightningLifeTime = 1, DizzinessTime = 1,
            Time = -1
        });
        test.Get<EquipmentData>(weapon).Atk.More(0.5f);
        Entity near = Unit(1.5f), far = Unit(4);
        test.Get<Buf<ForceEvent>>(hero).Add(new ForceEvent(1, Vector2.UnitX, weapon));
        test.Tick(Tenth, times: 3);
        Assert.Equal(0, test.Get<Buf<DamageEvent>>(near).Count);
        test.Get<Buf<ForceEvent>>(hero).Clear();
        test.Tick(Tenth, times: 3);
        Assert.Equal(30, test.Get<Buf<DamageEvent>>(near)[0].Damage);
        Assert.True(test.World.Has<Dizziness>(near));
        Assert.Equal(0, test.Get<Buf<DamageEvent>>(far).Count);

        Entity Unit(float x) => test.Create(new Enemy(), new Translation(x, 0), new LocalToWorld(), ColliderShape2D.Circle(0.2f), TriggerBody.Enemy,
            new Buf<DamageEvent>(), new Buf<ForceEvent>());
    }
}
