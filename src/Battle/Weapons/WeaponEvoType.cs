namespace Vornhald.Battle.Weapons;

/// <summary>What a weapon has become. The numbers are saved.</summary>
public enum WeaponEvoType { Basic, Mixed, Gold, Red, Blue, Green, Purple }
