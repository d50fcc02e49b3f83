namespace Vornhald.Battle.Progression;

/// <summary>What makes weapons stronger besides their parts.</summary>
sealed class WeaponBonuses(HeroGains gains, BattleContext battle) : GainsPart(gains, battle)
{
    readonly List<(int Slot, List<StatModifer> Changes)> slotFeatures = [];

    /// <summary>Strengthens the weapon in this slot, now and whenever it is another one.</summary>
    public void StrengthenSlot(int slot, List<StatModifer> changes)
    {
        slotFeatures.Add((slot, changes));
        if (Weapons.Find(weapon => weapon.Index == slot) is { } present)
            Change(present, changes);
    }

    readonly List<StatModifer> boosts = [];

    /// <summary>Strengthens all weapons, whatever he takes and whatever they become, until <see cref="EndBoost"/>.</summary>
    public void Boost(StatModifer change)
    {
        boosts.Add(change);
        Weapons.ForEach(weapon => Change(weapon, [change]));
    }

    public void EndBoost(StatModifer change)
    {
        if (boosts.Remove(change))
            Weapons.ForEach(weapon => Change(weapon, [change.Opposite]));
    }

    /// <summary>Changes a weapon and its shots that stay for good, which fly with numbers of their own and would never hear of it.</summary>
    public void Change(WeaponDetail weapon, List<StatModifer> changes)
    {
        foreach (StatModifer change in changes)
        {
            World.Get<EquipmentData>(weapon.WeaponEntity).Modify(change);
            foreach (BulletData shot in World.Get<Buf<BulletData>>(weapon.WeaponEntity).Span)
            {
                if (StaysForGood(World, shot))
                    World.Get<EquipmentData>(shot.BulletEntity).Modify(change);
            }
        }
    }

    /// <summary>Whether a shot never ends by itself. Some weapons have one like that beside others that come and go.</summary>
    public static bool StaysForGood(World world, in BulletData shot) =>
        world.TryGet(shot.BulletEntity, out EquipmentData own) && MathUtility.IsInfinity(own.BulletDuration.BasicValue);

    /// <summary>What the hero does for a weapon besides its parts.</summary>
    public void Give(WeaponDetail weapon)
    {
        Battle.Get<HeroFeatures>().EnhanceWeapon(Battle, weapon.WeaponEntity, Hero);
        if (weapon.IsDefault)
            Battle.Get<HeroFeatures>().AddToWeapon(World, weapon.WeaponEntity, Hero);
        Battle.Night?.Drinks.Sharpen(World, weapon.WeaponEntity);
        if (Battle.Get<HeroFeatures>().HasEnhancements) // where everybody fights alike, his pets don't help a new weapon either
            Battle.Get<StagePets>().GetNewWeaponImprove(Battle, weapon.WeaponEntity);
        foreach (var (card, _) in Battle.Get<EndlessFate>().ChangedWeapons.Where(changed => changed.Value == weapon))
            card.Strengthen(Battle, weapon);
        Change(weapon, weapon.TimeLimitedReinforcementConfig?.AddStatModifer ?? []);
        Change(weapon, boosts);
        foreach ((_, List<StatModifer> changes) in slotFeatures.Where(feature => feature.Slot == weapon.Index))
            Change(weapon, changes);
    }
}
