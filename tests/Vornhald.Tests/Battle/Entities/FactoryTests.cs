namespace Tests.Battle;

public sealed class FactoryTests
{
    static readonly EnemyConfig kind = new()
    {
        SpriteReference = new(""), Radius = 0.5f, Height = 2, HasAttackOffset = true, AttackOffset = new(0, 1), AttackZOffset = true,
    };

    static EnemyDataConfig Variant() => new()
    {
        Hp = 100, Atk = 10, Scale = 2, SpeedStages = [new SpeedStage { Speed = 4, Duration = 1 }],
    };

    static TestWorld World(LiquorData drinks = default)
    {
        TestWorld w = TestWorld.With<TransformSystem>();
        w.Services.LiquorData = drinks;
        w.Services.GetPlayerEntity = w.Create(new MechanicsData(1, 1) { EnemyHpAddRatio = 0.5f, EnemySpeedAddRatio = 0.25f, EnemyAtkAddRatio = 1 });
        return w;
    }

    [Fact]
    public void A_creature_has_what_its_variant_the_level_and_drinks_say()
    {
        using TestWorld w = World(new() { EnemySizeRatio = 0.5f, EliteEnemyBUff = new() { CanBuff = true, AtkRate = 1, HpRate = 0.5f, SpeedRate = 1 } });
        Entity plain = EnemyFactory.Build(w.Battle, kind, Variant());
        Assert.Equal((150, 20, 10, 5), (w.Get<HPData>(plain).Hp.CurrentValue, w.Get<AttackData>(plain).Atk,
            w.Get<AttackData>(plain).InitAtk, w.Get<SpeedData>(plain).Value));
        Assert.Equal((3, 1.5f, 3, 0.003f), (w.Get<NonUniformScale>(plain).X, w.Get<ORCAAgent>(plain).Radius,
            w.Get<AttackOffset>(plain).Offset.Y, w.Get<AttackOffset>(plain).ZOffset));

        EnemyDataConfig elite = Variant();
        (elite.IsElite, elite.IgnoreScaleAdd, elite.IgnoreSpeedAdd) = (true, true, true);
        Entity strong = EnemyFactory.Build(w.Battle, kind, elite);
        Assert.Equal((225, 40, 8, 2), (w.Get<HPData>(strong).Hp.CurrentValue, w.Get<AttackData>(strong).Atk,
            w.Get<SpeedData>(strong).Value, w.Get<NonUniformScale>(strong).X));
        Assert.Equal(5, w.Get<SpeedControl>(strong).SpeedStages[0].Speed); // the stages grow all the same
    }

    [Fact]
    public void What_becomes_of_a_creature_left_behind_is_its_own_affair()
    {
        using TestWorld w = World(new()
        {
            ElimeRecycleEffect_1 = true, SelfDestroyTime = 9, EnemySpawnAddRatio = 0.5f,
            EnemyDropCoin = new() { CanDrop = true, CountRange = new(3, 6) }
        });
        w.Services.Round = 7;
        var marks = new List<string>();
        foreach (UnitRecycleType type in Enum.GetValues<UnitRecycleType>())
        {
            EnemyDataConfig variant = Variant();
            variant.UnitRecycleType = type;
            Entity enemy = EnemyFactory.Build(w.Battle, kind, variant);
            marks.Add(w.World.TryGet(enemy, out Recycle recycle) ? $"{recycle.GroupID}" : w.Has<NoRecycleTag>(enemy) ? "goes" : "stays");
            Assert.Equal(new Vector2(2, 4), w.Get<CoinDrop>(enemy).CountRange);
            Assert.True(w.Has<SelfDestroy>(enemy) && !w.Has<SpecialRecycle>(enemy));
        }
        Assert.Equal(["0", "7", "goes", "stays"], marks);
    }

    [Fact]
    public void Bosses_withstand_what_would_hold_them()
    {
        Content.Load<EnemyDatabase>();
        using TestWorld w = World();
        w.Services.IsEndless = true;
        EnemyDataConfig boss = Variant();
        var own = new AddImmuneLogicVariable { BuffList = [new BuffKind(ComponentTypes.Of(typeof(Freeze)))] };
        boss.UnitLogicVariables = [own];
        Entity enemy = EnemyFactory.Build(w.Battle, kind, boss);
        own.AddUnitLogic(w.World, enemy);
        // What it doesn't know by itself it learns in an endless run.
        ImmuneBuffData[] immunities = w.Get<Buf<ImmuneBuffData>>(enemy).Span.ToArray();
        Assert.Equal(Database.Get<EnemyDatabase>().AllIgnoreBuffList.Count, immunities.Length);
        Assert.Equal(1, Assert.Single(immunities, static immunity => immunity.BuffType == ComponentTypes.Of(typeof(Freeze))).Probability);
        Assert.Equal(0, Assert.Single(immunities, static immunity => immunity.BuffType == ComponentTypes.Of(typeof(Imprison))).Probability);
    }

    // Each source adds a bullet more than the one before: by nature, two breakthroughs, three skills, an ornament.
    [Theory]
    [InlineData(0, 0, false, 1)]
    [InlineData(1, 0, false, 1 + 2)]
    [InlineData(1, 3, false, 1 + 2 + 8 + 32)] // the second skill needs another breakthrough
    [InlineData(2, 3, true, 1 + 2 + 4 + 8 + 16 + 32 + 64)]
    public void A_weapon_gets_what_its_hero_has_reached(int breakthroughs, int skills, bool wearsOrnament, int bullets)
    {
        static List<StatModifer> More(int bullets) => [new() { StatType = StatType.BulletCount, Value = bullets }];
        using TestWorld w = World();
        Entity hero = w.Create(new Player { Atk = 130 }), weapon = w.Create(new EquipmentData { Atk = 10 });
        var features = new HeroFeatures();
        features.Learn(new HeroConfig
        {
            StatModifiers = More(1),
            LevelDetailDescs = [new() { StatModifiers = More(2) }, new() { StatModifiers = More(4) }],
            OverseasHeroProficiencyConfigList =
            [
                new() { StatModifiers = More(8) }, new() { StatModifiers = More(16), ActiveNeedInfluenceLevel = 2 }, new() { StatModifiers = More(32) },
            ],
        }, breakthroughs, skills, wearsOrnament ? new OrnamentConfig { StatModifiers = More(64) } : null);
        features.AddToWeapon(w.World, weapon, hero);
        Assert.Equal((bullets, 13), (w.Get<EquipmentData>(weapon).BulletCount.Value, w.Get<EquipmentData>(weapon).Atk.Value));
    }
}
