using Tests;

namespace Bench;

/// <summary>All moments of a night with all ways out of it. Tests try a part of them.</summary>
static class LeftNightsSweep
{
    public static int Print(string[] places)
    {
        if (Array.Find(places, static place => !LeftNights.Kinds.Any(kind => kind.Place == place)) is { } unknown)
            throw new WrongWordException($"There is no \"{unknown}\". It is one of {string.Join(", ", LeftNights.Kinds.Select(static kind => kind.Place).Distinct())}.");
        int losses = 0;
        foreach ((string place, MapMode mode) in LeftNights.Kinds.Where(kind => places.Length == 0 || places.Contains(kind.Place)))
        {
            using var nights = new LeftNights();
            List<string> found = nights.FindLosses(place, mode, static (_, _) => true);
            losses += found.Count;
            Console.WriteLine($"{place}, {mode}: {(found.Count == 0 ? "nothing is lost" : "")}{string.Concat(found.Select(static loss => $"\n    {loss}"))}");
        }
        return Math.Min(losses, 1);
    }
}
