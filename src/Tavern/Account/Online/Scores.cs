using System.Globalization;

namespace Vornhald.PlayerData;

/// <summary>What boards show.</summary>
public static class Scores
{
    const double LongestTime = 1e9;

    /// <summary>Boards of the kind "time" count seconds: 75.25 is shown as 01:15'250. Others count something.</summary>
    public static string ConvertToStandardScore(string? type, string score)
    {
        if (type != "time")
            return long.TryParse(score, CultureInfo.InvariantCulture, out long count) ? count.InDigits() : score;
        if (!double.TryParse(score, NumberStyles.Float, CultureInfo.InvariantCulture, out double seconds) || seconds is not (>= 0 and < LongestTime))
            return "--:--";
        var time = TimeSpan.FromSeconds(seconds);
        return $"{(int)time.TotalMinutes:00}:{time.Seconds:00}'{time.Milliseconds:000}";
    }
}
