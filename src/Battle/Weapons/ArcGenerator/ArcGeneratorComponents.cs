namespace Vornhald.Battle.Weapons;

public struct ArcGeneratorEquipment : IEquipment;

/// <summary>An arc, or something else of the weapon that hurts.</summary>
public struct ArcGeneratorLogic : IEquipmentLogic
{
    public bool IsArc;
    public Entity ConnectEntity;
    /// <summary>Seconds for which it has held its target. Evolved arcs charge in that time.</summary>
    public float Charge;
    /// <summary>The attack without the charge.</summary>
    public float Atk;
}

/// <summary>An arc holds this creature. Others leave it alone as long as that arc exists.</summary>
public struct ArcGeneratorBand
{
    public Entity Arc;
}

/// <summary>A creature that no arc of the weapon holds yet, the nearest first.</summary>
public struct ArcTarget
{
    public Entity Enemy;
    public float Distance;
    /// <summary>The arc with nobody to hold that takes it now; none where it is left for new ones.</summary>
    public Entity Arc;
}

/// <summary>The weapon's ring or orb, and the thunder of an evolved one.</summary>
public struct ArcGeneratorInitState
{
    public Entity RingEffectEntity;
    /// <summary>Seconds until the next salvo.</summary>
    public float CurrentTime;
    /// <summary>Seconds until the next strike, and how many are left.</summary>
    public float CurrentIntervalTime;
    public int CurrentCount;
    /// <summary>The angle of a blue orb on its way round the hero.</summary>
    public float Angle;
}

/// <summary>
/// A is the strikes of a salvo for each arc, B how hard they hit compared with arcs. Gold: C is how many coins are struck.
/// Blue: C is how far the hero walks while the orb goes round him once.
/// </summary>
public sealed class ArcGeneratorLogicVariable : WeaponLogicVariable<ArcGeneratorEquipment>;
