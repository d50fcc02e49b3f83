using System.Globalization;

namespace Vornhald.Services.Local;

/// <summary>A board of the watch, from its first to its last hour.</summary>
sealed record WatchBoard(string Name, MapMode Mode, string Kind, DateTime Start, DateTime End)
{
    public const string Honour = "honor";

    /// <summary>Whether the lowest score is the best one, as it is with times.</summary>
    public bool IsAscending => Kind == "time";
    public bool IsOn(MapConfig? map) => map != null && Name.StartsWith($"{map.Guid},", StringComparison.Ordinal);
    /// <summary>Each kind of night but the endless one has two boards.</summary>
    public string NameKey => Mode switch { MapMode.None => "HonorLevelLeaderBoard", MapMode.Endless => "Watch.Endless", _ => $"Watch.{Mode}.{Kind}" };
    public LeaderBoardTypeData Info => new()
    {
        Name = Name, StartTime = Written(Start), EndTime = Written(End), OrderBy = IsAscending ? "ZRANGE" : "ZREVRANGE",
    };

    static string Written(DateTime time) => time.ToString("s", CultureInfo.InvariantCulture);
}

/// <summary>Tells which term it is, and which boards are open when.</summary>
sealed class WatchSchedule(WatchCalendar calendar)
{
    static readonly (MapMode Mode, string Name)[] modes = [(MapMode.Standard, "standard"), (MapMode.Wild, "wild")];

    int BoardsPerTerm => Math.Max(1, calendar.TermDays / calendar.BoardDays);

    public int TermAt(DateTime time) => (int)Math.Floor((time - calendar.First).TotalDays / calendar.TermDays);
    public DateTime StartOf(int term) => calendar.First.AddDays((double)term * calendar.TermDays);
    WatchTerm Term(int term) => calendar.Terms[(term % calendar.Terms.Count + calendar.Terms.Count) % calendar.Terms.Count];

    /// <summary>The key of its text, and its number, so that no two terms share a board.</summary>
    public string NameOf(int term) => $"{Term(term).Name.Key}#{term + 1}";

    /// <summary>Boards of a term follow each other; the last one lasts until its end.</summary>
    int PeriodAt(DateTime time)
    {
        int term = TermAt(time);
        return term * BoardsPerTerm + Math.Min(BoardsPerTerm - 1, (int)((time - StartOf(term)).TotalDays / calendar.BoardDays));
    }

    (DateTime Start, DateTime End) Times(int period)
    {
        (int term, int place) = (FloorOf(period, BoardsPerTerm), period - FloorOf(period, BoardsPerTerm) * BoardsPerTerm);
        DateTime start = StartOf(term).AddDays((double)place * calendar.BoardDays);
        return (start, place == BoardsPerTerm - 1 ? StartOf(term + 1) : start.AddDays(calendar.BoardDays));
    }

    static int FloorOf(int number, int by) => (int)Math.Floor((double)number / by);

    MapConfig MapOf(int period) => calendar.Maps[(period % calendar.Maps.Count + calendar.Maps.Count) % calendar.Maps.Count].Value!;

    public LeaderBoardRule RuleAt(DateTime time)
    {
        int term = TermAt(time), period = PeriodAt(time);
        (DateTime start, DateTime end) = Times(period);
        return new LeaderBoardRule
        {
            SeasonNo = (term + 1).ToString(CultureInfo.InvariantCulture), SeasonName = NameOf(term), SeasonStartTime = StartOf(term),
            MapData = new(MapOf(period).Guid.ToString(), start, end),
            EndlessMapData = calendar.EndlessMap.Value is { } endless ? new(endless.Guid.ToString(), start, end) : null,
            Bartending1 = Term(term).First.Value?.Guid.ToString(), Bartending2 = Term(term).Second.Value?.Guid.ToString(),
        };
    }

    public IEnumerable<WatchBoard> BoardsAt(DateTime time) => BoardsOf(PeriodAt(time)).Append(HonourOf(TermAt(time)));

    public WatchBoard HonourOf(int term) => new(NameOf(term) + "_HonorLevel", MapMode.None, WatchBoard.Honour, StartOf(term), StartOf(term + 1));

    IEnumerable<WatchBoard> BoardsOf(int period)
    {
        (DateTime start, DateTime end) = Times(period);
        string day = start.ToString("yyyyMMdd", CultureInfo.InvariantCulture);
        foreach ((MapMode mode, string name) in modes)
        {
            foreach (string kind in (string[])["kill", "time"])
                yield return new($"{MapOf(period).Guid},{name},{kind},{day}", mode, kind, start, end);
        }
        if (calendar.EndlessMap.Value is { } endless)
            yield return new($"{endless.Guid},endless,round,{day}", MapMode.Endless, "round", start, end);
    }

    /// <summary>All that have ended within so many days, the oldest first.</summary>
    public IEnumerable<WatchBoard> EndedBefore(DateTime time, int days)
    {
        for (int period = PeriodAt(time.AddDays(-days)); period < PeriodAt(time); period++)
        {
            foreach (WatchBoard board in BoardsOf(period))
                yield return board;
            if ((period + 1) % BoardsPerTerm == 0)
                yield return HonourOf(FloorOf(period, BoardsPerTerm));
        }
    }

    public WatchBoard? Find(string name, DateTime time) =>
        BoardsAt(time).FirstOrDefault(board => board.Name == name) ?? EndedBefore(time, 3 * calendar.TermDays).FirstOrDefault(board => board.Name == name);

    /// <summary>The same board of the time before.</summary>
    public WatchBoard? Before(string name, DateTime time) => Find(name, time) is not { } board ? null
        : EndedBefore(time, 2 * calendar.TermDays).LastOrDefault(other => other.Kind == board.Kind && other.Mode == board.Mode && other.End <= board.Start);
}
