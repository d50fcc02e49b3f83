namespace Vornhald.Config;

public struct RarityRatio
{
    public PropRarity Rarity;
    public float Ratio;
}

/// <summary>All places, by their <see cref="MapConfig.MapIndex"/>. Everybody begins on the first one.</summary>
public sealed partial class MapDatabase : SerializedDatabase<MapConfig>
{
    /// <summary>How many boxes of each rarity a battle gives for ordinary creatures, for strong ones, and for bosses.</summary>
    public List<RarityRatio> EnemyBoxDropRatio = [], EliteBoxDropProbability = [], BossBoxDropProbability = [];
    public List<MapModeRatio> RatioIncreaseByMapMode = [];
    /// <summary>Chests without a guard, and gems laid in the hero's way: the same everywhere.</summary>
    public List<ChestPutConfig> ChestPutConfigs = [];
    public List<GemPutConfig> GemPutConfigs = [];

    protected override int PlaceOf(MapConfig map) => map.MapIndex;

    /// <summary>The places that stand on the player's map. A festival shows its own.</summary>
    public MapConfig[] OnMap => [.. Values.Where(static map => !map.Ignore)];
}
