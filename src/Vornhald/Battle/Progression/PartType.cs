namespace Vornhald.Battle.Progression;

/// <summary>The colour of a blessing. The numbers are saved, and differ from those of <see cref="WeaponEvoType"/>.</summary>
public enum PartType { Red, Gold, Blue, Purple, Green }
