using System.Globalization;

namespace Vornhald.Services;

/// <summary>The season of ranked battles.</summary>
public sealed record LeaderBoardRule
{
    public bool Maintenance { get; init; }
    public string? SeasonNo { get; init; }
    public string? SeasonName { get; init; }
    public DateTime SeasonStartTime { get; init; }
    public LeaderBoardMapData? MapData { get; init; }
    public LeaderBoardMapData? EndlessMapData { get; init; }
    public const string Honour = "_HonorLevel";
    public string HonorBoard => SeasonName + Honour;

    /// <summary>Drinks of the season.</summary>
    public string? Bartending1 { get; init; }
    public string? Bartending2 { get; init; }
}

/// <summary>A map on which ranked battles are fought for a while.</summary>
public sealed record LeaderBoardMapData(string? MapId, DateTime StartTime, DateTime EndTime);

/// <summary>A place on a board. Where time counts, the score is a number of seconds.</summary>
public sealed record LeaderBoardItemData(string? UserId, string? Name, string? Score);

/// <summary>An open board. Its name tells what it ranks: "map,mode,kind", or a season's name for the board of honour.</summary>
public sealed record LeaderBoardTypeData
{
    public string Name { get; init; } = "";
    public string StartTime { get; init; } = "";
    public string EndTime { get; init; } = "";
    public string? OrderBy { get; init; }

    public Guid MapGuid { get; private set; }
    public MapMode MapMode { get; private set; }
    public string? Type { get; private set; }

    public void Init()
    {
        if (Name.Split(',') is [var map, var mode, var kind, ..])
        {
            MapGuid = Guid.TryParse(map, out Guid guid) ? guid : default;
            MapMode = mode switch { "standard" => MapMode.Standard, "wild" => MapMode.Wild, "endless" => MapMode.Endless, _ => MapMode };
            Type = kind;
        }
        else if (Name.Contains("HonorLevel", StringComparison.Ordinal))
            Type = "honor";
    }

    public string GetLocName() => KeyOf(Type) is { } key ? Ls(key) : "";

    /// <summary>The key of the text that says what a board ranks.</summary>
    public static string? KeyOf(string? kind) => kind switch
    {
        "kill" => "KillLeaderBoard",
        "time" => "TimeLeaderBoard",
        "round" => "EndlessRoundLeaderBoard",
        "honor" => "HonorLevelLeaderBoard",
        _ => null,
    };

    public DateTime EndDateTime => Read(EndTime) ?? default;

    /// <summary>A board without times that can be read is never open.</summary>
    public bool IsOpenAt(DateTime time) => Read(StartTime) < time && time < Read(EndTime);

    static DateTime? Read(string time) => DateTime.TryParse(time, CultureInfo.InvariantCulture, out DateTime read) ? read : null;

    /// <summary>Boards may ask for a newer version of the game. Null when nobody answers.</summary>
    public static async Task<bool?> IsTooOld(ServerComponent server, string marketPlatform) =>
        await server.Post("minVersion", ("marketPlatform", marketPlatform)) is not { } least
        ? null : Version.TryParse(least, out Version? needed) && Version.Parse(Host.AppVersion) < needed;

    /// <summary>Null when a battle that was begun then still counts, else the text that tells why it doesn't.</summary>
    public static async Task<string?> WhyNot(ServerComponent server, string marketPlatform, LeaderBoardData boards, Guid map, MapMode mode, DateTime begun)
    {
        const string NoAnswer = "ServerErrorCode5", Expired = "LeaderBoardBattleExpire";
        if (await IsTooOld(server, marketPlatform) is not { } isTooOld)
            return NoAnswer;
        if (isTooOld)
            return Expired;
        if (!await boards.QueryLeaderBoardData(server))
            return NoAnswer;
        return boards.CurrentLeaderBoardTypeDataList.Exists(board => board.MapGuid == map && board.MapMode == mode && board.IsOpenAt(begun)) ? null : Expired;
    }
}
