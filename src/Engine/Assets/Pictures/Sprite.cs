using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// One picture of an atlas. Its size is in units of its drawing, whatever the resolution it was made in.
/// </summary>
public sealed record Sprite(string Address, SpriteAtlas Atlas, SKRect Source, Vector2 Size, Vector2 Pivot, SKRect Slice)
{
    SKImage? picture;

    /// <summary>
    /// Cut out of its atlas, for whoever draws only this one: else the whole atlas would go to the graphics card a
    /// second time.
    /// </summary>
    public SKImage Picture => picture ??= Source.Size == new SKSize(Atlas.Image.Width, Atlas.Image.Height)
        ? Atlas.Image
        : Atlas.Image.Subset(SKRectI.Round(Source));

    /// <summary>Drawing units in one unit of the battle's world.</summary>
    public const float PerWorldUnit = 64;

    /// <summary>Left, top, right and bottom in shares of the atlas.</summary>
    public Vector4 Uv { get; } = new Vector4(Source.Left, Source.Top, Source.Right, Source.Bottom)
        / new Vector4(Atlas.Image.Width, Atlas.Image.Height, Atlas.Image.Width, Atlas.Image.Height);

    /// <summary>Middle and size, in shares of the whole and from its middle, y up, of what the atlas has: it leaves out empty margins.</summary>
    public Vector4 Part { get; init; } = Whole;
    public static readonly Vector4 Whole = new(0, 0, 1, 1);
    /// <summary>The same in units of the drawing, from its upper left corner.</summary>
    public SKRect Seen => SKRect.Create((0.5f + Part.X - Part.Z / 2) * Size.X, (0.5f - Part.Y - Part.W / 2) * Size.Y, Part.Z * Size.X, Part.W * Size.Y);

    /// <summary>How much larger than drawn it stands in the battle's world.</summary>
    public float Scale { get; init; } = 1;
    public Vector2 WorldSize => Size * Scale / PerWorldUnit;

    /// <summary>
    /// Where a part with nine fields is cut, in pixels of the atlas. Empty when it stretches as a whole.
    /// </summary>
    public bool IsSliced => Slice != SKRect.Empty;
}
