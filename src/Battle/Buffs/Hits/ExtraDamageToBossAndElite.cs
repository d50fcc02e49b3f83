namespace Vornhald.Battle.Buffs;

/// <summary>Elites and bosses take more.</summary>
[Keep]
public struct ExtraDamageToBossAndElite : IBuffData
{
    public float DamageIncrease;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ExtraDamageToBossAndEliteBuffSystem : BuffSystem<ExtraDamageToBossAndElite>;
