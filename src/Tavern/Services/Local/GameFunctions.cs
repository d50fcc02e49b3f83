namespace Vornhald.Services.Local;

/// <summary>The game server: nobody is banned, every version may play, and the boards are those of the watch.</summary>
sealed class GameFunctions(WatchServer watch)
{
    static readonly string[] boards =
    [
        "getLeaderBoardRule", "getLeaderBoardType", "getLeaderBoardInfo", "getYesterdayLeaderBoardInfo", "getLeaderBoardReward", "getEndlessLeaderBoardReward",
        "getSeasonData", "queryHonorLevelRank", "queryPlayerRecordDetail", "querySelfLikeCount", "clickLikes", "modifyName", "setSelfConfigVisible",
        "setPlayerCard", "uploadData",
    ];

    public IEnumerable<ServerFunction> All =>
        [On("checkBan", static _ => "0"), On("minVersion", static _ => "1.0"),
            .. boards.Select(function => On(function, form => watch.Answer(function, form)))];

    static ServerFunction On(string function, Func<string, string?> answer) => new($"{LocalServers.GameServer}/{function}", answer);
}
