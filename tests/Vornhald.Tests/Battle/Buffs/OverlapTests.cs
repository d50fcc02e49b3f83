namespace Tests.Battle.Buffs;

/// <summary>Whoever suffers from two things at once still shows one of them when the other is over.</summary>
public sealed class OverlapTests
{
    const float Quarter = 0.25f;

    static TestWorld With(object longer, out Entity unit)
    {
        TestWorld test = TestWorld.With(typeof(QuadrantSystem), typeof(TransformSystem), typeof(FreezeBuffSystem), typeof(VulnerableBuffSystem),
            typeof(AttackChangeBuffSystem), typeof(DizzinessBuffSystem), typeof(ImprisonBuffSystem), typeof(ColorChangeLogicSystem));
        unit = test.Create([new Enemy(), new ORCAAgent(), new Translation(70, 30), new LocalToWorld(), SpriteColor.White,
            new SpriteUv { SpriteQuadScale = Vector2.One },
            new BoneData(), new SpriteSheetAnimatorData { AnimationIndex = Animations.Walk }, new SpriteSheetAnimationData { Speed = 1 },
            new SpeedData(), new AttackData { Atk = 1 }, new HPData(1000), new Freeze { Time = 2 * Quarter }, longer]);
        return test;
    }

    public static TheoryData<object, Vector4> Colors => new()
    {
        { new Vulnerable { DamageAdd = 1, Time = 20 * Quarter }, new Vector4(0.75f, 0.5f, 0.95f, 1) },
        { new AttackChange { FixValue = -0.5f, Time = 20 * Quarter }, StatusColors.Weak },
        { new ColorChange { TargetColor = new(1, 0.5f, 0), Duration = MathUtility.Infinity }, new Vector4(1, 0.5f, 0, 1) },
        { new Dizziness { Time = 20 * Quarter }, StatusColors.Normal },
    };

    [Theory, MemberData(nameof(Colors))]
    public void Frost_covers_a_colour_but_does_not_wash_it_off(object status, Vector4 color)
    {
        using TestWorld test = With(status, out Entity unit);
        test.Tick(Quarter);
        Assert.Equal(StatusColors.Frozen, test.Get<SpriteColor>(unit).BasicColor);
        test.Tick(Quarter, times: 5);
        Assert.Equal(color, test.Get<SpriteColor>(unit).BasicColor);
    }

    /// <summary>Each status of the game beside each other one, whichever of them came first.</summary>
    [Fact]
    public void Who_recovers_from_one_thing_still_suffers_from_the_other()
    {
        Content.Load<WeaponDatabase>();
        IBuffData[] all = [.. HeroEffect.AllStatuses()];
        string[] faults = [..
            from lasting in all
            let alone = After(lasting, null, isFirst: true)
            from passing in all
            where passing != lasting && !IsPartOf(lasting, passing) && !IsPartOf(passing, lasting)
            from isFirst in (bool[])[true, false]
            let now = After(lasting, passing, isFirst)
            where now != alone
            select $"{lasting.GetType().Name} {(isFirst ? "before" : "after")} {passing.GetType().Name}: {now} instead of {alone}"];
        Assert.True(faults.Length == 0, string.Join('\n', faults));

        static bool IsPartOf(IBuffData whole, IBuffData part) => whole is Drunk && part is Vulnerable or SpeedChange;
    }

    /// <summary>How a creature is while one of them lasts and the other is over.</summary>
    static string After(IBuffData lasting, IBuffData? passing, bool isFirst)
    {
        using TestWorld test = TestWorld.With([typeof(QuadrantSystem), typeof(TransformSystem), typeof(ColorChangeLogicSystem), .. HeroEffect.StatusSystems]);
        Entity unit = test.Create(new Enemy(), new ORCAAgent(), new Translation(70, 30), new LocalToWorld(), SpriteColor.White,
            new SpriteUv { SpriteQuadScale = Vector2.One }, new BoneData(), new SpriteSheetAnimatorData { AnimationIndex = Animations.Walk },
            new SpriteSheetAnimationData { Speed = 1 }, new SpeedData(4), new AttackData { Atk = 1 }, new DefenseData(), new DirectionData(), new HPData(1000),
            new Buf<DamageEvent>());
        lasting.Time = 20 * Quarter;
        foreach (IBuffData? status in isFirst ? [lasting, passing] : (IBuffData?[])[passing, lasting])
        {
            if (status == null)
                continue;
            if (status == passing)
                status.Time = 3 * Quarter;
            HeroEffect.Give(test.World, unit, status);
            test.Tick(Quarter);
        }
        test.Tick(Quarter, times: 8);
        return FormattableString.Invariant($"{test.Get<SpeedData>(unit).Value:0.00} {test.Get<AttackData>(unit).Touch:0.00} ")
            + FormattableString.Invariant($"{test.Get<SpriteSheetAnimationData>(unit).Speed} {test.Get<SpriteColor>(unit).BasicColor:0.00} ")
            + string.Join(' ', test.World.ArchetypeOf(unit)!.Columns.ToArray().Select(static column => ComponentTypes.ById(column.Type).Type)
                .Where(static type => type.Namespace == typeof(Freeze).Namespace && type != typeof(VulnerableInit)).Select(static type => type.Name));
    }

    /// <summary>Their weakness ends in one tick after the other, and for some of them in that in which they come to rest.</summary>
    [Fact]
    public void Whoever_was_weakened_while_he_rushed_is_as_strong_as_before()
    {
        const float Dt = 0.05f;
        using TestWorld test = TestWorld.With(typeof(TransformSystem), typeof(DashLogicSystem), typeof(AttackChangeBuffSystem));
        test.Battle.Get<PathFindingGrid>().SetGrid(1, 1, 100, new(-50), [true]);
        Entity[] creatures = [.. Enumerable.Range(1, 40).Select(i => test.Create(new Enemy(), new Translation(10, 0), new LocalToWorld(), new DirectionData(),
            new AttackData { Atk = 10 }, new AttackChange { FixValue = -0.5f, Time = i * Dt },
            new Dash { IsFixTime = true, FixTime = 0.5f, Speed = 1, AttackAddRatio = 1 }))];
        test.Tick(Dt, times: 60);
        Assert.All(creatures, creature => Assert.Equal(10, test.Get<AttackData>(creature).Touch));
    }

    /// <summary>Two weapons burn or poison the same creature, and the weaker one may have come first.</summary>
    [Fact]
    public void The_stronger_of_two_wounds_counts()
    {
        Meet(new OnFire { Damage = 5, DamageColdDown = 0.5f }, new OnFire { Damage = 14, DamageColdDown = 0.5f }, static fire => fire.Damage);
        Meet(new OnPoisoned { Damage = 3, DamageColdDown = 0.5f }, new OnPoisoned { Damage = 13, DamageColdDown = 0.5f }, static poison => poison.Damage);
        Meet(new Vulnerable { DamageAdd = 0.25f }, new Vulnerable { DamageAdd = 0.5f }, static status => status.DamageAdd);

        static void Meet<T>(T weaker, T stronger, Func<T, float> strength) where T : struct, IBuffData
        {
            Assert.Equal(strength(stronger), strength(After(weaker, 3, stronger)));
            Assert.Equal(strength(stronger), strength(After(stronger, 3, weaker)));
            Assert.Equal(strength(weaker), strength(After(weaker, MathUtility.Infinity, stronger))); // a card of fate has made it last
            Assert.Equal(strength(weaker), strength(After(weaker, 60, stronger))); // it would do more than one that is soon out
        }

        static T After<T>(T first, float seconds, T second) where T : struct, IBuffData
        {
            using TestWorld test = TestWorld.With(
                [typeof(EndBuffSystem), .. HeroEffect.StatusSystems.Where(static system => system.BaseType!.GetGenericArguments()[0] == typeof(T))]);
            Entity creature = test.Create(new Enemy(), new Translation(), new LocalToWorld(), new HPData(1000), new Buf<DamageEvent>());
            (first.Time, second.Time) = (seconds, 3);
            foreach (T buff in (T[])[first, second])
            {
                Entity creator = test.Create(new BuffCreator(), new Buf<ActingOnEntityBuffer>(), buff);
                test.Get<Buf<ActingOnEntityBuffer>>(creator).Add(new ActingOnEntityBuffer(creator, creature));
                test.Tick(Quarter);
            }
            return test.Get<T>(creature);
        }
    }

    /// <summary>The light that already shone on him did half as much, and was soon gone.</summary>
    [Fact]
    public void A_drunk_is_as_easy_to_hurt_as_his_glass_says()
    {
        using TestWorld test = TestWorld.With(HeroEffect.StatusSystems);
        Entity creature = test.Create(new Enemy(), new Translation(), new LocalToWorld(), new SpriteUv { SpriteQuadScale = Vector2.One }, new DirectionData(),
            new SpeedData(4), new HPData(1000), new Buf<DamageEvent>(), new Vulnerable { DamageAdd = 0.25f, Time = 3 },
            new Drunk { DamageAdd = 0.5f, Interval = Vector2.One, Time = 3 });
        test.Tick(Quarter, times: 2);
        Assert.Equal(0.5f, test.Get<Vulnerable>(creature).DamageAdd);
    }

    public static TheoryData<object, float> Paces => new()
    {
        { new Dizziness { Time = 20 * Quarter }, 0 },
        { new Imprison { Time = 20 * Quarter }, 0 },
        { new Vulnerable { DamageAdd = 1, Time = 20 * Quarter }, 1 },
    };

    [Theory, MemberData(nameof(Paces))]
    public void Who_thaws_and_is_still_held_does_not_walk_on_the_spot(object status, float pace)
    {
        using TestWorld test = With(status, out Entity unit);
        test.Tick(Quarter, times: 6);
        Assert.Equal(pace, test.Get<SpriteSheetAnimationData>(unit).Speed);
    }
}
