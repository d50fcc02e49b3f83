namespace Vornhald.Battle.Weapons;

public struct WordBladeEquipment : IEquipment
{
    /// <summary>Seconds before an attack from which an evolved blade gathers strength.</summary>
    public float ChargeTime;
}

/// <summary>A slash, or a thrown coin.</summary>
public struct WordBladeLogic : IEquipmentLogic;

/// <summary>On an evolved weapon from the start of its charge to the last slash. Without it there are no slashes.</summary>
public struct WordBladeChargeLogicInit;

/// <summary>In gold, A is the speed of thrown coins, B what a chop hits harder than a slash, and C how far it strays.</summary>
public sealed class WordBladeLogicVariable : WeaponLogicVariable<WordBladeEquipment>;
