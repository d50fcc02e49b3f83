namespace Vornhald.Battle.Director;

/// <summary>Help from the start of a battle on. What it removes after the first minutes is gone then; all else lasts to the end.</summary>
public sealed class TimeLimitedReinforcementConfig : LocSerializedConfig
{
    public AssetRef IconReference;
    /// <summary>The nights for which it lies in the boat: ranked ones, or those after a lost one.</summary>
    public MapMode SupportMode;
    /// <summary>What changes for the hero, and what takes it back.</summary>
    public List<StatEntry> AddStatEntries = [], RemoveStatEntries = [];
    /// <summary>What changes for the weapon he comes with, whatever it evolves into, and what takes it back.</summary>
    public List<StatModifer> AddStatModifer = [], RemoveStatModifer = [];
}

public sealed class TimeLimitedReinforcementDatabase : SerializedDatabase<TimeLimitedReinforcementConfig>;
