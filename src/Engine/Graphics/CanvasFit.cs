using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// The canvas of 1080 x 1920 units inside a picture of any shape: in the middle, as large as there is room. Whatever is
/// drawn beside it shows, too.
/// </summary>
public readonly record struct CanvasFit(int Width, int Height)
{
    const float CanvasWidth = 1080, CanvasHeight = 1920;

    /// <summary>Pixels in one unit.</summary>
    public float Scale => Math.Min(Width / CanvasWidth, Height / CanvasHeight);
    Vector2 Corner => (new Vector2(Width, Height) - new Vector2(CanvasWidth, CanvasHeight) * Scale) / 2;

    public SKMatrix Matrix => SKMatrix.CreateScaleTranslation(Scale, Scale, Corner.X, Corner.Y);

    /// <summary>All that can be seen, in units of the canvas, y down.</summary>
    public SKRect Shown => SKRect.Create(-Corner.X / Scale, -Corner.Y / Scale, Width / Scale, Height / Scale);

    /// <summary>The distances from the middle of a view to the edges of the picture, in units of the world.</summary>
    public Vector2 Reach(in SpriteView view) => new Vector2(Width, Height) * (view.HalfHeight / (CanvasHeight * Scale));

    /// <summary>Turns a pixel, y down, into a place on the canvas, y up.</summary>
    public Vector2 ToCanvas(Vector2 pixel)
    {
        Vector2 unit = (pixel - Corner) / Scale;
        return unit with { Y = CanvasHeight - unit.Y };
    }

    public Vector2 ToPixel(Vector2 canvas) => (canvas with { Y = CanvasHeight - canvas.Y }) * Scale + Corner;
}
