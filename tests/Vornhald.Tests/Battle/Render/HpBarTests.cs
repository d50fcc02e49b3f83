namespace Tests.Battle;

public sealed class HpBarTests
{
    static Entity Unit(TestWorld w, float hp, params object[] more)
    {
        Entity unit = w.Create([new HPData(100), new BoneData { HeadPos = new Vector3(0, 2, 0) }, new Translation(5, 1), new LocalToWorld(),
            new SpriteTransform { Scale = 2 }, .. more]);
        w.Get<HPData>(unit).Hp.CurrentValue = hp;
        return unit;
    }

    static int Bars(TestWorld w) => w.World.Query<HpBarData>().Count + w.World.Query<HpBarFillData>().Count;

    [Theory]
    [InlineData(51, false)]
    [InlineData(50, true)]
    [InlineData(0, false)] // dying
    public void A_wounded_creature_shows_its_hit_points(float hp, bool shows)
    {
        using var w = TestWorld.With(typeof(HpBarSystem), typeof(TransformSystem));
        Unit(w, hp);
        Unit(w, hp, new Boss());
        w.Tick(times: 2);
        Assert.Equal(shows ? 2 : 0, Bars(w));
    }

    [Fact]
    public void The_bar_follows_its_unit_and_goes_with_it()
    {
        using var w = TestWorld.With(typeof(HpBarSystem), typeof(TransformSystem));
        Entity healed = Unit(w, 25), dead = Unit(w, 25), hero = Unit(w, 100, new NeedHpBar { Scale = 2, AlwaysExist = true });
        w.Tick();
        Entity bar = w.Get<LinkHpBar>(healed).Entity;
        Assert.Equal(new Vector2(5, 5.15f), w.Get<Translation>(bar).XY); // never seen anywhere else
        w.Tick();
        Assert.Equal(0.25f, w.Get<NonUniformScale>(w.World.Query<HpBarFillData>().ToList().Find(
            fill => w.Get<HpBarFillData>(fill).UnitEntity == healed)).X);
        w.Get<HPData>(healed).Hp.CurrentValue = 60;
        w.World.Add<Dead>(dead);
        w.Tick(times: 2);
        Assert.Equal(2, Bars(w)); // only the hero's is left, whole
        Assert.True(w.Has<LinkHpBar>(hero));
    }
}
