using System.Globalization;

namespace Bench;

/// <summary>Newcomers from the first start on: what one of them meets when, or how many nights several of them lose.</summary>
static class Road
{
    public const string Usage = "[3] [walks=8]";

    public static void Print(string[] words)
    {
        int nights = 3, walks = 1;
        foreach (string word in words)
        {
            bool isWalks = word.StartsWith("walks=", StringComparison.Ordinal);
            if (!int.TryParse(isWalks ? word[6..] : word, CultureInfo.InvariantCulture, out int number) || number < 1)
                throw new WrongWordException($"\"{word}\" is no number of nights, nor one of newcomers like walks=8.");
            (nights, walks) = isWalks ? (nights, number) : (number, walks);
        }
        if (walks == 1)
            Walk(nights, static what => Console.WriteLine($"  {what}"));
        else
            Compare(nights, Balance.InParallel([.. Enumerable.Range(1, walks)], number => Walk(nights, static _ => { }, number)));
    }

    static Newcomer Walk(int nights, Action<string> tell, int number = 0)
    {
        using var he = new Newcomer(nights, tell);
        he.Play();
        if (number > 0)
            Console.WriteLine($"  {number,2} lost {Lost(he)}: {string.Join(", ", he.Nights.Where(static night => !night.IsGuided)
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
        string[][] things = [.. all.Select(static he => he.Bought.Distinct().ToArray())];
        Console.WriteLine($"  each bought {things.Min(static his => his.Length)} to {things.Max(static his => his.Length)} things, in "
            + $"{all.Average(static he => he.Bought.Count):0.0} purchases: {string.Join(", ", things.SelectMany(static his => his)
                .CountBy(static thing => thing).OrderByDescending(static thing => thing.Value).Select(static thing => $"{thing.Key} {thing.Value}"))}");
        foreach (var what in all.SelectMany(static he => he.Met).Where(static met => met.Value.Time != default).GroupBy(static met => met.Key))
            Console.WriteLine($"  {what.Key}: in night {what.Min(static met => met.Value.Night)}, after {what.Min(static met => met.Value.Time):m\\:ss} to "
                + $"{what.Max(static met => met.Value.Time):m\\:ss}");
    }
}
