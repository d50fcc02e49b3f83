namespace Vornhald.Config;

/// <summary>A hero: what he can stand, what he brings along, and how he looks.</summary>
public sealed partial class HeroConfig : LocSerializedConfig
{
    [Needed] public LocalizedString TitleName;
    /// <summary>All his looks. He starts with the first one.</summary>
    public List<HeroSkinConfig> HeroSkinConfigs = [];
    public bool Ignore;
    /// <summary>His name as a guest of the hall, and where he is: from the lower left corner of the room, whose door lies at 9, 1.</summary>
    public string HallTemplateName = "";
    public Vector3 HallPos;
    /// <summary>Guests with whom he shares a place.</summary>
    public List<string> NpcRandomList = [];

    [AtLeast(1)] public float Hp, Attack;
    public float HpRecovery, Defense, Luck, PickUpDis, PrestigeAddition, ExpAddition, CoinAddition;
    /// <summary>World units a second, in battle and in the hall.</summary>
    [AtLeast(0.1)] public float Speed, SpeedInBar;
    public float Height = 3.55f;
    public ColliderShape2D ColliderShape2D;

    public List<StatEntry> AdditionalFeatures = [];
    public List<StatModifer> StatModifiers = [];
    public List<BuffVariableBase> PlayerBuff = [], EquipmentBuff = [], BulletBuff = [], AttackBuff = [];

    public LocalizedString StoryText, AttributeText;
    /// <summary>What each breakthrough tells and gives, in their order.</summary>
    public List<LevelDetailDesc> LevelDetailDescs = [];
    [Needed] public WeaponParam WeaponParam;
    /// <summary>Whether his weapon comes with him.</summary>
    public bool UnlockWeapon;
    public LockStateConfig? LockStateConfig;
    public List<TipConfig> TipConfigs = [];
    public List<OverseasHeroProficiencyConfig> OverseasHeroProficiencyConfigList = [];
    [Needed] public Guid HeroProficiencyUpgradeMaterial;
    /// <summary>Whether he appears in the best light when he is drawn.</summary>
    public bool isRainbow;

    public HeroSkinConfig? FindSkin(Guid guid) => HeroSkinConfigs.Find(skin => skin.Guid == guid);

    /// <summary>What so many breakthroughs and talents do for him. A talent may wait for its breakthrough.</summary>
    public IEnumerable<HeroBonuses> Learned(int breakthroughs, int talents) =>
        [.. LevelDetailDescs.Take(breakthroughs), .. OverseasHeroProficiencyConfigList.Take(talents)
            .Where(talent => breakthroughs >= talent.ActiveNeedInfluenceLevel)];
}

/// <summary>Names a weapon.</summary>
public struct WeaponParam
{
    public Guid Guid;
}

/// <summary>Bonuses of a hero that take effect when a battle starts.</summary>
public abstract class HeroBonuses
{
    public List<StatEntry> AdditionalFeatures = [];
    public List<StatModifer> StatModifiers = [];
    public List<BuffVariableBase> PlayerBuff = [], EquipmentBuff = [], BulletBuff = [], AttackBuff = [];
}

/// <summary>A breakthrough.</summary>
public sealed class LevelDetailDesc : HeroBonuses
{
    public LocalizedString RewardDesc, SecretStory, FeaturesName, FeaturesDesc;
    public RewardBaseConfig? InfluenceReward;
}

/// <summary>A level of a hero's skill with his own things.</summary>
public sealed class OverseasHeroProficiencyConfig : HeroBonuses
{
    /// <summary>The breakthrough from which on it works.</summary>
    public int ActiveNeedInfluenceLevel;
    public LocalizedString ProficiencyDesc;
}

/// <summary>A look of a hero.</summary>
public sealed partial class HeroSkinConfig : UnitConfig
{
    [Needed] public LocalizedString SkinName, Desc;
    public AssetRef CharacterHeadIcon;
    public LockStateConfig? LockStateConfig;

    /// <summary>A look without a portrait of its own shows its figure.</summary>
    public AssetRef Portrait => CharacterHeadIcon.IsValid ? CharacterHeadIcon : Figure;
    /// <summary>His figure, sharp at about 400 units of the interface.</summary>
    public AssetRef Figure => SpriteReference.IsValid ? new AssetRef(SpriteReference + "@3") : default;
    /// <summary>His figure, sharp at twice that size.</summary>
    public AssetRef Poster => SpriteReference.IsValid ? new AssetRef(SpriteReference + "@6") : default;
}
