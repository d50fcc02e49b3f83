using KillStatistics = Vornhald.Battle.Combat.LevelStatisticsSystem;

namespace Vornhald.Game;

// What the hero and his weapons did, for tasks, achievements and statistics, under the keys that those know.
public sealed partial class BattleSettlement
{
    const int Rest = 120, Daring = 2;
    const float LastStand = 10;
    static readonly Guid dangerousWeapon = new("1e3847fa-ce9c-46f6-9bcb-ce61fe8173ed"), edgyDrink = new("577997d8-b216-487f-a6f7-86df23bb5a4f");
    static readonly (int Key, string Task)[] feats =
    [
        (KillStatistics.HomeRun, "HomeRun"), (KillStatistics.Revenge, "Revenge"), (KillStatistics.Parasitic, "Parasitic"),
        (KillStatistics.Matador, "Matador"), (KillStatistics.ShellBreaking, "ShellBreaking"),
    ];

    /// <summary>Whatever became of it.</summary>
    void CountNight(Account account, MapConfig map)
    {
        foreach ((string task, int amount) in ((string, int)[])
        [
            ("Experience", (int)Deeds.TotalExp), ("Treasure", night.m_TreasureChestCount), ("Coin", Coins), ("GoldenCoins", Coins),
            ("Kill", Kills), ("Live", (int)Seconds), ("DeathCounter", Deaths), ("Death", Deaths), ("Times", 1),
            ($"Map{map.MapIndex}", 1), ("Chest", night.m_TreasureChestCount), ("Survival", (int)Seconds),
            ($"HeroSurvival_{night.m_HeroGuid}", (int)Seconds),
        ])
            account.AddTaskProgress(task, amount, CountsLess);
        foreach ((int kind, int count) in Deeds.KilledKinds)
        {
            if (kind >= 0)
                account.AddTaskProgress($"Hunter_{Database.Get<EnemyDatabase>()!.Values[kind].Guid}", count, CountsLess);
        }
        foreach ((int key, string task) in feats)
        {
            if (Deeds.KilledKinds.ContainsKey(key))
                account.AddTaskProgress(task, 1, CountsLess);
        }
        foreach ((int key, string task) in ((int, string)[])[(KillStatistics.EliteKey, "KillElite"), (KillStatistics.BossKey, "KillBoss")])
        {
            if (Deeds.KilledKinds.TryGetValue(key, out int count))
                account.AddTaskProgress(task, count, CountsLess);
        }
    }

    void CountVictory(Account account, MapConfig map)
    {
        if (map is ParkourMapConfig)
        {
            account.AddTaskProgress("ParkourVictory", 1, CountsLess);
            return;
        }
        var tasks = new List<string> { $"MapVictory{map.MapIndex}", "Victory", "WinTimes", $"HeroVictory_{night.m_HeroGuid}" };
        if (Mode == MapMode.Nightmare)
            tasks.AddRange(["NightmareVictory", $"MapNightmareVictory{map.MapIndex}"]);
        if (Mode == MapMode.Normal)
            tasks.Add($"MapNormalVictory{map.MapIndex}");
        if (night.m_TreasureChestCount == 0)
            tasks.Add("Challenger");
        tasks.AddRange(Achievements<AchievementMapConfig>().Where(feat => feat.MapGuid == map.Guid).Select(static feat => feat.AchievementKey));
        foreach (string task in tasks)
            account.AddTaskProgress(task, 1, CountsLess);
        if (night.m_Hp <= LastStand && Achievements<AchievementCountConfig>().FirstOrDefault(static feat => feat.AchievementKey == "DesperateSurvival") is { } narrow)
            account.AddTaskProgress(narrow.AchievementKey, narrow.AchievementTarget, CountsLess);
    }

    void BookDeeds(Account account)
    {
        foreach (WeaponWork work in Weapons)
            BookWeapon(account, work.Weapon);
        account.AddTaskProgress("KillPerSecond", Weapons.Select(static work => (int)work.KillsPerSecond).DefaultIfEmpty().Max(), CountsLess);
        if (IsVictory && night.m_LiquorPossessEffectData.Exists(static drink => drink.isFormula && drink.Guid == edgyDrink))
            account.AddTaskProgress("EdgeRunner", 1, CountsLess);
        BookHero(account);
    }

    /// <summary>A form of the weapon that he made for the first time is marked as new.</summary>
    void BookWeapon(Account account, WeaponDetail weapon)
    {
        if (weapon.IsEvo)
        {
            bool isNew = account.StatisticsData.AddSuperWeapon($"{weapon.WeaponGuid}+{(int)weapon.WeaponEvoType}");
            if (account.WeaponData.GetWeaponItemData(weapon.WeaponGuid) is { } owned)
            {
                PartType[] colours = [.. weapon.BlessParts.Select(static part => part.Type).Distinct()];
                if (isNew)
                    MarkNew(owned, colours);
                if (weapon.WeaponGuid == dangerousWeapon && colours is [PartType.Blue] && night.m_LiquorPossessEffectData.Count >= Daring)
                    account.AchievementData.AddProgress("DangerousDrive", 1, CountsLess);
                foreach (AchievementWeaponConfig feat in Achievements<AchievementWeaponConfig>().Where(feat => feat.WeaponGuid == weapon.WeaponGuid))
                    account.AddTaskProgress(feat.AchievementKey, 1, CountsLess);
            }
            account.AddTaskProgress("SuperWeapon", 1, CountsLess);
        }
        foreach (BlessPart part in weapon.BlessParts)
        {
            account.AddTaskProgress($"FlagBless_{part.Type}", 1, CountsLess);
            account.StatisticsData.AddBless($"{(int)part.Type}");
        }
        foreach (WeaponPart part in weapon.WeaponParts)
            account.StatisticsData.AddPart(part.PartConfig.Guid.ToString());
    }

    static void MarkNew(WeaponItemData weapon, PartType[] colours)
    {
        if (colours.Length == 1)
            weapon.SetSuperWeaponNew(colours[0]);
        else if (colours.Length > 1)
            weapon.SetBasicSuper();
    }

    static IEnumerable<T> Achievements<T>() where T : AchievementConfig => Database.Get<AchievementDatabase>()?.Values.OfType<T>() ?? [];

    void BookHero(Account account)
    {
        foreach ((string key, float amount) in ((string, float)[])
        [
            ("Fanatical", night.m_FanaticismStatusTotalTime), ("Pedometer", Deeds.Way), ("HaveRest", Deeds.HasRested ? Rest : 0),
            ("Damage", Deeds.Damage), ("Hit", Deeds.Hits), ("Dominator", IsVictory && night.m_TotalHit == 0 ? 1 : 0),
        ])
        {
            if (amount >= 1)
                account.AddTaskProgress(key, (int)Math.Min(amount, int.MaxValue / 2), CountsLess);
        }
        Raise(account.StatisticsData, AchievementDataType.Collect, "MaxLevel", Level);
        Raise(account.StatisticsData, AchievementDataType.Hide, "StopTime", (int)Deeds.LongestStop);
        if (account.HeroData.GetHeroItemData(night.m_HeroGuid) is { } owned)
            owned.AddExp(Honor);
        else
            account.AllowTrialHeroHashSet.Remove(night.m_HeroGuid); // he was here for one battle
    }

    static void Raise(StatisticsData statistics, AchievementDataType type, string key, int value)
    {
        if (value > statistics.GetStatisticsCount(type, key))
            statistics.SetStatisticsCount(type, key, value);
    }
}
