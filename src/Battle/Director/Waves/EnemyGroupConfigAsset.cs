namespace Vornhald.Battle.Director;

/// <summary>All waves of a map in one mode, and what lies about while they come.</summary>
public sealed class EnemyGroupConfigAsset
{
    /// <summary>How hard the creatures are here, and how much the hero earns.</summary>
    public GameLevelMechanicsEntry GameLevelMechanicsEntry = new();
    /// <summary>The rounds, one after the other: the place in the list is the round.</summary>
    public List<EnemyGroupConfig> EnemyGroupConfigs = [];
    /// <summary>Groups that come beside the ordered ones, each once its rounds have come.</summary>
    public List<AsyncEnemyGroupConfig> AsyncEnemyGroupConfigs = [];
    public List<HpPutConfig> HpPutConfigs = [];
    public List<MagnetPutConfig> MagnetPutConfigs = [];
    public List<PetTransportPropsPutConfig> PetTransportProps = [];
    /// <summary>Seconds between two rounds of coins with their guards; 0 for none.</summary>
    public float CoinPutInterval;
    public List<CoinPutConfig> CoinPutConfigs = [];

    /// <summary>These waves once more, with other guests: whatever isn't said here is as it is there.</summary>
    public ConfigRef<EnemyGroupConfigAsset> Like;
    /// <summary>Who comes in whose place, in waves that are like others.</summary>
    public List<Recast> Recasts = [];
    /// <summary>Rounds of its own in the place of those of the same number, counted from 0.</summary>
    public Dictionary<int, EnemyGroupConfig> Rounds = [];

    EnemyGroupConfigAsset? whole;

    /// <summary>The waves as they come, together with those that they are like.</summary>
    public EnemyGroupConfigAsset Whole => Like.Value is not { } score ? this : whole ??= After(score.Whole);

    /// <summary>Every creature that the waves can bring, some of them several times.</summary>
    public IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(AsyncEnemyGroupConfigs)
        .SelectMany(static group => group.EnemyParams)
        .Concat(CoinPutConfigs.SelectMany(static put => put.EnemyParams));

    EnemyGroupConfigAsset After(EnemyGroupConfigAsset score) => new()
    {
        GameLevelMechanicsEntry = GameLevelMechanicsEntry,
        EnemyGroupConfigs = [.. score.EnemyGroupConfigs.Select((round, i) => Rounds.GetValueOrDefault(i) ?? round.With(Recasts)), .. EnemyGroupConfigs],
        AsyncEnemyGroupConfigs = AsyncEnemyGroupConfigs,
        HpPutConfigs = Own(HpPutConfigs, score.HpPutConfigs),
        MagnetPutConfigs = Own(MagnetPutConfigs, score.MagnetPutConfigs),
        PetTransportProps = Own(PetTransportProps, score.PetTransportProps),
        CoinPutInterval = CoinPutInterval > 0 ? CoinPutInterval : score.CoinPutInterval,
        CoinPutConfigs = Own(CoinPutConfigs, score.CoinPutConfigs),
    };

    static List<T> Own<T>(List<T> said, List<T> otherwise) => said.Count > 0 ? said : otherwise;
}

/// <summary>A creature of other waves, and who comes in its place: each time one of these, by weight.</summary>
public sealed class Recast
{
    public EnemyParam Instead = new();
    public List<EnemyParam> Comes = [];
}
