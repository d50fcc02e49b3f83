namespace Vornhald.Battle.Buffs;

/// <summary>The enemy has more hit points with each round.</summary>
public struct EnemyHealthControl : IBuffData
{
    public float Ratio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class EnemyHealthControlVariable : BuffVariable<EnemyHealthControl>;
