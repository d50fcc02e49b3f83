using Vornhald.Battle.Entities;
using Vornhald.Battle.Movement;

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
            using TestWorld w = TestWorld.With<RepeatingMapSystem>();
            w.Battle.Pictures = pictures;
            BattleMap map = BattleMap.Read(Path.Combine(AppContext.BaseDirectory, "content"), Path.GetFileNameWithoutExtension(file));
            map.Build(w.Battle);
            PathFindingGrid grid = w.Battle.Get<PathFindingGrid>();
            Assert.True(grid.IsWalkable(Vector2.Zero)); // the hero starts here
            Assert.All(w.World.Query<MapItem>().ToList(), item => Assert.NotEqual(default, w.Get<SpriteUv>(item).Value));
            // Its copies are never seen side by side, however far the view goes.
            Assert.True(grid.Width * grid.CellSize > 40 && grid.Height * grid.CellSize > 68, file);
        }
    }
}
