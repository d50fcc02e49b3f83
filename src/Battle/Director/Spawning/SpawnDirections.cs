namespace Vornhald.Battle.Director;

/// <summary>Where a new creature heads first.</summary>
public interface IEnemySpawnDir
{
    /// <summary>The offset is the creature's place in its group.</summary>
    void SetDir(World world, Entity entity, Vector2 offsetFromCenter, ref Rng random);
}

public struct FixedEnemySpawnDir : IEnemySpawnDir
{
    /// <summary>Who ran exactly up would stand before the first wall, as neither side is any nearer to where he goes.</summary>
    const float Hair = 0.001f;

    public float Angle;

    public readonly void SetDir(World world, Entity entity, Vector2 offsetFromCenter, ref Rng random) =>
        world.Put(entity, new DirectionData { Value = SpawnField.Direction(Angle + Hair) });
}

public struct RandomDirEnemySpawnDir : IEnemySpawnDir
{
    public Vector2 AngleRange;

    public readonly void SetDir(World world, Entity entity, Vector2 offsetFromCenter, ref Rng random) =>
        world.Put(entity, new DirectionData { Value = SpawnField.Direction(random.NextFloat(AngleRange.X, AngleRange.Y)) });
}

/// <summary>Toward a place of the map: its copy nearest to the hero.</summary>
public struct FixedPosEnemySpawnDir : IEnemySpawnDir
{
    public Vector2 Pos;

    public readonly void SetDir(World world, Entity entity, Vector2 offsetFromCenter, ref Rng random) =>
        world.Put(entity, new UpdateDirByPos
        {
            TargetPos = BattleContext.Current is { } battle
                ? battle.Get<PathFindingGrid>().NearestLike(Pos, battle.Services.CenterControlComponent.PlayerPosProp) : Pos,
        });
}

/// <summary>Toward the hero.</summary>
public struct LockPlayEnemySpawnDir : IEnemySpawnDir
{
    /// <summary>Follows him; else it keeps the first heading.</summary>
    public bool UpdatePlayerPos;
    /// <summary>The group keeps its formation.</summary>
    public bool PositionCompensation;
    /// <summary>Whether they walk away from him instead.</summary>
    public bool Reverse;

    public readonly void SetDir(World world, Entity entity, Vector2 offsetFromCenter, ref Rng random)
    {
        world.Put(entity, new UpdateDir
        {
            OffsetFromCenter = PositionCompensation ? offsetFromCenter : Vector2.Zero,
            Reverse = Reverse,
        });
        if (!UpdatePlayerPos)
            world.Add<UpdateOnce>(entity);
    }
}
