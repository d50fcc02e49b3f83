namespace Vornhald.Battle.Weapons;

/// <summary>Says which kind of weapon an entity is.</summary>
public interface IEquipment;

/// <summary>Says by which kind of weapon a shot was made.</summary>
public interface IEquipmentLogic;

/// <summary>On a shot: where it comes from, and its age.</summary>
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

/// <summary>On a weapon: who aims with it.</summary>
public struct EmissionPointData
{
    public Entity PointEntity;
}

/// <summary>On a weapon: its living shots.</summary>
public struct BulletData
{
    public Entity BulletEntity;
}

/// <summary>On a shot that hasn't got the weapon's buffs yet: it neither ages nor hits.</summary>
public struct DisableLogic;

/// <summary>On a shot: the links of its chain, from the hero on.</summary>
public record struct ChainLink(Entity Particle);

/// <summary>On a link: it goes with the shot.</summary>
public struct LinkOf { public Entity Shot; }

/// <summary>On a shot that may leave the hero far behind.</summary>
public struct IgnoreFarDistanceDestroy;

/// <summary>On a weapon that hasn't evolved, and on its shots.</summary>
public struct BasicEquipment;

/// <summary>On an evolved weapon; its colour stands beside it.</summary>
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
