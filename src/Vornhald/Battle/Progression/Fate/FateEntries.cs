/*
 * Changes a hero or one of his weapons for as long as a card or curse lasts, and undoes the change
 * afterwards. Invoke and Remove both lead to one hook in the concrete entry: number entries get
 * the value and then its negative, bans get true and then false, weapon entries get the ratio and
 * then its negative. The hooks write straight into the components by reference. Only weapon
 * entries need a memory, the battle's ChangedWeapons, because Remove must reach the weapon that
 * was changed, whatever the hero holds by then.
 */
namespace Vornhald.Battle.Progression;

/// <summary>What a card of fate or a curse does, and takes back when it is over.</summary>
public abstract class FateCardEntry
{
    public abstract void Invoke(World world, Entity hero);
    public abstract void Remove(World world, Entity hero);
}

/// <summary>Adds to a number, and later takes the same away.</summary>
public abstract class FateValueEntry : FateCardEntry
{
    /// <summary>
    /// Read again at removal, so it must not change while the entry is in force, or a remainder
    /// stays behind.
    /// </summary>
    public float Value;

    public sealed override void Invoke(World world, Entity hero) => Add(world, hero, Value);
    /// <summary>
    /// Belongs to exactly one earlier Invoke; nothing here notes whether the value was added.
    /// </summary>
    public sealed override void Remove(World world, Entity hero) => Add(world, hero, -Value);
    protected abstract void Add(World world, Entity hero, float value);
}

/// <summary>Forbids something for a while.</summary>
public abstract class FateBanEntry : FateCardEntry
{
    public sealed override void Invoke(World world, Entity hero) => Ban(world, hero, true);
    public sealed override void Remove(World world, Entity hero) => Ban(world, hero, false);
    protected abstract void Ban(World world, Entity hero, bool isBanned);
}

public sealed class SpeedEntry : FateValueEntry
{
    /// <summary>
    /// Goes into the constant of FixValue and leaves BasicValue alone, which SpeedStatEntry raises.
    /// </summary>
    protected override void Add(World world, Entity hero, float value) => world.Get<SpeedData>(hero).FixValue.Constant += value;
}

/// <summary>0.1 is 10 % more.</summary>
public sealed class MaxHpEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value) => world.Get<HPData>(hero).ModifyMaxValue(ratio: true, value);
}

public sealed class DefenseEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value) => world.Get<DefenseData>(hero).DamageReduction += value;
}

public sealed class LuckyEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value) => world.Get<Player>(hero).Lucky.BasicValue += value;
}

public sealed class HpRecoveryEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value) => world.Get<HPData>(hero).HpRecovery += value;
}

public sealed class PickRangeEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value) => world.Get<Player>(hero).PickRange.BasicValue += value;
}

/// <summary>Revivals that are used up meanwhile don't come back.</summary>
public sealed class ReviveCountEntry : FateValueEntry
{
    protected override void Add(World world, Entity hero, float value)
    {
        ref MechanicsData rules = ref world.Get<MechanicsData>(hero);
        // The floor matters at removal: 2 revivals granted and both used leave 0, and 0 - 2 is
        // held at 0. The cast cuts toward zero both ways, so 1.9 gives 1 and takes 1.
        rules.ReviveCount = Math.Max(0, rules.ReviveCount + (int)value);
    }
}

public sealed class NoDefenseEntry : FateBanEntry
{
    /// <summary>
    /// Only the flag is written, so DamageReduction needs no restoring when the ban ends.
    /// </summary>
    protected override void Ban(World world, Entity hero, bool isBanned) => world.Get<DefenseData>(hero).NoDefense = isBanned;
}

public sealed class NoHpRecoveryEntry : FateBanEntry
{
    protected override void Ban(World world, Entity hero, bool isBanned) => world.Get<HPData>(hero).NoHpRecovery = isBanned;
}

public sealed class NoReviveCountEntry : FateBanEntry
{
    protected override void Ban(World world, Entity hero, bool isBanned) => world.Get<MechanicsData>(hero).NoReviveCount = isBanned;
}

public sealed class NoLuckyEntry : FateBanEntry
{
    protected override void Ban(World world, Entity hero, bool isBanned) => Force(ref world.Get<Player>(hero).Lucky, isBanned, 0);

    /// <summary>
    /// For numbers without a flag of their own. Lifting the ban withdraws the set value instead of
    /// writing an old one back, so nothing has to be remembered.
    /// </summary>
    internal static void Force(ref FloatNumeric stat, bool isForced, float value)
    {
        if (isForced)
            stat.SetValue(value);
        else
            stat.RemoveSetValue();
    }
}

/// <summary>He must step on things to take them.</summary>
public sealed class NoPickRangeEntry : FateBanEntry
{
    protected override void Ban(World world, Entity hero, bool isBanned) => NoLuckyEntry.Force(ref world.Get<Player>(hero).PickRange, isBanned, 1);
}

/// <summary>Changes one of his weapons: the first, or any.</summary>
public abstract class ChangeWeaponEntry : FateCardEntry
{
    public bool IsMainWeapon;
    /// <summary>0.1 is 10 % more.</summary>
    public float Radio;

    /// <summary>
    /// Keyed by the entry itself, so an entry holds one weapon at a time. Needs a running battle.
    /// </summary>
    static Dictionary<ChangeWeaponEntry, WeaponDetail> Changed => BattleContext.Current!.Get<EndlessFate>().ChangedWeapons;

    public sealed override void Invoke(World world, Entity hero)
    {
        // Without a fitting weapon nothing is noted, and the later Remove then finds nothing to
        // undo.
        if (BattleContext.Current!.Gains.GetWeaponDetail(IsMainWeapon) is { } weapon)
            Move(world, weapon);
    }

    internal void Move(World world, WeaponDetail weapon)
    {
        // Must come before the new weapon is noted: the assignment below would overwrite the old
        // one, and its change could no longer be undone. Remove doesn't use the hero, so a null
        // entity will do.
        Remove(world, Entity.Null);
        Changed[this] = weapon;
        Strengthen(world, weapon);
    }

    /// <summary>Whatever the weapon is now.</summary>
    internal void Strengthen(World world, WeaponDetail weapon) => Change(ref world.Get<EquipmentData>(weapon.WeaponEntity), Radio);

    public sealed override void Remove(World world, Entity hero)
    {
        // Looks up and forgets in one step, so a second call does nothing. The note goes even if
        // the weapon's entity no longer exists; then there is nothing to change back.
        if (Changed.Remove(this, out WeaponDetail? weapon) && world.Exists(weapon.WeaponEntity))
            Change(ref world.Get<EquipmentData>(weapon.WeaponEntity), -Radio);
    }

    /// <summary>
    /// Called with the ratio and later its negative, which must cancel out. Adding 0.1 and then
    /// -0.1 does; multiplying by 1.1 and then 0.9 would leave 0.99.
    /// </summary>
    protected abstract void Change(ref EquipmentData weapon, float ratio);
}

public sealed class ChangeWeaponBulletCnt : ChangeWeaponEntry
{
    protected override void Change(ref EquipmentData weapon, float ratio) => weapon.BulletCount.ModifyRatio(ratio);
}

/// <summary>More is a longer pause.</summary>
public sealed class ChangeWeaponCold : ChangeWeaponEntry
{
    protected override void Change(ref EquipmentData weapon, float ratio) => weapon.ColdDown.ModifyRatio(ratio);
}

public sealed class ChangeWeaponDamage : ChangeWeaponEntry
{
    protected override void Change(ref EquipmentData weapon, float ratio) => weapon.Atk.ModifyRatio(ratio);
}

public sealed class ChangeWeaponSize : ChangeWeaponEntry
{
    protected override void Change(ref EquipmentData weapon, float ratio) => weapon.BulletSize.ModifyRatio(ratio);
}
