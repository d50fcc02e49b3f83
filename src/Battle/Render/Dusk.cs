using SkiaSharp;

namespace Vornhald.Battle.Render;

/// <summary>
/// Creatures come and go at the edges of a field of 16:9. A wider window shows what lies beside it, where the ground and the
/// crowd get darker; and whoever appears there steps out of the dark.
/// </summary>
sealed class Dusk
{
    /// <summary>
    /// The dark on the canvas: where it begins, which leaves the view free up to its corners, and how many times as far out it is
    /// darkest.
    /// </summary>
    const float ViewWidth = ViewHeight * 16 / 9, ViewHeight = 1920, Width = 2275, Height = 1450, Farthest = 3;
    static readonly SKColor dark = new(11, 33, 41, 170);
    /// <summary>Seconds until somebody new has come out of the dark.</summary>
    const float Seconds = 0.8f;
    /// <summary>How far beside the view the crowd is lost in the dark, before it comes back elsewhere. Its rows would end along a line.</summary>
    const float Fades = 18;

    /// <summary>How far inside the window nobody who is seen first can have come in at its edge.</summary>
    const float Inside = 4;

    (Entity Who, long Tick, float Light)[] known = new (Entity, long, float)[1024];
    SpriteView? view;
    Vector2 reach;
    long now;
    bool isFirst;

    /// <summary>Draws the dark over the ground, below all that stands on it.</summary>
    public static void Draw(SKCanvas canvas, in SKRect shown)
    {
        float aside = (shown.Width - ViewWidth) / 2;
        if (aside <= 0)
            return;
        using SKShader shader = SKShader.CreateRadialGradient(default, Farthest, [dark.WithAlpha(0), dark], [1 / Farthest, 1], SKShaderTileMode.Clamp,
            SKMatrix.CreateScaleTranslation(Width, Height, shown.MidX, shown.MidY));
        using var paint = new SKPaint { Shader = shader, IsDither = true };
        canvas.DrawRect(shown.Left, shown.Top, aside, shown.Height, paint);
        canvas.DrawRect(shown.Right - aside, shown.Top, aside, shown.Height, paint);
    }

    public void Begin(RenderList list, BattleClock clock)
    {
        isFirst = view == null;
        (view, reach, now) = (list.View, list.Reach, clock.Ticks);
    }

    /// <summary>The colour of a place beside the view: as dark as the ground there.</summary>
    public Vector4 At(Vector2 place)
    {
        if (view is not { } seen)
            return Vector4.One;
        float far = ((place - seen.Center) * (ViewHeight / 2 / seen.HalfHeight) / new Vector2(Width, Height)).Length();
        return new Vector4(new Vector3(1 - dark.Alpha / 255f * Math.Clamp((far - 1) / (Farthest - 1), 0, 1)), 1);
    }

    /// <summary>The colour of a thing as it is seen. Inside the view everything is there at once but whoever rises far from the lantern.</summary>
    public Vector4 Light(Entity thing, Vector2 place, in SpriteColor color)
    {
        if (view == null)
            return color.Value;
        if (thing.Index >= known.Length)
            Array.Resize(ref known, Math.Max(thing.Index + 1, known.Length * 2));
        ref (Entity Who, long Tick, float Light) before = ref known[thing.Index];
        Vector2 way = Vector2.Abs(place - view.Value.Center), aside = way - new Vector2(ViewWidth / ViewHeight, 1) * view.Value.HalfHeight,
            window = reach - way;
        float beyond = Math.Max(aside.X, aside.Y);
        bool isInside = beyond < 0, isKnown = before.Who == thing && before.Tick >= now - 1;
        float light = isFirst || isInside && (color.Shade == 0 || !isKnown && Math.Min(window.X, window.Y) < Inside) ? 1
            : isKnown ? before.Light + BattleClock.Tick / Seconds : 0;
        before = (thing, now, Math.Min(1, light));
        return color.Value * before.Light * (color.Shade > 0 && !isInside ? At(place) with { W = Math.Max(0, 1 - beyond / Fades) } : Vector4.One);
    }
}
