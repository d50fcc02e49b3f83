namespace Vornhald.Battle.Progression;

/// <summary>The colour of a blessing. The numbers are saved, and differ from those of <see cref="WeaponEvoType"/>.</summary>
public enum PartType { Red, Gold, Blue, Purple, Green }

public static class PartTypeExtensions
{
    public static WeaponEvoType ToWeaponEvoType(this PartType partType) => partType switch
    {
        PartType.Red => WeaponEvoType.Red,
        PartType.Gold => WeaponEvoType.Gold,
        PartType.Blue => WeaponEvoType.Blue,
        PartType.Purple => WeaponEvoType.Purple,
        PartType.Green => WeaponEvoType.Green,
        _ => throw new ArgumentOutOfRangeException(nameof(partType), partType, "Blessings know no such colour."),
    };

    /// <summary>The entries that blessings of this colour can bring.</summary>
    public static AttributeEntryDatabase? Entries(this PartType partType) =>
        Database.Get<AttributeEntryDatabase>($"{partType}AttributeEntryDatabase");

    /// <summary>Who has helped a weapon to become this; null where several had a hand in it.</summary>
    public static AttributeEntryDatabase? Giver(this WeaponEvoType type) =>
        type > WeaponEvoType.Mixed ? Database.Get<AttributeEntryDatabase>($"{type}AttributeEntryDatabase") : null;
}
