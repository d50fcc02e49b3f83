using Vornhald.PlayerData;

namespace Tests.Battle.Director;

public class SpawnGeometryTests
{
    static readonly Vector2 view = new(20, 40), hero = new(100, 50);

    [Theory]
    [InlineData(0, 0, 23)]
    [InlineData(180, 0, -23)]
    [InlineData(90, -13, 0)]
    [InlineData(270, 13, 0)]
    [InlineData(45, -13, 13)]
    public void Off_screen_centre_lies_on_the_nearer_edge(float angle, float x, float y)
    {
        var center = new DistanceOffScreenCenter { AngleRange = new Vector2(angle), Distance = 3 };
        var random = new Rng(1);
        Vector2 place = center.GetCenter(ref random, new SpawnField(hero, view)) - hero;
        Assert.Equal(x, place.X, 0.01);
        Assert.Equal(y, place.Y, 0.01);
    }

    [Fact]
    public void Shapes_fill_their_area_and_spare_their_hole()
    {
        (IEnemySpawnShape Shape, Func<Vector2, float> Distance)[] cases =
        [
            (new RectEnemySpawnShape { a = 10, b = 6, x = 0.5f }, p => Math.Max(Math.Abs(p.X) / 5, Math.Abs(p.Y) / 3)),
            (new EllipseEnemySpawnShape { a = 10, b = 6, x = 0.5f }, p => (p / new Vector2(5, 3)).Length()),
        ];
        foreach (var (shape, distance) in cases)
        {
            var random = new Rng(3);
            int outerHalf = 0;
            for (int i = 0; i < 4000; i++)
            {
                float d = distance(shape.GetRandomPos(ref random, view));
                Assert.InRange(d, 0.499f, 1.001f);
                if (d > 0.75f)
                    outerHalf++;
            }
            // The area between 0.75 and 1 is 7/12 of the ring.
            Assert.InRange(outerHalf / 4000f, 0.55f, 0.62f);
        }
    }

    [Fact]
    public void Bad_ground_is_avoided_and_never_searched_for_ever()
    {
        var ground = new PathFindingGrid();
        ground.SetGrid(10, 10, 1, Vector2.Zero, [.. Enumerable.Range(0, 100).Select(cell => cell % 10 < 5)]);
        var field = new SpawnField(new Vector2(5, 5), view, ground);
        var random = new Rng(5);
        var places = new Vector2[40];
        new RectEnemySpawnShape { a = 8, b = 8 }.Scatter(ref random, field, field.PlayerPos, places);
        Assert.All(places, place => Assert.True(ground.IsWalkable(place)));

        ground.SetGrid(10, 10, 1, Vector2.Zero, new bool[100]);
        new RectEnemySpawnShape { a = 8, b = 8 }.Scatter(ref random, field, field.PlayerPos, places);
        Assert.All(places, place => Assert.Equal(field.PlayerPos, place)); // not at the corner of the map
    }

    /// <summary>One would see them pop up in a wide window. Who lies in wait does so anywhere, and a boss is shown as he comes.</summary>
    [Fact]
    public void Nobody_walks_into_a_night_but_from_beyond_what_is_seen()
    {
        const float Entrance = 9, Usual = 24;
        var random = new Rng(7);
        var seen = new HashSet<string>();
        foreach (MapConfig map in Content.Load<MapDatabase>().Values)
        {
            foreach (MapMode mode in Enum.GetValues<MapMode>())
            {
                List<EnemyGroupConfig> rounds = map.GetEnemyGroupConfigAsset(mode)?.EnemyGroupConfigs ?? [];
                for (int round = 0; round < rounds.Count; round++)
                {
                    foreach (EnemySubGroupConfig group in rounds[round].EnemySubGroupConfigs.Where(static group => group.EnemyParams.Exists(Walks)))
                    {
                        bool isFirst = round == 0 && group is { Delay: 0, RefreshType: EnemySpawnRefreshType.Instant };
                        Vector2 window = ICameraControlComponent.FieldOf(2 * (isFirst ? Entrance : Usual)) / 2;
                        var field = new SpawnField(hero, ICameraControlComponent.FieldOf(2 * Usual) + new Vector2(2 * Places.Unseen));
                        for (int i = 0; i < 50; i++)
                        {
                            Vector2 center = group.EnemySpawnCenter.GetCenter(ref random, field);
                            Vector2 place = Vector2.Abs(center + group.EnemySpawnShape.GetRandomPos(ref random, field.View) - hero) - window;
                            if (Math.Max(place.X, place.Y) < 1)
                                seen.Add($"{map.Scene} {mode}, round {round}, {rounds[round].Comment}: {group.EnemyParams[0].Name}");
                        }
                    }
                }
            }
        }
        Assert.Empty(seen);
    }

    static bool Walks(EnemyParam creature) => creature.GetEnemyDataConfig().Variant is { Atk: > 0 } variant
        && !variant.TemplateTags.Exists(static tag => tag is BossAuthoring)
        && !variant.UnitLogicVariables.Exists(static logic => logic is UnitLogicVariable<ProximityEffect>);
}
