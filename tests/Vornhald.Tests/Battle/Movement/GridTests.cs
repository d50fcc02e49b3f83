using CsCheck;

namespace Tests.Battle;

public sealed class GridTests
{
    /// <summary>Rows from the top, as one sees them.</summary>
    public static PathFindingGrid Grid(params string[] rows)
    {
        var grid = new PathFindingGrid();
        grid.SetGrid(rows[0].Length, rows.Length, 1, Vector2.Zero, [.. rows.Reverse().SelectMany(row => row.Select(c => c != '#'))]);
        return grid;
    }

    [Fact]
    public void The_map_repeats_in_all_directions()
    {
        PathFindingGrid grid = Grid([.. Enumerable.Repeat(new string('.', 10), 8)]);
        Assert.Equal((9, 3), grid.GetXY(new(-0.5f, 3.2f)));
        Assert.Equal((-1, 3), grid.GetRealXY(new(-0.5f, 3.2f)));
        Assert.Equal((0, 0), grid.GetXY(new(10.2f, 8.1f)));
        Assert.Equal((5, 7), grid.GetXY(new(-35, -80.5f)));
        Assert.False(grid.IsWalkable(10, 0));
    }

    /// <summary>Who only rushes goes from corner to corner, also where the map begins anew.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(-18)]
    public void The_next_corner_lies_on_the_way_round_a_wall(float x)
    {
        PathFindingGrid grid = Grid("......", ".####.", "......", "..###.", "......", "######");
        Vector2 from = new(x + 3.5f, 3.5f), hero = new(x + 3.5f, 1.5f);
        grid.Aim(hero);
        Assert.False(grid.IsFree(from, hero, isPlayer: true));
        int rushes = 0;
        for (; !grid.IsFree(from, hero, isPlayer: true) && rushes < 5; rushes++)
        {
            Vector2 corner = grid.FindCorner(from);
            Assert.True(grid.IsFree(from, corner, isPlayer: true));
            from = corner;
        }
        Assert.InRange(rushes, 1, 3);
    }

    /// <summary>The tip of a bench that lies between two looks would end the same rush again and again.</summary>
    [Fact]
    public void Whoever_rushes_to_a_corner_gets_there()
    {
        PathFindingGrid grid = Grid("..........", "..........", "...##.....", "..........", ".....##...", "..........", "..........", "..........");
        grid.Aim(new(4.5f, 1.5f));
        Gen.Select(Gen.Float[0, 10], Gen.Float[0, 8], static (x, y) => new Vector2(x, y)).Where(grid.PlayerMayStand).Sample(from =>
        {
            Vector2 toCorner = grid.FindCorner(from) - from;
            Assert.InRange(Vector2.Distance(from, grid.Reach(from, toCorner.Direction() * 14, isPlayer: true)), toCorner.Length() - 0.1f, 14.1f);
        }, iter: 20_000);
    }

    [Fact]
    public void Only_what_the_battle_closed_opens_again()
    {
        PathFindingGrid grid = Grid("..#");
        var (free, rock) = (new Vector2(0.5f), new Vector2(2.5f, 0.5f));
        grid.UnlockGrid(0, 0, Walkable.All); // nobody has closed it
        grid.LockGrid(0, 0, Walkable.Enemy);
        grid.LockGrid(0, 0, Walkable.All);
        Assert.Equal((false, false, false), (grid.IsWalkable(free), grid.EnemyMayStand(free), grid.PlayerMayStand(free)));
        grid.UnlockGrid(0, 0, Walkable.All);
        Assert.Equal((false, false, true), (grid.IsWalkable(free), grid.EnemyMayStand(free), grid.PlayerMayStand(free)));
        grid.UnlockGrid(0, 0, Walkable.Enemy);
        grid.UnlockGrid(2, 0, Walkable.All);
        Assert.Equal((true, true, false), (grid.IsWalkable(free), grid.EnemyMayStand(free), grid.EnemyMayStand(rock)));
    }

    [Fact]
    public void A_wall_goes_on_across_the_seam_of_the_map_and_opens_only_its_own_cells()
    {
        PathFindingGrid grid = Grid([.. Enumerable.Repeat(new string('.', 20), 20)]);
        int Closed() => Enumerable.Range(0, 400).Count(i => !grid.IsWalkable(i % 20, i / 20));
        grid.Change(new ChangeGrid(true, 5f, new(10.5f, 10.5f)));
        Assert.Equal(10 * 4, Closed());
        grid.Change(new ChangeGrid(true, 3f, new(0.5f, 10.5f)));
        Assert.Equal(10 * 4 + 6 * 2, Closed());
        grid.Change(new ChangeGrid(true, 3f, new(6.5f, 10.5f))); // four cells wide over the first
        grid.Change(new ChangeGrid(false, 3f, new(6.5f, 10.5f)));
        Assert.Equal(10 * 4 + 6 * 2, Closed());
        grid.Change(new ChangeGrid(false, 5f, new(30.5f, -9.5f))); // the same place, a map further
        Assert.Equal(6 * 2, Closed());
    }

    [Fact]
    public void A_fixed_place_means_its_copy_nearest_to_somebody()
    {
        PathFindingGrid grid = Grid([.. Enumerable.Repeat(new string('.', 10), 8)]);
        Assert.Equal(new Vector2(43, -6), grid.Nearest(new(3, 2), new(41, -7)));
        Assert.Equal(new Vector2(3, 2), new PathFindingGrid().Nearest(new(3, 2), new(41, -7)));
    }

    // The start is the middle of the cell at the lower left; each step is (0.6, 0.8).
    [Theory]
    [InlineData("..", "..", 1.1f, 1.3f, 1.1f, 1.3f)]
    [InlineData(".#", "..", 0.5f, 1.5f, 0.5f, 1.3f)] // past the corner, on foot at full speed
    [InlineData(".#", ".#", 0.5f, 1.5f, 0.5f, 1.3f)]

    public void Walls_let_slide_along_them(string above, string below, float walkX, float walkY, float pushX, float pushY)
    {
        PathFindingGrid grid = Grid(above, below);
        Vector2 from = new(0.5f), step = new(0.6f, 0.8f);
        Assert.Equal(0, Vector2.Distance(new(walkX, walkY), grid.Walk(from, step, isPlayer: true)), 1e-5);
        Assert.Equal(0, Vector2.Distance(new(pushX, pushY), grid.Push(from, step)), 1e-5);
    }

    [Fact]
    public void The_hero_stops_at_a_wall_and_enemies_find_their_way_round()
    {
        PathFindingGrid grid = Grid("........", "........", "........", ".####...", "........", "........", "........", "........");
        Vector2 start = new(2.5f, 3.5f), target = new(2.5f, 5.5f), hero = start, enemy = start;
        grid.Aim(target);
        for (int i = 0; i < 100; i++)
        {
            hero = grid.Walk(hero, new(0, 0.1f), isPlayer: true);
            if (Vector2.Distance(enemy, target) > 0.1f)
                enemy = grid.Chase(enemy, (target - enemy).Direction() * 0.1f);
        }
        Assert.Equal(2.5f, hero.X);
        Assert.InRange(hero.Y, 3.8f, 4);
        Assert.InRange(Vector2.Distance(enemy, target), 0, 0.1f);
    }

    [Theory]
    [InlineData(3.3f, 0, 1)]
    [InlineData(3.7f, 0, 1)]
    [InlineData(3.7f, 0, -1)]
    [InlineData(3.3f, 1, 0)]
    [InlineData(3.7f, -1, 0)]
    public void Straight_on_the_hero_goes_round_what_is_no_wall(float lane, int x, int y)
    {
        PathFindingGrid grid = Grid("........", "........", "........", "...##...", "...#....", "........", "........", "........");
        Vector2 way = new(x, y), start = way * -3 + new Vector2(x == 0 ? lane : 4, y == 0 ? lane : 4), hero = start;
        for (int i = 0; i < 80; i++)
            hero = grid.Walk(hero, way * 0.1f, isPlayer: true);
        Assert.InRange(Vector2.Dot(hero - start, way), 5, 8);
    }

    [Fact]
    public void Finds_exactly_those_in_reach()
    {
        Gen<Vector2> place = Gen.Select(Gen.Int[-800, 800], Gen.Int[-800, 800], (x, y) => new Vector2(x, y) / 4);
        Gen.Select(place.Array[0, 300], place, Gen.Int[0, 200]).Sample((places, center, radius) =>
        {
            var hash = new SpatialHash();
            hash.Begin(places.Length);
            for (int i = 0; i < places.Length; i++)
            {
                if (i % 7 == 3)
                    hash.LeaveOut(i);
                else
                    hash.Set(i, new Entity(i, 1), places[i]);
            }
            hash.End();
            var found = new List<int>();
            foreach (ref readonly QuadrantData near in hash.Near(center, radius))
                found.Add(near.Entity.Index);
            Assert.Equal(Enumerable.Range(0, places.Length)
                .Where(i => i % 7 != 3 && Vector2.DistanceSquared(places[i], center) <= radius * radius), found.Order());

            var outwards = new List<int>();
            foreach (ref readonly QuadrantData near in hash.Around(center, radius))
                outwards.Add(near.Entity.Index);
            Assert.Equal(found.Order(), outwards.Order());
            Assert.All(outwards.Zip(outwards.Skip(1)), pair =>
                Assert.True(Vector2.Distance(places[pair.First], center) <= Vector2.Distance(places[pair.Second], center) + 2));
        });
    }
}
