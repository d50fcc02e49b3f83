namespace Vornhald.Config;

/// <summary>A place to fight at: how it looks and sounds, who comes there in each mode, and what winning it pays.</summary>
public partial class MapConfig : LocSerializedConfig
{
    /// <summary>The name of a file in content/maps.</summary>
    public string Scene = "";
    [Needed] public AssetRef IconReference;
    [Needed] public LocalizedString MapShortDesc, MapAttrDesc, MapDetailedDesc;
    /// <summary>What the first victory in each mode pays.</summary>
    public Dictionary<MapMode, RewardBaseConfig> CompletionReward = [];
    public bool Ignore;
    /// <summary>Part of the keys under which progress on this map is counted.</summary>
    public int MapIndex;
    public LockStateConfig? LockStateConfig;

    public ConfigRef<EnemyGroupConfigAsset> OverseasEasyEnemyGroupConfigAsset, OverseasNormalEnemyGroupConfigAsset,
        OverseasNightmareEnemyGroupConfigAsset, OverseasStandardEnemyGroupConfigAsset, OverseasWildEnemyGroupConfigAsset;
    /// <summary>The rounds of endless runs; and of those that belong to levels.</summary>
    public ConfigRef<EndlessEnemyGroupConfigAsset> OverseasEndlessEnemyGroupConfigAsset;

    /// <summary>Chests of this look. Without it they lie there unseen.</summary>
    [Needed] public ParticleParam TreasureChestParticleParam;
    public AssetRef TreasureChestIndicatorIcon;
    /// <summary>Kinds of creatures that live here, besides those of the waves.</summary>
    public List<Guid> MapEnemyUnits = [];
    [Needed] public string BgmEventReference = "";
    public bool IsBeginnerMap;

    /// <summary>The field closes in: as far as this, so fast.</summary>
    public bool IsPlayerLimit, IsLimitBuff;
    public float LimitMaxValue, LimitAddPerSceond;

    /// <summary>What the place lends to every hero for the night.</summary>
    public List<BuffVariableBase> HeroBuffs = [];

    /// <summary>What drifts over the view: rain, embers.</summary>
    public List<ScreenEffect> ScreenFx = [];

    public bool DefaultNight;
    /// <summary>What is seen of creatures at night without a lamp. Drinks can bring a night anywhere.</summary>
    public float NightLightIntensity = 0.45f;

    public List<TipConfig> TipConfigs = [];

    /// <summary>All kinds of creatures that one may meet here.</summary>
    public IReadOnlySet<Guid> Creatures =>
        field ??= Waves.SelectMany(static waves => waves.EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(waves.AsyncEnemyGroupConfigs))
        .SelectMany(static group => group.EnemyParams).Select(static creature => creature.Guid).Concat(MapEnemyUnits).ToHashSet();

    IEnumerable<EnemyGroupConfigAsset> Waves =>
        Enum.GetValues<MapMode>().Where(static mode => mode != MapMode.Endless).Select(mode => GetEnemyGroupConfigAsset(mode))
        .Concat(OverseasEndlessEnemyGroupConfigAsset.Value?.EndlessEnemyGroupConfigs.Select(static round => round.Value) ?? []).OfType<EnemyGroupConfigAsset>();

    /// <summary>Endless runs take turns among their rounds.</summary>
    public EnemyGroupConfigAsset? GetEnemyGroupConfigAsset(MapMode mapMode, int endlessLoop = 0) => mapMode switch
    {
        MapMode.Easy => OverseasEasyEnemyGroupConfigAsset.Value?.Whole,
        MapMode.Normal => OverseasNormalEnemyGroupConfigAsset.Value?.Whole,
        MapMode.Nightmare => OverseasNightmareEnemyGroupConfigAsset.Value?.Whole,
        MapMode.Standard => OverseasStandardEnemyGroupConfigAsset.Value?.Whole,
        MapMode.Wild => OverseasWildEnemyGroupConfigAsset.Value?.Whole,
        MapMode.Endless => OverseasEndlessEnemyGroupConfigAsset.Value?.OfLoop(endlessLoop),
        MapMode.None or MapMode.All or MapMode.CharacterExp or MapMode.WeaponPart => null,
        _ => throw new ArgumentOutOfRangeException(nameof(mapMode), mapMode, "There is no such mode."),
    };
}

/// <summary>A sheet of 1080 by 960 that fits to itself above and below.</summary>
public struct ScreenEffect
{
    [Needed] public AssetRef Picture;
    /// <summary>Upwards, in units of the screen a second; rain falls.</summary>
    public float Drift;
}

/// <summary>The rounds that an endless run goes through, again and again.</summary>
public sealed class EndlessEnemyGroupConfigAsset
{
    public List<ConfigRef<EnemyGroupConfigAsset>> EndlessEnemyGroupConfigs = [];
    /// <summary>How much of the usual growth creatures have in the second loop, in the third and so on. The last goes for all that follow.</summary>
    public List<float> Growth = [];

    internal EnemyGroupConfigAsset? OfLoop(int loop) =>
        EndlessEnemyGroupConfigs.Count == 0 ? default : EndlessEnemyGroupConfigs[loop % EndlessEnemyGroupConfigs.Count];

    internal float GrowthIn(int loop) => Growth.Count == 0 ? 1 : Growth[Math.Clamp(loop - 1, 0, Growth.Count - 1)];
}

/// <summary>A map to run across instead of fighting on.</summary>
public sealed class ParkourMapConfig : MapConfig
{
    public float StartDistance, VictoryTime, CameraDistance, CameraMoveUpDistance;
    /// <summary>How much farther behind the chaser begins at low tide, where everybody runs for the first time.</summary>
    public float EasyDistance;
    public Vector2 ObstacleInterval, PropInterval;
    public List<ParkourItemPutConfig> ObstaclePutConfigs = [], WildFirePutConfigs = [], GunPutConfigs = [], ArcGeneratorPutConfigs = [];
}

/// <summary>How many things of a sort appear, and in which seconds of the run.</summary>
public struct ParkourItemPutConfig
{
    public Int2 SecondRange, CountRange;
}
