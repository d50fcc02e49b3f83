using Tests.Battle.Director;
using Vornhald.PlayerData;

namespace Tests.Battle.Enemies;

/// <summary>
/// Whoever is in the content can do what his file says: each creature, with each thing that it can do, in a real night far
/// from the middle of the map. `places` of bench tries the same all over each map.
/// </summary>
public sealed class EveryCreatureTests : IDisposable
{
    readonly TestApp app = new();

    public void Dispose()
    {
        Account.LoadSave(null);
        app.Dispose();
    }

    [Theory]
    [InlineData(MapMode.Easy, "quay")]
    [InlineData(MapMode.Normal, "garden")]
    [InlineData(MapMode.Nightmare, "arcade")]
    [InlineData(MapMode.Endless, "quay")]
    public void What_a_creature_begins_reaches_the_hero_and_red_lies_there_before(MapMode tide, string place)
    {
        Content.Load<HeroDatabase>();
        Account.CreateNew(new Version(1, 0, 0));
        var battle = new HeadlessBattle(app.App, Database.Get<MapDatabase>().Values.First(map => map.Scene == place && !map.IsBeginnerMap));
        battle.Enter(tide);
        CreatureDeed[] deeds = [.. CreatureDeed.All(tide)];
        CreatureDeed.Prepare(battle);
        Vector2 hero = battle.World.Get<Translation>(battle.Hero).XY;
        string[] faults = [.. deeds.Select(deed => deed.Try(battle, hero)).OfType<string>()];
        battle.Leave();
        Assert.True(faults.Length == 0, string.Join('\n', faults));
        Assert.True(deeds.Length > 100);
        Assert.Empty(app.Logged);
    }
}
