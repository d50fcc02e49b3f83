namespace Vornhald.Battle.Progression;

public enum PartRarity { Normal, Rare, Epic, Legend }

/// <summary>A part that changes how a weapon fights.</summary>
public class PartConfig : LocSerializedConfig
{
    [Needed] public LocalizedString Desc;
    [Needed] public AssetRef IconReference;
    /// <summary>Whether it is never among the offers.</summary>
    public bool IgnoreSelect;
    public PartRarity PartRarity;
    /// <summary>Whether a weapon has one of it at most.</summary>
    public bool IsUnique;
    public bool IsResonator;
    /// <summary>Parts beside which it isn't offered.</summary>
    public List<Guid> MutexPartConfigs = [];
    /// <summary>Evolutions of the weapon that can't use the part.</summary>
    public List<WeaponEvoType> NotApplicableWeaponEvoTypes = [];
    public List<StatModifer> StatModifiers = [];
    /// <summary>Buffs for the weapon itself, its shots, and whoever they hit.</summary>
    public List<BuffVariableBase> EquipmentBuff = [], BulletBuff = [], AttackBuff = [];
    public LockStateConfig LockStateConfig = new NoNeedUnlockConfig();
    public Guid PartUpgradeTarget;
    /// <summary>Whether it can't be found on maps that pay parts.</summary>
    public bool CantDrop;

    /// <summary>Whether a weapon never has two of it.</summary>
    public bool IsSingle => IsUnique || MutexPartConfigs.Contains(Guid);

    /// <summary>The Guid by which other parts know it, in endless runs, too.</summary>
    public virtual Guid Kind => Guid;

    /// <summary>The buff that makes other parts of the weapon work twice.</summary>
    internal BuffVariable<AttributeResonator>? Resonator => EquipmentBuff.OfType<BuffVariable<AttributeResonator>>().FirstOrDefault();

    /// <summary>The part is of use to a weapon that has evolved into this form.</summary>
    public bool Suits(WeaponEvoType type) => type == WeaponEvoType.Basic || !NotApplicableWeaponEvoTypes.Contains(type);

    /// <summary>Puts the part on a weapon.</summary>
    public void Enable(World world, Entity weapon)
    {
        if (StatModifiers.Count > 0 && world.Has<EquipmentData>(weapon))
        {
            ref EquipmentData data = ref world.Get<EquipmentData>(weapon);
            foreach (StatModifer change in StatModifiers)
                data.Modify(change);
        }
        foreach (BuffVariableBase buff in EquipmentBuff)
            buff.AddBuff(world, weapon);
        foreach (BuffVariableBase buff in BulletBuff)
            buff.AddBulletBuff(world, weapon);
        foreach (BuffVariableBase buff in AttackBuff)
            buff.AddAttackBuff(world, weapon);
    }
}

/// <summary>
/// A part as endless runs offer it, where weapons have room for any number. One that says nothing of its own is just like
/// the part that it stands for.
/// </summary>
public sealed class EndlessPartConfig : PartConfig
{
    /// <summary>How often it comes up, compared with the others.</summary>
    public int Weight = 1;
    /// <summary>How many of it one weapon may have; -1 is any number.</summary>
    public int MaxLimit = -1;
    /// <summary>The ordinary part of the same kind: who has that one is offered this one, too.</summary>
    public Guid NormalPart;
    public bool IsLikeNormal { get; private set; }
    public override Guid Kind => NormalPart == Guid.Empty ? Guid : NormalPart;

    /// <summary>The rarer, the seldomer; and not more of it than an ordinary weapon has room for.</summary>
    internal static EndlessPartConfig Of(PartConfig normal)
    {
        byte[] name = [.. normal.Guid.ToByteArray().Select(static part => (byte)~part)]; // always the same, as snapshots refer to it
        var part = new EndlessPartConfig
        {
            Guid = new Guid(name), NormalPart = normal.Guid, MaxLimit = normal.IsSingle ? 1 : 6,
            Weight = normal.PartRarity switch { PartRarity.Normal => 8, PartRarity.Rare => 6, _ => 3 },
        };
        part.TakeAfter(normal);
        return part;
    }

    internal void TakeAfter(PartConfig normal)
    {
        if (!Name.IsEmpty)
            return;
        IsLikeNormal = true;
        (Name, Desc, IconReference, PartRarity, LockStateConfig) = (normal.Name, normal.Desc, normal.IconReference, normal.PartRarity, normal.LockStateConfig);
        (IsUnique, IsResonator, NotApplicableWeaponEvoTypes) = (normal.IsUnique, normal.IsResonator, normal.NotApplicableWeaponEvoTypes);
        (StatModifiers, EquipmentBuff, BulletBuff, AttackBuff) = (normal.StatModifiers, normal.EquipmentBuff, normal.BulletBuff, normal.AttackBuff);
        MutexPartConfigs = normal.MutexPartConfigs.FindAll(other => other != normal.Guid); // MaxLimit says how many of its own kind
    }
}
