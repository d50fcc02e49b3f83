namespace Vornhald.Battle.Weapons;

public struct HolyLightEquipment : IEquipment
{
    /// <summary>Seconds from the ring on the ground to the light.</summary>
    public float ChargeTime;
}

public struct HolyLightLogic : IEquipmentLogic
{
    public LightStage Stage;
    public float ChargeTime;
    /// <summary>The light itself; the shot is the ring below.</summary>
    public Entity Beam;
}

public enum LightStage
{
    Charging,
    Lit,
    /// <summary>Steady, or on its way.</summary>
    Steady,
    Ending,
}

/// <summary>A ring around the hero that lasts as long as a red volley.</summary>
public struct HolyLightEffect { public LightStage Stage; }

/// <summary>Something that strikes down when a green light ends.</summary>
public struct HolyThunderTag;

public sealed class HolyLightLogicVariable : WeaponLogicVariable<HolyLightEquipment>;
