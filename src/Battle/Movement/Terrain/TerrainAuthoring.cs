namespace Vornhald.Battle.Movement;

/// <summary>What a piece of ground does, as a map says it.</summary>
public abstract class TerrainAuthoring
{
    public float Radius = 1;

    internal virtual void AddTo(World world, Entity ground) => world.Put(ground, new TerrainData { Radius = Radius });
}

public abstract class TerrainAuthoring<T> : TerrainAuthoring where T : struct
{
    public T Value;

    internal override void AddTo(World world, Entity ground)
    {
        base.AddTo(world, ground);
        world.Put(ground, Value);
    }
}

public sealed class FireTerrainAuthoring : TerrainAuthoring<FireTerrain>;
public sealed class SwampTerrainAuthoring : TerrainAuthoring<SwampTerrain>;
public sealed class OxygenTerrainAuthoring : TerrainAuthoring<OxygenTerrain>
{
    internal override void AddTo(World world, Entity ground)
    {
        base.AddTo(world, ground);
        world.Get<OxygenTerrain>(ground).Lasts = Value.Timer;
    }
}

public sealed class LimitTerrainAuthoring : TerrainAuthoring<LimitTerrain>;
public sealed class TransportTowerAuthoring : TerrainAuthoring<TransportTower>;
