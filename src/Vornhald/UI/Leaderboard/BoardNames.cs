namespace Vornhald.UI;

/// <summary>What screens call boards and their seasons, as the server names them.</summary>
static class BoardNames
{
    /// <summary>The name is the key of a text; what follows a "#" only keeps terms apart.</summary>
    public static string OfSeason(string? name) => name == null ? "" : Ls(TextMarks.Plain(name).Split('#')[0]);

    /// <summary>The name of the kind of nights that count, or the season's for the board of honour.</summary>
    public static string ModeName(this LeaderBoardTypeData board) => board.Type == "honor" ? OfSeason(board.Name.Replace(LeaderBoardRule.Honour, ""))
        : board.MapMode == MapMode.None ? "" : Ls($"Watch.{board.MapMode}");
}
