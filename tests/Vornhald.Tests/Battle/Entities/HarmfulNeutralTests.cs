namespace Tests.Battle;

public sealed class HarmfulNeutralTests
{
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void It_hurts_whoever_touches_it_again_and_again(bool sparesHero)
    {
        using TestWorld w = TestWorld.With([.. typeof(BattleSystem).Assembly.GetTypes().Where(static type =>
            type.IsSubclassOf(typeof(BattleSystem)) && !type.IsAbstract && type.Namespace == "Vornhald.Battle.Combat"),
            typeof(HarmfulNeutralSystem), typeof(TransformSystem)]);
        Entity Unit(float x, TriggerBody body, object mark) => w.Create(mark, new HPData(100), new DefenseData(), new SpeedData(), new Translation(x, 0),
            new LocalToWorld(), new Buf<DamageEvent>(), new Buf<ForceEvent>(), body, ColliderShape2D.Circle(0.5f));
        Entity hero = w.Services.GetPlayerEntity = Unit(1, TriggerBody.Player, new Player());
        Entity near = Unit(-1, TriggerBody.Enemy, new Enemy()), far = Unit(9, TriggerBody.Enemy, new Enemy());
        new BattleMap
        {
            Rows = ["a"],
            Tiles = { ["a"] = new MapTile { Sprites = [new AssetRef("plant")], Harm = new() {
                HarmfulNeutral = new() { Atk = 10, DamageColdDown = 1 }, ColliderShape2D = ColliderShape2D.Circle(1), SparesHero = sparesHero } } },
        }.Build(w.Battle, MapMode.Easy);

        w.Tick(0.1f, 25); // long enough for three bites
        Assert.Equal(sparesHero ? 100 : 70, w.Get<HPData>(hero).Hp.CurrentValue);
        Assert.InRange(w.Get<HPData>(near).Hp.CurrentValue, 64, 76); // as any hit it varies
        Assert.Equal(100, w.Get<HPData>(far).Hp.CurrentValue);
        Assert.Empty(w.Logged);
    }
}
