namespace Vornhald.Config;

/// <summary>A hero: what he can stand, what he brings along, and how he looks.</summary>
public sealed class HeroConfig : LocSerializedConfig
{
    public LocalizedString TitleName;
    /// <summary>The first is the one he starts with.</summary>
    public List<HeroSkinConfig> HeroSkinConfigs = [];
    public bool Ignore;

    public float Hp, Attack, HpRecovery, Defense, Luck, PickUpDis, PrestigeAddition, ExpAddition, CoinAddition;
    /// <summary>World units a second, in battle and in the hall.</summary>
    public float Speed, SpeedInBar;
    public float Height = 3.55f;
    public ColliderShape2D ColliderShape2D;

    public List<StatEntry> AdditionalFeatures = [];
    public List<StatModifer> StatModifiers = [];
    public List<BuffVariableBase> PlayerBuff = [], EquipmentBuff = [], BulletBuff = [], AttackBuff = [];

    public LocalizedString StoryText, AttributeText;
    public WeaponParam WeaponParam;
    public LockStateConfig? LockStateConfig;

    public HeroSkinConfig? FindSkin(Guid guid) => HeroSkinConfigs.Find(skin => skin.Guid == guid);
}

/// <summary>Names a weapon.</summary>
public struct WeaponParam
{
    public Guid Guid;
}

/// <summary>A look of a hero.</summary>
public sealed class HeroSkinConfig : UnitConfig
{
    public LocalizedString SkinName, Desc;
    public AssetRef CharacterHeadIcon, CharacterPictureReference;
    public LockStateConfig? LockStateConfig;

    /// <summary>A look without a portrait of its own shows its figure.</summary>
    public AssetRef Portrait => CharacterHeadIcon.IsValid ? CharacterHeadIcon : Figure;
    /// <summary>Sharp at about 400 units of the interface.</summary>
    public AssetRef Figure => SpriteReference.IsValid ? new AssetRef(SpriteReference + "@3") : default;
}

public sealed class HeroDatabase : SerializedDatabase<HeroConfig>;
