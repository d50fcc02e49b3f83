namespace Vornhald.Config;

/// <summary>A place to fight at: how it looks and sounds, who comes there in each mode, and what winning it pays.</summary>
public sealed class MapConfig : LocSerializedConfig
{
    /// <summary>A file of content/maps.</summary>
    public string Scene = "";
    public AssetRef IconReference, RewardIconReference;
    public LocalizedString MapShortDesc, MapAttrDesc, MapDetailedDesc;
    /// <summary>What the first victory in each mode pays.</summary>
    public Dictionary<MapMode, RewardBaseConfig> CompletionReward = [];
    public bool Ignore;
    /// <summary>Part of the keys under which progress on this map is counted.</summary>
    public int MapIndex;
    public LockStateConfig? LockStateConfig;

    public ConfigRef<EnemyGroupConfigAsset> OverseasEasyEnemyGroupConfigAsset, OverseasNormalEnemyGroupConfigAsset,
        OverseasNightmareEnemyGroupConfigAsset, OverseasStandardEnemyGroupConfigAsset, OverseasWildEnemyGroupConfigAsset;

    public ParticleParam TreasureChestParticleParam;
    public AssetRef TreasureChestIndicatorIcon;
    /// <summary>The kinds of creatures that live here.</summary>
    public List<Guid> MapEnemyUnits = [];
    public string BgmEventReference = "";
    public bool IsBeginnerMap;

    /// <summary>The field closes in: as far as this, so fast.</summary>
    public bool IsPlayerLimit, IsLimitBuff;
    public float LimitMaxValue, LimitAddPerSceond;

    public bool DefaultNight;
    public float NightLightIntensity;

    public EnemyGroupConfigAsset? GetEnemyGroupConfigAsset(MapMode mapMode) => mapMode switch
    {
        MapMode.Easy => OverseasEasyEnemyGroupConfigAsset,
        MapMode.Normal => OverseasNormalEnemyGroupConfigAsset,
        MapMode.Nightmare => OverseasNightmareEnemyGroupConfigAsset,
        MapMode.Standard => OverseasStandardEnemyGroupConfigAsset,
        MapMode.Wild => OverseasWildEnemyGroupConfigAsset,
        MapMode.None or MapMode.All or MapMode.Endless or MapMode.CharacterExp or MapMode.WeaponPart => null,
        _ => throw new ArgumentOutOfRangeException(nameof(mapMode), mapMode, "There is no such mode."),
    };
}

public sealed class MapDatabase : SerializedDatabase<MapConfig>;
