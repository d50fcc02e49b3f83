using System.Text.Json.Serialization;

namespace Vornhald.Config;

/// <summary>A weapon: how it fights, and the parts that change it.</summary>
public sealed partial class WeaponConfig : ItemConfig, IJsonOnDeserialized
{
    public WeaponLogicVariableBase? WeaponLogicVariable;
    /// <summary>Offered in endless runs, as are all <see cref="OverseasPartConfigs"/> that aren't named here. A weight of 0 keeps one out.</summary>
    public List<EndlessPartConfig> EndlessPartConfigs = [];
    /// <summary>Offered at level-ups.</summary>
    public List<PartConfig> OverseasPartConfigs = [];
    [Needed] public LocalizedString Desc;
    /// <summary>
    /// How much a crowd loses by it in a second, for whoever has to choose. <c>bench -- balance weapons</c> measures it, in the first
    /// minutes of nights. Blows at nobody, and what is more than somebody has left, don't count.
    /// </summary>
    public int Damage;
    /// <summary>
    /// What it does in whole nights, in hundredths of a fair share: most of that is done late, by weapons that have evolved.
    /// <c>bench -- balance late</c> measures it.
    /// </summary>
    public int Late;
    public LockStateConfig? LockStateConfig;

    public IReadOnlyList<PartConfig> GetPartConfigList() => OverseasPartConfigs;
    public PartConfig? FindPart(Guid guid) => OverseasPartConfigs.Find(part => part.Guid == guid);
    /// <summary>Endless runs have parts of their own.</summary>
    public PartConfig? FindCarriedPart(Guid guid) => FindPart(guid) ?? EndlessPartConfigs.Find(part => part.Guid == guid);

    void IJsonOnDeserialized.OnDeserialized()
    {
        foreach (EndlessPartConfig part in EndlessPartConfigs)
        {
            if (FindPart(part.NormalPart) is { } normal)
                part.TakeAfter(normal);
        }
        EndlessPartConfigs.AddRange(OverseasPartConfigs.Where(part => part.Guid != Guid.Empty
            && !EndlessPartConfigs.Exists(known => known.NormalPart == part.Guid)).ToArray()
            .Select(EndlessPartConfig.Of));
    }

    /// <summary>The evolution that blessings of one colour lead to; null when it doesn't change.</summary>
    public (SuperEquipmentConfig? Config, WeaponEvoType Type) SelectSuperEquipment(PartType partType) =>
        WeaponLogicVariable?.SelectSuperEquipment(partType) ?? default;
    public SuperEquipmentConfig? GetSuperEquipmentConfig(WeaponEvoType weaponEvoType) =>
        WeaponLogicVariable?.GetSuperEquipmentConfig(weaponEvoType);
}

public sealed class WeaponDatabase : SerializedDatabase<WeaponConfig>
{
    public AssetRef WhiteBgIcon, BlueBgIcon, PurpleBgIcon, OrangeBgIcon;
    public List<MaterialParam> UpgradeMaterialsWhite = [], UpgradeMaterialsBlue = [], UpgradeMaterialsPurple = [];
    public List<MaterialParam> DecomposeMaterialsWhite = [], DecomposeMaterialsBlue = [], DecomposeMaterialsPurple = [],
        DecomposeMaterialsGold = [];

    public AssetRef GetSprite(PartRarity rarity) => rarity switch
    {
        PartRarity.Normal => WhiteBgIcon,
        PartRarity.Rare => BlueBgIcon,
        PartRarity.Epic => PurpleBgIcon,
        _ => OrangeBgIcon,
    };
}
