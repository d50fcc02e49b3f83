/*
 * Holds how many repeats a shot gets and at what interval, and gives an entity that receives the
 * buff a buffer of ContinuousFiringTask beside it.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>Every shot is repeated.</summary>
public struct ContinuousFiring : IBuffData
{
    [Sum] public int ExtraCount;
    [Min] public float SpawnInterval;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ContinuousFiringBuffVariable : BuffVariable<ContinuousFiring>
{
    public override void AddBuff(World world, Entity entity)
    {
        base.AddBuff(world, entity);
        world.Add<Buf<ContinuousFiringTask>>(entity);
    }
}
