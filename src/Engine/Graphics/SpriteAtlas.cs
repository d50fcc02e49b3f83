using SkiaSharp;

namespace Engine;

/// <summary>The one big texture that holds every picture of a kind: RGBA, premultiplied, pictures a few pixels apart.
/// Coordinates beyond its edges repeat it, which covers the ground with one quad.</summary>
public sealed class SpriteAtlas(SKImage image) : IDisposable
{
    /// <summary>Deeper ones would mix pictures that lie side by side.</summary>
    public const int MipLevels = 3;

    public SKImage Image { get; } = image;

    /// <summary>Whoever keeps a copy, such as a texture of the graphics card, lets it go.</summary>
    public event Action? Disposing;

    public void Dispose()
    {
        Disposing?.Invoke();
        Disposing = null;
        Image.Dispose();
    }
}
