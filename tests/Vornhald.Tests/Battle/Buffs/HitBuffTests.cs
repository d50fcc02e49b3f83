namespace Tests.Battle.Buffs;

public sealed class HitBuffTests
{
    static Entity Shot(TestWorld test, Vector2 place, Vector2 direction, params object[] more) => test.Create(
        [new Translation(place), new LocalToWorld(), new Rotation(), new DirectionData { Value = direction }, new Buf<CollisionEvent>(), .. more]);

    [Fact]
    public void A_piercing_shot_spares_whom_it_has_just_hit()
    {
        using TestWorld test = TestWorld.With<PenetrateBuffSystem>();
        Entity unit = test.Create();
        Entity shot = Shot(test, default, default, new EquipmentData { DamageColdDown = 0.5f }, new Penetrate { Count = 2, Time = -1 });
        test.Tick(); // makes room to remember them
        test.Get<Buf<CollisionEvent>>(shot).Add(new CollisionEvent(unit));
        test.Tick();
        Assert.Equal(new ImmuneCollision(unit, 0.5f + BattleClock.Tick), test.Get<Buf<ImmuneCollision>>(shot)[0]);
        test.Get<Penetrate>(shot).Count = 0;
        test.Tick();
        Assert.False(test.Has<Penetrate>(shot));
    }

    [Theory]
    [InlineData(2, 3, 0.3f)]
    [InlineData(4, 3, 0.6f)]
    [InlineData(0.5f, 3, 0)]
    [InlineData(1, 1, 0.6f)]
    public void Large_shots_hit_harder(float size, float full, float bonus)
    {
        using TestWorld test = TestWorld.With<BulletVolumeIncreaseDamageBuffSystem>();
        Entity shot = Shot(test, default, default, new EquipmentData { Atk = 10, BulletSize = size },
            new BulletVolumeIncreaseDamage { IncreaseDamageRatio = 0.6f, MaxVolume = full, Time = -1 });
        test.Tick(times: 2);
        Assert.Equal(10 * (1 + bonus), test.Get<EquipmentData>(shot).Atk.Value, 3);
    }

    public static TheoryData<Vector2, Vector2, Rebound, Vector2?, Vector2> Bounces => new()
    {
        // These bounce off the edges of a view of 20 x 10 around the hero at (100, 50): the sides come first.
        { new(111, 50), new(1, 0), new Rebound { IsOpenRecycle = true }, null, new(-1, 0) },
        { new(89, 44), new(-0.6f, -0.8f), new Rebound { IsOpenRecycle = true }, null, new(0.6f, -0.8f) },
        { new(111, 50), new(1, 0), new Rebound { IsOpenRecycle = true, ResetTimer = 1 }, null, new(1, 0) },
        // These bounce off units: a quarter turn from where they are.
        { new(100, 50), new(1, 0), new Rebound { IsOpenEnemy = true }, new(100, 51), new(1, 0) },
        { new(100, 50), new(1, 0), new Rebound { IsOpenEnemy = true }, new(101, 50), new(0, -1) },
        { new(100, 50), new(1, 0), new Rebound(), new(101, 50), new(1, 0) },
        // This one bounces off the blocked cell from (3, 0) to (4, 1).
        { new(3.3f, 0.7f), new(1, 0), new Rebound { IsOpenObstacle = true }, null, new(0.919f, -0.394f) },
        { new(3.7f, 0.3f), new(1, 0), new Rebound { IsOpenObstacle = true }, null, new(-0.394f, 0.919f) },
    };

    [Theory, MemberData(nameof(Bounces))]
    public void Shots_bounce(Vector2 place, Vector2 direction, Rebound rebound, Vector2? hit, Vector2 expected)
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(ReboundBuffSystem));
        test.Battle.Get<PathFindingGrid>().SetGrid(4, 1, 1, default, [true, true, true, false]);
        (test.Services.CameraRectWidth, test.Services.CameraRectHeight, test.Services.PlayerPosProp) = (20, 10, new Vector2(100, 50));
        rebound.Count = 3;
        rebound.Time = -1;
        Entity shot = Shot(test, place, direction, rebound);
        if (hit is { } unit)
            test.Get<Buf<CollisionEvent>>(shot).Add(new CollisionEvent(test.Create(new Translation(unit), new LocalToWorld())));
        test.Tick();
        Assert.Equal(0, Vector2.Distance(expected, test.Get<DirectionData>(shot).Value), 0.001f);
    }

    [Fact]
    public void What_sways_bounces_back_for_good()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(SwingBuffSystem), typeof(ReboundBuffSystem));
        test.Services.CameraRectWidth = 20;
        Entity shot = Shot(test, default, Vector2.UnitX, new EquipmentLogicData(), new Swing { T = 1, Time = -1 },
            new Rebound { IsOpenRecycle = true, Count = 1, Time = -1 });
        test.Tick(times: 3);
        test.Get<Translation>(shot).X = 11;
        test.Tick(times: 3);
        Assert.Equal(-1, test.Get<DirectionData>(shot).Value.X, 0.001f);
    }

    /// <summary>In a wide window nobody bounces off the air, and no boss leaves a narrow one.</summary>
    [Theory]
    [InlineData(11, false, 1)]
    [InlineData(21, false, -1)]
    [InlineData(11, true, -1)]
    public void Shots_fly_through_the_field_and_creatures_stay_in_view(float x, bool isCreature, float expected)
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(ReboundBuffSystem));
        (test.Services.CameraRectWidth, test.Services.Field) = (20, new Vector2(40, 48));
        Entity shot = Shot(test, new(x, 0), Vector2.UnitX, new Rebound { IsOpenRecycle = true, Count = -1, Time = -1 });
        if (isCreature)
            test.World.Put(shot, new Enemy());
        test.Tick();
        Assert.Equal(expected, test.Get<DirectionData>(shot).Value.X, 0.001f);
    }
}
