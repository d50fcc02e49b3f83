namespace Tests.Battle.Director;

public sealed class DropTests : IDisposable
{
    readonly TestWorld w = TestWorld.With();

    public void Dispose() => w.Dispose();

    static EntityTemplateHandle Creature(bool isElite = false, params DropConfig[] drops) =>
        new(new EnemyConfig(), new EnemyDataConfig { IsElite = isElite, DropConfigs = [.. drops] }) { Value = default };

    float Experience(EntityTemplateHandle creature, bool mulProbability, float ratio, float moreCreatures = 0, Random? dice = null)
    {
        Entity enemy = w.Create(new Enemy());
        EnemyDrops.Add(w.World, enemy, creature, mulProbability, ratio, moreCreatures, withMaterials: false, dice ?? new Random(1));
        return w.World.TryGet(enemy, out ExpDrop drop) ? drop.Count : 0;
    }

    [Theory]
    [InlineData(false, 2, 0, 20)]
    [InlineData(true, 2, 0, 10)] // an elite is always worth the same
    [InlineData(false, 1, 0.5f, 8)] // more creatures for the same waves: each leaves less, all together more
    [InlineData(false, 0, 0, 0)]
    public void A_round_scales_what_its_creatures_leave(bool isElite, float ratio, float moreCreatures, float experience) =>
        Assert.Equal(experience, Experience(Creature(isElite, new ExpDropConfig { Count = 10, Weight = 1 }), false, ratio, moreCreatures), 4);

    [Theory]
    [InlineData(0.5f, 0.4)]
    [InlineData(1, 0.8)]
    [InlineData(9, 0.99)]
    public void Or_how_often_they_leave_it(float ratio, double share)
    {
        EntityTemplateHandle creature = Creature(false, new ExpDropConfig { Count = 1, Weight = 80 }, new NoneDropConfig { Weight = 20 });
        var dice = new Random(1);
        Assert.Equal(share, Enumerable.Range(0, 5000).Average(_ => Experience(creature, true, ratio, dice: dice)), 0.02);
        Assert.Equal(0, Experience(Creature(false, new CoinDropConfig { Weight = 1 }), true, ratio));
    }
}
