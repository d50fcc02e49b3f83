namespace Vornhald.Battle.Weapons;

public struct WordBladeEquipment : IEquipment
{
    /// <summary>Seconds before an attack from which an evolved blade gathers strength.</summary>
    public float ChargeTime;
}

/// <summary>A slash, or a thrown coin.</summary>
public struct WordBladeLogic : IEquipmentLogic;

/// <summary>The evolved weapon is in an attack, from the start of its charge to the last slash. Without this there are no slashes.</summary>
public struct WordBladeChargeLogicInit;

/// <summary>The word blade. In gold, A is the speed of thrown coins, B what a chop hits harder than a slash, and C how far it strays.</summary>
public sealed class WordBladeLogicVariable : WeaponLogicVariable<WordBladeEquipment>;
