using SkiaSharp;

namespace Engine.Ui;

/// <summary>How sprites of an atlas come onto a canvas.</summary>
static class SpriteDrawing
{
    public static readonly SKSamplingOptions Smooth = new(SKFilterMode.Linear, SKMipmapMode.Linear);
    static readonly SKSamplingOptions sharp = new(SKFilterMode.Linear);

    /// <summary>Corners keep their size, edges stretch along, the middle stretches both ways.</summary>
    public static void DrawSliced(SKCanvas canvas, Sprite sprite, SKRect area, SKPaint paint)
    {
        float pixels = sprite.Source.Width / sprite.Size.X;
        SKRect slice = sprite.Slice;
        // Smaller than its corners: they shrink together.
        float shrink = Math.Min(1, Math.Min(
            area.Width * pixels / (slice.Left + slice.Right), area.Height * pixels / (slice.Top + slice.Bottom)));
        Span<float> sourceX = [sprite.Source.Left, sprite.Source.Left + slice.Left, sprite.Source.Right - slice.Right, sprite.Source.Right];
        Span<float> sourceY = [sprite.Source.Top, sprite.Source.Top + slice.Top, sprite.Source.Bottom - slice.Bottom, sprite.Source.Bottom];
        float scale = shrink / pixels;
        Span<float> x = [area.Left, area.Left + slice.Left * scale, area.Right - slice.Right * scale, area.Right];
        Span<float> y = [area.Top, area.Top + slice.Top * scale, area.Bottom - slice.Bottom * scale, area.Bottom];
        paint.IsAntialias = false; // else the joints of the nine fields would show
        for (int row = 0; row < 3; row++)
        {
            for (int column = 0; column < 3; column++)
            {
                var target = new SKRect(x[column], y[row], x[column + 1], y[row + 1]);
                if (target.Width > 0.01f && target.Height > 0.01f)
                {
                    var source = new SKRect(sourceX[column], sourceY[row], sourceX[column + 1], sourceY[row + 1]);
                    // Where hardly any room is left between the corners, a smaller picture would smear the edge there.
                    bool isSqueezed = Math.Min(target.Width / source.Width, target.Height / source.Height) < scale / 2;
                    canvas.DrawImage(sprite.Atlas.Image, source, target, isSqueezed ? sharp : Smooth, paint);
                }
            }
        }
    }
}
