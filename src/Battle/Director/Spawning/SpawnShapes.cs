namespace Vornhald.Battle.Director;

/// <summary>How creatures are scattered around their centre.</summary>
public interface IEnemySpawnShape
{
    bool IgnoreObstacle { get; }
    /// <summary>An offset from the centre.</summary>
    Vector2 GetRandomPos(ref Rng random, Vector2 view);
}

/// <summary>A rectangle with a hole of the same proportions.</summary>
public struct RectEnemySpawnShape : IEnemySpawnShape
{
    /// <summary>Width.</summary>
    public float a;
    /// <summary>Height.</summary>
    public float b;
    /// <summary>The hole as a share of the whole, 0 to 1.</summary>
    public float x;
    public bool IgnoreObstacle { get; set; }

    public readonly Vector2 GetRandomPos(ref Rng random, Vector2 view)
    {
        float u1 = random.NextFloat(), u2 = random.NextFloat(), band = random.NextFloat();
        float side = random.NextFloat() >= 0.5f ? 1 : -1;
        return band <= 1 / (x + 1)
            ? new Vector2(side * a / 2 * (x + u1 * (1 - x)), (2 * u2 - 1) * b / 2)
            : new Vector2((2 * u1 - 1) * x * a / 2, side * b / 2 * (x + u2 * (1 - x)));
    }
}

/// <summary>An ellipse with a hole of the same proportions.</summary>
public struct EllipseEnemySpawnShape : IEnemySpawnShape
{
    /// <summary>Width.</summary>
    public float a;
    /// <summary>Height.</summary>
    public float b;
    /// <summary>The hole as a share of the whole, 0 to 1.</summary>
    public float x;
    public bool IgnoreObstacle { get; set; }

    public readonly Vector2 GetRandomPos(ref Rng random, Vector2 view)
    {
        float distance = MathF.Sqrt(x * x + (1 - x * x) * random.NextFloat());
        float angle = MathF.Tau * random.NextFloat();
        return distance / 2 * new Vector2(a * MathF.Cos(angle), b * MathF.Sin(angle));
    }
}

/// <summary>A frame around the view.</summary>
public struct OutOfScreenRectangularRingShape : IEnemySpawnShape
{
    /// <summary>How wide the frame is.</summary>
    public float Width;
    public bool IgnoreObstacle { get; set; }

    public readonly Vector2 GetRandomPos(ref Rng random, Vector2 view)
    {
        var outer = new RectEnemySpawnShape { a = view.X + 2 * Width, b = view.Y + 2 * Width };
        outer.x = (view.X + view.Y) / (outer.a + outer.b);
        return outer.GetRandomPos(ref random, view);
    }
}

public static class SpawnShapeExtensions
{
    /// <summary>Free places around the centre. Where the search finds none, the rest stands at the centre itself.</summary>
    public static void Scatter(
        this IEnemySpawnShape shape, ref Rng random, in SpawnField field, Vector2 center, Span<Vector2> places)
    {
        places.Fill(center);
        for (int found = 0, refused = 0; found < places.Length && refused < SpawnField.MostRefusals;)
        {
            Vector2 place = center + shape.GetRandomPos(ref random, field.View);
            if (shape.IgnoreObstacle || field.IsFree(place))
                places[found++] = place;
            else
                refused++;
        }
    }
}
