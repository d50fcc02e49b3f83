namespace Tests.Battle.Weapons;

/// <summary>A hero at the origin with one weapon that fires upwards.</summary>
public sealed class WeaponTests : IDisposable
{
    readonly TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(TriggerEventSystem), typeof(QuadrantSystem), typeof(MoveSystem),
        typeof(UniversalWeaponSystem), typeof(DoubleBarreledShotgunSystem),
        typeof(TornadoSystem), typeof(HeartlessBowSystem), typeof(EcsEventSystem), typeof(DestroySystem));
    readonly Entity hero;

    public WeaponTests()
    {
        test.Services.GetPlayerEntity = hero = test.Create(
            new Player { AtkAddition = 2 }, new HPData(100), new Translation(0, 0), new LocalToWorld());
        test.Battle.Get<PathFindingGrid>().SetGrid(1, 1, 1, new(0), [true]);
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    Entity Weapon(EquipmentData data) => new DoubleBarreledShotgunLogicVariable
    {
        EquipmentData = data with { ColliderShape2D = ColliderShape2D.Circle(0.3f), BulletSize = 1 },
        WeaponAudioConfig = new WeaponAudioConfig { Shoot = "bang", Living = "hum" },
    }.CreateWeapon(test.World, hero);

    Entity Target(float x, float y) => test.Create(new Enemy(), new HPData(50), new Translation(x, y), new LocalToWorld(),
        ColliderShape2D.Circle(0.5f), TriggerBody.Enemy, new Buf<DamageEvent>());

    List<Entity> Pellets => test.World.Query<DoubleBarreledShotgunLogic>().ToList();

    /// <summary>Shots ordered in each of the ticks, which are 0.1 s long.</summary>
    [Theory]
    [InlineData(3, 0, 1, 0.35f, "3 0 0 0 3 0 0 0 3")]
    [InlineData(3, 0.09f, 1, 0.65f, "1 1 1 0 0 0 0 1 1")]
    [InlineData(5, 0.09f, 2, -1, "2 2 2 0 0 0 0 0 0")] // the last volley is a full one, and there is no second attack
    [InlineData(0, 0, 1, 0.35f, "0 0 0 0 0 0 0 0 0")]
    [InlineData(3, 0.26f, 1, 2, "1 0 1 0 0 1 0 0 0")]
    [InlineData(8, 0.36f, 1, 0.18f, "1 1 1 1 1 1 1 1 1")] // that would take longer than the pause, so they make haste
    public void Attacks_come_in_volleys(int count, float interval, int volley, float coldDown, string expected)
    {
        Entity weapon = Weapon(new EquipmentData
        {
            DirType = DirType.None, BulletCount = new(count), GenerateInterval = interval, PerMaxSpawnBulletCount = new(volley),
            ColdDown = coldDown, BulletDuration = 1,
        });
        var ordered = new List<int>();
        for (int i = 0; i < 9; i++)
        {
            test.Tick(0.1f);
            ordered.Add(test.Get<Buf<GenerateJob>>(weapon).Count);
        }
        Assert.Equal(expected, string.Join(' ', ordered));
    }

    [Fact]
    public void A_shot_flies_hits_and_ends()
    {
        Entity weapon = Weapon(new EquipmentData
        {
            DirType = DirType.NearestEnemy, BulletCount = new(1), ColdDown = -1, BulletDuration = 3, BulletSpeed = 10,
            Atk = 12, RepulseForce = 0.5f, RepulseType = RepulseType.BulletDir, DamageColdDown = 0.2f,
        });
        Entity near = Target(0, 5), far = Target(0, 7);
        test.World.Put(near, new ORCAAgent());
        test.World.Put(far, new ORCAAgent());
        test.Tick(0.1f, 3);
        Assert.Single(Pellets);
        Assert.Equal(["bang", "hum"], test.Services.Sounds);
        test.Tick(0.1f, 7);
        DamageEvent hit = Assert.Single(test.Get<Buf<DamageEvent>>(near).Span.ToArray());
        Assert.Equal((weapon, 24, 0.5f, 0.2f), (hit.Attacker, hit.Damage, hit.RepulseForce, hit.DamageColdDown));
        Assert.Equal(1, hit.RepulseVector.Y, 3);
        Assert.Equal(0, test.Get<Buf<DamageEvent>>(far).Count);
        Assert.Empty(Pellets);
    }

    /// <summary>Who keeps away from a boss must not wait until all others have fallen.</summary>
    [Theory]
    [InlineData(10, false, true)]
    [InlineData(14, false, false)] // out of sight
    [InlineData(10, true, false)] // a blade doesn't reach him
    [InlineData(4, true, true)]
    public void A_boss_within_reach_comes_before_the_crowd(float distance, bool isAtHand, bool isAimedAt)
    {
        Entity boss = Target(0, distance), nearest = Target(3, 0);
        test.World.Put(boss, new Boss { EndGameTime = 600 });
        test.World.Put(boss, new ORCAAgent());
        test.World.Put(nearest, new ORCAAgent());
        Entity weapon = Weapon(new EquipmentData
        {
            DirType = DirType.NearestEnemy, FollowPlayerMove = isAtHand, BulletCount = new(1), ColdDown = 1,
            BulletDuration = 1
        });
        test.Tick(0.1f, 2);
        Assert.Equal(isAimedAt ? 0 : -90, test.Get<EquipmentData>(weapon).StandardAngle / Constant.Degree, 1f);
    }

    [Theory]
    [InlineData(0.5f, 1, 9)] // too old
    [InlineData(-1, 1000, 6)] // far away
    [InlineData(-1, 1, 50)]
    public void Shots_that_miss_end_some_time(float duration, float speed, int expected)
    {
        Weapon(new EquipmentData { BulletCount = new(1), ColdDown = -1, BulletDuration = duration, BulletSpeed = speed, DirType = DirType.None });
        int ticks = 0;
        do
            test.Tick(0.1f);
        while (++ticks < 50 && (ticks < 3 || Pellets.Count > 0));
        Assert.Equal(expected, ticks);
    }

    static SuperEquipmentLogicConfig<TEquipment, TColor> Evolved<TEquipment, TColor>(EquipmentData data, TColor color)
        where TEquipment : struct, IEquipment where TColor : struct, IWeaponColor => new() { EquipmentData = data, SuperValue = color };

    [Fact]
    public void Purple_pellets_plant_mushrooms_that_rise_together()
    {
        test.Battle.Get<PathFindingGrid>().SetGrid(40, 40, 1, new(-20), [.. Enumerable.Repeat(true, 1600)]);
        var data = new EquipmentData
        {
            BulletCount = new(3), ColdDown = -1, BulletDuration = 1, BulletSpeed = 5, BulletSize = 2, Atk = 10,
            DirType = DirType.None
        };
        var recipe = new DoubleBarreledShotgunLogicVariable
        {
            PurpleSuperEquipmentConfig = Evolved<DoubleBarreledShotgunEquipment, Purple>(data, new Purple { B = 3, C = 0.5f }),
        };
        recipe.PurpleSuperEquipmentConfig.Upgrade(test.World, hero, new WeaponConfig { WeaponLogicVariable = recipe });
        Entity victim = Target(0, 4.9f);
        test.World.Put(victim, new ORCAAgent());
        Query mushrooms = test.World.Query<DoubleBarreledShotgunShadow>();
        test.Tick(0.1f, 13);
        Assert.Equal(0, mushrooms.Count);
        test.Tick(0.1f, 4);
        Assert.Equal(3, mushrooms.Count);
        Assert.Equal(0, test.Get<Buf<DamageEvent>>(victim).Count);
        test.Tick(0.1f, 11);
        Assert.Contains(test.Get<Buf<DamageEvent>>(victim).Span.ToArray(), hit => hit.Damage == 30);
        Assert.False(test.Battle.Get<PathFindingGrid>().EnemyMayStand(new Vector2(0.1f, 4.1f)));
        test.Tick(0.1f, 12);
        Assert.Equal(0, mushrooms.Count);
        Assert.True(test.Battle.Get<PathFindingGrid>().EnemyMayStand(new Vector2(0.1f, 4.1f)));
    }

    [Theory]
    [InlineData(0.5f)]
    [InlineData(0.7f)]
    [InlineData(1)]
    public void Whoever_stands_still_shoots_nothing_but_charged_arrows(float coldDown)
    {
        var data = new EquipmentData
        {
            BulletCount = new(1), ColdDown = coldDown, BulletDuration = 0.3f, BulletSpeed = 5, BulletSize = 1, Atk = 10,
            DirType = DirType.None
        };
        var recipe = new HeartLessBowVariable { BlueSuperEquipmentConfig = Evolved<HeartlessBowEquipment, Blue>(data, new Blue { A = 1 }) };
        recipe.BlueSuperEquipmentConfig.Upgrade(test.World, hero, new WeaponConfig { WeaponLogicVariable = recipe });
        var arrows = new Dictionary<Entity, float>();
        for (int ticks = 0; ticks < 10 * coldDown * 60; ticks++)
        {
            test.Tick();
            foreach (Entity arrow in test.World.Query<HeartlessBowLogic>().ToList())
                arrows[arrow] = test.Get<EquipmentData>(arrow).Atk.Value;
        }
        Assert.InRange(arrows.Count, 8, 10);
        Assert.All(arrows.Values, static attack => Assert.Equal(20, attack));
    }

    [Fact]
    public void Tornadoes_turn_once_and_red_ones_feel_with_the_hero()
    {
        var data = new EquipmentData
        {
            BulletCount = new(1), ColdDown = -1, BulletDuration = 1, BulletSpeed = 5, BulletSize = 1, Atk = 10,
            DirType = DirType.None
        };
        var recipe = new TornadoLogicVariable
        {
            EquipmentData = data, RedSuperEquipmentConfig = Evolved<TornadoEquipment, Red>(data, new Red { A = 2 }),
        };
        recipe.CreateWeapon(test.World, hero);
        test.Tick(0.1f, 6);
        Query tornadoes = test.World.Query<TornadoLogic, DirectionData>();
        Assert.Equal(Vector2.UnitY, test.Get<DirectionData>(tornadoes.First()).Value);
        test.Tick(0.1f, 4);
        Vector2 turned = test.Get<DirectionData>(tornadoes.First()).Value;
        Assert.NotEqual(1, turned.Y, 2);
        test.Tick(0.1f, 2);
        Assert.Equal(turned, test.Get<DirectionData>(tornadoes.First()).Value);

        foreach ((int health, int times) in new[] { (50, 2), (-900, 3) }) // a deadly blow makes none that fills the street
        {
            test.Get<HPData>(hero).Hp.CurrentValue = health;
            recipe.RedSuperEquipmentConfig!.Upgrade(test.World, hero, new WeaponConfig { WeaponLogicVariable = recipe });
            test.Tick(0.1f, 2);
            Entity red = tornadoes.ToList().MaxBy(one => test.Get<EquipmentData>(one).Atk.Value);
            Assert.Equal((10 * times, times), (test.Get<EquipmentData>(red).Atk.Value, test.Get<NonUniformScale>(red).X));
        }
    }
}
