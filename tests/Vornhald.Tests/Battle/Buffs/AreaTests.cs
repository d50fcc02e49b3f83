namespace Tests.Battle.Buffs;

public sealed class AreaTests
{
    const float Tenth = 0.1f;

    static TestWorld With<T>() where T : BattleSystem =>
        TestWorld.With(typeof(TriggerEventSystem), typeof(TransformSystem), typeof(QuadrantSystem), typeof(CollisionVarSystem), typeof(T), typeof(DestroySystem));

    static Entity Enemy(TestWorld test, Vector2 place) => test.Create(new Enemy(), new ORCAAgent(), new Translation(place), new LocalToWorld(), new BoneData(),
        new HPData(1000), new Buf<DamageEvent>(), ColliderShape2D.Circle(0.5f), TriggerBody.Enemy, new SpriteUv { SpriteQuadScale = Vector2.One });

    static Entity Shot(TestWorld test, Vector2 place, params object[] more) => test.Create([new Translation(place), new LocalToWorld(), new Rotation(),
        new NonUniformScale(1), new SpeedData(5), new EquipmentLogicData(), new EquipmentData { Atk = 10, BulletSize = 1, BulletDuration = 9 },
        ColliderShape2D.Circle(0.4f), TriggerBody.Weapon, new Buf<CollisionEvent>(), .. more]);

    static float[] Hits(TestWorld test, Entity unit) => [.. test.Get<Buf<DamageEvent>>(unit).Span.ToArray().Select(hit => hit.Damage)];

    [Fact]
    public void The_ground_burns_once_in_each_place_and_goes_out()
    {
        using TestWorld test = With<FirePathBuffSystem>();
        test.Battle.Get<PathFindingGrid>().SetGrid(10, 10, 1, default, [.. Enumerable.Repeat(true, 100)]);
        Entity unit = Enemy(test, new(5.5f, 5.5f)), other = Enemy(test, new(8.5f, 5.5f));
        Entity shot = Shot(test, new(5.5f, 5.5f), new FirePath { Damage = 0.5f, IsUseWeaponAtk = true, Interval = 0.35f, Duration = 1, Probability = 1, Time = -1 });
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

    [Fact]
    public void Marked_enemies_throw_needles_at_others_when_they_are_hurt()
    {
        using TestWorld test = With<ShootNeedlingBuffSystem>();
        Entity marked = Enemy(test, new(5, 5)), other = Enemy(test, new(5.2f, 5));
        test.World.Put(marked, new ShootNeedling { Damage = 4, DamageDuration = 9, Size = 1, Duration = 1, OnDamageDuration = 9, ColliderShape2D = ColliderShape2D.Circle(1), Time = -1 });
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
}
