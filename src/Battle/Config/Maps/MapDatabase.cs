namespace Vornhald.Config;

public struct RarityRatio
{
    public PropRarity Rarity;
    public float Ratio;
}

/// <summary>A level: a map with waves of its own.</summary>
public abstract class OverseasLevelConfig : LocSerializedConfig
{
    public MapMode MapMode;
    public int Level;
    public Guid MapGuid;
    public ConfigRef<EnemyGroupConfigAsset> EnemyGroupConfigAsset;
}

public sealed partial class MainLevelMapConfig : OverseasLevelConfig
{
    public int Chapter;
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

/// <summary>All places, by their <see cref="MapConfig.MapIndex"/>: on the first one everybody begins.</summary>
public sealed partial class MapDatabase : SerializedDatabase<MapConfig>
{
    /// <summary>How many boxes of each rarity a battle gives for ordinary creatures, for strong ones, and for bosses.</summary>
    public List<RarityRatio> EnemyBoxDropRatio = [], EliteBoxDropProbability = [], BossBoxDropProbability = [];
    public List<MapModeRatio> RatioIncreaseByMapMode = [];
    /// <summary>Chests without a guard, and gems laid in the hero's way: the same everywhere.</summary>
    public List<ChestPutConfig> ChestPutConfigs = [];
    public List<GemPutConfig> GemPutConfigs = [];
    public List<MainLevelMapConfig> MainLevelMapConfigs = [];
    public List<ResourceMapConfig> PartMapConfigs = [], ExpMapConfigs = [];

    protected override int PlaceOf(MapConfig map) => map.MapIndex;

    public MainLevelMapConfig? GetMainLevelConfig(int chapter, MapMode mapMode, int level) =>
        MainLevelMapConfigs.Find(map => map.Chapter == chapter && map.MapMode == mapMode && map.Level == level);
    public List<MainLevelMapConfig> GetLevelsByMapModeAndChapter(int chapter, MapMode mapMode) =>
        [.. MainLevelMapConfigs.Where(map => map.Chapter == chapter && map.MapMode == mapMode).OrderBy(static map => map.Level)];
    public int GetChapterCount() => MainLevelMapConfigs.Select(static map => map.Chapter).DefaultIfEmpty(0).Max();
}
