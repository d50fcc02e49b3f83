namespace Vornhald.Game;

/// <summary>What a night was worth to the boards.</summary>
/// <param name="Seconds">Until the victory; null without one.</param>
public sealed record BoardScores(MapConfig Map, MapMode Mode, DateTime Begun, int Kills, int Rounds, float? Seconds, LeaderBoardBattleConfig Night)
{
    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    /// <summary>
    /// To each board of this place and kind of night on which it began. Who has no name there stays off them. Tells where the
    /// player now stands.
    /// </summary>
    public async Task<IReadOnlyList<BoardPlace>> Send()
    {
        if (string.IsNullOrEmpty(Boards.PlayerName) || !await Boards.QueryLeaderBoardData() || Boards.PlayerName == null)
            return [];
        LeaderBoardTypeData[] open = [.. Boards.CurrentLeaderBoardTypeDataList.Where(board => board.MapGuid == Map.Guid && board.MapMode == Mode && board.IsOpenAt(Begun))];
        if (open.Length == 0 && Mode != MapMode.Endless) // it has closed meanwhile
            RightTips.ShowTips(Ls("LeaderBoardBattleExpire"));
        var places = new List<BoardPlace>();
        foreach (LeaderBoardTypeData board in open)
        {
            float? score = board.Type switch { "kill" => Kills, "round" => Rounds, "time" => Seconds, _ => null };
            if (score > 0)
                await Boards.UploadMapLeaderBoardData(board, score.Value, Night);
            if (await Boards.QueryRanking(board.Name) is { } all && all.FindIndex(static one => one.UserId == Account.Instance.UserId) is >= 0 and var ahead)
                places.Add(new(board, ahead + 1, all.Count));
        }
        return places;
    }
}

/// <summary>The player among all who stand on a board.</summary>
public sealed record BoardPlace(LeaderBoardTypeData Board, int Place, int All);
