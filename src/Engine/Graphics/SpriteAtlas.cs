using SkiaSharp;

namespace Engine;

/// <summary>The one big texture that holds every picture of a kind.</summary>
public sealed class SpriteAtlas(SKImage image) : IDisposable
{
    public SKImage Image { get; } = image;
    public void Dispose() => Image.Dispose();
}
