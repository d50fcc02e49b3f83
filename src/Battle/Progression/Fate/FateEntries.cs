namespace Vornhald.Battle.Progression;

/// <summary>What a card of fate or a curse does, and takes back when it is over.</summary>
public abstract class FateCardEntry
{
    public abstract void Invoke(BattleContext battle, Entity hero);
    public abstract void Remove(BattleContext battle, Entity hero);
}

/// <summary>Adds to a number, and later takes the same away.</summary>
public abstract class FateValueEntry : FateCardEntry
{
    public float Value;

    public sealed override void Invoke(BattleContext battle, Entity hero) => Add(battle, hero, Value);
    public sealed override void Remove(BattleContext battle, Entity hero) => Add(battle, hero, -Value);
    protected abstract void Add(BattleContext battle, Entity hero, float value);
}

/// <summary>Forbids something for a while.</summary>
public abstract class FateBanEntry : FateCardEntry
{
    public sealed override void Invoke(BattleContext battle, Entity hero) => Ban(battle, hero, true);
    public sealed override void Remove(BattleContext battle, Entity hero) => Ban(battle, hero, false);
    protected abstract void Ban(BattleContext battle, Entity hero, bool isBanned);
}

public sealed class SpeedEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<SpeedData>(hero).FixValue.Constant += value;
}

/// <summary>Changes his hit points: 0.1 is 10 % more.</summary>
public sealed class MaxHpEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<HPData>(hero).ModifyMaxValue(ratio: true, value);
}

public sealed class DefenseEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<DefenseData>(hero).DamageReduction += value;
}

public sealed class LuckyEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<Player>(hero).Lucky.BasicValue += value;
}

public sealed class HpRecoveryEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<HPData>(hero).HpRecovery += value;
}

public sealed class PickRangeEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value) => battle.World.Get<Player>(hero).PickRange.BasicValue += value;
}

/// <summary>Revivals that are used up meanwhile don't come back.</summary>
public sealed class ReviveCountEntry : FateValueEntry
{
    protected override void Add(BattleContext battle, Entity hero, float value)
    {
        ref MechanicsData rules = ref battle.World.Get<MechanicsData>(hero);
        int change = Math.Max((int)value, -rules.LentReviveCount);
        (rules.ReviveCount, rules.LentReviveCount) = (rules.ReviveCount + change, rules.LentReviveCount + change);
    }
}

public sealed class NoDefenseEntry : FateBanEntry
{
    protected override void Ban(BattleContext battle, Entity hero, bool isBanned) => battle.World.Get<DefenseData>(hero).NoDefense = isBanned;
}

public sealed class NoHpRecoveryEntry : FateBanEntry
{
    protected override void Ban(BattleContext battle, Entity hero, bool isBanned) => battle.World.Get<HPData>(hero).NoHpRecovery = isBanned;
}

public sealed class NoReviveCountEntry : FateBanEntry
{
    protected override void Ban(BattleContext battle, Entity hero, bool isBanned) => battle.World.Get<MechanicsData>(hero).NoReviveCount = isBanned;
}

public sealed class NoLuckyEntry : FateBanEntry
{
    protected override void Ban(BattleContext battle, Entity hero, bool isBanned) => Force(ref battle.World.Get<Player>(hero).Lucky, isBanned, 0);

    internal static void Force(ref FloatNumeric stat, bool isForced, float value)
    {
        if (isForced)
            stat.SetValue(value);
        else
            stat.RemoveSetValue();
    }
}

/// <summary>Lets him take only the things that he steps on.</summary>
public sealed class NoPickRangeEntry : FateBanEntry
{
    protected override void Ban(BattleContext battle, Entity hero, bool isBanned) =>
        NoLuckyEntry.Force(ref battle.World.Get<Player>(hero).PickRange, isBanned, 1);
}

/// <summary>Changes one of his weapons: the first, or any. It counts for the whole, whatever parts are on it.</summary>
public abstract class ChangeWeaponEntry(StatType stat) : FateCardEntry
{
    public bool IsMainWeapon;
    /// <summary>How much more it becomes: 0.1 is 10 %.</summary>
    public float Radio;

    StatModifer Change => new() { StatType = stat, ModiferType = ModiferType.BasicScale, Value = 1 + Radio };

    public sealed override void Invoke(BattleContext battle, Entity hero)
    {
        List<WeaponDetail> useful = IsMainWeapon ? [] : battle.Gains.WeaponDictionary.FindAll(weapon => weapon.HasUseFor(stat));
        WeaponDetail? drawn = useful.Count > 0 ? useful[battle.World.Random.NextInt(useful.Count)] : battle.Gains.GetWeaponDetail(IsMainWeapon);
        if (drawn != null)
            Move(battle, drawn);
    }

    internal void Move(BattleContext battle, WeaponDetail weapon)
    {
        Remove(battle, Entity.Null);
        battle.Get<EndlessFate>().ChangedWeapons[this] = weapon;
        Strengthen(battle, weapon);
        battle.Gains.RenewShots(weapon);
    }

    /// <summary>Strengthens a weapon, also when it has evolved meanwhile.</summary>
    internal void Strengthen(BattleContext battle, WeaponDetail weapon) => battle.World.Get<EquipmentData>(weapon.WeaponEntity).Modify(Change);

    public sealed override void Remove(BattleContext battle, Entity hero)
    {
        if (!battle.Get<EndlessFate>().ChangedWeapons.Remove(this, out WeaponDetail? weapon) || !battle.Gains.WeaponDictionary.Contains(weapon))
            return;
        battle.World.Get<EquipmentData>(weapon.WeaponEntity).Modify(Change.Opposite);
        battle.Gains.RenewShots(weapon);
    }
}

/// <summary>Adds shots to a volley: 1 is twice as many. Only whole numbers make sense.</summary>
public sealed class ChangeWeaponBulletCnt() : ChangeWeaponEntry(StatType.BulletCount);
/// <summary>Makes the pause between attacks longer.</summary>
public sealed class ChangeWeaponCold() : ChangeWeaponEntry(StatType.ColdDown);
public sealed class ChangeWeaponDamage() : ChangeWeaponEntry(StatType.Atk);
public sealed class ChangeWeaponSize() : ChangeWeaponEntry(StatType.BulletSize);
