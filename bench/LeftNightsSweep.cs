using Engine;
using Tests;
using Tests.Battle.Director;

namespace Bench;

/// <summary>All moments of a night with all ways out of it, or many nights, each closed and left alone. Tests try a part of them.</summary>
static class LeftNightsSweep
{
    const int Seeds = 80;

    public static int Print(string[] words)
    {
        if (words is ["alone", .. string[] seeds])
            return Compare(seeds.Length > 0 ? Array.ConvertAll(seeds, int.Parse) : [.. Enumerable.Range(1, Seeds)]);
        string[] places = [.. words.Where(static word => !word.StartsWith("hero=", StringComparison.Ordinal))];
        Guid hero = new Night(words.Except(places)).Hero.Guid;
        string[] known = [.. LeftNights.Kinds.Select(static kind => kind.Place).Distinct()];
        if (places.Except(known).FirstOrDefault() is { } unknown)
            throw new WrongWordException($"No night is \"{unknown}\", but {string.Join(", ", known)}.");
        int losses = 0;
        foreach ((string place, MapMode mode) in LeftNights.Kinds.Where(kind => places.Length == 0 || places.Contains(kind.Place)))
        {
            using var nights = new LeftNights(hero);
            List<string> found = nights.FindLosses(place, mode, static (_, _) => true);
            losses += found.Count;
            Console.WriteLine($"{place}, {mode}: {(found.Count == 0 ? "nothing is lost" : $"\n    {string.Join("\n    ", found)}")}");
        }
        return losses;
    }

    static int Compare(int[] seeds)
    {
        int other = 0;
        foreach ((string night, string[] differences) in Balance.InParallel(seeds, static seed =>
        {
            using App app = Balance.NewApp();
            return NightTwins.Close(app, seed);
        }))
        {
            other += differences.Length;
            if (differences.Length > 0)
                Console.WriteLine($"{night}\n    {string.Join("\n    ", differences)}");
        }
        return other;
    }
}
