namespace Vornhald.OuterSystem;

// The weapons in the hero's hands.
public sealed partial class PlayerControllerSystem
{
    /// <summary>New weapons to choose from at once.</summary>
    public const int LevelUpSelectWeaponCount = 3;
    const int Unlimited = 99999;

    readonly List<WeaponDetail> weapons = [];

    /// <summary>How many weapons, and how many parts and blessings on each.</summary>
    public int MaxWeaponCount { get; set; } = 4;
    public int MaxWeaponPartCount { get; set; } = 6;
    public int MaxWeaponBlessCount { get; set; } = 3;

    /// <summary>The limit if it were lowered by the value.</summary>
    public int GetMaxWeaponCount(int value) => MaxWeaponCount - value;
    public int GetMaxWeaponBlessCount(int value) => MaxWeaponBlessCount - value;
    /// <summary>The limit if it were raised by the value.</summary>
    public int GetMaxWeaponPartCount(int value) => IsEndless ? Unlimited : MaxWeaponPartCount + value;

    /// <summary>In the order in which he took them; he came with the first.</summary>
    public List<WeaponDetail> WeaponDictionary => weapons;
    public int WeaponCount => weapons.Count;
    public bool CanAddNewWeapon => WeaponCount < GetMaxWeaponCount(0);
    /// <summary>Null for a hero who has left his weapon at home.</summary>
    public Entity DefaultWeaponEntity => GetWeaponDetail(isMainWeapon: true)?.WeaponEntity ?? Entity.Null;
    /// <summary>The first, or any.</summary>
    public WeaponDetail? GetWeaponDetail(bool isMainWeapon) =>
        weapons.Count == 0 ? null : weapons[isMainWeapon ? 0 : dice.Next(weapons.Count)];

    /// <summary>The hero takes a weapon, the only way there is in a battle.</summary>
    public WeaponDetail GetWeapon(WeaponConfig weaponConfig, bool isDefault = false)
    {
        Entity weapon = weaponConfig.WeaponLogicVariable!.CreateWeapon(World, Hero);
        var detail = new WeaponDetail(weapon, weaponConfig, WeaponCount, isDefault);
        weapons.Add(detail);
        Recording?.AddWeapon(detail.WeaponGuid, isDefault, detail.Index);
        AddFeatures(detail);
        OnItemChanged?.Invoke();
        if (WeaponCount > 1 && World.Has<Light>(Hero))
        {
            ref Light light = ref World.Get<Light>(Hero);
            light.Radius += 1;
            light.Intensity += 0.1f;
        }
        return detail;
    }

    /// <summary>It is gone at once, with all that was built on it.</summary>
    public void LoseWeapon(WeaponDetail weapon)
    {
        World.Put(weapon.WeaponEntity, new Destroy());
        weapons.Remove(weapon);
        Recording?.RemoveWeapon(weapon.Index);
        OnItemChanged?.Invoke();
    }

    /// <summary>All that can be put on a weapon in this battle.</summary>
    public IEnumerable<PartConfig> PartsOf(WeaponConfig weapon) => IsEndless ? weapon.EndlessPartConfigs : weapon.GetPartConfigList();

    /// <summary>Weapons of the player that the hero doesn't carry yet, in any order.</summary>
    public List<WeaponConfig> GetNewWeaponList(int count) => Draw(Battle.Loadout.Weapons
        .Where(static own => own.IsOn).Select(static own => Database.Get<WeaponDatabase>()!.Find(own.Guid)).OfType<WeaponConfig>()
        .Where(weapon => !weapons.Exists(held => held.WeaponConfig == weapon)), count);

    List<T> Draw<T>(IEnumerable<T> candidates, int count)
    {
        T[] shuffled = [.. candidates];
        dice.Shuffle(shuffled);
        return [.. shuffled.Take(count)];
    }
}
