using Vornhald.Battle.Entities;
using Vornhald.Battle.Movement;
using Vornhald.PlayerData;

namespace Tests.Battle;

public sealed class ContentMapTests
{
    [Fact]
    public void Every_map_can_be_built_seen_and_walked_on()
    {
        using var app = new TestApp();
        SpriteData pictures = app.Finish(SpriteData.Load(app.App));
        string[] maps = Directory.GetFiles(Path.Combine(AppContext.BaseDirectory, "content", "maps"), "*.json");
        Assert.NotEmpty(maps);
        foreach (string file in maps)
        {
            using TestWorld w = TestWorld.With<SphericalMapByMovePlayerSystem>();
            w.Battle.Pictures = pictures;
            BattleMap map = BattleMap.Read(Path.Combine(AppContext.BaseDirectory, "content"), Path.GetFileNameWithoutExtension(file));
            map.Build(w.Battle, MapMode.Normal);
            PathFindingGrid grid = w.Battle.Get<PathFindingGrid>();
            Assert.True(grid.IsWalkable(Vector2.Zero)); // the hero starts here
            Assert.All(w.World.Query<MapItem>().ToList(), item => Assert.NotEqual(default, w.Get<SpriteUv>(item).Value));
        }
    }

    [Fact]
    public void A_patch_gives_way_by_chance_whenever_the_hero_comes_back()
    {
        using TestWorld w = TestWorld.With(typeof(SphericalMapByMovePlayerSystem), typeof(CollapseSystem));
        new BattleMap
        {
            Rows = ["1111......", "1111......", ".........."],
            Tiles = { ["1"] = new MapTile { Collapse = new Collapse { Probability = 0.5f, Sprite = new("hole") } } },
        }.Build(w.Battle, MapMode.Endless);
        PathFindingGrid grid = w.Battle.Get<PathFindingGrid>();
        int closed = 0;
        for (int visit = 0; visit < 100; visit++)
        {
            w.Services.PlayerPosProp = new(visit * 10, 0);
            w.Tick();
            int cells = Enumerable.Range(0, 30).Count(i => !grid.IsWalkable(i % 10, i / 10));
            Assert.Contains(cells, new[] { 0, 8 });
            closed += cells / 8;
        }
        Assert.InRange(closed, 30, 70);
    }
}
