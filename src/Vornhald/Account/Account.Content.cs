namespace Vornhald.PlayerData;

// What content has for everybody.
public sealed partial class Account
{
    /// <summary>
    /// Gives whatever of it the player lacks: all to a new one, and at each later login what updates have brought. Records
    /// never fill themselves when they are made, for a loaded one keeps nothing of that.
    /// </summary>
    public void AddFromContent()
    {
        m_StatisticsData.LoginAddStatistics();
        m_HeroData.AddFree();
        m_WeaponData.AddFree();
        AddRewardsOfBreakthroughs();
        m_CdData.AddFree();
        m_MapData.AddOpen();
        m_MaterialPackData.AddOpenBoxes(m_MapData);
        m_AchievementData.LoginAddAchievement();
        m_NoviceTaskData.CreateNoviceTask();
        m_NoviceGuidanceTaskData.AddSets();
        m_StoryData.CheckNewStory();
        m_DialogData.AddGuests();
        CheckHeroSkin();
    }

    /// <summary>What breakthroughs of heroes give, for those who had made them before they gave it.</summary>
    internal void AddRewardsOfBreakthroughs()
    {
        foreach (HeroItemData hero in m_HeroData.HeroItemList)
        {
            foreach (LevelDetailDesc level in (Content.Heroes.Find(hero.Guid)?.LevelDetailDescs ?? []).Take(hero.HeroInfluenceLevel))
            {
                switch (level.InfluenceReward)
                {
                    case SuperWeaponRewardBaseConfig form when m_WeaponData.GetWeaponItemData(form.WeaponGuid) is { } weapon
                        && !weapon.SuperWeaponDic.ContainsKey(form.BlessType):
                        weapon.AddBless(form.BlessType);
                        weapon.SetSuperWeaponNew(form.BlessType);
                        break;
                    case OverseasPartRewardConfig part when m_WeaponData.GetWeaponItemData(part.WeaponGuid) is { } weapon
                        && !weapon.PartItemList.Any(owned => owned.Guid == part.PartGuid):
                        weapon.GainPart(part.PartGuid);
                        break;
                }
            }
        }
    }
}
