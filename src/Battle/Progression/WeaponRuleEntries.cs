namespace Vornhald.Battle.Progression;

// Bonuses that change what the hero may carry and how he grows.

/// <summary>Leaves him room for fewer weapons.</summary>
public sealed class WeaponLimitEntry : StatEntry
{
    public int Value;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.Gains.MaxWeaponCount = battle.Gains.GetMaxWeaponCount(Value);
        IEnemySpawnComponent director = battle.Services.EnemySpawn;
        director.LiquorData = director.LiquorData with { MuteWeaponCount = Value }; // these slots are shown closed
    }
}

/// <summary>Makes room for more parts on each weapon.</summary>
public sealed class WeaponPartAdditionEntry : ProgressStatEntry
{
    public int Value;
    protected override void Invoke(HeroGains progress) =>
        progress.MaxWeaponPartCount = progress.GetMaxWeaponPartCount(Value);
}

/// <summary>Leaves room for fewer blessings on each weapon.</summary>
public sealed class WeaponBlessAdditionEntry : ProgressStatEntry
{
    public int Value;
    protected override void Invoke(HeroGains progress) =>
        progress.MaxWeaponBlessCount = progress.GetMaxWeaponBlessCount(Value);
}

/// <summary>Changes the numbers of one of his weapons, whatever it becomes.</summary>
public sealed class SpecifiesWeaponFeatureStatEntry : ProgressStatEntry
{
    /// <summary>The slot of the weapon, from 0. What he takes into it later counts, too.</summary>
    public int Index;
    public List<StatModifer> StatModifiers = [];

    protected override void Invoke(HeroGains progress) => progress.StrengthenSlot(Index, StatModifiers);
}

/// <summary>The hero counts as having these, which opens others to him; they do nothing by themselves.</summary>
public sealed class AddSingleBlessStatEntry : ProgressStatEntry
{
    public List<ConfigRef<AttributeEntryConfig>> AttributeConfigs = [];

    protected override void Invoke(HeroGains progress)
    {
        foreach (ConfigRef<AttributeEntryConfig> entry in AttributeConfigs)
            progress.AddAttributeEntry(entry.Value!);
    }
}

/// <summary>Sets other needs for the first levels; the last number is never used.</summary>
public sealed class CustomExpFormulaStatEntry : ProgressStatEntry
{
    public List<int> ExpNeedArray = [];
    protected override void Invoke(HeroGains progress) => progress.ExpNeedArray = ExpNeedArray;
}

/// <summary>Weapons come evolved: the hero's own, those of chests, or both.</summary>
public sealed class StartEvoRandomSuperWeaponStatEntry : StartConfigEntry
{
    public bool InitEvoRandomSuperWeapon;
    public bool GainRandomSuperWeapon;
    /// <summary>Evolved weapons that nobody gets in this way.</summary>
    public List<EvolvedWeapon> SuperEquipmentMaskConfigs = [];

    public override void Invoke(ref LiquorData rules, LiquorReferenceData hooks)
    {
        (rules.GainRandomSuperWeapon, rules.InitEvoRandomSuperWeapon) = (GainRandomSuperWeapon, InitEvoRandomSuperWeapon);
        hooks.ValidSuperEquipmentConfigs = [.. GetWeaponEvoConfigList().Except(SuperEquipmentMaskConfigs)];
    }

    static IEnumerable<EvolvedWeapon> GetWeaponEvoConfigList() =>
        from weapon in Content.Weapons.Values
        from color in Enum.GetValues<WeaponEvoType>()
        where color != WeaponEvoType.Basic
        select new EvolvedWeapon { Weapon = weapon.Guid, Evolution = color };
}

/// <summary>Lets him begin without his own weapon. The first chest has one, or another of those he has.</summary>
public sealed class ReplaceDefaultWeaponEntry : LiquorStatEntry
{
    public bool ReplaceDefaultWeapon;
    public bool GainCommonWeapon;

    protected override void Change(ref LiquorData rules) =>
        (rules.ReplaceDefaultWeapon, rules.GetSameWeapon) = (ReplaceDefaultWeapon, GainCommonWeapon);
}
