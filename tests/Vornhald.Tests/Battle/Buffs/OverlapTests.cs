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
