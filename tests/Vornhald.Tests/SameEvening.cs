using System.Diagnostics;
using System.Net;
using System.Runtime.CompilerServices;

namespace Tests;

/// <summary>
/// The clock of the computer on which all tests play: whenever and wherever they run, they begin on one evening, in the middle of a
/// week without festivals and eight hours before the next day.
/// </summary>
sealed class SameEvening : TimeProvider
{
    static readonly DateTimeOffset evening = new(2027, 1, 27, 20, 0, 0, TimeSpan.Zero);
    readonly long start = Stopwatch.GetTimestamp();

    public override DateTimeOffset GetUtcNow() => evening + Stopwatch.GetElapsedTime(start);

    /// <summary>The machine's own clock and zone don't matter, nor does its way to the network: who is on this computer is asked directly.</summary>
    [ModuleInitializer]
    internal static void Begin()
    {
        Environment.SetEnvironmentVariable("TZ", "UTC");
        TimeZoneInfo.ClearCachedData();
        TrustedClock.Computer = new SameEvening();
        HttpClient.DefaultProxy = new WebProxy("http://proxy.invalid");
    }
}
