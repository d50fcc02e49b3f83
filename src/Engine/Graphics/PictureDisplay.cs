using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>A display without a window: frames are pictures in memory, and input comes from the program itself.</summary>
public sealed class PictureDisplay : IDisplay
{
    readonly SKSurface surface;

    public PictureDisplay(int width = 540, int height = 960)
    {
        Size = new Vector2(width, height);
        surface = SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
    }

    public Vector2 Size { get; }
    public SKCanvas Canvas => surface.Canvas;

    /// <summary>Handed to the input at the start of the next frame.</summary>
    public Queue<Action<InputState>> Pending { get; } = [];

    public void Poll(InputState input)
    {
        while (Pending.TryDequeue(out Action<InputState>? next))
            next(input);
    }

    public bool BeginFrame()
    {
        Canvas.Clear(SKColors.Black);
        Canvas.SetMatrix(SKMatrix.CreateScale(Size.X / 1080, Size.Y / 1920));
        return true;
    }

    public void DrawSprites(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> sprites, in SpriteView view)
    {
    }

    public void EndFrame() => surface.Flush();
    public SKImage Capture() => surface.Snapshot();
    public void Dispose() => surface.Dispose();
}
