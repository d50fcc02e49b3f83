namespace Vornhald.OuterSystem;

// Putting parts and blessings on weapons.
public sealed partial class PlayerControllerSystem
{
    readonly List<AttributeEntryConfig> attributeEntries = [];
    /// <summary>What a curse keeps from working, in the order in which he took it.</summary>
    readonly List<AttributeEntryConfig> asleep = [];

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
        if (part is BlessPart { Type: var color } sleeper && Battle.Get<EndlessFate>().DepriveBlessList.Contains(color))
            asleep.Add(sleeper.AttributeEntryConfig);
        else
            part.Enable(Battle, weapon, Hero);
        Resonate(weapon);
        if (part is WeaponPart)
        {
            RefreshWeaponShapeBuff(weapon.WeaponEntity, 1);
            RenewShots(weapon);
        }
        OnItemChanged?.Invoke();
    }

    /// <summary>All blessings but the youngest.</summary>
    internal void WakeBlessings(int butFor = 0)
    {
        int count = Math.Max(0, asleep.Count - butFor);
        asleep[..count].ForEach(entry => entry.EnableAttributeEntry(Battle, Hero));
        asleep.RemoveRange(0, count);
    }

    public bool HasPrependAttributeEntry(List<ConfigRef<AttributeEntryConfig>> needed) =>
        needed.TrueForAll(entry => attributeEntries.Contains(entry.Value!));
    /// <summary>The hero may have the entry once more.</summary>
    public bool AttributeEntryMaxLimit(AttributeEntryConfig entry) =>
        entry.MaxLimit == -1 || attributeEntries.Count(held => held == entry) < entry.MaxLimit;
    public void AddAttributeEntry(AttributeEntryConfig entry) => attributeEntries.Add(entry);
}
