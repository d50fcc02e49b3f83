namespace Vornhald.Battle.Weapons;

/// <summary>How a weapon fights: its numbers, its shots and its evolved forms.</summary>
public abstract class WeaponLogicVariableBase;

/// <summary>What a weapon has become. The numbers are saved.</summary>
public enum WeaponEvoType { Basic, Mixed, Gold, Red, Blue, Green, Purple }
