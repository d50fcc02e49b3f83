namespace Vornhald.Battle.Progression;

/// <summary>A weapon in the hero's hands, with everything he has put on it.</summary>
public sealed class WeaponDetail(Entity weaponEntity, WeaponConfig weaponConfig, int index, bool isDefault)
{
    /// <summary>Its slot: how many weapons he had when he took it.</summary>
    public int Index { get; } = index;
    public WeaponConfig WeaponConfig { get; } = weaponConfig;
    public Guid WeaponGuid => WeaponConfig.Guid;
    public List<WeaponPart> WeaponParts { get; } = [];
    public List<BlessPart> BlessParts { get; } = [];
    /// <summary>Its entity, which is another one after it has evolved.</summary>
    public Entity WeaponEntity { get; internal set; } = weaponEntity;
    /// <summary>The hero came with it, so it has what he can do with weapons.</summary>
    public bool IsDefault { get; } = isDefault;

    /// <summary>The help that it has in the first minutes.</summary>
    public TimeLimitedReinforcementConfig? TimeLimitedReinforcementConfig { get; internal set; }

    public WeaponEvoType WeaponEvoType { get; set; }
    public SuperEquipmentConfig? SuperEquipmentConfig { get; set; }
    public bool IsEvo => WeaponEvoType != WeaponEvoType.Basic;

    public AssetRef IconReference => SuperEquipmentConfig is { IconReference.IsValid: true } evolved ? evolved.IconReference : WeaponConfig.IconReference;
    public LocalizedString Name => SuperEquipmentConfig?.Name ?? WeaponConfig.Name;

    /// <summary>Whether the weapon uses the number. If an evolved one doesn't, none of the parts that change it suits it.</summary>
    internal bool HasUseFor(StatType stat)
    {
        List<PartConfig> parts = WeaponConfig.OverseasPartConfigs.FindAll(part => part.StatModifiers.Exists(change => change.StatType == stat));
        return parts.Count == 0 || parts.Exists(part => part.Suits(WeaponEvoType));
    }

    /// <summary>Its numbers by their names, for texts that tell them.</summary>
    public Dictionary<string, object> GetArguments(World world) => GetArguments(world.TryGet(WeaponEntity, out EquipmentData now) ? now
        : SuperEquipmentConfig?.EquipmentData ?? WeaponConfig.WeaponLogicVariable!.EquipmentData); // whoever is caught on a run has dropped it

    public static Dictionary<string, object> GetArguments(EquipmentData data)
    {
        return Enum.GetValues<StatType>().ToDictionary(static stat => stat.ToString(), stat => (object)data.GetValue(stat));
    }
}
