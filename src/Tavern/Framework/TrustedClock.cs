using System.Diagnostics;

namespace Vornhald.Framework;

/// <summary>
/// The time by which days, festivals and boxes change: that of the account services, as the player's clock would show it.
/// Until these have answered, and in test builds, it is the computer's own.
/// </summary>
public static class TrustedClock
{
    static readonly TimeSpan agreement = TimeSpan.FromDays(1), drift = TimeSpan.FromMinutes(1);
    static readonly long never = new DateTimeOffset(3000, 1, 1, 0, 0, 0, TimeSpan.Zero).ToUnixTimeSeconds();

    [ThreadStatic] static (DateTimeOffset Time, long At, DateTimeOffset Computer, TimeZoneInfo Zone)? known;

    /// <summary>The computer's own clock. Whoever wants to see a certain day again puts another one in its place.</summary>
    public static TimeProvider Computer { get; set; } = TimeProvider.System;

    public static bool IsSynchronised => known != null || ChannelSetting.Current.BuildForTest;

    public static DateTimeOffset UtcNow => known is var (time, at, _, _) && !ChannelSetting.Current.BuildForTest
        ? time + Stopwatch.GetElapsedTime(at) : Computer.GetUtcNow();
    public static DateTime Now => OnTheWall(UtcNow);

    /// <summary>How servers tell a moment: in seconds since 1970. Some write "never" as the largest number there is, which no calendar has.</summary>
    public static DateTimeOffset Told(long seconds) => DateTimeOffset.FromUnixTimeSeconds(Math.Clamp(seconds, 0, never));

    /// <summary>What the player's clock shows then.</summary>
    public static DateTime OnTheWall(DateTimeOffset time) => TimeZoneInfo.ConvertTime(time, Zone).DateTime;

    /// <summary>How long it takes until the player's clock shows that time, also in a night in which it is put forward or back.</summary>
    public static TimeSpan Until(DateTime time) => new(time.Ticks - Zone.GetUtcOffset(time).Ticks - UtcNow.UtcTicks);

    static TimeZoneInfo Zone => known?.Zone ?? TimeZoneInfo.Local;

    /// <summary>Null forgets what was known. The player is where his computer says, unless another zone is given.</summary>
    public static void Synchronise(DateTimeOffset? time, TimeZoneInfo? zone = null) =>
        known = time is { } now ? (now, Stopwatch.GetTimestamp(), Computer.GetUtcNow(), zone ?? TimeZoneInfo.Local) : null;

    /// <summary>The computer has slept since then, or somebody has set its clock.</summary>
    public static bool HasLostCount(DateTimeOffset computer) => known is var (_, at, then, _)
        && (computer - then - Stopwatch.GetElapsedTime(at)).Duration() > drift;

    /// <summary>
    /// The first answer with which another clock agrees, be it the computer's. Any of them may be wrong, but hardly two alike;
    /// and one day in a wrong year would cost the player what he has collected in this month.
    /// </summary>
    public static async Task<DateTimeOffset?> Agreed(DateTimeOffset computer, IEnumerable<Task<DateTimeOffset?>> servers)
    {
        List<DateTimeOffset> doubted = [computer];
        foreach (Task<DateTimeOffset?> answer in servers)
        {
            if (await answer is not { } told)
                continue;
            if (doubted.Exists(other => (told - other).Duration() < agreement))
                return told;
            Log.Warning($"A server says that it is {told:u}, but no other clock does.");
            doubted.Add(told);
        }
        return null;
    }
}
