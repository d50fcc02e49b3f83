namespace Vornhald.Game;

/// <summary>What the hero and his weapons did, for tasks, achievements and statistics, under the keys that those know.</summary>
sealed class DeedCount(BattleSettlement settlement, BattleSnapshot night, Account account)
{
    const int Rest = 120, Daring = 2;
    const float LastStand = 10;
    static readonly Guid dangerousWeapon = new("1e3847fa-ce9c-46f6-9bcb-ce61fe8173ed"), edgyDrink = new("577997d8-b216-487f-a6f7-86df23bb5a4f");
    static readonly (int Key, string Task)[] feats =
    [
        (LevelStatisticsSystem.HomeRun, "HomeRun"), (LevelStatisticsSystem.Revenge, "Revenge"), (LevelStatisticsSystem.Parasitic, "Parasitic"),
        (LevelStatisticsSystem.Matador, "Matador"), (LevelStatisticsSystem.ShellBreaking, "ShellBreaking"),
    ];

    NightDeeds Deeds => night.m_Deeds;

    void Count(string task, int amount) => account.AddTaskProgress(task, amount, settlement.CountsLess);

    /// <summary>Counts what a night brought, whether it was won or lost.</summary>
    public void CountNight(MapConfig map)
    {
        foreach ((string task, int amount) in ((string, int)[])
        [
            ("Experience", (int)Deeds.TotalExp), ("Treasure", night.m_TreasureChestCount), ("Kill", settlement.Kills), ("Live", (int)settlement.Seconds),
            ("DeathCounter", settlement.Deaths), ("Death", settlement.Deaths), ("Times", 1), ($"Map{map.MapIndex}", 1), ("Chest", night.m_TreasureChestCount),
            ("Survival", (int)settlement.Seconds), ($"HeroSurvival_{night.m_HeroGuid}", (int)settlement.Seconds),
        ])
            Count(task, amount);
        foreach ((int kind, int count) in Deeds.KilledKinds)
        {
            if (Content.Enemies.Values.ElementAtOrDefault(kind) is { } creature) // another version may know more of them
                Count($"Hunter_{creature.Guid}", count);
        }
        foreach ((int key, string task) in feats)
        {
            if (Deeds.KilledKinds.ContainsKey(key))
                Count(task, 1);
        }
        foreach ((int key, string task) in ((int, string)[])[(LevelStatisticsSystem.EliteKey, "KillElite"), (LevelStatisticsSystem.BossKey, "KillBoss")])
        {
            if (Deeds.KilledKinds.TryGetValue(key, out int count))
                Count(task, count);
        }
    }

    public void CountVictory(MapConfig map)
    {
        if (map is ParkourMapConfig)
        {
            account.AddTaskProgress("ParkourVictory", 1, settlement.HasDrunk);
            return;
        }
        var tasks = new List<string> { $"MapVictory{map.MapIndex}", "Victory", "WinTimes", $"HeroVictory_{night.m_HeroGuid}" };
        if (settlement.Mode == MapMode.Nightmare)
            tasks.AddRange(["NightmareVictory", $"MapNightmareVictory{map.MapIndex}"]);
        if (settlement.Mode == MapMode.Normal)
            tasks.Add($"MapNormalVictory{map.MapIndex}");
        if (night.m_TreasureChestCount == 0)
            tasks.Add("Challenger");
        tasks.AddRange(Achievements<AchievementMapConfig>().Where(feat => feat.MapGuid == map.Guid).Select(static feat => feat.AchievementKey));
        foreach (string task in tasks)
            Count(task, 1);
        if (night.m_Hp <= LastStand && Achievements<AchievementCountConfig>()
            .FirstOrDefault(static feat => feat.AchievementKey == "DesperateSurvival") is { } narrow)
            Count(narrow.AchievementKey, narrow.AchievementTarget);
    }

    public void CountWork()
    {
        foreach (WeaponWork work in settlement.Weapons)
            CountWeapon(work.Weapon);
        Count("KillPerSecond", settlement.Weapons.Select(static work => (int)work.KillsPerSecond).DefaultIfEmpty().Max());
        if (settlement.IsVictory && night.m_LiquorPossessEffectData.Exists(static drink => drink.isFormula && drink.Guid == edgyDrink))
            Count("EdgeRunner", 1);
        CountHero();
    }

    /// <summary>A form of the weapon that he made for the first time is marked as new.</summary>
    void CountWeapon(WeaponDetail weapon)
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
                    account.AchievementData.AddProgress("DangerousDrive", 1, settlement.CountsLess);
                foreach (AchievementWeaponConfig feat in Achievements<AchievementWeaponConfig>().Where(feat => feat.WeaponGuid == weapon.WeaponGuid))
                    Count(feat.AchievementKey, 1);
            }
            Count("SuperWeapon", 1);
        }
        foreach (BlessPart part in weapon.BlessParts)
        {
            Count($"FlagBless_{part.Type}", 1);
            account.StatisticsData.AddBless($"{(int)part.Type}");
        }
        foreach (WeaponPart part in weapon.WeaponParts)
            account.StatisticsData.AddPart(part.PartConfig.Kind.ToString());
    }

    static void MarkNew(WeaponItemData weapon, PartType[] colours)
    {
        if (colours.Length == 1)
            weapon.SetSuperWeaponNew(colours[0]);
        else if (colours.Length > 1)
            weapon.SetBasicSuper();
    }

    static IEnumerable<T> Achievements<T>() where T : AchievementConfig => Database.Get<AchievementDatabase>().Values.OfType<T>();

    void CountHero()
    {
        foreach ((string key, float amount) in ((string, float)[])
        [
            ("Fanatical", night.m_FanaticismStatusTotalTime), ("Pedometer", Deeds.Way), ("HaveRest", Deeds.HasRested ? Rest : 0),
            ("Damage", Deeds.Damage), ("Hit", Deeds.Hits), ("Dominator", settlement.IsVictory && night.m_TotalHit == 0 ? 1 : 0),
        ])
        {
            if (amount >= 1)
                Count(key, (int)Math.Min(amount, int.MaxValue / 2));
        }
        Raise(account.StatisticsData, AchievementDataType.Collect, "MaxLevel", settlement.Level);
        Raise(account.StatisticsData, AchievementDataType.Hide, "StopTime", (int)Deeds.LongestStop);
        if (account.HeroData.GetHeroItemData(night.m_HeroGuid) is { } owned)
            owned.AddFame(settlement.Fame);
        else
            account.AllowTrialHeroHashSet.Remove(night.m_HeroGuid); // he was here for one battle
    }

    static void Raise(StatisticsData statistics, AchievementDataType type, string key, int value)
    {
        if (value > statistics.GetStatisticsCount(type, key))
            statistics.SetStatisticsCount(type, key, value);
    }
}
