namespace Tests.Battle.Combat;

/// <summary>A hero at the origin, and who hits whom.</summary>
public sealed class CombatTests : IDisposable
{
    readonly TestWorld test = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes().Where(type =>
        type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract
        && type.Namespace is "Vornhald.Battle.Combat" or "Vornhald.Battle.PetsProps" || type.Name is "TransformSystem" or "QuadrantSystem")]);
    readonly Entity hero;

    public CombatTests()
    {
        test.Services.GetPlayerEntity = hero = test.Create(
            new Player { PickRange = 3 }, new HPData(100), new DefenseData(), new SpeedData(), new Translation(0, 0),
            new LocalToWorld(), new Buf<DamageEvent>(), new Buf<RestoreHpEvent>(), new Buf<ForceEvent>());
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    Entity Enemy(float x, float y = 0, float hp = 10, params object[] more) => test.Create([
        new Enemy(), new AttackData { Atk = 30, AttackRange = 2 }, new HPData(hp), new DefenseData(), new Translation(x, y),
        new LocalToWorld(), SpriteColor.White, new Buf<DamageEvent>(), new Buf<ForceEvent>(), .. more]);

    void Hit(Entity who, DamageEvent hit) => test.Get<Buf<DamageEvent>>(who).Add(hit);

    float Hp(Entity who) => test.Get<HPData>(who).Hp.CurrentValue;

    [Fact]
    public void Creatures_in_reach_hurt_the_hero_by_the_second()
    {
        Enemy(2.2f);
        Enemy(2.3f);
        Enemy(1, 0, 10, new Freeze());
        test.Tick(0.1f, 3);
        Assert.Equal(100 - 2 * 30 * 0.1f, Hp(hero), 3);
    }

    [Fact]
    public void A_guarded_back_takes_less()
    {
        test.World.Put(hero, new BackwardDefense { OffSet = 0.5f, Defense = 20 });
        Enemy(-1);
        test.Tick(0.1f, 2);
        Assert.Equal(99, Hp(hero), 3);
        Enemy(1);
        test.Tick(0.1f, 2);
        Assert.Equal(99 - 1 - 1 - 3, Hp(hero), 3);
    }

    [Fact]
    public void A_death_is_credited_paid_once_and_its_drops_fly_to_the_hero()
    {
        var weapon = test.Create(new KillData());
        var enemy = Enemy(4, 0, 5, new ExpDrop { Count = 60 }, new CoinDrop { CountRange = new(1.2f), WorthRange = new(7) });
        Hit(enemy, new() { Attacker = weapon, Damage = 50 });
        test.Tick();
        Assert.True(test.Has<Dead>(enemy));
        test.Tick();
        Assert.Equal(1, test.World.Query<Exp>().Count);
        test.Tick();
        Assert.Equal((1, 1), (test.Get<KillData>(weapon).KillCount, test.Get<KillData>(weapon).KillPerFrame));
        test.Tick(times: 60);
        Assert.Equal((1, 0), (test.Get<KillData>(weapon).KillCount, test.Get<KillData>(weapon).KillPerFrame));
        Assert.Equal(2, test.World.Query<Coin>().Count);
        Assert.Equal(0, test.Services.Coin);
        test.Get<Player>(hero).PickRange = 20;
        test.Tick(times: 60);
        Assert.Equal((60f, 14f), (test.Services.Experience, test.Services.Coin));
    }

    [Fact]
    public void What_elites_leave_grows_with_the_night()
    {
        test.Services.Round = 3;
        Hit(Enemy(4, 0, 5, new RegularCoinDrop { SingleCoinValue = 5, BaseCoinNum = 10, TotalCoinRate = 5 }), new() { Damage = 50 });
        test.Tick(times: 3);
        Assert.Equal((10 + 3 * 5) / 5, test.World.Query<Coin>().Count);
    }

    /// <summary>Weapons that gain by kills would do so in every tick of the show otherwise.</summary>
    [Fact]
    public void A_last_kill_counts_once_while_the_end_of_the_battle_is_shown()
    {
        var weapon = test.Create(new KillData());
        Hit(Enemy(9, 0, 10, new Boss()), new() { Attacker = weapon, Damage = 50 });
        test.Tick(times: 2);
        test.Battle.Frame.Find<DamageSystem>()!.Enabled = false;
        test.Tick(times: 2);
        Assert.Equal((1, 0, 0), (test.Get<KillData>(weapon).KillCount, test.Get<KillData>(weapon).KillPerFrame, test.Battle.Get<Kills>().Count));
    }

    [Fact]
    public void In_a_pause_creatures_beside_the_hero_dont_calm_him_down()
    {
        test.World.Put(hero, new FanaticismData { Value = 0.5f, PerDamageFrameDecreaseValue = 0.1f });
        Enemy(1);
        test.Battle.Clock.TimeScale = 0;
        test.Tick(times: 10);
        Assert.Equal(0.5f, test.Get<FanaticismData>(hero).Value);
        test.Battle.Clock.TimeScale = 1;
        test.Tick(times: 2);
        Assert.Equal(0.4f, test.Get<FanaticismData>(hero).Value);
    }

    [Fact]
    public void Chests_stand_where_the_hero_can_get_them()
    {
        var isOpen = Enumerable.Repeat(true, 400).ToArray();
        isOpen[10 + 10 * 20] = isOpen[12 + 9 * 20] = false; // below the body, and where the second one would stand
        test.Battle.Get<PathFindingGrid>().SetGrid(20, 20, 1, new(-10), isOpen);
        Hit(Enemy(0.5f, 0.5f, 5, new TreasureChestDrop { Rarity = Rarity.Epic, Count = 3 }), new() { Damage = 50 });
        test.Tick(times: 3);
        Assert.Equal([new(-1, -1), new(-1, 2)], test.World.Query<TreasureChest>().ToList().Select(it => test.Get<Translation>(it).XY).Order(
            Comparer<Vector2>.Create(static (a, b) => a.Y.CompareTo(b.Y))));
    }

    [Theory]
    [InlineData(20, 0.2f)]
    [InlineData(30, 0.3f)]
    [InlineData(60, 0.4f)]
    [InlineData(600, 0.49f)]
    public void Luck_creeps_towards_half(float lucky, float chance) =>
        Assert.Equal(chance, DamageSystem.CriticalChance(lucky), 4);

    [Theory]
    [InlineData(20, 24)]
    [InlineData(1000, 1010)]
    public void Luck_is_a_fifth_of_a_blow_and_no_more_than_ten(float damage, float most) =>
        Assert.Equal((most, 2 * damage - most), (new DamageFactors { Spread = 1 }.Apply(damage), new DamageFactors { Spread = -1 }.Apply(damage)));

    [Fact]
    public void Hits_vary_by_a_fifth_and_leech_by_nothing()
    {
        test.Get<HPData>(hero).Hp.CurrentValue = 50;
        var enemy = Enemy(9, 0, 1000);
        Hit(enemy, new() { Damage = 10, LeechLife = 0.1f });
        Hit(enemy, new() { Damage = 10, LeechLife = 0.2f });
        test.Tick(times: 2);
        Assert.InRange(Hp(enemy), 976, 984);
        Assert.Equal(53, Hp(hero), 3);
    }

    [Theory]
    [InlineData(2, 0, 9, 15.49f)]
    [InlineData(2, 1, 1.5f, 7.746f)]
    [InlineData(-2, 0, 0, -15.49f)]
    [InlineData(2, 1, 2, 0)]
    public void Resistance_to_pushes_counts_by_the_pause_between_hits(float force, float pause, float resistance, float speed)
    {
        var enemy = Enemy(9, 0, 1000);
        test.Get<DefenseData>(enemy).AntiRepulseForce = resistance;
        for (int i = 0; i < 3; i++)
            Hit(enemy, new() { RepulseForce = force, DamageColdDown = pause, RepulseVector = Vector2.UnitX });
        test.Tick();
        var forces = test.Get<Buf<ForceEvent>>(enemy);
        Assert.Equal(speed == 0 ? 0 : 1, forces.Count);
        if (speed != 0)
            Assert.Equal(speed, forces[0].Value, 2);
        Assert.True(test.Has<Shake>(enemy));
    }

    [Fact]
    public void A_shield_takes_whole_hits_until_it_breaks_and_locks_the_hero()
    {
        var layers = new Buf<ShieldEvent>();
        layers.Add(new() { Hp = 20 });
        test.World.Put(hero, layers);
        test.World.Put(hero, new MechanicsData(1, 0));
        Hit(hero, new() { Damage = 5 });
        Hit(hero, new() { Damage = 5 });
        test.Tick();
        Assert.Equal(10, test.Get<Buf<ShieldEvent>>(hero)[0].Hp);
        Hit(hero, new() { Damage = 5 });
        Hit(hero, new() { Damage = 30 });
        test.Tick();
        Assert.Equal(0, test.Get<Buf<ShieldEvent>>(hero).Count);
        Hit(hero, new() { Damage = 30 });
        test.Tick(0.3f);
        Assert.Equal(100, Hp(hero));
        test.Tick(0.3f, 2);
        Hit(hero, new() { Damage = 30 });
        test.Tick();
        Assert.Equal(70, Hp(hero));
    }

    [Theory]
    [InlineData(RestoreType.Instant, 5)]
    [InlineData(RestoreType.Continuous, 5)]
    [InlineData(RestoreType.LeechLife, 10)] // nothing changes what he takes from others
    public void Healing_may_be_worth_less_and_ends_near_creatures(RestoreType type, float healed)
    {
        test.World.Put(hero, new TreatmentEffect { Ratio = 0.5f });
        test.World.Put(hero, new HealingNullify { Around = 3 });
        test.Get<HPData>(hero).Hp.CurrentValue = 50;
        var near = Enemy(2.9f, 0, 10, new ORCAAgent());
        test.World.Remove<AttackData>(near);
        test.Get<Buf<RestoreHpEvent>>(hero).Add(new(10, type, 1));
        test.Tick(1, 2);
        Assert.Equal((50, type == RestoreType.Continuous ? 1 : 0), (Hp(hero), test.Get<Buf<RestoreHpEvent>>(hero).Count));
        test.Get<Translation>(near).X = 3.1f;
        test.Get<Buf<RestoreHpEvent>>(hero).Clear();
        test.Get<Buf<RestoreHpEvent>>(hero).Add(new(10, type, 1));
        test.Tick(1, 2);
        Assert.Equal(50 + healed, Hp(hero));
    }

    /// <summary>A card that costs hit points would cost nothing otherwise.</summary>
    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void Whoever_can_stand_less_has_less_even_if_he_never_heals(bool isCard, bool isDrink)
    {
        test.Get<HPData>(hero).NoHpRecovery = isCard;
        if (isDrink)
            test.World.Add<BanHpCure>(hero);
        test.Get<HPData>(hero).ModifyMaxValue(ratio: true, -0.4f);
        test.Tick();
        Assert.Equal(60, Hp(hero), 3);
    }

    [Fact]
    public void Every_heal_may_hurt_those_around()
    {
        test.World.Put(hero, new HealingToDamage { Around = 3, Radio = 2 });
        test.Get<HPData>(hero).Hp.CurrentValue = 50;
        Entity near = Enemy(2.5f, 0, 1000, new ORCAAgent()), far = Enemy(9, 0, 1000, new ORCAAgent());
        test.Get<Buf<RestoreHpEvent>>(hero).Add(new(10));
        test.Tick(times: 2);
        Assert.InRange(Hp(near), 976, 984);
        Assert.Equal(1000, Hp(far));
    }

    [Fact]
    public void Who_is_badly_hurt_is_treated_once_nothing_has_hit_him_for_a_while()
    {
        test.World.Put(hero, new EmergencyTreatment { HpMaxRatio = 0.3f, MaxTime = 5, AddValue = 20 });
        test.Tick();
        Hit(hero, new() { Damage = 95 });
        test.Tick(0.5f, 11);
        Assert.Equal(5, Hp(hero));
        test.Tick(0.5f, 3);
        Assert.Equal(25, Hp(hero));
        test.Tick(0.5f, 3);
        Assert.Equal(30, Hp(hero), 3); // no more than the treatment promises
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Borrowed_hit_points_go_first_and_once(bool isFirstNight)
    {
        if (isFirstNight)
            test.World.Add<Beginner>(hero);
        float own = Hp(hero);
        test.Get<HPData>(hero).CurTmpHp = 12;
        foreach (float left in (float[])[own, own - 8])
        {
            Hit(hero, new() { Damage = 10 });
            test.Tick();
            Assert.Equal(left, Hp(hero), 3);
        }
    }

    [Fact]
    public void Under_the_bell_the_last_hit_points_stay()
    {
        test.World.Put(hero, new BulletLockHp { LockValue = 1, NearBullet = test.Create(new Marked()) });
        test.Get<HPData>(hero).Hp.CurrentValue = 10;
        Hit(hero, new() { Damage = 50 });
        test.Tick();
        Assert.Equal((1, 9), (Hp(hero), test.Get<DefenseData>(hero).TotalHit));
    }

    [Fact]
    public void An_elite_may_be_held_in_the_view()
    {
        (test.Services.CameraRectWidth, test.Services.CameraRectHeight) = (20, 12);
        var walks = Enemy(15, 0, 10, new SpecialRecycle(), new SpeedData(3), new Recycle());
        var stands = Enemy(15, 9, 10, new SpecialRecycle(), new SpeedData(0), new Recycle());
        var flies = Enemy(15, 0, 10, new SpecialRecycle(), new SpeedData(3), new IgnoreObstacles());
        test.Get<Enemy>(walks).Elite = test.Get<Enemy>(stands).Elite = test.Get<Enemy>(flies).Elite = true;
        test.Tick();
        Assert.Equal(new Vector2(10, 6), test.Get<Translation>(stands).XY);
        Assert.True(test.Has<IgnoreObstacles>(walks));
        test.Get<Translation>(walks).X = 6;
        test.Tick();
        Assert.True(test.Has<IgnoreObstacles>(walks));
        test.Get<Translation>(walks).X = test.Get<Translation>(flies).X = 5;
        test.Tick();
        Assert.Equal((false, true), (test.Has<IgnoreObstacles>(walks), test.Has<IgnoreObstacles>(flies)));
    }

    [Fact]
    public void A_boss_comes_after_whoever_runs_from_him()
    {
        (test.Services.CameraRectWidth, test.Services.CameraRectHeight) = (20, 12);
        Entity boss = Enemy(99, 0, 10, new Boss(), new Recycle()), other = Enemy(99, 0, 10, new Recycle());
        test.Tick();
        Assert.Equal((false, true), (test.Has<Disabled>(boss), test.Has<Disabled>(other))); // who is away isn't written down
        Vector2 place = Vector2.Abs(test.Get<Translation>(boss).XY);
        Assert.True(place is { X: <= 10, Y: >= 15 and <= 20 }, $"He stands at {place}."); // out of every window, however wide
    }

    [Fact]
    public void The_killed_are_counted_once_all_and_by_kind()
    {
        Entity elite = Enemy(9), decoy = Enemy(9, 0, 10, new NoStatistics()), lost = Enemy(99, 0, 10, new NoRecycleTag());
        test.Get<Enemy>(elite) = new Enemy { Index = 3, Elite = true };
        var other = Enemy(9);
        test.Get<Enemy>(other).Index = 3;
        foreach (Entity enemy in (Entity[])[elite, decoy, other])
            Hit(enemy, new() { Damage = 50 });
        test.Tick(times: 400); // a drawing without a death lies about for a while
        Assert.False(test.World.Exists(elite) || test.World.Exists(lost));
        var statistics = test.Battle.Frame.Find<LevelStatisticsSystem>()!;
        Assert.Equal(2, statistics.KillEnemyCnt);
        Assert.Equal((2, 1), (statistics.KillEnemyTypeDic[3], statistics.KillEnemyTypeDic[LevelStatisticsSystem.EliteKey]));
    }

    [Fact]
    public void Hits_may_come_back_at_whoever_strikes()
    {
        test.World.Put(hero, new DoubleReturn { DamageRatio = 2, Repluse = 1 });
        test.Get<DefenseData>(hero).DamageReduction = 8;
        var enemy = Enemy(9, 0, 1000);
        Hit(hero, new() { Attacker = enemy, Damage = 10 });
        test.Tick(times: 2);
        Assert.Equal(98, Hp(hero));
        Assert.InRange(Hp(enemy), 976, 984); // as if nothing had protected the hero
        Assert.Equal(Vector2.UnitX, test.Get<Buf<ForceEvent>>(enemy)[0].Dir); // whoever strikes from afar is thrown no farther
    }

    [Fact]
    public void A_steady_heal_ends_with_its_time()
    {
        test.Get<HPData>(hero).Hp.CurrentValue = 50;
        test.Get<Buf<RestoreHpEvent>>(hero).Add(new(10, RestoreType.Continuous, 0.25f));
        test.Tick(0.1f, 5);
        Assert.Equal(52.5f, Hp(hero), 3);
    }

    [Fact]
    public void Kills_fill_the_gauge_and_a_full_one_drives_the_hero_on_for_a_while()
    {
        test.World.Put(hero, new FanaticismData
        {
            Value = 0.995f, MaxComboTimer = 2, PerKillIncreaseValue = 0.002f, FanaticismStatusDuration = 1, PropAddTime = 1,
        });
        var weapon = test.Create(new KillData());
        for (int i = 0; i < 3; i++)
            Hit(Enemy(9), new() { Attacker = weapon, Damage = 50 });
        test.Tick(times: 3);
        Assert.True(test.Has<FanaticismStatus>(hero));
        Assert.Equal((0.5f, 150), (test.Get<Player>(hero).AtkAddition.Ratio, Hp(hero)));
        test.Tick(0.1f, 22);
        Assert.False(test.Has<FanaticismStatus>(hero));
        Assert.Equal(0, test.Get<Player>(hero).AtkAddition.Ratio);
    }

    [Fact]
    public void A_marked_parent_takes_its_descendants_along_a_tick_later()
    {
        var parent = test.Create(new Translation(), new LocalToWorld());
        var child = test.Create(new Translation(), new LocalToWorld(), new Parent(parent));
        var grandchild = test.Create(new Translation(), new LocalToWorld(), new Parent(child));
        test.World.Add<Destroy>(parent);
        test.Tick();
        Assert.False(test.World.Exists(parent));
        Assert.True(test.World.Exists(child));
        test.Tick();
        Assert.False(test.World.Exists(child) || test.World.Exists(grandchild));
    }

    [Fact]
    public void Whoever_is_coming_back_when_the_night_is_won_goes_with_the_others()
    {
        Entity near = Enemy(5), leftBehind = Enemy(99, 0, 10, new Recycle());
        test.Tick(0.1f);
        Assert.True(test.Has<Disabled>(leftBehind));
        test.Battle.Frame.Find<DamageSystem>()!.KillAllEnemy();
        test.Tick(0.1f, 3);
        Assert.False(test.World.Exists(near) || test.World.Exists(leftBehind));
    }

    [Fact]
    public void A_creature_left_behind_comes_back_just_beyond_the_view_or_goes()
    {
        (test.Services.CameraRectWidth, test.Services.CameraRectHeight) = (20, 12);
        var stays = Enemy(30, 0, 10, new Recycle());
        var returns = Enemy(30.01f, 0, 10, new Recycle());
        var passed = Enemy(40, 9, 10, new Recycle()); // straight on, and too far away to be seen
        var old = Enemy(40, 0, 10, new Recycle { RecycleType = UnitRecycleType.GroupRecycle, GroupID = 3 });
        var waits = Enemy(21, 7, 10, new Recycle(), new StopMove());
        var fades = Enemy(19, 7, 10, new Recycle(), new StopMove());
        var rides = Enemy(40, 7, 10, new Recycle(), new StopMove(), new BeCarriedEnemy());
        var flies = Enemy(0, 30, 10, new Recycle(), new Parabola());
        var goes = Enemy(40, 0, 10, new NoRecycleTag());
        var boss = Enemy(40, 0, 10, new NoRecycleTag(), new Boss());
        test.Tick(times: 2);
        Assert.Equal(30, test.Get<Translation>(stays).X);
        var place = test.Get<Translation>(returns).XY;
        Assert.True(place.X is >= -20 and <= -14 && Math.Abs(place.Y) <= 10, place.ToString()); // before him
        Assert.True(test.Get<Translation>(passed).XY is { X: >= -20 and <= -14, Y: >= -6 and <= 6 });
        Assert.True(test.Get<Translation>(waits).XY is { X: >= -20 and <= -14, Y: >= -6 and <= 6 }); // and he sees it in a narrow window
        Assert.True(test.Get<SpriteColor>(fades).Value.W < 0.5f); // or one would see him go in a window that is wider than the field
        Assert.Equal((40, 30), (test.Get<Translation>(rides).X, test.Get<Translation>(flies).Y)); // with his carrier, and at the top of his arc
        Assert.False(test.Has<Disabled>(returns));
        test.Tick();
        Assert.False(test.World.Exists(old) || test.World.Exists(goes));
        Assert.True(test.World.Exists(boss)); // without him nobody could win
    }

    [Fact]
    public void A_bullet_meets_the_same_creature_again_only_after_its_pause()
    {
        var bullet = test.Create(new Translation(9, 0), new LocalToWorld(), ColliderShape2D.Circle(1), TriggerBody.Weapon,
            new Buf<CollisionEvent>(), new Buf<ImmuneCollision>(), new Marked());
        var enemy = Enemy(9, 0, 1000, ColliderShape2D.Circle(1), TriggerBody.Enemy);
        Hit(enemy, new() { AttackerBullet = bullet, Damage = 1, DamageColdDown = 0.5f });
        test.Tick(0.2f);
        Assert.Equal(enemy, test.Get<Buf<ImmuneCollision>>(bullet)[0].Other);
        test.Tick(0.2f, 2);
        Assert.Equal(1, test.Get<Buf<ImmuneCollision>>(bullet).Count);
        test.Tick(0.2f);
        Assert.Equal(0, test.Get<Buf<ImmuneCollision>>(bullet).Count);
    }

    /// <summary>On nights at double speed one tick more between two hits took up to a seventh of their damage from many weapons.</summary>
    [Theory]
    [InlineData(0.2f, 1)]
    [InlineData(0.2f, 2)]
    [InlineData(0.3f, 2)]
    public void A_bullet_waits_for_its_pause_and_no_tick_more(float pause, int pace)
    {
        float tick = BattleClock.Tick * pace;
        var (enemy, bullet) = (Enemy(9, 0, 1000), test.Create(new Buf<CollisionEvent>(), new Buf<ImmuneCollision>()));
        test.Get<Buf<ImmuneCollision>>(bullet).Add(new(enemy, pause + tick));
        int ticks = 0;
        for (; test.Get<Buf<ImmuneCollision>>(bullet).Count > 0; ticks++)
            test.Tick(tick);
        Assert.Equal(MathF.Round(pause / tick) + 1, ticks);
    }

    struct Marked;
}
