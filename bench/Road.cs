using System.Globalization;
using Tests.Accounts;

namespace Bench;

/// <summary>Newcomers from the first start on: what one of them meets when, or how many nights several of them lose.</summary>
static class Road
{
    public const string Usage = "[3] [walks=8] [seed=21] [keep=folder] [from=folder/14]";
    const int FirstNights = 5;

    public static void Print(string[] words)
    {
        int nights = 3, walks = 0, seed = 1;
        string? keep = null, from = null;
        foreach (string word in words)
        {
            string[] pair = word.Split('=', 2);
            int number = 0;
            if (pair is ["keep", _])
                keep = pair[1];
            else if (pair is ["from", _] && Directory.Exists(pair[1]))
                from = pair[1];
            else if (!int.TryParse(pair[^1], CultureInfo.InvariantCulture, out number) || number < 1 || pair is [not ("walks" or "seed"), _])
                throw new WrongWordException($"\"{word}\" is no number of nights, nor one of newcomers like walks=8, nor a seed like seed=21, "
                    + "nor a folder like keep=accounts or from=accounts/14.");
            else
                (nights, walks, seed) = pair is [_] ? (number, walks, seed) : pair[0] == "walks" ? (nights, number, seed) : (nights, walks, number);
        }
        (int Seed, string? From)[] all = from == null ? [.. Enumerable.Range(seed, Math.Max(1, walks)).Select(static seed => (seed, default(string)))]
            : [.. Directory.GetDirectories(from).Order().Take(walks == 0 ? int.MaxValue : walks)
                .Select(static folder => (int.Parse(Path.GetFileName(folder), CultureInfo.InvariantCulture), folder))];
        Compare(nights, all.Length == 1 ? [Walk(nights, static what => Console.WriteLine($"  {what}"), all[0], keep)]
            : Balance.InParallel(all, one => Walk(nights, static _ => { }, one, keep, isOneOfMany: true)));
    }

    static Newcomer Walk(int nights, Action<string> tell, (int Seed, string? From) who, string? keep, bool isOneOfMany = false)
    {
        using var he = new Newcomer(nights, tell, who.Seed, keep, who.From);
        he.Play();
        if (isOneOfMany)
            Console.WriteLine($"  {who.Seed,2} lost {Lost(he)}: {string.Join(", ", he.Nights.Where(static night => !night.IsGuided)
                .Select(static night => $"{night.Place} {night.Length:m\\:ss}{(night.IsLost ? " lost" : "")}"))}"
                + $"{(he.Stuck == null ? "" : $"\n     {he.Stuck}")}");
        return he;
    }

    static void Compare(int nights, Newcomer[] all)
    {
        foreach (var what in all.SelectMany(static he => he.Met).Where(static met => met.Value.Time != default).GroupBy(static met => met.Key))
            Console.WriteLine($"  {what.Key}: in night {what.Min(static met => met.Value.Night)}, after {what.Min(static met => met.Value.Time):m\\:ss} to "
                + $"{what.Max(static met => met.Value.Time):m\\:ss}");
        NightOut[] again = [.. all.SelectMany(static he => he.Nights.Zip(he.Nights.Skip(1))).Where(static two => two.First.IsLost)
            .Select(static two => two.Second)];
        Console.WriteLine($"  lost {again.Count(static night => night.IsLost)} of {again.Length} nights that followed a lost one");

        CountDefeats(all);

        Console.WriteLine("\n  night  won  earned   purse    left  new creatures  new weapons  bought");
        for (int i = 0; i < nights; i++)
        {
            NightOut[] night = [.. all.Select(he => he.Nights.Find(night => night.Number == i + 1)).OfType<NightOut>()];
            if (night.Length > 0)
                Console.WriteLine($"  {i + 1,5}{night.Count(static one => !one.IsLost),5}{night.Average(static one => one.Earned),8:0}"
                    + $"{night.Average(static one => one.Purse),8:0}{night.Average(static one => one.Left),8:0}"
                    + $"{night.Average(static one => one.Creatures.Length),15:0.0}{night.Average(static one => one.Weapons.Length),13:0.0}"
                    + $"{night.Average(static one => one.Bought.Count),8:0.0}  opened {Tell(night.SelectMany(static one => one.Opened))}; "
                    + $"bought {Tell(night.SelectMany(static one => one.Bought))}");
        }
        int first = Math.Min(nights, FirstNights);
        Console.WriteLine($"  each lost {all.Average(he => Lost(he, first)):0.0} of the first {first} nights and "
            + $"{all.Average(static he => Lost(he)):0.0} of all {nights}, earned {all.Average(static he => he.Earned):0} coins, "
            + $"{all.Min(static he => he.Earned)} to {all.Max(static he => he.Earned)}; evenings on end without anything new: at most {all.Max(LongestWait)}");
        CompareAccounts(all);
    }

    /// <summary>By tide and place. Runs are a game of their own.</summary>
    static void CountDefeats(Newcomer[] all)
    {
        string[] runs = [.. Content.Maps.Values.Where(static map => map is ParkourMapConfig).Select(static map => map.Scene)];
        NightOut[][] nights = [.. all.Select(he => he.Nights.Where(night => !night.IsGuided && !runs.Contains(night.Map)).ToArray())];
        foreach (var tide in nights.SelectMany(static one => one).GroupBy(static night => night.Tide))
            Console.WriteLine($"  lost at {tide.Key}: {tide.Count(static night => night.IsLost)} of {tide.Count()}, "
                + string.Join(", ", tide.GroupBy(static night => night.Map).Select(static place =>
                    $"{place.Key} {place.Count(static night => night.IsLost)} of {place.Count()}")));
        int most = 0;
        foreach (NightOut[] his in nights)
        {
            int row = 0;
            for (int i = 0; i < his.Length; most = Math.Max(most, row), i++)
                row = !his[i].IsLost ? 0 : i > 0 && his[i].Place == his[i - 1].Place ? row + 1 : 1;
        }
        Console.WriteLine($"  lost on end at one place: {most} at most");
    }

    /// <summary>Beside what newcomers really have after as many nights. Whoever measures with an account that nobody has weighs places for nobody.</summary>
    static void CompareAccounts(Newcomer[] all)
    {
        foreach (AccountAfter time in AccountAfter.All)
        {
            Wealth[] there = [.. all.SelectMany(static he => he.Nights).Where(night => night.Number == time.Nights).Select(static night => night.Has)
                .OfType<Wealth>()];
            if (there.Length == 0)
                continue;
            (Wealth own, Wealth theirs) = (Wealth.Of(time.Create()), Wealth.Average(there));
            Console.WriteLine($"  after {time.Nights} nights newcomers have {theirs}\n  account={time.Name} has {own}{(own.IsLike(theirs) ? "" : ": OFF")}");
        }
    }

    static int Lost(Newcomer he, int first = int.MaxValue) => he.Nights.Take(first).Count(static night => night.IsLost);

    /// <summary>Evenings on end on which nothing had opened at home, and nothing new had come at night.</summary>
    static int LongestWait(Newcomer he)
    {
        int longest = 0, wait = 0;
        foreach (NightOut night in he.Nights)
            longest = Math.Max(longest, wait = night is { Opened: [], Creatures: [], Weapons: [] } ? wait + 1 : 0);
        return longest;
    }

    /// <summary>Each with how often it comes, the most frequent first.</summary>
    static string Tell(IEnumerable<string> things) => string.Join(", ", things.CountBy(static thing => thing)
        .OrderByDescending(static thing => thing.Value).Select(static thing => $"{thing.Key} {thing.Value}").DefaultIfEmpty("nothing"));
}
