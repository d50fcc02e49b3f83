namespace Vornhald.PlayerData;

/// <summary>What a night was worth to the boards. The account keeps it until they have it.</summary>
[SavedAs("Vornhald.BoardScores")]
public sealed class BoardScores
{
    public Guid Map;
    public MapMode Mode;
    public DateTime Begun;
    public int Kills, Rounds;
    /// <summary>The time until the victory; 0 without one.</summary>
    public float Seconds;
    /// <summary>The hero and his weapons, as boards show them.</summary>
    public string Night = "";

    /// <summary>Sends them to each board that was open for this place and kind of night when it began. True when nothing is left to be sent.</summary>
    /// <param name="asksAgain">The player looks at the result of this night, and can decide what becomes of it.</param>
    public async Task<bool> Send(LeaderBoardData boards, Func<Task<bool>>? asksAgain)
    {
        if (!await boards.QueryLeaderBoardData() || !Account.HasInstance || Account.Instance.LeaderBoardData != boards)
            return false; // or somebody else plays now, under whose name it would go there
        LeaderBoardTypeData[] open = OpenFor(boards);
        if (open.Length == 0 && Mode != MapMode.Endless && asksAgain != null) // it has closed meanwhile
            SendUIMessage(TavernNews.Refused, Ls("LeaderBoardBattleExpire"));
        if (string.IsNullOrEmpty(boards.PlayerName))
            return open.Length == 0; // somebody else has his name here, and he has to choose another one first
        bool isSent = true;
        foreach (LeaderBoardTypeData board in open)
        {
            float score = board.Type switch { "kill" => Kills, "round" => Rounds, "time" => Seconds, _ => 0 };
            if (score > 0 && float.IsFinite(score))
                isSent &= await boards.UploadMapLeaderBoardData(board, score, Night, isSent ? asksAgain : null); // once a night
        }
        return isSent;
    }

    LeaderBoardTypeData[] OpenFor(LeaderBoardData boards) =>
        [.. boards.CurrentLeaderBoardTypeDataList.Where(board => board.MapGuid == Map && board.MapMode == Mode && board.IsOpenAt(Begun))];

    /// <summary>Where the player stands once all has been sent. Who has no name there stays off the boards.</summary>
    public async Task<IReadOnlyList<BoardPlace>> Places(LeaderBoardData boards, Task sent)
    {
        await sent;
        var places = new List<BoardPlace>();
        foreach (LeaderBoardTypeData board in string.IsNullOrEmpty(boards.PlayerName) ? [] : OpenFor(boards))
        {
            if (await boards.QueryRanking(board.Name) is { } all && all.FindIndex(static one => one.UserId == Account.Instance.UserId) is >= 0 and var ahead)
                places.Add(new(board, ahead + 1, all.Count));
        }
        return places;
    }
}
