namespace Tests.Battle.Buffs;

public sealed class FlightTests
{
    const float Tenth = 0.1f;

    static TestWorld With<T>() where T : BattleSystem => TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(T));

    /// <summary>Looks up, and flies there at a speed of 1 for 4 seconds.</summary>
    static Entity Shot(TestWorld test, Vector2 place, params object[] more) => test.Create(
        [new Translation(place), new LocalToWorld(), new Rotation(), new NonUniformScale(1), new DirectionData { Value = Vector2.UnitY },
        new SpeedData(1), new EquipmentLogicData { AutoDestroy = true },
        new EquipmentData { Atk = 10, BulletDuration = 4, BulletRange = 3, BulletSpeed = 2 }, new Buf<CollisionEvent>(), .. more]);

    static Vector2 Way(TestWorld test, Entity shot) => test.Get<DirectionData>(shot).Value;

    [Fact]
    public void A_homing_shot_turns_to_the_nearest_enemy_as_fast_as_it_can()
    {
        using TestWorld test = With<TrackBuffSystem>();
        test.Create(new Enemy(), new ORCAAgent(), new Translation(4, 0), new LocalToWorld());
        Entity far = test.Create(new Enemy(), new ORCAAgent(), new Translation(0, -5), new LocalToWorld());
        Entity shot = Shot(test, default, new Track { PerSecMaxOffset = 450, Radius = 6, Time = -1 });
        test.Tick(Tenth);
        Assert.Equal(Vector2.UnitY, Way(test, shot)); // looks around first
        test.Tick(Tenth);
        Assert.Equal(0, Vector2.Distance(new(MathF.Sqrt(0.5f), MathF.Sqrt(0.5f)), Way(test, shot)), 0.001f);
        test.Tick(Tenth, times: 2);
        Assert.Equal(0, Vector2.Distance(Vector2.UnitX, Way(test, shot)), 0.001f);
        Assert.NotEqual(far, test.Get<Track>(shot).Target);
    }

    [Theory, InlineData(1, 0, 1), InlineData(1.25f, -0.4794f, 0.8776f), InlineData(1.75f, 0.4794f, 0.8776f)]
    public void A_swinging_shot_sways_around_its_way(float age, float x, float y)
    {
        using TestWorld test = With<SwingBuffSystem>();
        Entity shot = Shot(test, default, new Swing { T = 1, Angle = 0.5f, Time = -1 });
        test.Tick(Tenth, times: 2);
        test.Get<EquipmentLogicData>(shot).Timer = age;
        test.Tick(Tenth);
        Assert.Equal(0, Vector2.Distance(new(x, y), Way(test, shot)), 0.001f);
    }

    [Theory]
    [InlineData(false, false, 1.9754f, 0.3129f)]
    [InlineData(true, false, 2.9754f, 0.3129f)] // carried along as he steps aside
    [InlineData(true, true, 2.9754f, 0.3129f)]
    public void A_shot_circles_the_hero(bool follows, bool keepsDistance, float x, float y)
    {
        using TestWorld test = With<SpinBuffSystem>();
        Entity shot = Shot(test, new(2, 0), new Spin
        {
            Offset = 90, IsRotateAroundThePlayer = true, IsFollowPlayer = follows, IsConstantDistance = keepsDistance,
            IsFirstSet = follows, OldPlayerPos = keepsDistance || !follows ? default : new(-1, 0), Time = -1,
        });
        test.Services.PlayerPosProp = keepsDistance ? new(1, 0) : default;
        test.Tick(Tenth);
        Assert.Equal(0, Vector2.Distance(new(x, y), test.Get<Translation>(shot).XY), 0.001f);
    }

    [Fact]
    public void An_arc_rises_lands_and_bounces_lower()
    {
        using TestWorld test = With<ParabolaBuffSystem>();
        Entity shot = Shot(test, default, new Parabola { G = -10, W = new(5), OnGroundJump = true, UseMaxJumpCount = true, MaxJumpCount = 1, Time = -1 });
        test.Get<DirectionData>(shot).Value = Vector2.UnitX;
        test.Tick(0.25f, times: 3); // the first tick draws the speed
        Assert.Equal(new Vector2(0.5f, 1.25f), test.Get<Translation>(shot).XY);
        test.Tick(0.25f, times: 4);
        Assert.Equal(3.5f, test.Get<Parabola>(shot).FinalW, 0.001f);
        test.Tick(0.25f, times: 4);
        Assert.False(test.Has<Parabola>(shot));
        Assert.Equal(0, test.Get<SpeedData>(shot).Value);
    }

    /// <summary>The ice ends in the air, with the landing, or after it.</summary>
    [Theory]
    [InlineData(0.6f)]
    [InlineData(1.1f)]
    [InlineData(1.5f)]
    public void Who_is_thrown_through_ice_lands_where_he_would_and_is_no_faster_afterwards(float seconds)
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(SpeedChangeBuffSystem), typeof(ParabolaBuffSystem));
        Entity thrown = Shot(test, default, new Enemy(), new Parabola { G = -10, W = new(5), Time = -1 },
            new SpeedChange { FixValue = new FixValue(-0.5f, 0), isNotInitParticleParam = true, Time = seconds });
        test.Get<DirectionData>(thrown).Value = Vector2.UnitX;
        for (int i = 0; i < 20; i++)
        {
            float before = test.Get<Translation>(thrown).X;
            test.Tick(Tenth);
            Assert.InRange(test.Get<Translation>(thrown).X - before, 0, 0.101f);
        }
        Assert.False(test.Has<Parabola>(thrown));
        Assert.InRange(test.Get<Translation>(thrown).X, 0.8f, 1.01f);
        Assert.Equal(0, test.Get<SpeedData>(thrown).FixValue.Ratio, 0.001f);
        Assert.Equal(0, test.Get<Rotation>(thrown).Angle); // he stands on his feet
    }

    [Fact]
    public void A_boomerang_comes_back_when_its_time_is_over()
    {
        using TestWorld test = With<TurnBackBuffSystem>();
        Entity hero = test.Create(new Translation(0, 0), new LocalToWorld());
        Entity shot = Shot(test, new(0, 5), new TurnBack { Probability = 1, ForcedDestructionCycle = 2, Time = -1 });
        ref EquipmentLogicData bullet = ref test.Get<EquipmentLogicData>(shot);
        (bullet.PlayerEntity, bullet.Timer) = (hero, 4);
        test.Tick(Tenth, times: 2);
        Assert.Equal(-Vector2.UnitY, Way(test, shot));
        Assert.False(test.Get<EquipmentLogicData>(shot).AutoDestroy);
        test.Get<Translation>(shot).XY = new(0, 1);
        test.Tick(Tenth);
        Assert.True(test.Get<EquipmentLogicData>(shot).AutoDestroy);
    }

    public static TheoryData<Split, float[], float[]> Splits => new()
    {
        { new Split { Count = 3 }, [-30, 0, 30], [0, 0, 0] },
        { new Split { Count = 2, CustomSplitProperty = true, BulletFlyType = BulletFlyType.Sector, BulletFlyValue = 15 }, [-15, 15], [0, 0] },
        { new Split { Count = 4, CustomSplitProperty = true, BulletFlyType = BulletFlyType.Sector, BulletFlyValue = 90 }, [-180, -90, 0, 90], [0, 0, 0, 0] },
        { new Split { Count = 2, CustomSplitProperty = true, BulletFlyType = BulletFlyType.Abreast, BulletFlyValue_A = 2 }, [0, 0], [-1, 1] },
    };

    [Theory, MemberData(nameof(Splits))]
    public void A_shot_splits_into_a_pattern(Split split, float[] angles, float[] places)
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(SplitBuffSystem), typeof(DestroySystem));
        split.Cycle = 0.6f;
        split.Time = -1;
        Entity whole = Shot(test, default, split);
        test.Get<EquipmentLogicData>(whole).Timer = 2.5f;
        test.Tick(times: 2);
        Assert.False(test.World.Exists(whole));
        List<Entity> pieces = test.World.Query<EquipmentLogicData>().ToList();
        Assert.Equal(angles, pieces.Select(piece => (MathF.Round(Way(test, piece).Angle() * 180 / MathF.PI) + 540) % 360 - 180).Order());
        Assert.Equal(places, pieces.Select(piece => test.Get<Translation>(piece).X).Order());
        Assert.All(pieces, piece => Assert.False(test.Has<Split>(piece)));
        Assert.All(pieces, piece => Assert.InRange(test.Get<EquipmentData>(piece).Atk.Value, 6, 8)); // they share its strength
    }

    [Fact]
    public void A_shot_that_splits_again_and_again_keeps_its_look()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(SplitBuffSystem), typeof(DestroySystem));
        Shot(test, default, new SpriteSheetParticleData { Id = 5 },
            new Split { Count = 2, ContinuousSplit = true, ContinuousSplitCount = 2, FixedTime = 1, FixedScaleParam = 1, SplitBufferTime2 = 0.5f, Time = -1 });
        for (int seconds = 2; seconds < 5; seconds++)
        {
            foreach (Entity shot in test.World.Query<EquipmentLogicData>().ToList())
                test.Get<EquipmentLogicData>(shot).Timer = seconds;
            test.Tick(times: 3);
        }
        Assert.Equal([5, 5, 5, 5], test.World.Query<SpriteSheetParticleData>().ToList().Select(piece => test.Get<SpriteSheetParticleData>(piece).Id));
    }

    [Fact]
    public void The_pieces_of_a_standing_light_fly()
    {
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(SplitBuffSystem), typeof(DestroySystem));
        Entity light = Shot(test, default, new Split { Count = 2, Time = -1 }, new HolyLightLogic { Stage = LightStage.Steady }, new SpriteSheetParticleData());
        test.Get<SpeedData>(light) = default;
        test.Get<EquipmentData>(light).BulletSpeed = 6;
        test.Get<EquipmentLogicData>(light).Timer = 3;
        test.Tick(times: 2);
        Assert.Equal([6f, 6], test.World.Query<HolyLightLogic>().ToList().Select(piece => test.Get<SpeedData>(piece).Value));
    }

    [Fact]
    public void A_shot_that_multiplies_does_so_as_often_as_it_may()
    {
        using TestWorld test = TestWorld.With(typeof(ProliferationBuffSystem), typeof(DestroySystem));
        Entity unit = test.Create();
        Shot(test, default, new Proliferation { Count = 2, Time = -1 });
        Query shots = test.World.Query<EquipmentLogicData>();
        for (int i = 0; i < 5; i++)
        {
            foreach (Entity shot in shots.ToList())
                test.Get<Buf<CollisionEvent>>(shot).Add(new CollisionEvent(unit));
            test.Tick();
        }
        Assert.Equal(3, shots.Count);
    }

    [Fact]
    public void A_shot_that_bursts_leaves_the_one_it_made()
    {
        using TestWorld test = TestWorld.With(typeof(ExplodeBuffSystem), typeof(ProliferationBuffSystem), typeof(DestroySystem));
        Entity shot = Shot(test, default, new Proliferation { Count = 1, Time = -1 },
            new Explode { ColliderShape2D = ColliderShape2D.Circle(1), ExplodeCount = 1, Time = -1 });
        test.Get<Buf<CollisionEvent>>(shot).Add(new CollisionEvent(test.Create()));
        test.Tick(times: 3);
        Assert.NotEqual(shot, Assert.Single(test.World.Query<EquipmentLogicData>().ToList()));
    }
}
