using Tests.Battle;

namespace Bench;

/// <summary>Whole battles with the game's own content, without drawing.</summary>
static class BattleFigures
{
    public static IEnumerable<Figure> All()
    {
        Database.LoadDatabase(Path.Combine(AppContext.BaseDirectory, "content"));
        foreach ((string name, int enemies, int shots, int pickups, double goal) in new (string, int, int, int, double)[]
        {
            ("battle.late", 600, 1500, 2000, 4), ("battle.stress", 5000, 5000, 2000, 12),
        })
        {
            using TestWorld test = CrowdedBattle.Create(workers: 1, enemies, shots, pickups);
            yield return new Figure(name, "ms", goal, () => Figure.Milliseconds(100, () => test.Tick()));
            // Of single ticks: now and then a list grows to a length that it hasn't had.
            yield return new Figure(name + ".garbage", "bytes", 0, () => Figure.Garbage(1, () => test.Tick()), Runs: 201);
        }
    }
}
