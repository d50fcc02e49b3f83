namespace Vornhald.Config;

// Content is shared with other editions of the game: phones, which place people and pictures elsewhere, and the first
// edition, which had waves, parts and improvements of its own. What only those look at stands here, so that their files can
// be loaded too. Nothing in this edition reads it.

public sealed partial class CreateEnemyItemOnMap
{
    public Vector2 CreatePosPC;
}

public sealed partial class CreateItemOnMap
{
    public Vector2 CreatePosPC;
}

public partial class MapConfig
{
    public ConfigRef<EnemyGroupConfigAsset> EasyEnemyGroupConfigAsset, NormalEnemyGroupConfigAsset, NightmareEnemyGroupConfigAsset,
        StandardEnemyGroupConfigAsset, WildEnemyGroupConfigAsset;
    public ConfigRef<EndlessEnemyGroupConfigAsset> EndlessEnemyGroupConfigAsset;
    public AssetRef PreviewVideoReference, TreasureChestUIReference, RewardIconReference;
    public List<RewardBaseConfig> FormulaRewardConfigs = [];
    public int NormalModePetGainNewAttrProbability, NightMareModePetGainNewAttrProbability;
    public List<Guid> MapStaticUnits = [];
}

/// <summary>A level: a map with waves of its own.</summary>
public abstract class OverseasLevelConfig : LocSerializedConfig
{
    public MapMode MapMode;
    public int Level;
    public Guid MapGuid;
    public ConfigRef<EnemyGroupConfigAsset> EnemyGroupConfigAsset;
}

public sealed class MainLevelMapConfig : OverseasLevelConfig
{
    public int Chapter, FirstClearRewardCount;
}

public enum ResourceType { OverseasPart, Ornament, OverseasExpItem }

public sealed class ResourceMapDropConfig
{
    public ResourceType ResourceType;
    public PartRarity PartRarity;
    public List<CountAndWeight> CountAndWeight = [];
}

/// <summary>A level that pays parts, ornaments or books.</summary>
public sealed class ResourceMapConfig : OverseasLevelConfig
{
    public List<ResourceMapDropConfig> ResourceDropConfigList = [];
}

public sealed partial class MapDatabase
{
    public List<MainLevelMapConfig> MainLevelMapConfigs = [];
    public List<ResourceMapConfig> PartMapConfigs = [], ExpMapConfigs = [];
    public int PartMapMaxEnterCount, ExpMapMaxEnterCount;
}

public sealed partial class HeroConfig
{
    public AssetRef HallTemplate, PCHallTemplate;
    public Vector3 PCHallPos;
    public float SpeedPC, SpeedInBarPC;
    public LockStateConfig? LockStateConfigPC;
}

public sealed partial class HeroSkinConfig
{
    public AssetRef HallTemplateReference, HallTemplateReferencePc, TemplateReference, EntityTemplateReference, BattleTemplateReference,
        HeadIconInSkinWind, CharacterPictureReference;
    public LocalizedString NameWithoutTitle;
    public Vector3 HallPos, PCHallPos;
    public bool UseTwoTemplate, IsFromActivity;
    /// <summary>Red, green, blue and how solid it is, from 0 to 1.</summary>
    public Vector4 BgColor;
    public Vector2 SkinAnchoredInDialog, SkinAnchoredPosition, SkinAnchoredPositionPC, ResultAnchoredPosition, ResultAnchoredPositionPC,
        PauseCloseAnchoredPosition, PauseOpenAnchoredPosition;
    public float HeroSkinScale = 1, HeroSkinScalePC = 1, ResultScale = 1, ResultScalePC = 1, PauseScale = 1;
    public LockStateConfig? LockStateConfigPC;
}

public sealed partial class HeroDatabase
{
    public Vector3 KillEnemyGainExp;
}

public sealed partial class WeaponConfig
{
    public List<PartConfig> PartConfigs = [];
    public List<WeaponParticleData> WeaponParticles = [];
    public LockStateConfig? LockStateConfigPC;
}

/// <summary>The shots of one form of a weapon.</summary>
public struct WeaponParticleData
{
    public WeaponEvoType WeaponEvoType;
    public List<int> ParticleIds;
}

public sealed partial class PetAttributesDatabase
{
    public AssetRef BlackBgIcon, BlueBgIcon, PurpleBgIcon, GoldBgIcon;
}

public sealed partial class TipDatabase
{
    public List<TipConfig> UniversalPC = [], OverSeaUniversal = [];
}
