namespace Vornhald.PlayerData;

/// <summary>What content has for everybody.</summary>
public static class ContentForAll
{
    /// <summary>
    /// Gives whatever of it the player lacks: all to a new one, and at each later login what updates have brought. Records
    /// never fill themselves when they are made, for a loaded one keeps nothing of that.
    /// </summary>
    public static void AddFromContent(this Account account)
    {
        account.StatisticsData.LoginAddStatistics();
        account.HeroData.AddFree();
        account.WeaponData.AddFree();
        account.AddRewardsOfBreakthroughs();
        account.CdData.AddFree();
        account.MapData.AddOpen();
        account.MaterialPackData.AddOpenBoxes(account.MapData);
        account.AchievementData.LoginAddAchievement();
        account.HeroData.CountHeroes();
        account.NoviceTaskData.CreateNoviceTask();
        account.NoviceGuidanceTaskData.AddSets();
        account.StoryData.CheckNewStory();
        account.DialogData.AddGuests();
        account.CheckHeroSkin();
        account.HeroData.Climb();
    }

    /// <summary>What breakthroughs of heroes give, for those who had made them before they gave it.</summary>
    internal static void AddRewardsOfBreakthroughs(this Account account)
    {
        foreach (HeroItemData hero in account.HeroData.HeroItemList)
        {
            foreach (LevelDetailDesc level in (Content.Heroes.Find(hero.Guid)?.LevelDetailDescs ?? []).Take(hero.Breakthroughs))
            {
                switch (level.InfluenceReward)
                {
                    case SuperWeaponRewardBaseConfig form when account.WeaponData.GetWeaponItemData(form.WeaponGuid) is { } weapon
                        && !weapon.SuperWeaponDic.ContainsKey(form.BlessType):
                        weapon.AddBless(form.BlessType);
                        weapon.SetSuperWeaponNew(form.BlessType);
                        break;
                    case OverseasPartRewardConfig part when account.WeaponData.GetWeaponItemData(part.WeaponGuid) is { } weapon
                        && !weapon.PartItemList.Any(owned => owned.Guid == part.PartGuid):
                        weapon.GainPart(part.PartGuid);
                        break;
                }
            }
        }
    }
}
