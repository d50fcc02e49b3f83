using System.Diagnostics;

namespace Vornhald.Framework;

/// <summary>
/// The time by which days, festivals and boxes change: that of the account services, as the player's clock would show it.
/// Until these have answered, and in test builds, it is the computer's own.
/// </summary>
public static class TrustedClock
{
    [ThreadStatic] static (DateTimeOffset Time, long At, TimeZoneInfo Zone)? known;

    public static bool IsSynchronised => known != null || ChannelSetting.Current.BuildForTest;

    public static DateTime Now => OnTheWall(known is var (time, at, _) && !ChannelSetting.Current.BuildForTest
        ? time + Stopwatch.GetElapsedTime(at) : DateTimeOffset.UtcNow);

    /// <summary>What the player's clock shows then.</summary>
    public static DateTime OnTheWall(DateTimeOffset time) => TimeZoneInfo.ConvertTime(time, known?.Zone ?? TimeZoneInfo.Local).DateTime;

    /// <summary>The player is where his computer says, unless another zone is given. Null forgets the time.</summary>
    public static void Synchronise(DateTimeOffset? time, TimeZoneInfo? zone = null) =>
        known = time is { } now ? (now, Stopwatch.GetTimestamp(), zone ?? TimeZoneInfo.Local) : null;
}
