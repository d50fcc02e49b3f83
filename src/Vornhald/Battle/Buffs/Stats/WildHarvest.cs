namespace Vornhald.Battle.Buffs;

/// <summary>Kills in a frenzy heal the hero.</summary>
public struct WildHarvest : IBuffData
{
    [Sum] public float healHpValue;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class WildHarvestVariable : BuffVariable<WildHarvest>;
