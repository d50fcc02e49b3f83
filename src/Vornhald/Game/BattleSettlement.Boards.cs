using System.Text.Json;

namespace Vornhald.Game;

// The night as boards want to know it.
public sealed partial class BattleSettlement
{
    /// <summary>Null for nights that no board counts. One that was given up counts as far as it came, so nobody tries the same one twice.</summary>
    BoardScores? Scores => Map == null || !night.m_IsLeaderBoard && !IsEndless ? null : new()
    {
        Map = Map.Guid, Mode = Mode, Begun = night.m_StartDateTime, Kills = Kills, Rounds = Rounds, Seconds = IsVictory ? Seconds : 0,
        Night = JsonSerializer.Serialize(new LeaderBoardBattleConfig
        {
            HeroGuid = night.m_HeroGuid, HeroSkinGuid = night.m_HeroSkinGuid, RoundDataList = night.m_RoundData,
            LeaderBoardWeaponDetails = [.. Weapons.Select(static work => new LeaderBoardWeaponDetail(work.Weapon))],
            LeaderBoardPetDetails = [.. night.m_StagePets.Select(Account.Instance.PetData.GetPetItemData).OfType<PetItemData>()
                .Select(static pet => new LeaderBoardPetDetail
            {
                PetGuid = pet.Guid, AttrGuids = [.. pet.AttributesList],
            })],
        }, SaveComponent.FieldsToo),
    };

    /// <summary>Asked above the result, which may only be coming, and not in the middle of the next night.</summary>
    static async Task<bool> WantsToSendAgain()
    {
        await Wait.Until(static () => !UIComponent.Current.IsBetweenForms);
        return (BattleContext.Current == null || UIComponent.Current.Has<ResultUIForm>())
            && await Dialogs.Ask(Ls("Tip"), Ls("UploadScoreFailed"), Ls("Retry"));
    }
}
