namespace Vornhald.Battle.Weapons;

/// <summary>Says which kind of weapon an entity is.</summary>
public interface IEquipment;

/// <summary>Says by which kind of weapon a shot was made.</summary>
public interface IEquipmentLogic;

/// <summary>The weapon that a shot comes from, and its age.</summary>
public struct EquipmentLogicData
{
    public Entity PlayerEntity;
    /// <summary>The weapon, to which its hits are credited.</summary>
    public Entity EquipmentEntity;
    public float Timer;
    /// <summary>Somebody else counts its age.</summary>
    public bool CustomTimerEnable;
    /// <summary>Ends when its time is over.</summary>
    public bool AutoDestroy;
}

/// <summary>The unit that aims with the weapon.</summary>
public struct EmissionPointData
{
    public Entity PointEntity;
}

/// <summary>A living shot of the weapon.</summary>
public struct BulletData
{
    public Entity BulletEntity;
}

/// <summary>The shot hasn't got the weapon's buffs yet: it neither ages nor hits.</summary>
public struct DisableLogic;

/// <summary>A link in the chain of a shot, from the hero on.</summary>
public record struct ChainLink(Entity Particle);

/// <summary>The shot with which a link goes.</summary>
public struct LinkOf { public Entity Shot; }

/// <summary>The shot may leave the hero far behind.</summary>
public struct IgnoreFarDistanceDestroy;

/// <summary>The weapon hasn't evolved, or the one that fired this shot hasn't.</summary>
public struct BasicEquipment;

/// <summary>The weapon has evolved, or the one that fired this shot has. The colour stands beside it.</summary>
public struct SuperEquipment;

/// <summary>
/// What an evolved weapon has become, and its shots with it. Each kind of weapon gives the three values a meaning.
/// </summary>
public interface IWeaponColor;

public struct Mixed : IWeaponColor { public float A, B, C; }
public struct Gold : IWeaponColor { public float A, B, C; }
public struct Red : IWeaponColor { public float A, B, C; }
public struct Blue : IWeaponColor { public float A, B, C; }
public struct Green : IWeaponColor { public float A, B, C; }
public struct Purple : IWeaponColor { public float A, B, C; }
