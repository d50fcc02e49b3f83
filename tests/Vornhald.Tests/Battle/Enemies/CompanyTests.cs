namespace Tests.Battle.Enemies;

/// <summary>Creatures that have to do with others.</summary>
public sealed class CompanyTests : CreatureTests
{
    [Fact]
    public void A_limpet_leaps_clings_and_drains()
    {
        var enemy = Enemy(5, new SpriteUv(), ColliderShape2D.Circle(1), new Adhesion
        {
            Radius = 4, Offset = new(0, 1), AdhesionDamage = 3, HoldTime = 2, Duration = -1,
        });
        test.Tick(0.1f, 3);
        Assert.False(test.Has<Adhesing>(enemy));
        test.Services.PlayerPosProp = new(2, 0);
        test.Tick(0.1f, 3);
        Assert.Equal((new Vector2(2, 1), 1.5f), (test.Get<Translation>(enemy).XY, test.Get<ColliderShape2D>(enemy).Radius));
        Assert.Equal(3, test.Get<Buf<DamageEvent>>(hero)[0].Damage);
        test.Tick(0.1f, 20);
        Assert.Equal((false, false, 1), (test.Has<Adhesing>(enemy), test.Has<StopMove>(enemy), test.Get<ColliderShape2D>(enemy).Radius));
    }

    [Fact]
    public void A_glutton_swallows_the_crowd_but_nobody_who_must_be_met_and_shrinks_when_hurt()
    {
        var glutton = Enemy(0, new SpriteTransform { Scale = 1 }, new Fuse
        {
            Radius = 3, DefaultMaxHpValue = 10, DefaultScale = 1, MaxScaleLimit = 2,
            Duration = -1
        });
        Entity near = Enemy(2.9f), far = Enemy(9), boss = Enemy(1, new Boss()), carrier = Enemy(2, new TreasureChestDrop());
        Entity guest = Enemy(2, new StoryEscapeEnemy());
        test.World.Put(glutton, new Freeze { Time = MathUtility.Infinity });
        test.Tick(0.1f, 3);
        Assert.True(test.World.Exists(near));
        test.World.Remove<Freeze>(glutton);
        test.Tick(0.1f, 3);
        Assert.Equal([far, boss, carrier, guest], new[] { near, far, boss, carrier, guest }.Where(test.World.Exists));
        test.Tick(0.1f, 10);
        Assert.Equal((20, MathF.Sqrt(2)), (test.Get<HPData>(glutton).Hp.MaxValue.Value, test.Get<SpriteTransform>(glutton).Scale), (a, b) =>
            a.Item1 == b.Item1 && MathF.Abs(a.Item2 - b.Item2) < 0.01f);
        test.Get<HPData>(glutton).Hp.CurrentValue = 4;
        test.Tick(0.1f, 10);
        Assert.Equal(1, test.Get<SpriteTransform>(glutton).Scale, 0.01f);
    }

    [Fact]
    public void Whoever_is_carried_walks_on_when_the_carrier_falls()
    {
        var porter = Enemy(10, new SpriteUv { FlipX = true });
        var rider = Enemy(11, new SpriteUv(), new BeCarriedEnemy { ParentEntity = porter, Duration = -1 });
        test.Tick(0.1f, 2);
        test.Get<Translation>(porter).X = 20;
        test.Tick(0.1f, 2);
        Assert.Equal((21, true, true), (X(rider), test.Has<StopMove>(rider), test.Get<SpriteUv>(rider).FlipX));
        test.World.Destroy(porter);
        test.Tick(0.1f, 2);
        Assert.False(test.Has<StopMove>(rider) || test.Has<BeCarriedEnemy>(rider));
    }

    [Fact]
    public void A_waiter_leaves_a_bottle_now_and_then()
    {
        var prop = Guid.NewGuid();
        Enemy(10, new GenerateCarryingChampagne { ParticleId = SpriteSheetParticleValue.CarryingChampagne, PropGuid = prop, Interval = 1, Duration = -1 });
        test.Tick(0.1f, 25);
        Assert.Equal([prop, prop], test.World.Query<BoxOpenProp, Props>().ToList().Select(bottle => test.Get<BoxOpenProp>(bottle).EffectData.Guid));
    }

    [Fact]
    public void Large_feet_hurt_the_small()
    {
        Entity large = Enemy(10, new HurtEnemy { Atk = 7, Duration = -1 }), small = Enemy(11);
        test.World.Add<Buf<CollisionEvent>>(large);
        test.Get<Buf<CollisionEvent>>(large).Add(new(small));
        test.Tick();
        Assert.Equal((7, true), (test.Get<Buf<DamageEvent>>(small)[0].Damage, test.Get<Buf<DamageEvent>>(small)[0].MulByDeltaTime));
    }

    /// <summary>However tough the night makes them, and only while the hero is elsewhere.</summary>
    [Theory]
    [InlineData(0, 0, true)]
    [InlineData(3, 0, false)]
    [InlineData(3, 12, true)]
    public void A_cart_arrives_unless_creatures_stop_it(int creatures, float guarded, bool arrives)
    {
        var cart = Enemy(10, new StraightForwardAndQuit { MinDistance = 5, MaxDistance = 5, OffSet = 0.5f, Duration = -1 });
        test.Get<HPData>(cart).ModifyMaxValue(ratio: true, 9);
        new GetHurtByEnemyCollisionLogicVariable { Value = new() { Damage = 4, Interval = 0.5f, Guarded = guarded, Duration = -1 } }
            .AddUnitLogic(test.World, cart);
        Entity[] crowd = [.. Enumerable.Range(0, creatures).Select(_ => Enemy(10))];
        test.Tick(0.1f, 2);
        Vector2 goal = test.Get<UpdateDirByPos>(cart).TargetPos;
        Assert.Equal(5, Vector2.Distance(new(10, 0), goal), 0.01f);
        Assert.InRange(goal.X, 5, 5.5f); // toward the hero
        for (int i = 0; i < 18 && test.World.Exists(cart); i++)
        {
            if (arrives)
                test.Get<Translation>(cart).XY += (test.Get<UpdateDirByPos>(cart).TargetPos - test.Get<Translation>(cart).XY) * 0.5f;
            foreach (var creature in crowd)
                test.Get<Buf<CollisionEvent>>(cart).Add(new(creature));
            test.Tick(0.1f);
        }
        Assert.Equal(arrives, test.World.Exists(cart) && test.Has<Dead>(cart) && !test.Has<NoActivityCoinDrop>(cart));
        Assert.Equal(arrives, test.World.Exists(cart));
    }

    [Fact]
    public void A_sting_slows_the_hero_for_a_while()
    {
        using TestWorld world = TestWorld.With(typeof(AttackSystem), typeof(SpeedChangeBuffSystem), typeof(TransformSystem), typeof(EndBuffSystem));
        Entity legs = world.Services.GetPlayerEntity = world.Create(
            new Player(), new SpeedData(10), new Translation(), new LocalToWorld(), new Buf<DamageEvent>());
        Entity jelly = world.Create(new Enemy(), new AttackData { AttackRange = 2 }, new Translation(1, 0), new LocalToWorld());
        new AddBuffToPlayerLogicVariable
        {
            Value = new() { ColdDown = 9 },
            AttackBuff = [new BuffVariable<SpeedChange> { Value = new() { FixValue = new(-0.5f, 0), Time = 1 } }],
        }.AddUnitLogic(world.World, jelly);
        world.Tick(0.1f, 5);
        Assert.Equal(5, world.Get<SpeedData>(legs).Value);
        world.Tick(0.1f, 12);
        Assert.Equal(10, world.Get<SpeedData>(legs).Value);
    }
}
