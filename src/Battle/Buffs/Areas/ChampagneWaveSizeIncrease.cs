namespace Vornhald.Battle.Buffs;

/// <summary>Champagne comes in larger waves.</summary>
[Keep]
public struct ChampagneWaveSizeIncrease : IBuffData
{
    public float IncreaseSize;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ChampagneWaveSizeIncreaseBuffVariable : BuffVariable<ChampagneWaveSizeIncrease>
{
    public override void AddBuff(World world, Entity entity)
    {
        base.AddBuff(world, entity);
        if (world.TryGet(entity, out ChampagneWaveSizeIncrease larger) && world.Has<ChampagneWave>(entity))
            world.Get<ChampagneWave>(entity).Size *= 1 + larger.IncreaseSize;
    }
}

sealed class ChampagneWaveSizeIncreaseBuffSystem : BuffSystem<ChampagneWaveSizeIncrease>;
