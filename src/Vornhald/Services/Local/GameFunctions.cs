namespace Vornhald.Services.Local;

/// <summary>The game server without any season: nobody is banned, and no board is open.</summary>
static class GameFunctions
{
    public static IEnumerable<ServerFunction> All =>
    [
        On("checkBan", "0"),
        On("minVersion", "1.0"),
        On("getLeaderBoardRule", "null"),
        On("getLeaderBoardType", "[]"),
    ];

    static ServerFunction On(string function, string answer) => new($"{LocalServers.GameServer}/{function}", _ => answer);
}
