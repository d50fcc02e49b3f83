namespace Vornhald.Battle.Buffs;

/// <summary>Attacks from behind are weaker.</summary>
public struct BackwardDefense : IBuffData
{
    /// <summary>The distance from which on creatures count as behind him.</summary>
    public float OffSet;
    public float Defense;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class BackwardDefenseSystem : BuffSystem<BackwardDefense>;
