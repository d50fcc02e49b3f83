namespace Vornhald.Game;

// What the hero and his weapons did, for tasks, achievements and statistics.
public sealed partial class BattleSettlement
{
    const int Rest = 120, Daring = 2;
    static readonly Guid dangerousWeapon = new("1e3847fa-ce9c-46f6-9bcb-ce61fe8173ed"), edgyDrink = new("577997d8-b216-487f-a6f7-86df23bb5a4f");

    void BookDeeds(Account account)
    {
        foreach (WeaponWork work in Weapons)
            BookWeapon(account, work.Weapon, CountsLess);
        account.AddTaskProgress("KillPerSecond", Weapons.Select(static work => (int)work.KillsPerSecond).DefaultIfEmpty().Max(), CountsLess);
        if (IsVictory && director.BartendPossessEffectDatas.Exists(static drink => drink.isFormula && drink.Guid == edgyDrink))
            account.AddTaskProgress("EdgeRunner", 1, CountsLess);
        BookHero(account, CountsLess);
    }

    /// <summary>A form of the weapon that he made for the first time is marked as new.</summary>
    void BookWeapon(Account account, WeaponDetail weapon, bool hasDrunk)
    {
        if (weapon.IsEvo)
        {
            bool isNew = account.StatisticsData.AddSuperWeapon($"{weapon.WeaponGuid}+{(int)weapon.WeaponEvoType}");
            if (account.WeaponData.GetWeaponItemData(weapon.WeaponGuid) is { } owned)
            {
                PartType[] colours = [.. weapon.BlessParts.Select(static part => part.Type).Distinct()];
                if (isNew)
                    MarkNew(owned, colours);
                if (weapon.WeaponGuid == dangerousWeapon && colours is [PartType.Blue] && director.BartendPossessEffectDatas.Count >= Daring)
                    account.AchievementData.AddProgress("DangerousDrive", 1, hasDrunk);
                foreach (AchievementWeaponConfig feat in Achievements<AchievementWeaponConfig>().Where(feat => feat.WeaponGuid == weapon.WeaponGuid))
                    account.AddTaskProgress(feat.AchievementKey, 1, hasDrunk);
            }
            account.AddTaskProgress("SuperWeapon", 1, hasDrunk);
        }
        foreach (BlessPart part in weapon.BlessParts)
        {
            account.AddTaskProgress($"FlagBless_{part.Type}", 1, hasDrunk);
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

    void BookHero(Account account, bool hasDrunk)
    {
        battle.World.TryGet(Hero, out FanaticismData frenzy);
        battle.World.TryGet(Hero, out MoveData way);
        battle.World.TryGet(Hero, out DefenseData defense);
        foreach ((string key, float amount) in ((string, float)[])
        [
            ("Fanatical", frenzy.FanaticismTotalTimer), ("Pedometer", new Vector2(way.TotalMoveX, way.TotalMoveY).Length()),
            ("HaveRest", way.AchievementFlag ? Rest : 0), ("Damage", battle.Frame.Find<DamageSystem>()!.TotalDamage),
            ("Hit", defense.TotalHit), ("Dominator", IsVictory && defense.TotalHit == 0 ? 1 : 0),
        ])
        {
            if (amount >= 1)
                account.AddTaskProgress(key, (int)Math.Min(amount, int.MaxValue / 2), hasDrunk);
        }
        Raise(account.StatisticsData, AchievementDataType.Collect, "MaxLevel", Level);
        Raise(account.StatisticsData, AchievementDataType.Hide, "StopTime", (int)way.MaxStopTime);
        if (account.HeroData.GetHeroItemData(account.CurrentHeroGuid) is { } owned)
            owned.AddExp(Honor);
        else
            account.AllowTrialHeroHashSet.Remove(account.CurrentHeroGuid); // he was here for one battle
    }

    static void Raise(StatisticsData statistics, AchievementDataType type, string key, int value)
    {
        if (value > statistics.GetStatisticsCount(type, key))
            statistics.SetStatisticsCount(type, key, value);
    }
}
