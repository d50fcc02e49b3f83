using SkiaSharp;

namespace Vornhald.Battle.Render;

/// <summary>
/// The rules of a battle know a view of 9:16, and creatures come and go at its edges. A wider window shows what lies beside
/// it, where it gets darker in flat rings, like those of a lamp; and whoever appears there steps out of the dark.
/// </summary>
sealed class Dusk
{
    /// <summary>On the canvas, from the middle to the first ring: it leaves the view free up to its corners. The farther out, the rounder.</summary>
    const float Width = 600, Height = 2240, Farther = 1.34f, Rounder = 0.88f;
    const int Rings = 5;
    /// <summary>Until somebody new has come out of it.</summary>
    const float Seconds = 0.8f;
    static readonly SKColor dark = new(11, 33, 41, 48);

    (Entity Who, long Tick, float Light)[] known = new (Entity, long, float)[1024];
    SpriteView? view;
    long now;
    bool isFirst;

    /// <summary>Over the world, below the interface.</summary>
    public static void Draw(SKCanvas canvas, in SKRect shown)
    {
        using var paint = new SKPaint { Color = dark, IsAntialias = true };
        float width = Width, height = Height;
        for (int ring = 0; ring < Rings && width < shown.Width / 2; ring++, width *= Farther, height *= Rounder)
        {
            var hole = new SKRect(shown.MidX - width, shown.MidY - height, shown.MidX + width, shown.MidY + height);
            using var outer = new SKRoundRect(SKRect.Union(shown, hole));
            using var inner = new SKRoundRect(hole, width, height);
            canvas.DrawRoundRectDifference(outer, inner, paint);
        }
    }

    public void Begin(RenderList list, BattleClock clock)
    {
        isFirst = view == null;
        (view, now) = (list.View, clock.Ticks);
    }

    /// <summary>The colour of a thing as it is seen. Inside the view everything is there at once.</summary>
    public Vector4 Light(Entity thing, Vector2 place, Vector4 color)
    {
        if (view == null)
            return color;
        if (thing.Index >= known.Length)
            Array.Resize(ref known, Math.Max(thing.Index + 1, known.Length * 2));
        ref (Entity Who, long Tick, float Light) before = ref known[thing.Index];
        float light = isFirst || view.Value.Contains(place) ? 1 : before.Who == thing && before.Tick >= now - 1 ? before.Light + BattleClock.Tick / Seconds : 0;
        before = (thing, now, Math.Min(1, light));
        return color * before.Light;
    }
}
