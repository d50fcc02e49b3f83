namespace Tests.Battle;

public sealed class RepeatingMapTests
{
    // The map measures 40 x 80.
    [Theory]
    [InlineData(0, 0, 15, 39, 15, 39)]
    [InlineData(19, 0, 0, 0, 0, 0)]
    [InlineData(21, 0, -10, 0, 30, 0)]
    [InlineData(-101, 201, 0, 0, -120, 240)]
    public void Scenery_stands_where_it_is_nearest_to_the_hero(float heroX, float heroY, float x, float y, float newX, float newY)
    {
        using TestWorld w = TestWorld.With<SphericalMapByMovePlayerSystem>();
        w.Battle.Get<PathFindingGrid>().SetGrid(20, 40, 2, Vector2.Zero, new bool[800]);
        w.Services.PlayerPosProp = new(heroX, heroY);
        w.Services.CameraRectWidth = 0;
        Entity lamp = w.Create(new Translation(x, y, 0.5f), new MapItem());
        Entity enemy = w.Create(new Translation(x, y, 0.5f), new SpriteUv());
        w.Tick();
        Assert.Equal((newX, newY), (w.Get<Translation>(lamp).X, w.Get<Translation>(lamp).Y));
        Assert.Equal(0.5f + (newY - y) * 0.001f, w.Get<Translation>(lamp).Z, 1e-5);
        Assert.Equal(new Vector2(x, y), w.Get<Translation>(enemy).XY);
        Entity crate = w.Create(new Translation(x, y, 0.5f), new SpriteUv(), new Fall());
        Entity thief = w.Create(new Translation(x, y, 0.5f), new SpriteUv(), new Escaping());
        w.Create(new SphericalMap()); // now the world is round, and the enemy is there again, too
        w.Tick();
        Assert.Equal(new Vector2(newX, newY), w.Get<Translation>(enemy).XY);
        Assert.Equal(new Vector2(x, y), w.Get<Translation>(crate).XY); // it lands where it was meant to
        Assert.Equal(new Vector2(x, y), w.Get<Translation>(thief).XY); // or he would never get away
    }

    [Fact]
    public void Nobody_comes_round_the_world_into_view()
    {
        using TestWorld w = TestWorld.With<SphericalMapByMovePlayerSystem>();
        w.Battle.Get<PathFindingGrid>().SetGrid(20, 35, 2, Vector2.Zero, new bool[700]);
        (w.Services.CameraRectWidth, w.Services.CameraRectHeight) = (30, 60);
        w.Create(new SphericalMap());
        Entity comes = w.Create(new Translation(5, -41), new SpriteUv()), follows = w.Create(new Translation(5, -36), new SpriteUv());
        w.Tick();
        Assert.Equal((-41, 34), (w.Get<Translation>(comes).Y, w.Get<Translation>(follows).Y));
    }
}
