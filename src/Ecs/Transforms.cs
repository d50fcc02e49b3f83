using System.Numerics;

namespace Ecs;

/// <summary>
/// Where an entity stands beside its parent, or in the world if it has none: x, y in the plane, z only decides what is drawn
/// in front. Whoever compares places of things that may have a parent needs <see cref="LocalToWorld"/>, and
/// <see cref="Job.Beside"/> for the way back.
/// </summary>
public struct Translation(float x, float y, float z = 0)
{
    public float X = x, Y = y, Z = z;

    public Translation(Vector2 place, float z = 0) : this(place.X, place.Y, z) { }

    public Vector2 XY
    {
        readonly get => new(X, Y);
        set => (X, Y) = (value.X, value.Y);
    }
}

/// <summary>How far something is turned, in radians against the clock.</summary>
public struct Rotation(float angle)
{
    public float Angle = angle;
}

/// <summary>How much larger something is than its picture. Negative values mirror it, 0 hides it.</summary>
public struct NonUniformScale(float x, float y)
{
    public float X = x, Y = y;

    public NonUniformScale(float both) : this(both, both) { }

    public Vector2 XY
    {
        readonly get => new(X, Y);
        set => (X, Y) = (value.X, value.Y);
    }
}

/// <summary>Translation, rotation and scale are then relative to this entity.</summary>
public struct Parent(Entity value)
{
    public Entity Value = value;
}

/// <summary>Where an entity really is, once all its parents are counted in.</summary>
public struct LocalToWorld
{
    public Matrix3x2 Value;
    public float Z;

    public readonly Vector2 Position => Value.Translation;

    /// <summary>The place of somebody new who must be there before the next matrices are computed.</summary>
    public static LocalToWorld At(Vector2 place, float scale) =>
        new() { Value = Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(place) };
}
