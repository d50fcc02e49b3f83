using System.Diagnostics;

namespace Vornhald.Framework;

/// <summary>
/// The time by which days, festivals and boxes change: that of the account services, as the player's clock would show it.
/// Until these have answered, and in test builds, it is the computer's own.
/// </summary>
public static class TrustedClock
{
    /// <summary>The years in which this game can be played.</summary>
    static readonly DateTimeOffset earliest = new(2026, 1, 1, 0, 0, 0, TimeSpan.Zero), latest = earliest.AddYears(10);
    static readonly TimeSpan agreement = TimeSpan.FromDays(1);

    [ThreadStatic] static (DateTimeOffset Time, long At, TimeZoneInfo Zone)? known;

    public static bool IsSynchronised => known != null || ChannelSetting.Current.BuildForTest;

    public static DateTime Now => OnTheWall(known is var (time, at, _) && !ChannelSetting.Current.BuildForTest
        ? time + Stopwatch.GetElapsedTime(at) : DateTimeOffset.UtcNow);

    /// <summary>What the player's clock shows then.</summary>
    public static DateTime OnTheWall(DateTimeOffset time) => TimeZoneInfo.ConvertTime(time, known?.Zone ?? TimeZoneInfo.Local).DateTime;

    /// <summary>
    /// False when the time can't be right, and nothing changes. Null forgets what was known. The player is where his
    /// computer says, unless another zone is given.
    /// </summary>
    public static bool Synchronise(DateTimeOffset? time, TimeZoneInfo? zone = null)
    {
        if (time is { } told && !IsPlausible(told, DateTimeOffset.UtcNow))
        {
            Log.Warning($"A server says that it is {told:u}, which can't be.");
            return false;
        }
        known = time is { } now ? (now, Stopwatch.GetTimestamp(), zone ?? TimeZoneInfo.Local) : null;
        return true;
    }

    /// <summary>
    /// The computer's clock may be wrong, and a server's too, but hardly both alike. When they differ the server is believed,
    /// within reason.
    /// </summary>
    internal static bool IsPlausible(DateTimeOffset told, DateTimeOffset computer) =>
        (told - computer).Duration() < agreement || told >= earliest && told < latest;
}
