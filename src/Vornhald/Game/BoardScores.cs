namespace Vornhald.Game;

/// <summary>What a night was worth to the boards.</summary>
/// <param name="Seconds">Until the victory; null without one.</param>
public sealed record BoardScores(MapConfig Map, MapMode Mode, int Kills, int Rounds, float? Seconds, LeaderBoardBattleConfig Night)
{
    static LeaderBoardData Boards => Account.Instance.LeaderBoardData;

    /// <summary>To each open board of this place and kind of night. Who has no name there stays off them.</summary>
    public async Task Send()
    {
        if (string.IsNullOrEmpty(Boards.PlayerName) || !await Boards.QueryLeaderBoardData() || Boards.PlayerName == null)
            return;
        foreach (LeaderBoardTypeData board in Boards.CurrentLeaderBoardTypeDataList.Where(board => board.MapGuid == Map.Guid && board.MapMode == Mode))
        {
            float? score = board.Type switch { "kill" => Kills, "round" => Rounds, "time" => Seconds, _ => null };
            if (score > 0)
                await Boards.UploadMapLeaderBoardData(board, score.Value, Night);
        }
    }

    /// <summary>A night that was given up counts as far as it came, and so nobody tries the same one twice.</summary>
    public static BoardScores? Of(BattleSnapshot battle) => !battle.m_IsLeaderBoard || Database.Get<MapDatabase>()?.Find(battle.m_MapGuid) is not { } map ? null
        : new(map, battle.m_MapMode, battle.m_RoundData.Select(static round => round.KillCount).DefaultIfEmpty().Max(), battle.m_TotalEndlessRound, null, new LeaderBoardBattleConfig
        {
            HeroGuid = battle.m_HeroGuid, HeroSkinGuid = battle.m_HeroSkinGuid, RoundDataList = battle.m_RoundData,
            LeaderBoardWeaponDetails = battle.ShowWeapons().ConvertAll(static weapon => new LeaderBoardWeaponDetail(weapon)),
        });
}
