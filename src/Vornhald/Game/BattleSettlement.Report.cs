namespace Vornhald.Game;

// The night in figures, for those who balance the game.
public sealed partial class BattleSettlement
{
    void Report(Account account, bool wasAlone)
    {
        if (account.HeroData.GetHeroItemData(night.m_HeroGuid) is not { } hero)
            return;
        string mapKey = $"{Map!.MapIndex}-{Mode}";
        int Explored(string key) => account.StatisticsData.GetStatisticsCount(AchievementDataType.Explore, key);
        GameHost.Current.Analytics.Track("dungeon_finish",
            ("dungeon_mode", $"{Mode}"), ("dungeon_id", Map.Name.Key),
            ("strengthen", Database.Get<TimeLimitedReinforcementDatabase>().Find(night.m_SelectTimeLimitedReinforcement)?.Name.Key ?? ""),
            ("death_num", Deaths), ("kill_num", Kills), ("gold_get", Coins), ("is_win", IsVictory), ("is_play_Independently", wasAlone),
            ("is_first_challenge", Explored(mapKey) == 1), ("is_first_win", IsVictory && Explored(mapKey + "-Win") == 1),
            ("survival_time", Seconds), ("influence_value", Fame), ("enhancement_level", account.GlobalEnhancementLevel),
            ("total_battle_count", Explored("Times")), ("map_battle_count", Explored(mapKey)),
            ("hero_name", Content.Heroes.Find(hero.Guid)?.Name.Key ?? ""), ("hero_level", hero.HeroLevel),
            ("hero_influence_Level", hero.Breakthroughs), ("hero_proficiency_level", hero.Talents),
            ("weapon_detail", Weapons.Select(static work => new Dictionary<string, string>
            {
                ["weapon_name"] = work.Weapon.WeaponConfig.Name.Key, ["weapon_guid"] = $"{work.Weapon.WeaponGuid}",
                ["weapon_evo"] = $"{work.Weapon.WeaponEvoType}",
            })));
    }
}
