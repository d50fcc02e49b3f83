namespace Vornhald.Battle.Weapons;

/// <summary>What a weapon becomes with blessings of one colour: a weapon of its own, with nothing of the plain one's numbers.</summary>
public abstract class SuperEquipmentConfig
{
    [Needed] public AssetRef IconReference;
    public LocalizedString Name, Desc;
    public EquipmentData EquipmentData;
    /// <summary>The sounds of the evolution. Left out, it sounds like the plain weapon.</summary>
    public WeaponAudioConfig? WeaponAudioConfig;
    /// <summary>Shown as the condition under which it is unlocked.</summary>
    public Guid UnLockNeedHero;
    public int UnLockNeedInfluence;
    public List<EmissionData> EmissionDatas = [];
    public List<BuffVariableBase> PlayerBuff = [], EquipmentBuff = [], BulletBuff = [], AttackBuff = [];

    /// <summary>The evolved weapon in the hero's hands.</summary>
    public Entity Upgrade(World world, Entity hero, WeaponConfig weaponConfig)
    {
        WeaponLogicVariableBase recipe = weaponConfig.WeaponLogicVariable!;
        Entity weapon = recipe.CreateBare(world, hero);
        world.Add<SuperEquipment>(weapon);
        PutValue(world, weapon);
        WeaponLogicVariableBase.Complete(world, weapon, hero, EquipmentData, EmissionDatas, WeaponAudioConfig ?? recipe.WeaponAudioConfig,
            PlayerBuff, EquipmentBuff, BulletBuff, AttackBuff);
        return weapon;
    }

    protected abstract void PutValue(World world, Entity weapon);
}

/// <summary>One kind of weapon in one colour.</summary>
public sealed class SuperEquipmentLogicConfig<TEquipment, TColor> : SuperEquipmentConfig
    where TEquipment : struct, IEquipment where TColor : struct, IWeaponColor
{
    public TEquipment Value;
    /// <summary>The values A, B and C of the colour. What they mean stands with the weapon.</summary>
    public TColor SuperValue;

    protected override void PutValue(World world, Entity weapon)
    {
        world.Put(weapon, Value);
        world.Put(weapon, SuperValue);
    }
}
