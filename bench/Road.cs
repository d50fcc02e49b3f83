using System.Globalization;

namespace Bench;

/// <summary>Newcomers from the first start on: what one of them meets when, or how many nights several of them lose.</summary>
static class Road
{
    public const string Usage = "[3] [walks=8] [seed=21]";

    public static void Print(string[] words)
    {
        int nights = 3, walks = 1, seed = 1;
        foreach (string word in words)
        {
            string[] pair = word.Split('=', 2);
            if (!int.TryParse(pair[^1], CultureInfo.InvariantCulture, out int number) || number < 1 || pair is [not ("walks" or "seed"), _])
                throw new WrongWordException($"\"{word}\" is no number of nights, nor one of newcomers like walks=8, nor a seed like seed=21.");
            (nights, walks, seed) = pair is [_] ? (number, walks, seed) : pair[0] == "walks" ? (nights, number, seed) : (nights, walks, number);
        }
        if (walks == 1)
            Walk(nights, static what => Console.WriteLine($"  {what}"), seed);
        else
            Compare(nights, Balance.InParallel([.. Enumerable.Range(seed, walks)], one => Walk(nights, static _ => { }, one, isOneOfMany: true)));
    }

    static Newcomer Walk(int nights, Action<string> tell, int seed, bool isOneOfMany = false)
    {
        using var he = new Newcomer(nights, tell, seed);
        he.Play();
        if (isOneOfMany)
            Console.WriteLine($"  {seed,2} lost {Lost(he)}: {string.Join(", ", he.Nights.Where(static night => !night.IsGuided)
                .Select(static night => $"{night.Place} {night.Length:m\\:ss}{(night.IsLost ? " lost" : "")}"))}"
                + $"{(he.Stuck == null ? "" : $"\n     {he.Stuck}")}");
        return he;
    }

    static int Lost(Newcomer he) => he.Nights.Count(static night => night.IsLost);

    static void Compare(int nights, Newcomer[] all)
    {
        Console.WriteLine($"  {all.Length} newcomers lost {all.Average(Lost):0.0} of {nights} nights, the guided one among them: "
            + $"{string.Join(", ", all.CountBy(Lost).OrderBy(static group => group.Key).Select(static group => $"{group.Value} lost {group.Key}"))}");
        Console.WriteLine($"  lost {string.Join(", ", Enumerable.Range(1, nights - 1)
            .Select(i => $"night {i + 1}: {all.Count(he => he.Nights.ElementAtOrDefault(i)?.IsLost == true)}"))}");
        NightOut[] again = [.. all.SelectMany(static he => he.Nights.Zip(he.Nights.Skip(1))).Where(static two => two.First.IsLost)
            .Select(static two => two.Second)];
        Console.WriteLine($"  lost {again.Count(static night => night.IsLost)} of {again.Length} nights that followed a lost one");
        Console.WriteLine($"  each earned {all.Average(static he => he.Earned):0} coins, "
            + $"{all.Min(static he => he.Earned)} to {all.Max(static he => he.Earned)}");
        string[][] things = [.. all.Select(static he => he.Bought.Distinct().ToArray())];
        Console.WriteLine($"  each bought {things.Min(static his => his.Length)} to {things.Max(static his => his.Length)} things, in "
            + $"{all.Average(static he => he.Bought.Count):0.0} purchases: {string.Join(", ", things.SelectMany(static his => his)
                .CountBy(static thing => thing).OrderByDescending(static thing => thing.Value).Select(static thing => $"{thing.Key} {thing.Value}"))}");
        foreach (var what in all.SelectMany(static he => he.Met).Where(static met => met.Value.Time != default).GroupBy(static met => met.Key))
            Console.WriteLine($"  {what.Key}: in night {what.Min(static met => met.Value.Night)}, after {what.Min(static met => met.Value.Time):m\\:ss} to "
                + $"{what.Max(static met => met.Value.Time):m\\:ss}");
    }
}
