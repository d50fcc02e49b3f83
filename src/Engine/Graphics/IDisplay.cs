using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>Where frames appear: a window, or a picture in memory for tests.</summary>
public interface IDisplay : IDisposable
{
    /// <summary>Hands the events of the operating system to the input, in canvas units.</summary>
    void Poll(InputState input);

    /// <summary>False when nothing can be seen, as in a minimised window.</summary>
    bool BeginFrame();

    /// <summary>The last picture is no longer shown, or not whole.</summary>
    bool IsLost { get; }

    /// <summary>
    /// The canvas of the interface, 1080 x 1920 units with y down. What was drawn before stays below.
    /// </summary>
    SKCanvas Canvas { get; }

    /// <summary>How the canvas lies in the picture, which may be wider or higher.</summary>
    CanvasFit Fit { get; }

    /// <summary>
    /// Draws sprites of one atlas in one call, over what was drawn before. The view fills the canvas; what lies around it
    /// shows as far as the picture goes.
    /// </summary>
    void DrawSprites(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> sprites, in SpriteView view);

    void EndFrame();

    /// <summary>The last picture shown.</summary>
    SKImage Capture();

    string Clipboard { get; set; }

    /// <summary>What the player's keyboard has printed on the keys that steer: up, left, down, right.</summary>
    string SteeringKeys { get; }

    /// <summary>Each frame waits for so many pictures of the screen; 0 doesn't wait, and may show halves of two frames.</summary>
    int SyncCount { get; set; }

    /// <summary>Whether the window fills the whole screen, without a frame.</summary>
    bool IsFullScreen { get; set; }

    /// <summary>The screen stays on though nobody touches anything.</summary>
    bool NeverSleep { get; set; }

    /// <summary>
    /// Where text is being typed, in canvas units; null when it isn't. Only then does text arrive, and input methods
    /// open their window beside the place.
    /// </summary>
    SKRect? TextArea { set; }
}

/// <summary>Something that draws itself; lower orders lie below.</summary>
public interface IDrawable
{
    int Order { get; }
    /// <summary>False when it would look as it was last drawn. As long as nobody has changed, the last picture stays.</summary>
    bool HasChanged => true;
    void Draw(IDisplay display);
}

/// <summary>The part of the world that fills the canvas: its middle and its half height, in world units.</summary>
public readonly record struct SpriteView(Vector2 Center, float HalfHeight)
{
    public const float Aspect = 9 / 16f;
    public float HalfWidth => HalfHeight * Aspect;
    public bool Contains(Vector2 place) =>
        Math.Abs(place.X - Center.X) < HalfWidth && Math.Abs(place.Y - Center.Y) < HalfHeight;
}

/// <summary>
/// One quad of the atlas, 48 bytes as the graphics card reads them: a 2x2 matrix and its place, the source rectangle in
/// shares of the atlas, and the colours as RGBA bytes.
/// </summary>
public struct SpriteInstance
{
    public Vector4 Matrix; // x axis, y axis
    public Vector2 Position;
    public Vector4 Source; // left, top, right, bottom
    public uint Tint; // straight alpha, red in the lowest byte
    public float White; // 1 shows the shape all in the white of old paper; -1 all in its tint, where only eyes shine
}
