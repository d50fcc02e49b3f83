namespace Vornhald.Battle.Movement;

static class VectorExtensions
{
    const float SmallestNormal = 1.1754944e-38f;

    /// <summary>Of length 1, and zero where there is no direction.</summary>
    public static Vector2 Direction(this Vector2 vector)
    {
        float squared = vector.LengthSquared();
        return squared > SmallestNormal ? vector / MathF.Sqrt(squared) : Vector2.Zero;
    }

    /// <summary>A quarter turn against the clock.</summary>
    public static Vector2 Left(this Vector2 vector) => new(-vector.Y, vector.X);
}
