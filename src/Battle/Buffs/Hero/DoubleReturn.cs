namespace Vornhald.Battle.Buffs;

/// <summary>Gives hits back.</summary>
public struct DoubleReturn : IHeroBuff
{
    [Sum] public float DamageRatio;
    [Sum] public float Repluse;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DoubleReturnBuffSystem : BuffSystem<DoubleReturn>;
