using static System.FormattableString;

namespace Vornhald.Services.Local;

/// <summary>
/// What the neighbours have reached: for each night that one of them comes, his skill picks among the nights of scripted
/// players, and his best one counts. The same question always has the same answer.
/// </summary>
sealed class Neighbourhood(WatchCalendar calendar, IReadOnlyList<NeighbourNight> nights)
{
    const float Luck = 0.35f, Growth = 0.15f;
    /// <summary>Boards open and close in the morning. The last ones of a day are home so many minutes before the next.</summary>
    const int LatestHome = 60, MinutesOfDay = 24 * 60;

    readonly Dictionary<WatchBoard, float[]> reachedOn = [];

    public static string IdOf(Neighbour neighbour) => "neighbour:" + neighbour.Name;
    public Neighbour? Find(string userId) => calendar.Neighbours.Find(neighbour => IdOf(neighbour) == userId);

    /// <summary>What those nights were worth there, the best last. All neighbours are picked from the same.</summary>
    float[] ReachedOn(WatchBoard board) => reachedOn.TryGetValue(board, out float[]? known) ? known : reachedOn[board] =
        [.. nights.Where(night => night.Mode == board.Mode && board.IsOn(night.Map) && (board.Kind != "time" || night.Won))
            .Select(night => (float)(board.Kind switch { "time" => -night.Seconds, "round" => night.Rounds, _ => night.Kills })).Order()];

    /// <summary>His best score, and when he was home with it. Null for whoever hasn't come yet, or has nothing to show for it.</summary>
    public (float Score, DateTime Time)? BestOf(Neighbour neighbour, WatchBoard board, DateTime now)
    {
        float[] reached = ReachedOn(board);
        if (reached.Length == 0)
            return null;
        (float Score, DateTime Time)? best = null;
        DateTime end = now < board.End ? now : board.End;
        for (DateTime night = board.Start; night < end; night = night.AddDays(1))
        {
            var dice = new Random(HashCode(Invariant($"{neighbour.Name}|{board.Name}|{night:yyyyMMdd}")));
            if (dice.Next(7) >= neighbour.Nights)
                continue;
            float form = neighbour.Skill * (1 - Luck) + Luck * dice.NextSingle() + Growth * (float)((night - board.Start) / (board.End - board.Start));
            float place = Math.Clamp(form, 0, 1) * (reached.Length - 1);
            int below = (int)place, above = Math.Min(reached.Length - 1, below + 1);
            // Nobody reaches exactly what another one did.
            float score = reached[below] + (reached[above] - reached[below]) * (place - below) + dice.NextSingle() * (board.Kind == "round" ? 6 : 9);
            DateTime home = night.AddDays(1).AddMinutes(-dice.Next(LatestHome, MinutesOfDay));
            if (home <= end && (best is not { } before || score > before.Score))
                best = (score, home);
        }
        return best is not var (top, time) ? null : (board.Kind == "time" ? -top : MathF.Round(top), time);
    }

    /// <summary>The same on every computer, other than the text's own.</summary>
    public static int HashCode(string text) => text.Aggregate(17, static (hash, letter) => unchecked(hash * 31 + letter));
}
