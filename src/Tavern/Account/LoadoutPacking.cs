namespace Vornhald.PlayerData;

/// <summary>What goes into a night.</summary>
public static class LoadoutPacking
{
    /// <summary>A copy, which nothing changes that the player does later.</summary>
    public static Loadout Pack(this Account account, Guid heroGuid, MapConfig map)
    {
        HeroItemData? hero = account.HeroData.GetHeroItemData(heroGuid);
        return new Loadout
        {
            Player = account.UserId,
            Ornament = account.OrnamentData.GetHeroEquippedOrnament(heroGuid)?.Guid ?? default, Breakthroughs = hero?.Breakthroughs ?? 0,
            HeroLevel = hero?.HeroLevel ?? 1, Skills = hero?.Talents ?? 0, Rank = hero?.Rank ?? 0,
            ExtraLives = account.GlobalEnhancementData.ReviveCount,
            Improvements = account.GlobalEnhancementData.GlobalEnhancementDic.Values.SelectMany(static levels => levels.Keys).Distinct()
                .ToDictionary(static improvement => improvement, account.GlobalEnhancementData.GetLevel),
            Weapons = [.. account.WeaponData.WeaponList.Select(static weapon => new LoadoutWeapon
            {
                Guid = weapon.Guid, IsOn = weapon.Enable, Colors = weapon.SupportPartType, Parts = [.. weapon.PartItemList.Select(static part => part.Guid)],
                PartsOn = [.. weapon.PartItemList.Where(static part => part.PartState == PartState.Enable).Select(static part => part.Guid)],
            })],
            Pets = [.. account.PetData.PetItemList.Select(pet => new LoadoutPet
            {
                Guid = pet.Guid, Level = pet.Level, Traits = [.. pet.AttributesList], IsCarried = account.PetData.IsCarryPet(pet.Guid),
            })],
            Props = [.. account.PropData.CarryPropList],
            Imitations = account.PropData.ImitationPropDic.Keys.ToDictionary(static prop => prop, account.PropData.Real),
            CrateColdLevel = account.PropData.AirDropColdLevel, CrateDistanceLevel = account.PropData.AirDropDistanceLevel,
            Drinks = map is ParkourMapConfig ? [] : [.. account.BartendingData.PossessBartendPossessEffectiveDataList], // hardly any would help him run
            Festivals = [.. account.ActivityData.OpenActivityItemList.Select(static festival => festival.Guid)],
            TakesFestivalCoins = account.ActivityData.TakesCoins, Stories = account.StoryData.StagesNow, MissesRecord = account.CdData.NeedPickUp(map.Guid),
            Nights = account.StatisticsData.Nights, IsTaught = account.IsCompleteBeginnerTutorial, HasFoughtAlone = account.IsCompletePlayIndependently,
            HasWon = account.IsPassTheFirstLevel,
        };
    }
}
