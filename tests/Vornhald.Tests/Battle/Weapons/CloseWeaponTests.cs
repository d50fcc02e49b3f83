namespace Tests.Battle.Weapons;

/// <summary>Weapons whose shots stay near the hero and do one thing after the other. A tick is 0.1 s.</summary>
public sealed class CloseWeaponTests : IDisposable
{
    static readonly EquipmentData once = new()
    {
        BulletCount = new(1), ColdDown = -1, BulletDuration = 2, BulletSize = 1, BulletRange = 6, Atk = 10, DirType = DirType.None,
        ColliderShape2D = ColliderShape2D.Circle(2),
    };
    static readonly BuffVariable<Penetrate> endless = new() { Value = new Penetrate { Count = -1, Time = -1 } };

    readonly TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(TriggerEventSystem), typeof(QuadrantSystem), typeof(MoveSystem),
        typeof(UniversalWeaponSystem), typeof(HolyLightSystem), typeof(SwampSystem), typeof(WildfireThreeSystem), typeof(LockSickleSystem),
        typeof(WordBladeSystem), typeof(ChainSawSystem), typeof(ExplodeBuffSystem), typeof(PenetrateBuffSystem), typeof(CyclotronSlashBuffSystem),
        typeof(EcsEventSystem),
        typeof(DestroySystem));
    readonly Entity hero;

    public CloseWeaponTests()
    {
        test.Services.GetPlayerEntity = hero = test.Create(new Player { AtkAddition = 1 }, new HPData(100), new Translation(), new LocalToWorld(),
            new SpriteUv());
        test.Battle.Get<PathFindingGrid>().SetGrid(20, 20, 1, new(-10), [.. Enumerable.Repeat(true, 400)]);
    }

    public void Dispose()
    {
        test.Dispose();
        Assert.Empty(test.Logged);
    }

    Entity Target(float x, float y) => test.Create(new Enemy(), new HPData(50), new Translation(x, y), new LocalToWorld(),
        ColliderShape2D.Circle(0.5f), TriggerBody.Enemy, new Buf<DamageEvent>(), new ORCAAgent());

    Entity Hold(WeaponLogicVariableBase recipe)
    {
        recipe.BulletBuff.Add(endless);
        return recipe.CreateWeapon(test.World, hero);
    }

    Entity Evolved<TEquipment, TColor>(WeaponLogicVariable<TEquipment> recipe, SuperEquipmentLogicConfig<TEquipment, TColor> config)
        where TEquipment : struct, IEquipment where TColor : struct, IWeaponColor
    {
        config.BulletBuff.Add(endless);
        return config.Upgrade(test.World, hero, new WeaponConfig { WeaponLogicVariable = recipe });
    }

    public static TheoryData<WeaponLogicVariableBase, string> Shows => new()
    {
        { new HolyLightLogicVariable { EquipmentData = once, Value = new() { ChargeTime = 0.5f } }, ".........##############.." },
        { new SwampLogicVariable { EquipmentData = once }, "........###..###........." },
    };

    /// <summary>Tells when somebody beside the hero is hurt.</summary>
    [Theory]
    [MemberData(nameof(Shows))]
    public void Some_shots_wait_before_they_hurt(WeaponLogicVariableBase recipe, string expected)
    {
        Entity victim = Target(0.5f, 0.5f);
        Hold(recipe);
        int hits = 0;
        Assert.Equal(expected, string.Concat(expected.Select(_ =>
        {
            test.Tick(0.1f);
            int before = hits;
            hits = test.Get<Buf<DamageEvent>>(victim).Count;
            return hits > before ? '#' : '.';
        })));
    }

    [Fact]
    public void Puddles_open_below_different_creatures()
    {
        Entity[] crowd = [Target(1, 0), Target(0, 3), Target(-2, 0), Target(9, 9)];
        Hold(new SwampLogicVariable { EquipmentData = once with { BulletCount = new(5), ColdDown = 0.5f } });
        test.Tick(0.1f, 12);
        Query pools = test.World.Query<SwampLogic, Translation>();
        Assert.Equal(crowd[..3].Select(one => test.Get<Translation>(one).XY).ToHashSet(), pools.ToList().Select(pool => test.Get<Translation>(pool).XY)
            .ToHashSet());
        Assert.Equal(3, pools.Count);
        test.Tick(0.1f, 20);
        Assert.Equal(3, pools.Count); // the next ones, after the first have closed
    }

    [Fact]
    public void A_single_puddle_opens_below_who_is_near()
    {
        Entity near = Target(1, 2);
        foreach (Vector2 far in (Vector2[])[new(-4, -4), new(4, -4), new(-4, 4), new(4, 4)])
            Target(far.X, far.Y);
        Hold(new SwampLogicVariable { EquipmentData = once });
        test.Tick(0.1f, 12);
        Assert.Equal(test.Get<Translation>(near).XY, test.Get<Translation>(Assert.Single(test.World.Query<SwampLogic>().ToList())).XY);
    }

    [Fact]
    public void A_sickle_stops_at_the_end_of_its_chain()
    {
        Hold(new LockSickleLogicVariable
        {
            EquipmentData = once with
            {
                BulletSpeed = 12,
                BulletDuration = 4,
                SubstituteParticleParam = new((int)SpriteSheetParticleValue.LockSickleBasicChain)
            }
        });
        test.Tick(0.01f, 250);
        Entity sickle = Assert.Single(test.World.Query<LockSickleLogic>().ToList());
        Assert.Equal(6, test.Get<Translation>(sickle).Y, 0.2f);
        Assert.Equal(SickleStage.Wind, test.Get<LockSickleLogic>(sickle).Stage);
        Assert.Equal(12, test.World.Query<LinkOf>().Count);
        test.World.Add<Destroy>(sickle);
        test.Tick(0.01f, 3);
        Assert.Equal(0, test.World.Query<LinkOf>().Count);
    }

    [Fact]
    public void A_red_saw_wears_out_only_while_it_cuts()
    {
        var recipe = new ChainSawVariable();
        Entity weapon = Evolved(recipe, new SuperEquipmentLogicConfig<ChainSawEquipment, Red>
        {
            EquipmentData = once with { ColdDown = 0.5f, BulletDuration = 1 }, SuperValue = new Red { A = 7, B = 1, C = 1 },
        });
        Query saws = test.World.Query<ChainSawLogic>();
        test.Tick(0.1f, 40);
        Entity saw = Assert.Single(saws.ToList());
        Entity victim = Target(0.5f, 0);
        test.Tick(0.1f, 20);
        Assert.Contains(test.Get<Buf<DamageEvent>>(victim).Span.ToArray(), hit => hit.Damage == 70);
        Assert.NotEqual(saw, Assert.Single(saws.ToList()));
        Assert.Equal(1, test.Get<EquipmentData>(weapon).BulletCount.Value);
    }

    [Fact]
    public void The_saw_in_hand_gains_by_a_turn_and_only_for_a_while()
    {
        Entity weapon = Hold(new ChainSawVariable { EquipmentData = once with { BulletDuration = 20 } });
        test.World.Put(weapon, new CyclotronSlash { SizeAddition = 1, DamageAddition = 0.5f, Duration = 1, ColdTime = 2, Time = -1 });
        test.Tick(0.1f, 5);
        Entity saw = Assert.Single(test.World.Query<ChainSawLogic>().ToList());
        (float, float) Now() => (test.Get<EquipmentData>(saw).Atk.Value, test.Get<NonUniformScale>(saw).Y);
        Assert.Equal((10, 1), Now());
        test.Get<SpriteUv>(hero).FlipX = true;
        test.Tick(0.1f, 3);
        Assert.Equal((15, 2), Now());
        test.Tick(0.1f, 12);
        Assert.Equal((10, 1), Now());
        test.Get<SpriteUv>(hero).FlipX = false;
        test.Tick(0.1f, 3);
        Assert.Equal((10, 1), Now()); // too early
        test.Tick(0.1f, 4);
        test.Get<SpriteUv>(hero).FlipX = true;
        test.Tick(0.1f, 3);
        Assert.Equal((15, 2), Now());
    }

    [Fact]
    public void A_blue_saw_flies_off_when_the_hero_turns_and_comes_back()
    {
        Evolved(new ChainSawVariable(), new SuperEquipmentLogicConfig<ChainSawEquipment, Blue>
        {
            EquipmentData = once with { BulletDuration = 20, BulletSpeed = 5 }, SuperValue = new Blue { A = 0.3f, B = 5, C = 90 },
        });
        test.Tick(0.1f, 5);
        Entity saw = Assert.Single(test.World.Query<ChainSawLogic>().ToList());
        test.Get<SpriteUv>(hero).FlipX = true;
        test.Tick(0.1f, 12);
        Assert.False(test.World.Has<Parent>(saw));
        Assert.Equal(-5, test.Get<Translation>(saw).X, 0.6f);
        Assert.Equal(15, test.Get<EquipmentData>(saw).Atk.Value);
        test.Tick(0.1f, 14);
        Assert.True(test.World.Has<Parent>(saw));
        Assert.Equal((10, SawStage.Open), (test.Get<EquipmentData>(saw).Atk.Value, test.Get<ChainSawLogic>(saw).State));
    }

    [Fact]
    public void Coins_make_a_golden_tongue_chop()
    {
        Evolved(new WordBladeLogicVariable(), new SuperEquipmentLogicConfig<WordBladeEquipment, Gold>
        {
            EquipmentData = once with { BulletCount = new(0), ParticleParam = new((int)SpriteSheetParticleValue.bladeSmiteSlash1) },
            SuperValue = new Gold { A = 8, B = 3 },
        });
        test.Tick(0.1f, 3);
        test.World.Put(hero, new WordBladeCoinTrigger { Timer = 0.5f, LastEffectState = 1 });
        test.Tick(0.1f, 2);
        float[] attacks = [.. test.World.Query<WordBladeLogic>().ToList().Select(slash => test.Get<EquipmentData>(slash).Atk.Value).Order()];
        Assert.Equal([10, 10, 30], attacks);
        test.Tick(0.1f, 5);
        Assert.False(test.World.Has<WordBladeCoinTrigger>(hero));
    }
}
