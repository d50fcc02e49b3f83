namespace Vornhald.UI;

// What the hero and his weapons did, for tasks, achievements and statistics.
public sealed partial class BattleSettlement
{
    const int Rest = 120;

    /// <summary>A form of the weapon that he made for the first time is marked as new.</summary>
    void BookWeapon(Account account, WeaponDetail weapon, bool hasDrunk)
    {
        if (weapon.IsEvo)
        {
            bool isNew = account.StatisticsData.AddSuperWeapon($"{weapon.WeaponGuid}+{(int)weapon.WeaponEvoType}");
            if (account.WeaponData.GetWeaponItemData(weapon.WeaponGuid) is { } owned)
            {
                if (isNew)
                    MarkNew(owned, [.. weapon.BlessParts.Select(static part => part.Type).Distinct()]);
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
        Entity hero = battle.Services.CenterControlComponent.GetPlayerEntity;
        battle.World.TryGet(hero, out FanaticismData frenzy);
        battle.World.TryGet(hero, out MoveData way);
        battle.World.TryGet(hero, out DefenseData defense);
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
