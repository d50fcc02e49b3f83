namespace Vornhald.Battle.Director;

/// <summary>All waves of a map in one mode, and what lies about while they come.</summary>
public sealed class EnemyGroupConfigAsset
{
    /// <summary>How hard the creatures are here, and how much the hero earns.</summary>
    public GameLevelMechanicsEntry GameLevelMechanicsEntry = new();
    /// <summary>One after the other; the place in the list is the round.</summary>
    public List<EnemyGroupConfig> EnemyGroupConfigs = [];
    /// <summary>Beside the ordered ones, each once its rounds have come.</summary>
    public List<AsyncEnemyGroupConfig> AsyncEnemyGroupConfigs = [];
    public List<HpPutConfig> HpPutConfigs = [];
    public List<MagnetPutConfig> MagnetPutConfigs = [];
    public List<ChestPutConfig> ChestPutConfigs = [];
    public List<GemPutConfig> GemPutConfigs = [];
    public List<PetTransportPropsPutConfig> PetTransportProps = [];
    /// <summary>Seconds between two rounds of coins with their guards; 0 for none.</summary>
    public float CoinPutInterval;
    public List<CoinPutConfig> CoinPutConfigs = [];

    /// <summary>Every creature that the waves can bring, some of them several times.</summary>
    public IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfigs.Concat<BaseEnemyGroupConfig>(AsyncEnemyGroupConfigs)
        .SelectMany(static group => group.EnemyParams)
        .Concat(CoinPutConfigs.SelectMany(static put => put.EnemyParams));
}
