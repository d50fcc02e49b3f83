namespace Vornhald.Battle.Buffs;

/// <summary>Enemies who are near follow it.</summary>
[Keep]
public struct AttractingEnemy : IBuffData
{
    public float AttractRadius;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AttractingEnemyBuffVariable : BuffVariable<AttractingEnemy>;
