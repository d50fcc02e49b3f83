namespace Vornhald.Battle.Buffs;

/// <summary>The enemy has more hit points with each round.</summary>
public struct EnemyHealthControl : IBuffData
{
    public float Ratio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class EnemyHealthControlBuffSystem : BuffSystem<EnemyHealthControl>
{
    [All<Enemy>, None<Dead, Destroy>]
    void Raise(Job j, in EnemyHealthControl control, ref HPData unit)
    {
        unit.ModifyMaxValue(ratio: true, (control.Ratio + 1) * Services.EnemySpawn.Round);
        j.Remove<EnemyHealthControl>(j.Self);
    }
}
