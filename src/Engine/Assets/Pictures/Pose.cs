using System.Numerics;

namespace Engine;

/// <summary>How a part of a drawing is shifted, turned and stretched about its joint. y points down.</summary>
public readonly record struct Pose(float X, float Y, float Turn, float Width, float Height)
{
    public static readonly Pose Rest = new(0, 0, 0, 1, 1);

    public static Pose Of(Motion frame, string part) => !frame.TryGetValue(part, out float[]? by) ? Rest
        : new(by.ElementAtOrDefault(0), by.ElementAtOrDefault(1), by.ElementAtOrDefault(2), by.Length > 3 ? by[3] : 1, by.Length > 4 ? by[4] : 1);

    public static Pose Mix(in Pose a, in Pose b, float share) => new(float.Lerp(a.X, b.X, share), float.Lerp(a.Y, b.Y, share),
        float.Lerp(a.Turn, b.Turn, share), float.Lerp(a.Width, b.Width, share), float.Lerp(a.Height, b.Height, share));

    public Matrix3x2 About(Vector2 joint) => Matrix3x2.CreateTranslation(-joint) * Matrix3x2.CreateScale(Width, Height)
        * Matrix3x2.CreateRotation(Turn * MathF.PI / 180) * Matrix3x2.CreateTranslation(joint.X + X, joint.Y + Y);
}
