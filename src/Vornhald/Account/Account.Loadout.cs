namespace Vornhald.PlayerData;

// What goes into a night.
public sealed partial class Account
{
    /// <summary>A copy, which nothing changes that the player does later.</summary>
    public Loadout Pack(Guid heroGuid, MapConfig map)
    {
        HeroItemData? hero = m_HeroData.GetHeroItemData(heroGuid);
        return new Loadout
        {
            Ornament = m_OrnamentData.GetHeroEquipedOrnament(heroGuid)?.Guid ?? default, Breakthroughs = hero?.HeroInfluenceLevel ?? 0, HeroLevel = hero?.HeroLevel ?? 1, Skills = hero?.HeroProficiencyLevel ?? 0, Rank = hero?.Level ?? 0,
            ExtraLives = m_GlobalEnhancementData.ReviveCount,
            Improvements = m_GlobalEnhancementData.GlobalEnhancementDic.Values.SelectMany(static levels => levels.Keys).Distinct()
                .ToDictionary(static improvement => improvement, m_GlobalEnhancementData.GetLevel),
            Weapons = [.. m_WeaponData.WeaponList.Select(static weapon => new LoadoutWeapon
            {
                Guid = weapon.Guid, IsOn = weapon.Enable, Colors = weapon.SupportPartType, Parts = [.. weapon.PartItemList.Select(static part => part.Guid)],
                PartsOn = [.. weapon.PartItemList.Where(static part => part.PartState == PartState.Enable).Select(static part => part.Guid)],
            })],
            Pets = [.. m_PetData.PetItemList.Select(pet => new LoadoutPet
            {
                Guid = pet.Guid, Level = pet.Level, Traits = [.. pet.AttributesList], IsCarried = m_PetData.IsCarryPet(pet.Guid),
            })],
            Props = [.. m_PropData.CarryPropList], Imitations = new(m_PropData.ImitationPropDic),
            CrateColdLevel = m_PropData.AirDropColdLevel, CrateDistanceLevel = m_PropData.AirDropDistanceLevel,
            Drinks = [.. m_BartendingData.PossessBartendPossessEffectiveDataList],
            Festivals = [.. m_ActivityData.OpenActivityItemList.Select(static festival => festival.Guid)],
            TakesFestivalCoins = m_ActivityData.TakesCoins, Stories = m_StoryData.StagesNow, MissesRecord = m_CdData.NeedPickUp(map.Guid),
            Nights = m_StatisticsData.Nights, IsTaught = m_IsCompleteBeginnerTutorial, HasFoughtAlone = m_IsCompletePlayIndependently, HasWon = IsPassTheFirstLevel,
        };
    }
}
