namespace Vornhald.Battle.Core;

/// <summary>
/// Geometry of the battle's plane. Pictures look up while they aren't turned, so the angle of a direction counts from
/// there; all angles are radians, against the clock.
/// </summary>
public static class EcsMath
{
    const float SmallestNormal = 1.1754944e-38f, QuarterTurn = MathF.PI / 2;

    /// <summary>Gives a vector the length 1, and leaves zero where there is no direction.</summary>
    public static Vector2 Direction(this Vector2 vector)
    {
        float squared = vector.LengthSquared();
        return squared > SmallestNormal ? vector / MathF.Sqrt(squared) : Vector2.Zero;
    }

    /// <summary>Turns a vector by a quarter against the clock.</summary>
    public static Vector2 Left(this Vector2 vector) => new(-vector.Y, vector.X);

    /// <summary>How far a picture must turn to look along the vector.</summary>
    public static float Angle(this Vector2 direction) => MathF.Atan2(direction.Y, direction.X) - QuarterTurn;

    /// <summary>Where a picture looks that is turned by the angle.</summary>
    public static Vector2 ToVector(float angle) => new(-MathF.Sin(angle), MathF.Cos(angle));

    public static Vector2 Rotate(this Vector2 vector, float angle)
    {
        (float sine, float cosine) = MathF.SinCos(angle);
        return new Vector2(vector.X * cosine - vector.Y * sine, vector.X * sine + vector.Y * cosine);
    }

    /// <summary>The angle from one direction to another, positive against the clock.</summary>
    public static float SignedAngle(Vector2 from, Vector2 to) =>
        MathF.Atan2(from.X * to.Y - from.Y * to.X, Vector2.Dot(from, to));

    /// <summary>Bounces off a surface with the given normal.</summary>
    public static Vector2 GetReflectedDir(Vector2 direction, Vector2 normal) =>
        direction - 2 * Vector2.Dot(direction, normal) * normal;

    /// <summary>Whether the point lies strictly inside a turned rectangle.</summary>
    public static bool IsInRect(Vector2 point, Vector2 center, Vector2 size, float angle = 0)
    {
        Vector2 offset = Vector2.Abs((point - center).Rotate(-angle));
        return offset.X < size.X / 2 && offset.Y < size.Y / 2;
    }

    /// <summary>Whether the point is in view. Its edge still belongs to it.</summary>
    public static bool IsInView(Vector2 point, Vector2 center, float width, float height)
    {
        Vector2 offset = Vector2.Abs(point - center);
        return offset.X <= width / 2 && offset.Y <= height / 2;
    }

    /// <summary>The speed that a steady braking brings to rest over the length.</summary>
    public static float LToV(float length, float braking) => MathF.Sqrt(Math.Abs(2 * length * braking));
}
