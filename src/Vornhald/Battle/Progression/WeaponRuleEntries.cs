namespace Vornhald.Battle.Progression;

// Bonuses that change what the hero may carry and how he grows.

/// <summary>Fewer weapons.</summary>
public sealed class WeaponLimitEntry : ProgressStatEntry
{
    public int Value;

    protected override void Invoke(OuterSystem.PlayerControllerSystem progress)
    {
        progress.MaxWeaponCount = progress.GetMaxWeaponCount(Value);
        SystemMain.EnemySpawn.LiquorData = SystemMain.EnemySpawn.LiquorData with { MuteWeaponCount = Value }; // these slots are shown closed
    }
}

/// <summary>More parts on each weapon.</summary>
public sealed class WeaponPartAdditionEntry : ProgressStatEntry
{
    public int Value;
    protected override void Invoke(OuterSystem.PlayerControllerSystem progress) =>
        progress.MaxWeaponPartCount = progress.GetMaxWeaponPartCount(Value);
}

/// <summary>Fewer blessings on each weapon.</summary>
public sealed class WeaponBlessAdditionEntry : ProgressStatEntry
{
    public int Value;
    protected override void Invoke(OuterSystem.PlayerControllerSystem progress) =>
        progress.MaxWeaponBlessCount = progress.GetMaxWeaponBlessCount(Value);
}

/// <summary>Changes the numbers of one of his weapons.</summary>
public sealed class SpecifiesWeaponFeatureStatEntry : ProgressStatEntry
{
    /// <summary>Its slot, from 0. Without such a weapon nothing happens.</summary>
    public int Index;
    public List<StatModifer> StatModifiers = [];

    protected override void Invoke(OuterSystem.PlayerControllerSystem progress)
    {
        if (progress.WeaponDictionary.ElementAtOrDefault(Index) is not { } weapon)
            return;
        ref EquipmentData data = ref progress.World.Get<EquipmentData>(weapon.WeaponEntity);
        foreach (StatModifer change in StatModifiers)
            data.Modify(change);
    }
}

/// <summary>The hero counts as having these, which opens others to him; they do nothing by themselves.</summary>
public sealed class AddSingleBlessStatEntry : ProgressStatEntry
{
    public List<ConfigRef<AttributeEntryConfig>> AttributeConfigs = [];

    protected override void Invoke(OuterSystem.PlayerControllerSystem progress)
    {
        foreach (ConfigRef<AttributeEntryConfig> entry in AttributeConfigs)
            progress.AddAttributeEntry(entry.Value!);
    }
}

/// <summary>Other needs for the first levels; the last number is never used.</summary>
public sealed class CustomExpFormulaStatEntry : ProgressStatEntry
{
    public List<int> ExpNeedArray = [];
    protected override void Invoke(OuterSystem.PlayerControllerSystem progress) => progress.ExpNeedArray = ExpNeedArray;
}
