namespace Vornhald.Battle.Director;

/// <summary>What a battle knows of a festival.</summary>
public abstract class FestivalConfig : LocSerializedConfig
{
    public List<BaseActivityContentConfig> ContentConfigs = [];
}

/// <summary>Something that a festival brings along, to a battle or elsewhere.</summary>
public abstract class BaseActivityContentConfig : BaseSerializedConfig;

/// <summary>A group that an open festival sends into a battle, once.</summary>
public sealed class SpecialEnemySpawnConfig : BaseActivityContentConfig
{
    /// <summary>The rounds in which it may come.</summary>
    public Int2 SpawnRange;
    /// <summary>The chance in each of these rounds, until it has come.</summary>
    public float SpawnProbability;
    public EnemyGroupConfig EnemyGroupConfig = new();
    /// <summary>What the player is told when it comes, with a sound.</summary>
    public LocalizedString Tip;
    public string EventReference = "";
}

/// <summary>A prop that lies about while a festival is open.</summary>
public sealed class SpecialPropSpawnConfig : BaseActivityContentConfig
{
    public Guid PropGuid;
    public List<SpecialPropsPutConfig> PropsPutConfig = [];
}
