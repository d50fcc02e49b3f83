namespace Vornhald.UI;

/// <summary>A weapon out of a chest. Some drinks let it come evolved, or as a copy of the first one.</summary>
public sealed record WeaponOffer(WeaponConfig Weapon, WeaponEvoType Type, bool IsCopy = false)
{
    const int Offers = HeroGains.LevelUpSelectWeaponCount;

    SuperEquipmentConfig? Evolved => Weapon.GetSuperEquipmentConfig(Type);
    public bool IsEvolved => Evolved != null;
    public AssetRef Icon => Evolved?.IconReference ?? Weapon.IconReference;
    public LocalizedString Name => Evolved?.Name ?? Weapon.Name;
    public LocalizedString Desc => Evolved?.Desc ?? Weapon.WeaponLogicVariable!.Desc;
    public LocalizedString DataDesc => Weapon.WeaponLogicVariable!.DataDesc;
    public Dictionary<string, object> Data => WeaponDetail.GetArguments(Evolved?.EquipmentData ?? Weapon.WeaponLogicVariable!.EquipmentData);

    static HeroGains Gains => BattleContext.Current!.Gains;
    static EnemySpawnComponent Director => GameHost.Current.Stage.Director;

    /// <summary>Weapons that the hero doesn't carry: those that he hasn't been shown come first, then those he saw longest ago.</summary>
    public static List<WeaponOffer> Draw(List<WeaponOffer>? shown = null)
    {
        if (Director.LiquorData.GetSameWeapon && Gains.WeaponCount > 0)
            return [Of(Gains.WeaponDictionary[0].WeaponConfig) with { IsCopy = true }];
        return [.. Gains.GetNewWeaponList(int.MaxValue)
            .OrderBy(weapon => shown?.FindLastIndex(offer => offer.Weapon == weapon)).Take(Offers).Select(Of)];
    }

    /// <summary>Whether there are other weapons than those on the table.</summary>
    public static bool HasMore => !Director.LiquorData.GetSameWeapon && Gains.GetNewWeaponList(int.MaxValue).Count > Offers;

    static WeaponOffer Of(WeaponConfig weapon)
    {
        if (!Director.LiquorData.GainRandomSuperWeapon)
            return new(weapon, WeaponEvoType.Basic);
        EvolvedWeapon[] valid = [.. Director.LiquorReferenceData.ValidSuperEquipmentConfigs.Where(entry => entry.Weapon == weapon.Guid)];
        return new(weapon, valid.Length == 0 ? WeaponEvoType.Mixed : valid[Luck.Dice.Next(valid.Length)].Evolution);
    }

    public void Take()
    {
        WeaponDetail weapon = Gains.GetWeapon(Weapon);
        if (Evolved is { } evolved)
            Gains.EvoWeapon(weapon, Type, evolved);
    }
}
