namespace Vornhald.Battle.Buffs;

/// <summary>Repeats every shot.</summary>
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

[After<AdditionalAttackBuffSystem>] // repeats these shots, too
[After<LaunchGrenadeBuffSystem>] // which throws grenades for all repetitions at once
sealed class ContinuousFiringBuffSystem : BuffSystem<ContinuousFiring>
{
    void Repeat(in ContinuousFiring buff, in Buf<GenerateJob> shots, ref Buf<ContinuousFiringTask> tasks)
    {
        for (int i = 1; i <= buff.ExtraCount; i++)
        {
            foreach (ref readonly GenerateJob shot in shots.Span)
            {
                if (!shot.IsCopy)
                    tasks.Add(new ContinuousFiringTask(shot, buff.SpawnInterval * i));
            }
        }
    }

    void Fire(ref Buf<GenerateJob> shots, ref Buf<ContinuousFiringTask> tasks)
    {
        for (int i = tasks.Count - 1; i >= 0; i--)
        {
            if ((tasks[i].Timer -= Dt) > 0)
                continue;
            shots.Add(tasks[i].GenerateJob);
            tasks.RemoveSwap(i);
        }
    }
}
