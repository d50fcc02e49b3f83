using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>Where on the screen something can be read or pressed, and where there is room. In units of the canvas, y down.</summary>
public static class ScreenSpace
{
    const float Step = 10, Rim = 10;

    /// <summary>What is read and pressed below an object, as the last frame showed it.</summary>
    public static List<SKRect> Taken(SceneObject above)
    {
        var taken = new List<SKRect>();
        foreach (SceneObject thing in above.Descendants().Where(static thing => thing.ActiveInTree && IsShown(thing)))
        {
            SKRect area = thing.Get<RichText>() is { Enabled: true, Text: not "", Color.Alpha: > 0 } text ? SKRect.Intersect(Ink(text), Clipped(thing))
                : thing.Get<Selectable>() is { CanPress: true } && thing.Get<Joystick>() == null ? SKRect.Inflate(Clipped(thing), -Rim, -Rim) : default;
            if (area.Width > 0 && area.Height > 0
                && area.Width * area.Height < UiRoot.CanvasSize.X * UiRoot.CanvasSize.Y / 2) // what fills the screen can be pressed beside the rest
                taken.Add(area);
        }
        return taken;
    }

    /// <summary>
    /// How far up or down a note should lie to hide as little as can be: at its usual place if that is free, else as near to it
    /// as there is room.
    /// </summary>
    public static float FindRoom(SKRect usual, float highest, float lowest, IReadOnlyCollection<SKRect> taken)
    {
        (float best, float least) = (usual.Top, float.MaxValue);
        for (float top = highest; top + usual.Height <= lowest; top += Step)
        {
            float hidden = Hidden(SKRect.Create(usual.Left, top, usual.Width, usual.Height), taken) + Math.Abs(top - usual.Top) / 10;
            if (hidden < least)
                (best, least) = (top, hidden);
        }
        return best;
    }

    /// <summary>How much lies below it.</summary>
    public static float Hidden(SKRect note, IEnumerable<SKRect> taken) =>
        taken.Select(area => SKRect.Intersect(area, note)).Sum(static both => Math.Max(0, both.Width) * Math.Max(0, both.Height));

    internal static bool IsShown(SceneObject thing)
    {
        for (SceneObject? above = thing; above != null; above = above.Parent)
        {
            if (above.Get<CanvasGroup>() is { Enabled: true, Alpha: < 0.1f })
                return false;
        }
        return true;
    }

    public static SKRect Area(RectTransform rect) => Bounds(rect, default, rect.Size);

    /// <summary>What its list shows of it.</summary>
    internal static SKRect Clipped(SceneObject thing)
    {
        SKRect area = Area(thing.Rect());
        for (SceneObject? above = thing.Parent; above != null; above = above.Parent)
        {
            if (above.Get<Mask>() != null)
                area.Intersect(Area(above.Rect()));
        }
        return area;
    }

    internal static SKRect Ink(RichText text)
    {
        Vector2 room = text.Rect().Size, size = text.ShownSize;
        float x = text.Align switch { TextAlign.Left => 0, TextAlign.Right => room.X - size.X, _ => (room.X - size.X) / 2 },
            y = text.Top ? 0 : (room.Y - size.Y) / 2;
        return Bounds(text.Rect(), new Vector2(x, y), new Vector2(x, y) + size);
    }

    static SKRect Bounds(RectTransform rect, Vector2 from, Vector2 to)
    {
        (Vector2 corner, Vector2 other) = (Vector2.Transform(from, rect.ToCanvas), Vector2.Transform(to, rect.ToCanvas));
        return new SKRect(corner.X, corner.Y, other.X, other.Y).Standardized;
    }
}
