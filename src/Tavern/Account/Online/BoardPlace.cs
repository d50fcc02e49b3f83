namespace Vornhald.PlayerData;

/// <summary>The player among all who stand on a board.</summary>
public sealed record BoardPlace(LeaderBoardTypeData Board, int Place, int All);
