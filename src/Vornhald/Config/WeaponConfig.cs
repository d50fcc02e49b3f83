namespace Vornhald.Config;

/// <summary>A weapon: how it fights, and the parts that change it.</summary>
public sealed class WeaponConfig : ItemConfig
{
    public WeaponLogicVariableBase? WeaponLogicVariable;
    /// <summary>Offered in endless runs.</summary>
    public List<PartConfig> EndlessPartConfigs = [];
    /// <summary>Offered at level-ups.</summary>
    public List<PartConfig> OverseasPartConfigs = [];
    public LocalizedString Desc;
    public LockStateConfig? LockStateConfig;

    public IReadOnlyList<PartConfig> GetPartConfigList() => OverseasPartConfigs;
    public PartConfig? FindPart(Guid guid) => OverseasPartConfigs.Find(part => part.Guid == guid);
}

public sealed class WeaponDatabase : SerializedDatabase<WeaponConfig>;
