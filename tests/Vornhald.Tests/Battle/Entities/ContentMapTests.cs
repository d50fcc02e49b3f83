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
            Assert.True(grid.Width * grid.CellSize > 2 * 32 * 21f / 9, file); // or a wide window would show a thing twice, and creatures take the wrong way
            Assert.All(w.World.Query<MapItem, SpriteUv>().ToList(), item => Assert.NotEqual(default, w.Get<SpriteUv>(item).Value));
        }
    }

    [Theory]
    [InlineData("baths", -13.5f, -9.5f, "pool")]
    [InlineData("glassworks", -13.5f, 19.5f, "furnace")]
    public void Waves_find_a_thing_of_the_map_wherever_the_hero_is(string name, float x, float y, string thing)
    {
        using var app = new TestApp();
        using TestWorld w = TestWorld.With<SphericalMapByMovePlayerSystem>();
        w.Battle.Pictures = app.Finish(SpriteData.Load(app.App));
        BattleMap.Read(Path.Combine(AppContext.BaseDirectory, "content"), name).Build(w.Battle, MapMode.Nightmare);
        PathFindingGrid grid = w.Battle.Get<PathFindingGrid>();
        Vector4 look = w.Battle.Pictures.Picture($"battle/props/{thing}").Uvs;
        Vector2[] things = [.. w.World.Query<MapItem, SpriteUv>().ToList().Where(item => w.Get<SpriteUv>(item).Value == look)
            .Select(item => w.Get<Translation>(item).XY)];
        for (int walked = 0; walked < 480; walked += 15)
        {
            var hero = new Vector2(walked, walked / 3);
            Vector2 place = grid.NearestLike(new Vector2(x, y), hero);
            Assert.True(Vector2.Distance(place, hero) < 75, $"{place} is far from {hero}.");
            Assert.True(things.Min(one => Vector2.Distance(grid.Nearest(one, place), place)) < 3, $"Nothing stands at {place}.");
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

    [Fact]
    public void A_landing_falls_behind_the_hero_with_all_who_stand_on_it()
    {
        using TestWorld w = TestWorld.With(typeof(SphericalMapByMovePlayerSystem), typeof(QuadrantSystem), typeof(CollapseSystem));
        new BattleMap
        {
            Rows = [.. Enumerable.Repeat("............", 6), "....1111....", "....1111....", .. Enumerable.Repeat("............", 6)],
            Tiles = { ["1"] = new MapTile { Collapse = new Collapse { Probability = 1, WhenLeft = true, Sprite = new("hole") } } },
        }.Build(w.Battle, MapMode.Easy);
        PathFindingGrid grid = w.Battle.Get<PathFindingGrid>();
        Entity follower = w.Create(new Enemy(), new Translation(0, 0), new ORCAAgent());
        Entity careful = w.Create(new Enemy(), new Translation(0, -3), new ORCAAgent());
        foreach (float y in (float[])[-3, -0.5f, 0.5f])
        {
            w.Services.PlayerPosProp = new(0, y);
            w.Tick();
            Assert.True(grid.IsWalkable(Vector2.Zero));
        }
        w.Services.PlayerPosProp = new(0, 2);
        w.Tick();
        Assert.False(grid.IsWalkable(Vector2.Zero));
        Assert.Equal((true, false), (w.Has<Dead>(follower), w.Has<Dead>(careful)));
    }
}
