namespace Vornhald.Battle.Weapons;

/// <summary>
/// The recipe of a weapon: its numbers, patterns, sounds and buffs, and what it can become. One recipe makes any number
/// of weapons and never changes.
/// </summary>
public abstract class WeaponLogicVariableBase
{
    [Needed] public LocalizedString Desc;
    /// <summary>The text with its numbers; each stat is an argument by its name.</summary>
    public LocalizedString DataDesc;
    public EquipmentData EquipmentData;
    public WeaponAudioConfig? WeaponAudioConfig;
    public List<EmissionData> EmissionDataList = [];
    /// <summary>Buffs for the hero, the weapon itself, its shots, and whoever they hit.</summary>
    public List<BuffVariableBase> PlayerBuff = [], EquipmentBuff = [], BulletBuff = [], AttackBuff = [];

    /// <summary>The plain weapon in the hero's hands.</summary>
    public Entity CreateWeapon(World world, Entity hero)
    {
        Entity weapon = CreateBare(world, hero);
        world.Add<BasicEquipment>(weapon);
        PutValue(world, weapon);
        Complete(world, weapon, hero, EquipmentData, EmissionDataList, WeaponAudioConfig, PlayerBuff, EquipmentBuff, BulletBuff, AttackBuff);
        return weapon;
    }

    /// <summary>Puts on the weapon what is special about its kind.</summary>
    protected abstract void PutValue(World world, Entity weapon);

    /// <summary>What the weapon becomes; none for <see cref="WeaponEvoType.Basic"/> and for colours it doesn't know.</summary>
    public abstract SuperEquipmentConfig? GetSuperEquipmentConfig(WeaponEvoType weaponEvoType);

    /// <summary>Finds the evolution that blessings of one colour lead to.</summary>
    public (SuperEquipmentConfig? Config, WeaponEvoType Type) SelectSuperEquipment(PartType partType) =>
        (GetSuperEquipmentConfig(partType.ToWeaponEvoType()), partType.ToWeaponEvoType());

    /// <summary>A weapon without numbers. Evolved ones, too, stay with the hero or not as the plain one does.</summary>
    internal Entity CreateBare(World world, Entity hero)
    {
        bool stays = EquipmentData.IsNotFollowPlayer;
        world.TryGet(hero, out Translation place);
        Entity weapon = world.Create(
            stays ? place : new Translation(), new LocalToWorld(), new EquipmentData(), new Buf<NewGenerateEquipmentLogicData>(),
            new Buf<AttackBuffCreatorData>(), new Buf<BulletBuffCreatorData>(), new Buf<GenerateJob>(), new KillData(),
            new WeaponTime(), new Buf<BulletData>(), new Buf<EmissionData>());
        world.Put(weapon, new EmissionPointData { PointEntity = stays ? weapon : hero });
        if (!stays)
            world.Put(weapon, new Parent(hero));
        return weapon;
    }

    internal static void Complete(World world, Entity weapon, Entity hero, in EquipmentData data, List<EmissionData> patterns,
        WeaponAudioConfig? sounds, List<BuffVariableBase> forHero, List<BuffVariableBase> forWeapon,
        List<BuffVariableBase> forBullets, List<BuffVariableBase> forVictims)
    {
        world.Get<EquipmentData>(weapon) = data;
        foreach (EmissionData pattern in patterns)
            world.Get<Buf<EmissionData>>(weapon).Add(pattern);
        if (sounds != null)
            world.Put(weapon, new WeaponSounds { Config = sounds });
        foreach (BuffVariableBase buff in forHero)
            buff.AddBuff(world, hero);
        foreach (BuffVariableBase buff in forWeapon)
            buff.AddBuff(world, weapon);
        foreach (BuffVariableBase buff in forBullets)
            buff.AddBulletBuff(world, weapon);
        foreach (BuffVariableBase buff in forVictims)
            buff.AddAttackBuff(world, weapon);
    }
}

/// <summary>The recipe of one kind of weapon.</summary>
public abstract class WeaponLogicVariable<T> : WeaponLogicVariableBase where T : struct, IEquipment
{
    public T Value;
    public SuperEquipmentLogicConfig<T, Mixed>? MixedSuperEquipmentConfig;
    public SuperEquipmentLogicConfig<T, Red>? RedSuperEquipmentConfig;
    public SuperEquipmentLogicConfig<T, Gold>? GoldSuperEquipmentConfig;
    public SuperEquipmentLogicConfig<T, Blue>? BlueSuperEquipmentConfig;
    public SuperEquipmentLogicConfig<T, Purple>? PurpleSuperEquipmentConfig;
    public SuperEquipmentLogicConfig<T, Green>? GreenSuperEquipmentConfig;

    protected override void PutValue(World world, Entity weapon) => world.Put(weapon, Value);

    public override SuperEquipmentConfig? GetSuperEquipmentConfig(WeaponEvoType weaponEvoType) => weaponEvoType switch
    {
        WeaponEvoType.Mixed => MixedSuperEquipmentConfig,
        WeaponEvoType.Gold => GoldSuperEquipmentConfig,
        WeaponEvoType.Red => RedSuperEquipmentConfig,
        WeaponEvoType.Blue => BlueSuperEquipmentConfig,
        WeaponEvoType.Green => GreenSuperEquipmentConfig,
        WeaponEvoType.Purple => PurpleSuperEquipmentConfig,
        _ => null,
    };
}
