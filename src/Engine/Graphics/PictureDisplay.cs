using System.Numerics;
using SkiaSharp;

namespace Engine;

/// <summary>
/// A display without a window: frames are pictures in memory, and input comes from the program itself.
/// </summary>
public sealed class PictureDisplay : IDisplay
{
    // Skia keeps smaller copies of an atlas here. Without room for them it would make them anew for every sprite.
    static PictureDisplay() => SKGraphics.SetResourceCacheTotalByteLimit(512 << 20);

    /// <summary>What the fragments go through on a card: see <see cref="SpritePass"/>.</summary>
    static readonly SKRuntimeEffect looks = SKRuntimeEffect.CreateColorFilter("""
        uniform float4 tint;
        uniform float white;
        half4 main(half4 paper)
        {
            float3 own = paper.rgb * tint.rgb;
            if (white < 0)
            {
                float3 shape = tint.rgb * (0.5 * paper.a + dot(paper.rgb, half3(0.3, 0.6, 0.1)));
                float shine = smoothstep(0.66, 0.78, min(paper.r, min(paper.g, paper.b)) / max(paper.a, 0.01));
                own = mix(own, mix(shape, paper.rgb * 0.8, shine), -white);
            }
            else
                own = mix(own, float3(0.96, 0.92, 0.83) * paper.a, white);
            return half4(half3(own), paper.a) * tint.a;
        }
        """, out _);

    SKSurface surface;
    readonly SKPaint paint = new();
    (uint Tint, float White) look = (uint.MaxValue, 0);

    public PictureDisplay(int width = 540, int height = 960)
    {
        Fit = new CanvasFit(width, height);
        surface = Paper(width, height);
    }

    static SKSurface Paper(int width, int height) => SKSurface.Create(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));

    /// <summary>Changes the size, as when somebody pulls at the edge of a window.</summary>
    public void Resize(int width, int height)
    {
        surface.Dispose();
        surface = Paper(width, height);
        Fit = new CanvasFit(width, height);
        isSpared = true; // a still game may draw no frame of its own before the next picture is taken
    }

    public SKCanvas Canvas => surface.Canvas;
    public CanvasFit Fit { get; private set; }
    public string Clipboard { get; set; } = "";
    public string SteeringKeys => "W\u00A0A\u00A0S\u00A0D";
    public int SyncCount { get; set; }
    public bool IsFullScreen { get; set; }
    public bool NeverSleep { get; set; } = true;
    public SKRect? TextArea { get; set; }

    /// <summary>Handed to the input at the start of the next frame.</summary>
    public Queue<Action<InputState>> Pending { get; } = [];

    public void Poll(InputState input)
    {
        while (Pending.TryDequeue(out Action<InputState>? next))
            next(input);
    }

    /// <summary>False spares the drawing, which takes far longer than all the rest of a frame.</summary>
    public bool IsShown { get; set; } = true;
    public bool IsLost => false;
    bool isSpared;

    /// <summary>Draws a frame that was spared, for who wants to see it after all.</summary>
    internal Action? DrawSpared { get; set; }

    public bool BeginFrame()
    {
        isSpared = !IsShown;
        if (isSpared)
            return false;
        Canvas.Clear(SKColors.Black);
        Canvas.SetMatrix(Fit.Matrix);
        return true;
    }

    /// <summary>The same picture as on a graphics card, one sprite after the other.</summary>
    public void DrawSprites(SpriteAtlas atlas, ReadOnlySpan<SpriteInstance> sprites, in SpriteView view)
    {
        Vector2 reach = Fit.Reach(view);
        float pixels = Fit.Height / 2f / reach.Y;
        SKMatrix shown = SKMatrix.CreateScale(pixels, -pixels)
            .PreConcat(SKMatrix.CreateTranslation(reach.X - view.Center.X, -reach.Y - view.Center.Y));
        using SKShader repeated = atlas.Image.ToShader(
            SKShaderTileMode.Repeat, SKShaderTileMode.Repeat, new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        paint.Shader = repeated;
        Canvas.Save();
        foreach (ref readonly SpriteInstance sprite in sprites)
        {
            SetLook(sprite.Tint, sprite.White);
            Vector4 axes = sprite.Matrix, source = sprite.Source * new Vector4(
                atlas.Image.Width, atlas.Image.Height, atlas.Image.Width, atlas.Image.Height);
            var quad = new SKMatrix(axes.X, axes.Z, sprite.Position.X, axes.Y, axes.W, sprite.Position.Y, 0, 0, 1);
            var cut = new SKMatrix( // from the atlas onto the unit quad, whose y points up
                1 / (source.Z - source.X), 0, -source.X / (source.Z - source.X) - 0.5f,
                0, 1 / (source.Y - source.W), -source.W / (source.Y - source.W) - 0.5f, 0, 0, 1);
            Canvas.SetMatrix(shown.PreConcat(quad).PreConcat(cut));
            Canvas.DrawRect(SKRect.Create(
                Math.Min(source.X, source.Z), Math.Min(source.Y, source.W),
                Math.Abs(source.Z - source.X), Math.Abs(source.W - source.Y)), paint);
        }
        Canvas.Restore();
    }

    void SetLook(uint tint, float white)
    {
        if (look == (tint, white))
            return;
        look = (tint, white);
        using var values = new SKRuntimeEffectUniforms(looks)
        {
            ["tint"] = new[] { (tint & 255) / 255f, (tint >> 8 & 255) / 255f, (tint >> 16 & 255) / 255f, (tint >> 24) / 255f },
            ["white"] = white,
        };
        paint.ColorFilter?.Dispose();
        paint.ColorFilter = looks.ToColorFilter(values);
    }

    public void EndFrame() => surface.Flush();

    public SKImage Capture()
    {
        if (isSpared && DrawSpared != null)
        {
            (bool before, IsShown) = (IsShown, true);
            DrawSpared();
            IsShown = before;
        }
        return surface.Snapshot();
    }

    public void Dispose()
    {
        paint.ColorFilter?.Dispose();
        paint.Dispose();
        surface.Dispose();
    }
}
