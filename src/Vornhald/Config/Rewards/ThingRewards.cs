/*
 * Rewards that give a particular thing, mostly named by its Guid. GetReward passes the Guid to the
 * part of the account that owns such things and does not look at the content. What the player sees
 * is looked up in the databases at each call, and falls back to default values if the database or
 * the entry is missing. BlessRewardConfig has no entry to look up and carries its own name and
 * picture.
 */
namespace Vornhald.Config;

public class MaterialRewardConfig : CountedRewardConfig
{
    public Guid MaterialGuid;
    public int Count;

    /// <summary>
    /// LiquorMaterialRewardConfig has no constructor of its own and relies on this one to be
    /// created.
    /// </summary>
    public MaterialRewardConfig() { }
    public MaterialRewardConfig(Guid materialGuid, int count) => (MaterialGuid, Count) = (materialGuid, count);

    /// <summary>
    /// Null if the database is not loaded or does not know the Guid, so each use below needs its
    /// fallback.
    /// </summary>
    MaterialBase? Material => Database.Get<MaterialBaseDatabase>()?.Find(MaterialGuid);
    protected override ref int Amount => ref Count;
    public override void GetReward() => Account.MaterialPackData.AddMaterial(MaterialGuid, Count);
    public override PropRarity GetRarity() => Material?.PropRarity ?? PropRarity.None;
    public override LocalizedString GetItemTypeName() => "Script/Type.Material";
    /// <summary>
    /// Leaves out the count: 3 and 5 of one material have the same key.
    /// </summary>
    public override string GetRewardKey() => MaterialGuid.ToString();
    public override AssetRef GetItemIcon() => Material?.IconReference ?? default;
    public override LocalizedString GetItemName() => Material?.Name ?? default;
    public override LocalizedString GetItemDesc() => Material?.Desc ?? default;
}

/// <summary>What drinks are mixed of. It lies among the other materials.</summary>
public sealed class LiquorMaterialRewardConfig : MaterialRewardConfig;

public sealed class HeroRewardConfig : RewardBaseConfig
{
    public Guid HeroGuid;

    HeroConfig? Hero => Database.Get<HeroDatabase>()?.Find(HeroGuid);
    public override void GetReward() => Account.HeroData.AddHero(HeroGuid);
    public override LocalizedString GetItemTypeName() => "Script/Type.Hero";
    public override string GetRewardKey() => HeroGuid.ToString();
    public override GachaRewardLevel GetGachaRewardLevel() => GachaRewardLevel.Gold;
    /// <summary>
    /// Shows the look he starts with; a hero without looks gets the default reference.
    /// </summary>
    public override AssetRef GetItemIcon() => Hero?.HeroSkinConfigs.FirstOrDefault()?.Portrait ?? default;
    public override LocalizedString GetItemName() => Hero?.Name ?? default;
}

public sealed class HeroSkinRewardConfig : RewardBaseConfig
{
    public Guid HeroGuid, HeroSkinGuid;

    /// <summary>
    /// Needs both Guids, since looks are kept inside their hero. It is null if either is unknown.
    /// </summary>
    HeroSkinConfig? Skin => Database.Get<HeroDatabase>()?.Find(HeroGuid)?.FindSkin(HeroSkinGuid);
    public override void GetReward() => Account.HeroData.UnlockSkin(HeroGuid, HeroSkinGuid);
    /// <summary>
    /// The look's Guid alone, so two looks of one hero have different keys.
    /// </summary>
    public override string GetRewardKey() => HeroSkinGuid.ToString();
    public override AssetRef GetItemIcon() => Skin?.Portrait ?? default;
    public override LocalizedString GetItemName() => Skin?.Name ?? default;
    public override LocalizedString GetItemDesc() => Skin?.Desc ?? default;
}

public sealed class WeaponRewardConfig : RewardBaseConfig
{
    public Guid WeaponGuid;

    WeaponConfig? Weapon => Database.Get<WeaponDatabase>()?.Find(WeaponGuid);
    public override void GetReward() => Account.WeaponData.AddWeapon(WeaponGuid);
    public override LocalizedString GetItemTypeName() => "Script/Type.weapon";
    public override string GetRewardKey() => WeaponGuid.ToString();
    public override AssetRef GetItemIcon() => Weapon?.IconReference ?? default;
    public override LocalizedString GetItemName() => Weapon?.Name ?? default;
    public override LocalizedString GetItemDesc() => Weapon?.Desc ?? default;
}

/// <summary>The way to a map, or to one of its modes.</summary>
public sealed class MapRewardConfig : RewardBaseConfig
{
    public Guid MapGuid;
    /// <summary>
    /// A reward that names no mode opens Easy.
    /// </summary>
    public MapMode MapMode = MapMode.Easy;

    MapConfig? Map => Database.Get<MapDatabase>()?.Find(MapGuid);

    public override void GetReward()
    {
        // The map must be added first: the next line takes its entry for granted and would fail on
        // null for a map that the account lacks.
        Account.MapData.AddMap(MapGuid);
        Account.MapData.GetMapItemData(MapGuid)!.UnlockMapMode(MapMode);
    }

    public override LocalizedString GetItemTypeName() => "Script/Type.Map";
    /// <summary>
    /// Leaves out the mode, so Easy and Nightmare of one map share a key.
    /// </summary>
    public override string GetRewardKey() => MapGuid.ToString();
    public override AssetRef GetItemIcon() => Map?.IconReference ?? default;
    public override LocalizedString GetItemName() => Map?.Name ?? default;
    public override LocalizedString GetItemDesc() => Map?.MapDetailedDesc ?? default;
}

/// <summary>A colour of blessings that level-ups may offer from now on.</summary>
public sealed class BlessRewardConfig : RewardBaseConfig
{
    public PartType RewardType;
    public AssetRef BlessTypeIcon;
    public LocalizedString Name;

    /// <summary>
    /// Hands on only the colour; name and icon serve the display alone.
    /// </summary>
    public override void GetReward() => Account.WeaponData.AddBless(RewardType);
    public override AssetRef GetItemIcon() => BlessTypeIcon;
    public override LocalizedString GetItemName() => Name;
}
