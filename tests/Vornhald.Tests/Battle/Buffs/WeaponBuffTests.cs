namespace Tests.Battle.Buffs;

public sealed class WeaponBuffTests
{
    const float Tenth = 0.1f;

    static TestWorld With<T>() where T : BattleSystem => TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(T));

    static Entity Weapon(TestWorld test, params object[] more)
    {
        test.Services.GetPlayerEntity = test.Create(new Player(), new Translation(), new LocalToWorld(), new SpriteUv(), new Buf<DamageEvent>(),
            new Buf<ForceEvent>(), new SpeedData(4));
        return test.Create([new Translation(), new LocalToWorld(), new Parent(test.Services.GetPlayerEntity), new KillData(),
            new EquipmentData { Atk = 10, BulletCount = new(2), BulletSize = 1, BulletRange = 5, BulletDuration = 4, DirType = DirType.None },
            new Buf<GenerateJob>(), new Buf<EmissionData>(), new EmissionPointData(), .. more]);
    }

    static ref Buf<GenerateJob> Shots(TestWorld test, Entity weapon) => ref test.Get<Buf<GenerateJob>>(weapon);

    static void HitHero(TestWorld test) => test.Get<Buf<DamageEvent>>(test.Services.GetPlayerEntity).Add(new DamageEvent { Damage = 1 });

    [Fact]
    public void Every_shot_is_repeated()
    {
        using TestWorld test = With<ContinuousFiringBuffSystem>();
        Entity weapon = Weapon(test);
        new ContinuousFiringBuffVariable { Value = new ContinuousFiring { ExtraCount = 2, SpawnInterval = 0.24f, Time = -1 } }.AddBuff(test.World, weapon);
        Shots(test, weapon).Add(new GenerateJob(1));
        var fired = new List<int>();
        for (int i = 0; i < 6; i++)
        {
            test.Tick(Tenth);
            fired.Add(Shots(test, weapon).Count);
            Shots(test, weapon).Clear(); // the weapon has made them
        }
        Assert.Equal([1, 0, 1, 0, 1, 0], fired);
    }

    [Fact]
    public void After_some_volleys_comes_another_one()
    {
        using TestWorld test = With<AdditionalAttackBuffSystem>();
        Entity weapon = Weapon(test, new AdditionalAttack { AttackCount = 2, Time = -1 });
        int extra = 0;
        for (int i = 0; i < 6; i++)
        {
            int ordered = i < 2 ? 2 : 0;
            for (int shot = 0; shot < ordered; shot++)
                Shots(test, weapon).Add(new GenerateJob(2));
            test.Tick(Tenth);
            extra += Shots(test, weapon).Count - ordered;
            Shots(test, weapon).Clear();
        }
        Assert.Equal(2, extra);
    }

    /// <summary>It is as large as four of them, and stronger for the others, in whatever order they have come.</summary>
    [Theory]
    [InlineData(0, 1.414f, 25)]
    [InlineData(2, 2, 25)]
    [InlineData(6, 2, 50)]
    [InlineData(14, 2, 100)]
    public void A_gathered_shot_is_worth_all_that_are_in_it(int more, float size, float damage)
    {
        using TestWorld test = With<BulletsGatherBuffSystem>();
        (int, float, float) Now(Entity weapon)
        {
            test.Tick();
            EquipmentData data = test.Get<EquipmentData>(weapon);
            return (data.BulletCount.Value, MathF.Round(data.BulletSize.Value, 3), MathF.Round(data.Atk.Value, 3));
        }
        var gather = new BulletsGather { DamageRatio = 1.5f, MaxSize = 1, MaxSizeAddDamage = true, Time = -1 };
        Entity early = Weapon(test, gather), late = Weapon(test);
        test.Get<EquipmentData>(late).BulletCount.ModifyBasicValue(more);
        test.World.Put(late, gather);
        for (int i = 0; i < more; i++)
        {
            test.Get<EquipmentData>(early).BulletCount.ModifyBasicValue(1);
            test.Tick();
        }
        Assert.Equal([(1, size, damage), (1, size, damage)], [Now(early), Now(late)]);
        test.Get<EquipmentData>(late).BulletCount.ModifyBasicValue(-more); // lent for a while only
        Assert.Equal((1, 1.414f, 25), Now(late));
        test.Get<EquipmentData>(late).BulletCount.ModifyBasicScale(2); // as a card lends it
        Assert.Equal((1, 2, 25), Now(late));
        test.Get<EquipmentData>(late).BulletCount.ModifyBasicScale(0.5f);
        Assert.Equal((1, 1.414f, 25), Now(late));
    }

    [Fact]
    public void A_hurt_hero_is_answered_for_all_around()
    {
        using TestWorld test = With<BeInjuredReleaseRoundBulletBuffSystem>();
        Entity weapon = Weapon(test, new BeInjuredReleaseRoundBullet { GenerateCount = 4, CoolDown = Tenth, Time = -1 });
        test.Tick(Tenth, times: 2);
        Assert.Equal(0, Shots(test, weapon).Count);
        HitHero(test);
        test.Tick(Tenth);
        float[] angles = [.. Shots(test, weapon).Span.ToArray().Select(shot => shot.CurrentAngle)];
        Assert.Equal([90f, 90, 90], angles.Skip(1).Zip(angles, (next, last) => MathF.Round((next - last) * 180 / MathF.PI)));
    }

    [Fact]
    public void What_a_weapon_gains_for_a_while_is_a_share_of_all_that_its_parts_have_made_of_it()
    {
        using TestWorld test = TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(StaticBonusBuffSystem), typeof(CyclotronSlashBuffSystem));
        Entity weapon = Weapon(test, new StaticBonus { DamageAdd = 0.5f, Time = -1 },
            new CyclotronSlash { SizeAddition = 0.5f, DamageAddition = 1, Duration = 1, ColdTime = 2, Time = -1 });
        test.Get<EquipmentData>(weapon).Atk.ModifyRatio(1);
        test.Get<EquipmentData>(weapon).BulletSize.ModifyRatio(1);
        (float, float) Now() => (test.Get<EquipmentData>(weapon).Atk.Value, test.Get<EquipmentData>(weapon).BulletSize.Value);
        test.Tick(Tenth, times: 3);
        Assert.Equal((30, 2), Now());
        test.Get<SpriteUv>(test.Services.GetPlayerEntity).FlipX = true;
        test.Tick(Tenth, times: 3);
        Assert.Equal((60, 3), Now());
        test.Tick(Tenth, times: 12);
        Assert.Equal((30, 2), Now());
        test.Services.JoyStickValue = Vector2.UnitX;
        test.Tick(Tenth);
        Assert.Equal((20, 2), Now());
    }

    [Fact]
    public void What_a_standing_hero_gains_he_loses_with_the_first_step()
    {
        using TestWorld test = With<StaticBonusBuffSystem>();
        Entity weapon = Weapon(test, new StaticBonus { DamageAdd = 0.5f, RecoilAdd = 1, Time = -1 }, new Recoil { RepulseForce = 3 });
        test.Tick(times: 3);
        Assert.Equal((15, 6), (test.Get<EquipmentData>(weapon).Atk.Value, test.Get<Recoil>(weapon).RepulseForce));
        test.Services.JoyStickValue = Vector2.UnitX;
        test.Tick();
        Assert.Equal((10, 3), (test.Get<EquipmentData>(weapon).Atk.Value, test.Get<Recoil>(weapon).RepulseForce));
        test.World.Put(test.Services.GetPlayerEntity, new Imprison { Time = -1 });
        test.Tick();
        Assert.Equal(15, test.Get<EquipmentData>(weapon).Atk.Value); // however much he pulls at his bonds
    }

    [Fact]
    public void Who_attacks_again_in_the_middle_of_a_sprint_runs_on()
    {
        using TestWorld test = With<AttackSprintBuffSystem>();
        Entity weapon = Weapon(test, new AttackSprint { FixValue = 0.5f, Duration = 0.95f, Time = -1 });
        var paces = new List<float>();
        for (int i = 0; i < 20; i++)
        {
            test.Get<EquipmentData>(weapon).Timer = i is 0 or 7 ? Tenth : 1; // two attacks are near
            test.Tick(Tenth);
            paces.Add(test.Get<SpeedData>(test.Services.GetPlayerEntity).Value);
        }
        Assert.Equal([4f, .. Enumerable.Repeat(6f, 16), 4, 4, 4], paces);
    }

    [Fact]
    public void Coins_count_as_they_come_and_go()
    {
        using TestWorld test = With<CoinDamageAddBuffSystem>();
        Entity weapon = Weapon(test, new CoinDamageAdd { DamageAdd = 0.01f, Time = 0.35f });
        var attacks = new List<float>();
        foreach (int coins in (int[])[100, 50, 50, 50, 50, 50])
        {
            test.Services.Coin = coins;
            test.Tick(Tenth);
            attacks.Add(MathF.Round(test.Get<EquipmentData>(weapon).Atk.Value));
        }
        Assert.Equal([20, 15, 15, 15, 10, 10], attacks);
    }

    [Fact]
    public void An_explosion_blasts_as_often_as_it_should_and_passes_its_fire_on()
    {
        using TestWorld test = TestWorld.With(typeof(TriggerEventSystem), typeof(TransformSystem), typeof(ExplodeBuffSystem), typeof(DestroySystem));
        Weapon(test);
        Entity unit = test.Create(new Enemy(), new Translation(1, 0), new LocalToWorld(), ColliderShape2D.Circle(0.5f), TriggerBody.Enemy,
            new Buf<DamageEvent>());
        Entity shot = test.Create(new Translation(), new LocalToWorld(), new EquipmentData { Atk = 7 }, new EquipmentLogicData(), new Buf<CollisionEvent>(),
            ColliderShape2D.Circle(0.6f), TriggerBody.Weapon, new Explode
            {
                ColliderShape2D = ColliderShape2D.Circle(1), Scale = 2, ExplodeCount = 2, Damage = 3, IsUseBulletDamage = true,
                IsAddFireBuff = true, OnFire = new OnFire { Damage = 1, Time = 5 }, ExplodeEventReference = "boom", Time = -1,
            });
        test.Tick(Tenth, times: 10);
        Assert.False(test.World.Exists(shot));
        Assert.Equal([21f, 21], test.Get<Buf<DamageEvent>>(unit).Span.ToArray().Select(hit => hit.Damage));
        Assert.Equal(5, test.Get<OnFire>(unit).Time);
        Assert.Equal(["boom", "boom"], test.Services.Sounds);
        Assert.Equal(0, test.World.Query<ExplodeLogic>().Count);
    }

    [Fact]
    public void A_rocket_that_ends_as_a_pause_begins_bursts_all_the_same()
    {
        using TestWorld test = TestWorld.With(typeof(ExplodeBuffSystem), typeof(DestroySystem));
        Weapon(test);
        test.Create(new Translation(), new LocalToWorld(), new EquipmentData { Atk = 7 }, new EquipmentLogicData(), new Buf<CollisionEvent>(), new Destroy(),
            new Explode { ColliderShape2D = ColliderShape2D.Circle(1), ExplodeCount = 1, IsDestroyExplode = true, Time = -1 });
        test.Tick(0);
        Assert.Equal(1, test.World.Query<ExplodeLogic>().Count);
    }

    [Fact]
    public void Shields_come_back_after_a_while_without_hits()
    {
        using TestWorld test = With<ShieldBuffSystem>();
        Weapon(test);
        Entity hero = test.Services.GetPlayerEntity;
        test.World.Put(hero, new Shield { ShieldCount = new(2), ShieldHp = 30, ResetColdDown = 0.25f, Time = -1 });
        test.Tick(Tenth, times: 2);
        Assert.Equal(1, test.Get<Buf<ShieldEvent>>(hero).Count);
        HitHero(test); // and it stays, so he is hit in every tick
        test.Tick(Tenth, times: 9);
        Assert.Equal(1, test.Get<Buf<ShieldEvent>>(hero).Count);
        test.Get<Buf<DamageEvent>>(hero).Clear();
        test.Tick(Tenth, times: 9);
        Assert.Equal([30f, 30], test.Get<Buf<ShieldEvent>>(hero).Span.ToArray().Select(layer => layer.Hp));
    }
}
