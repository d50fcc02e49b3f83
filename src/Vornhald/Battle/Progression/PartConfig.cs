namespace Vornhald.Battle.Progression;

public enum PartRarity { Normal, Rare, Epic, Legend }

/// <summary>A part that changes how a weapon fights.</summary>
public class PartConfig : LocSerializedConfig
{
    public LocalizedString Desc;
    public AssetRef IconReference;
    public bool IgnoreSelect;
    public PartRarity PartRarity;
    /// <summary>At most one of it on a weapon.</summary>
    public bool IsUnique;
    public bool IsResonator;
    /// <summary>Not offered beside these.</summary>
    public List<Guid> MutexPartConfigs = [];
    public List<WeaponEvoType> NotApplicableWeaponEvoTypes = [];
    public List<StatModifer> StatModifiers = [];
    public List<BuffVariableBase> EquipmentBuff = [], BulletBuff = [], AttackBuff = [];
    public LockStateConfig? LockStateConfig;
    public Guid PartUpgradeTarget;
    public bool CantDrop;
}
