/*
 * Puts a chosen or restored part on a weapon: it is listed and recorded first, then enabled, then
 * resonance is worked out and listeners are told. Blessings also leave their entry in a list for
 * the hero, which decides what else he may be offered.
 */
namespace Vornhald.OuterSystem;

// Putting parts and blessings on weapons.
public sealed partial class PlayerControllerSystem
{
    /// <summary>
    /// Repeats are kept, because AttributeEntryMaxLimit counts them: with a limit of 2, one held
    /// entry still allows another.
    /// </summary>
    readonly List<AttributeEntryConfig> attributeEntries = [];

    /// <summary>The player's choice takes effect.</summary>
    public void AddPartItem(WeaponDetail weapon, PartBase part)
    {
        if (part is WeaponPart weaponPart)
        {
            weapon.WeaponParts.Add(weaponPart);
            Recording?.AddPart(weapon.Index, weapon.WeaponGuid, weaponPart);
        }
        else if (part is BlessPart bless)
        {
            AddAttributeEntry(bless.AttributeEntryConfig);
            weapon.BlessParts.Add(bless);
            Recording?.AddBless(weapon.Index, weapon.WeaponGuid, bless);
        }
        // A blessing of a deprived colour stays listed and counted but isn't enabled; weapon parts
        // always are.
        if (part is not BlessPart { Type: var color } || !Battle.Get<EndlessFate>().DepriveBlessList.Contains(color))
        {
            part.Enable(World, weapon, Hero);
            RefreshWeaponShapeBuff(weapon.WeaponEntity, 1);
        }
        Resonate(weapon);
        if (part is WeaponPart)
            RenewShots(weapon);
        OnItemChanged?.Invoke();
    }

    public bool HasPrependAttributeEntry(List<ConfigRef<AttributeEntryConfig>> needed) =>
        needed.TrueForAll(entry => attributeEntries.Contains(entry.Value!));
    /// <summary>The hero may have the entry once more.</summary>
    public bool AttributeEntryMaxLimit(AttributeEntryConfig entry) =>
        entry.MaxLimit == -1 || attributeEntries.Count(held => held == entry) < entry.MaxLimit;
    public void AddAttributeEntry(AttributeEntryConfig entry) => attributeEntries.Add(entry);
}
