using System.Diagnostics;

namespace Vornhald.Framework;

/// <summary>
/// The time by which days, festivals and boxes change: that of the account services, as the player's clock would show it.
/// Until these have answered it is the computer's own.
/// </summary>
public static class TrustedClock
{
    [ThreadStatic] static (DateTimeOffset Time, long At)? known;

    public static bool IsSynchronised => known != null;
    public static DateTime Now => known is var (time, at) ? (time + Stopwatch.GetElapsedTime(at)).LocalDateTime : DateTime.Now;

    /// <summary>Null forgets it.</summary>
    public static void Synchronise(DateTimeOffset? time) => known = time is { } now ? (now, Stopwatch.GetTimestamp()) : null;
}
