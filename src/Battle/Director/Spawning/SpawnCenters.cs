namespace Vornhald.Battle.Director;

/// <summary>Where a group of creatures appears; the shape scatters them around it.</summary>
public interface IEnemySpawnCenter
{
    /// <summary>Whether it doesn't matter what lies there, or the place can't be another.</summary>
    bool IsAnyGroundGood { get; }
    Vector2 Draw(ref Rng random, in SpawnField field);
}

public static class SpawnCenterExtensions
{
    /// <summary>Draws again while the place is on bad ground, but not for ever.</summary>
    public static Vector2 GetCenter(this IEnemySpawnCenter center, ref Rng random, in SpawnField field)
    {
        Vector2 place = center.Draw(ref random, field);
        for (int i = 1; i < SpawnField.MostRefusals && !center.IsAnyGroundGood && !field.IsFree(place); i++)
            place = center.Draw(ref random, field);
        return place;
    }
}

/// <summary>A fixed place of the map: its copy nearest to the hero.</summary>
public struct AbsoluteEnemySpawnCenter : IEnemySpawnCenter
{
    public Vector2 Pos;

    public readonly bool IsAnyGroundGood => true;
    public readonly Vector2 Draw(ref Rng random, in SpawnField field) => field.Ground?.NearestLike(Pos, field.PlayerPos) ?? Pos;
}

/// <summary>A place some way off the hero.</summary>
public struct RelativeEnemySpawnCenter : IEnemySpawnCenter
{
    public Vector2 AngleRange;
    public Vector2 DistanceRange;
    public bool IgnoreObstacle;

    public readonly bool IsAnyGroundGood => IgnoreObstacle || SpawnField.IsOneDirection(AngleRange);

    public readonly Vector2 Draw(ref Rng random, in SpawnField field)
    {
        Vector2 direction = SpawnField.Direction(random.NextFloat(AngleRange.X, AngleRange.Y));
        return field.PlayerPos + random.NextFloat(DistanceRange.X, DistanceRange.Y) * direction;
    }
}

/// <summary>A place beyond the edge of the view.</summary>
public struct DistanceOffScreenCenter : IEnemySpawnCenter
{
    const float Straight = 0.001f;

    public Vector2 AngleRange;
    public float Distance;
    public bool IgnoreObstacle;

    public readonly bool IsAnyGroundGood => IgnoreObstacle || SpawnField.IsOneDirection(AngleRange);

    public readonly Vector2 Draw(ref Rng random, in SpawnField field)
    {
        Vector2 direction = SpawnField.Direction(random.NextFloat(AngleRange.X, AngleRange.Y));
        Vector2 edge = field.View / 2 + new Vector2(Distance);
        if (1 - Math.Abs(direction.Y) < Straight)
            return field.PlayerPos + new Vector2(0, MathF.Sign(direction.Y) * edge.Y);
        if (1 - Math.Abs(direction.X) < Straight)
            return field.PlayerPos + new Vector2(MathF.Sign(direction.X) * edge.X, 0);
        return field.PlayerPos
            + direction * Math.Min(Math.Abs(edge.X / direction.X), Math.Abs(edge.Y / direction.Y));
    }
}
