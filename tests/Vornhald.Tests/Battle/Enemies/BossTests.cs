namespace Tests.Battle.Enemies;

/// <summary>Minds of bosses, and the skills that they stand still for.</summary>
public sealed class BossTests : CreatureTests
{
    int Hits => test.Get<Buf<DamageEvent>>(hero).Count;

    Entity Skill<T>(Entity boss, T skill) where T : struct => test.Create(
        new Parent(boss), new SkillData(), new Translation(), new LocalToWorld(), new DisableWhenComplete(), skill);

    void PutHero(float x, float y)
    {
        test.Services.PlayerPosProp = new(x, y);
        test.Get<Translation>(hero).XY = new(x, y);
    }

    [Theory]
    [InlineData(1, 3)]
    [InlineData(3, 0)]
    public void A_dance_strikes_one_place_and_the_boss_walks_on(float y, int hits)
    {
        var boss = Enemy(0);
        var skill = Skill(boss, new WildDance { Damage = 5, DamageRadius = 3, DamageCount = 3, DamageInterval = 0.5f });
        PutHero(0, y);
        test.Tick(0.1f, 5);
        Assert.True(test.Has<StopMove>(boss));
        test.Tick(0.1f, 20);
        Assert.Equal((hits, false, true), (Hits, test.Has<StopMove>(boss), test.Has<Disabled>(skill)));
    }

    [Theory]
    [InlineData(0, 11, 2)] // near the top the circles overlap
    [InlineData(0, -9, 1)]
    [InlineData(5, 10, 0)]
    public void After_its_leap_a_boss_strikes_the_way_below(float x, float y, int circles)
    {
        var boss = Enemy(0);
        Skill(boss, new SuddenStrike { Damage = 9, DamageRadius = 3, PrepareTime = 0.3f, DashForwardTime = 1, DashForwardSpeed = 10, AttackTime = 5 });
        PutHero(x, y);
        test.Tick(0.1f, 17);
        Assert.Equal(10, test.Get<Translation>(boss).Y, 1.1f);
        int before = Hits;
        test.Tick(0.1f);
        Assert.Equal(circles, Hits - before);
    }

    [Fact]
    public void A_grab_drags_the_hero_behind_the_boss_until_he_is_past_it()
    {
        var boss = Enemy(0, new DespairShadow { GrabPos = new(2, 0), LeadDistance = 99, ForwardDamageInterval = 99, ForwardDamageTimer = 99 });
        var skill = Skill(boss, new Grab { Damage = 1, GrabRadius = 4, PrepareTime = 0.3f, GrabTime = 0.3f, PullTime = 1, PullSpeed = 3 });
        PutHero(1, 1);
        test.Tick(0.1f, 9);
        Assert.True(test.Has<Imprison>(hero));
        test.Tick(0.1f, 9);
        Assert.Equal(-3, test.Get<Translation>(hero).Y, 0.7f);
        test.Tick(0.1f, 30);
        Assert.Equal((false, true, true), (test.Has<Imprison>(hero), test.Has<Disabled>(skill), test.Has<GrabIn>(hero)));
        Assert.False(test.Has<StopMove>(boss) || test.Has<LockHp>(boss));
        test.Services.PlayerPosProp = new(0, 60);
        test.Tick(0.1f, 2);
        Assert.False(test.Has<GrabIn>(hero));
    }

    [Theory]
    [InlineData(5, 1)]
    [InlineData(4, 0)]
    public void Pincers_hold_whoever_stands_there_when_they_snap(float radius, int hits)
    {
        test.World.Put(hero, ColliderShape2D.Circle(0.5f));
        var boss = Enemy(10, new Leviathan());
        test.Get<DirectionData>(boss).Value = -Vector2.UnitX;
        Skill(boss, new PincerAttack
        {
            Damage = 30, PincerAttackOffset = new(0, 5), PincerAttackRadius = radius, PrepareTime = 0.2f, ImprisonTime = 0.5f, FailedTime = 0.5f,
        });
        test.Tick(0.1f, 11);
        test.Services.PlayerPosProp = new(0, 20); // too late
        test.Tick(0.1f, 4);
        Assert.Equal((hits, hits == 1), (Hits, test.Has<Imprison>(hero)));
        Assert.Equal((1, hits == 1), (test.Get<Leviathan>(boss).PincerAttackCount, test.Get<Leviathan>(boss).PincerAttackSuccess));
        test.Tick(0.1f, 30);
        Assert.False(test.Has<Imprison>(hero) || test.Has<StopMove>(boss));
    }

    [Fact]
    public void Whom_pincers_call_comes_once_however_long_the_boss_rests()
    {
        test.Services.Templates[Guid.Empty] = test.World.MakeTemplate(test.Create(new Enemy { Index = 7 }, new Translation(), new LocalToWorld(),
            new ORCAAgent()));
        test.World.Put(hero, ColliderShape2D.Circle(0.5f));
        Entity skill = Skill(Enemy(5, new Leviathan()), new PincerAttack { PincerAttackRadius = 9 });
        test.World.Add<Buf<ActingOnEntityUnitLogic>>(skill);
        new SpawnUnitLogicVariable
        {
            Value = new() { PerEnemySpawnCount = 2, SpawnMaxLimit = 4, SpawnInterval = new(0.1f), Duration = 5 },
            SpawnParams = [new()], EnemySpawnCenter = new RelativeEnemySpawnCenter(), EnemySpawnShape = new EllipseEnemySpawnShape(),
            EnemySpawnDir = new LockPlayEnemySpawnDir(),
        }.AddUnitLogic(test.World, skill);
        test.Tick(0.1f, 50);
        Assert.Equal(4, test.World.Query<Enemy>().ToList().Count(one => test.Get<Enemy>(one).Index == 7));
    }

    [Theory]
    [InlineData(-20, 0.9f, true)]
    [InlineData(-20, 1.1f, false)]
    [InlineData(2, 0, false)]
    public void A_blow_hits_the_strip_ahead_after_a_warning(float x, float y, bool hits)
    {
        var boss = Enemy(0);
        test.Get<DirectionData>(boss).Value = -Vector2.UnitX;
        Skill(boss, new TentacleImpact { AttackWidth = 2, DelayTime = 1, DurationTime = 0.5f, Damage = 10 });
        PutHero(x, y);
        test.Tick(0.1f, 10);
        Assert.Equal(0, Hits);
        test.Tick(0.1f, 30);
        Assert.Equal(hits, Hits > 0);
        Assert.False(test.Has<StopMove>(boss));
    }

    [Fact]
    public void On_a_run_the_blow_costs_the_hero_his_lead_and_the_boss_returns()
    {
        test.Services.isParkour = true;
        var boss = Enemy(0);
        var skill = Skill(boss, new TentacleImpact { AttackWidth = 2, DelayTime = 1, DurationTime = 1, BackDistance = 3 });
        PutHero(6, 0);
        test.Tick(0.1f, 12);
        Assert.InRange(X(boss), 3, 6);
        test.Tick(0.1f, 40);
        Assert.Equal((0, true), (MathF.Round(X(boss)), test.Has<Disabled>(skill)));
    }

    [Fact]
    public void A_leviathan_turns_slowly()
    {
        var boss = Enemy(10, new Leviathan { RotatePerSecond = 90, SkillColdDownRange = new(9, 9) });
        test.Get<DirectionData>(boss).Value = Vector2.UnitY;
        test.Tick(0.1f, 6);
        Assert.InRange(test.Get<DirectionData>(boss).Value.X, -0.82f, -0.6f);
        test.Tick(0.1f, 10);
        Assert.Equal(-1, test.Get<DirectionData>(boss).Value.X);
    }

    [Fact]
    public void In_a_spinning_rush_it_circles_the_point_behind_it_unless_it_is_frozen()
    {
        var boss = Enemy(10, new Leviathan { SkillRotateOffset = new(0, -3), SkillColdDownRange = new(9, 9) }, new Spin { Offset = 90 });
        test.Get<DirectionData>(boss).Value = Vector2.UnitX; // so the point is at 7
        test.Tick(0.1f, 20);
        Assert.Equal(4, X(boss), 0.01f);
        test.World.Put(boss, new Freeze { Time = MathUtility.Infinity });
        test.Tick(0.1f, 20);
        Assert.Equal(4, X(boss), 0.01f);
    }

    [Fact]
    public void Only_devils_want_more_while_a_skill_still_runs()
    {
        var busy = new UseSkill { WaitTime = 99 };
        var devil = Enemy(5, new LifeData(-1), busy, new Buf<SkillEntityData>(), new FusionDevil { SkillColdDownRange = new(9, 9) });
        var other = Enemy(5, new LifeData(-1), busy, new Buf<SkillEntityData>(), new Leviathan { SkillColdDownRange = new(9, 9) });
        test.Tick(0.1f, 5);
        Assert.Equal((false, true), (test.Has<UseSkill>(devil), test.Has<UseSkill>(other)));
    }

    [Fact]
    public void The_hurt_prince_mends_in_its_shell_once()
    {
        var boss = Enemy(10, new LifeData(-1));
        new BossMindVariable<OnionPrince>
        {
            Value = new() { SkillColdDownRange = new(0.3f, 0.3f), HpRecoveryPerSecond = 0.5f, MaxHpRatio = 0.8f },
            SkillVariables =
            [
                new() { Weight = 1, UnitLogicEffectiveConfigs = [new() { EffectiveObject = EffectiveObject.Self,
                    UnitLogicVariable = new UnitLogicVariable<ColorChange>() }] },
                new()
                {
                    UnitLogicEffectiveConfigs = [new()
                    {
                        EffectiveObject = EffectiveObject.Self,
                        UnitLogicVariable = new UnitLogicVariable<Shell> { Value = new() { Defence = 9, ShellHp = 9, Duration = 2 } },
                    }],
                },
            ],
        }.AddAI(test.World, boss, MapMode.Easy);
        test.Get<OnionPrince>(boss).Timer = 0.1f;
        test.Tick(0.1f, 20);
        Assert.False(test.Has<Shell>(boss));
        test.Get<HPData>(boss).Hp.CurrentValue = 3;
        test.Tick(0.1f, 8);
        Assert.Equal((true, true), (test.Has<Shell>(boss), test.Has<StopMove>(boss)));
        test.Tick(0.1f, 32);
        Assert.Equal((false, false, 8), (test.Has<Shell>(boss), test.Has<StopMove>(boss), test.Get<HPData>(boss).Hp.CurrentValue));
        test.Get<HPData>(boss).Hp.CurrentValue = 3;
        test.Tick(0.1f, 20);
        Assert.False(test.Has<Shell>(boss));
    }

    /// <summary>It strikes where it has shown it, though it climbs on meanwhile.</summary>
    [Theory]
    [InlineData(0, 1)]
    [InlineData(4, 0)]
    public void The_dark_strikes_ahead_after_a_warning(float aside, int hits)
    {
        Enemy(0, new DespairShadow { LeadDistance = 99, ForwardDamage = 10, ForwardDamageInterval = 9, ForwardDamagePos = new(0, 4), ForwardRadius = 3 });
        PutHero(0, 5);
        test.Tick(0.1f, 7);
        Assert.Equal(0, Hits);
        PutHero(aside, 5);
        test.Tick(0.1f, 5);
        Assert.Equal(hits, Hits);
    }

    [Fact]
    public void The_dark_climbs_hurts_who_falls_back_and_waits_for_the_hero()
    {
        var shadow = new DespairShadow { BackDamage = 5, LeadDistance = 12, ForwardDamageInterval = 99, ForwardDamageTimer = 99 };
        var boss = Enemy(0, shadow);
        test.Get<SpeedData>(boss) = new SpeedData(10);
        var lost = Enemy(1);
        test.Tick(0.1f, 30);
        Assert.InRange(test.Get<Translation>(boss).Y, 12, 14.1f);
        Assert.Equal(5, test.Get<Buf<DamageEvent>>(hero)[^1].Damage);
        Assert.NotEqual(0, test.Get<Buf<DamageEvent>>(lost).Count);
        PutHero(0, 5);
        test.Tick(0.1f, 5);
        Assert.InRange(test.Get<Translation>(boss).Y, 16, 18);
    }
}
