using System.Globalization;

namespace Bench;

/// <summary>What players earn and buy, evening after evening, and how much of all there is they don't have yet.</summary>
static class Evenings
{
    public const string Usage = "[45] [lives=4]";
    static readonly int[] columns = [1, 2, 3, 7, 14, 21, 30, 45, 60, 90];

    public static void Print(string[] words)
    {
        int days = 45, lives = 1;
        foreach (string word in words)
        {
            bool isLives = word.StartsWith("lives=", StringComparison.Ordinal);
            if (!int.TryParse(isLives ? word[6..] : word, CultureInfo.InvariantCulture, out int number) || number < 1)
                throw new WrongWordException($"\"{word}\" is no number of evenings, nor one of players like lives=4.");
            (days, lives) = isLives ? (days, number) : (number, lives);
        }
        Evening[][] all = Balance.InParallel([.. Enumerable.Range(1, lives)], number => Live(number, days), mostThreads: 4);
        if (lives == 1)
            Array.ForEach(all[0], static evening => Console.WriteLine(evening));
        Compare(all, [.. columns.Where(day => day <= days)]);
    }

    static Evening[] Live(int number, int days)
    {
        using var household = new Household(number);
        return [.. Enumerable.Range(0, days).Select(household.Live)];
    }

    static void Compare(Evening[][] all, int[] days)
    {
        void Row(string name, string format, Func<Evening, double> value) => Console.WriteLine(
            $"  {name,-20}{string.Concat(days.Select(day =>
                $"{all.Average(life => value(life[day - 1])).ToString(format, CultureInfo.InvariantCulture),8}"))}");
        Console.WriteLine($"\n  {"day",-20}{string.Concat(days.Select(static day => $"{day,8}"))}");
        Row("coins earned", "0", static evening => evening.Earned);
        Row("left in the purse", "0", static evening => evening.Coins);
        Row("eyes earned", "0", static evening => evening.EyesEarned);
        Row("things bought", "0.0", static evening => evening.Bought.Distinct().Count());
        Row("for coins or eyes", "0.0", static evening => evening.PaidFor);
        Row("his hero's level", "0", static evening => evening.Level);
        Console.WriteLine("  still to come, in shares of all there is");
        foreach (string kind in all[0][0].ToCome.Keys)
            Row(kind, "0%", evening => evening.ToCome[kind]);
        Row("all of it", "0%", static evening => evening.ToCome.Values.Average());
        double Empty(Func<Evening, bool> isEmpty) => all.Average(life => life.Take(30).Count(isEmpty));
        Console.WriteLine($"""
              evenings of the first month on which he bought nothing that lasts: {Empty(static evening => evening.Bought.Count == 0):0.0}
              as he couldn't: {Empty(static evening => evening.HadNoChoice):0.0}
              and on which nothing was in sight for the next ones: {Empty(static evening => evening.InSight.Count == 0):0.0}
            """);
    }
}

/// <summary>One day, as it went.</summary>
/// <param name="Bought">What stays his, a name for each level.</param>
/// <param name="InSight">The cheapest things that he can't pay for yet.</param>
/// <param name="ToCome">Of each kind, in shares of all there is.</param>
sealed record Evening(int Day, string Nights, long Earned, long EyesEarned, long Coins, long Eyes, int Level, List<string> Bought, List<string> InSight,
    OrderedDictionary<string, double> ToCome)
{
    /// <summary>How many kinds of what he bought took coins or eyes, and not only what he had found.</summary>
    public int PaidFor { get; init; }
    /// <summary>Nothing lasting could be had for what he has.</summary>
    public bool HadNoChoice { get; init; }

    public override string ToString() => $"""
        day {Day,2}: {Nights}
                {Earned} coins and {EyesEarned} eyes came in, {Coins} and {Eyes} are left, his hero is at level {Level}
                bought    {(Bought.Count == 0 ? "nothing that lasts"
                    : string.Join(", ", Bought.CountBy(static thing => thing)
                        .Select(static thing => thing.Value > 1 ? $"{thing.Key} x{thing.Value}" : thing.Key)))}
                in sight  {(InSight.Count == 0 ? "nothing" : string.Join(", ", InSight))}
        """;
}
