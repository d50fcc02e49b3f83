using SkiaSharp;

namespace Engine;

/// <summary>
/// What a window shows beside a picture that is narrower: the colours of its edge go on, unless something of the game was
/// drawn there; all of it darker the farther out it is.
/// </summary>
sealed class WindowSides : IDisposable
{
    /// <summary>Each step leaves a quarter; what is left in the end has no details any more.</summary>
    const int Step = 4, Steps = 3;
    static readonly SKColor near = new(11, 33, 41, 90), far = new(11, 33, 41, 235);
    static readonly SKSamplingOptions smooth = new(SKFilterMode.Linear);

    readonly SKRectI window, picture;
    readonly SKImage shown;
    readonly SKSurface surface;
    readonly SKSurface[] smaller;

    public WindowSides(GRContext skia, uint color, SKRectI window, SKRectI picture)
    {
        const uint Texture2D = 0x0DE1, Rgba8 = 0x8058;
        (this.window, this.picture) = (window, picture);
        using var texture = new GRBackendTexture(picture.Width, picture.Height, false, new GRGlTextureInfo(Texture2D, color, Rgba8));
        shown = SKImage.FromTexture(skia, texture, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        using var target = new GRBackendRenderTarget(window.Width, window.Height, 0, 0, new GRGlFramebufferInfo(0, Rgba8));
        surface = SKSurface.Create(skia, target, GRSurfaceOrigin.BottomLeft, SKColorType.Rgba8888);
        smaller = [.. Enumerable.Range(1, Steps).Select(step => (int)Math.Pow(Step, step))
            .Select(part => SKSurface.Create(skia, false, new SKImageInfo(Math.Max(1, picture.Width / part), Math.Max(1, picture.Height / part))))];
    }

    public void Draw(bool isFilled)
    {
        SKCanvas canvas = surface.Canvas;
        if (!isFilled)
            DrawEdges(canvas);
        foreach ((int edge, int end) in new[] { (picture.Left, window.Left), (picture.Right, window.Right) })
        {
            using SKShader dark = SKShader.CreateLinearGradient(new SKPoint(edge, 0), new SKPoint(end, 0), [near, far], SKShaderTileMode.Clamp);
            using var paint = new SKPaint { Shader = dark };
            canvas.DrawRect(new SKRect(Math.Min(edge, end), 0, Math.Max(edge, end), window.Height), paint);
        }
    }

    void DrawEdges(SKCanvas canvas)
    {
        SKImage last = shown;
        foreach (SKSurface next in smaller)
        {
            next.Canvas.DrawImage(last, SKRect.Create(last.Width, last.Height), next.Canvas.DeviceClipBounds, smooth);
            if (last != shown)
                last.Dispose();
            last = next.Snapshot();
        }
        SKMatrix back = SKMatrix.CreateScaleTranslation((float)picture.Width / last.Width, (float)picture.Height / last.Height, picture.Left, picture.Top);
        using SKShader edges = last.ToShader(SKShaderTileMode.Clamp, SKShaderTileMode.Clamp, new SKSamplingOptions(SKCubicResampler.Mitchell), back);
        using var paint = new SKPaint { Shader = edges };
        canvas.DrawRect(SKRect.Create(window.Width, window.Height), paint);
        last.Dispose();
    }

    public void Dispose()
    {
        shown.Dispose();
        surface.Dispose();
        Array.ForEach(smaller, static part => part.Dispose());
    }
}
