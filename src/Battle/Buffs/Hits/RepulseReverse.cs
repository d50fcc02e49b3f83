namespace Vornhald.Battle.Buffs;

/// <summary>Hits pull instead of pushing.</summary>
public struct RepulseReverse : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class RepulseReverseBuffSystem : BuffSystem<RepulseReverse>;
