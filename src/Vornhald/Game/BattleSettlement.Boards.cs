namespace Vornhald.Game;

// The night as boards want to know it.
public sealed partial class BattleSettlement
{
    /// <summary>Null for nights that no board counts.</summary>
    BoardScores? Scores => director.Snapshot is not { } snapshot || !snapshot.m_IsLeaderBoard && !director.IsEndless ? null
        : new(Map, director.MapMode, Kills, Rounds, IsVictory ? Seconds : null, new LeaderBoardBattleConfig
        {
            HeroGuid = snapshot.m_HeroGuid, HeroSkinGuid = snapshot.m_HeroSkinGuid, RoundDataList = snapshot.m_RoundData,
            LeaderBoardWeaponDetails = [.. Weapons.Select(static work => new LeaderBoardWeaponDetail(work.Weapon))],
            LeaderBoardPetDetails = [.. snapshot.m_StagePets.Select(Account.Instance.PetData.GetPetItemData).OfType<PetItemData>().Select(static pet => new LeaderBoardPetDetail
            {
                PetGuid = pet.Guid, AttrGuids = [.. pet.AttributesList],
            })],
        });
}
