using System.Diagnostics;
using System.Globalization;

namespace Bench;

/// <summary>
/// A number worth watching, what it tells, and its goal. <see cref="Measure"/> gives one run's value; the median of several
/// counts, so a busy machine disturbs little.
/// </summary>
sealed record Figure(string Name, string Tells, string Unit, double Goal, Func<double> Measure, int Runs = 7)
{
    /// <summary>The words for what <see cref="Garbage"/> measures.</summary>
    public const string Left = "the same leaves so much to the garbage collector";

    public void Print()
    {
        double[] runs = [.. Enumerable.Range(0, Runs).Select(_ => Measure()).Order()];
        double median = runs[runs.Length / 2];
        string verdict = median <= Goal ? "ok" : "over";
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture,
            $"{Name,-28} {median,9:0.###} {Unit} (goal {Goal:0.###}, {runs[0]:0.###} to {runs[^1]:0.###}) {verdict,-4}  {Tells}"));
    }

    /// <summary>Milliseconds that one call takes, on average over many.</summary>
    public static double Milliseconds(int times, Action work)
    {
        long start = Stopwatch.GetTimestamp();
        for (int i = 0; i < times; i++)
            work();
        return Stopwatch.GetElapsedTime(start).TotalMilliseconds / times;
    }

    /// <summary>Bytes that one call leaves to the garbage collector, on average over many.</summary>
    public static double Garbage(int times, Action work)
    {
        long before = GC.GetTotalAllocatedBytes(precise: true);
        for (int i = 0; i < times; i++)
            work();
        return (GC.GetTotalAllocatedBytes(precise: true) - before) / (double)times;
    }
}
