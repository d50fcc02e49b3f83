namespace Vornhald.Battle.Buffs;

/// <summary>Hits also take a part of the enemy's full hit points.</summary>
[Keep]
public struct EnemyPercentageDamage : IBuffData
{
    public float PercentageDamage;
    public float MaxDamage;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EnemyPercentageDamageBuffVariable : BuffVariable<EnemyPercentageDamage>;
