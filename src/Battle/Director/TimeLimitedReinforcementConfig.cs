namespace Vornhald.Battle.Director;

/// <summary>Help for the first minutes of a battle. What is added at its start is taken back when its time is over.</summary>
public sealed class TimeLimitedReinforcementConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    /// <summary>For the hero.</summary>
    public List<StatEntry> AddStatEntries = [], RemoveStatEntries = [];
    /// <summary>For the weapon he comes with, whatever it evolves into.</summary>
    public List<StatModifer> AddStatModifer = [], RemoveStatModifer = [];
}

public sealed class TimeLimitedReinforcementDatabase : SerializedDatabase<TimeLimitedReinforcementConfig>;
