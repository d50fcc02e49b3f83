using Engine;
using Engine.Ui;
using Vornhald.UI;

namespace Tests;

/// <summary>Tells what the mouse can press on a screen and no key reaches, and over what the arrows jump.</summary>
static class KeyFaults
{
    public static IEnumerable<string> Find(GameDriver game, UIFormBase screen)
    {
        KeyFocus keys = game.Ui.Keys;
        game.Strike(Key.Down);
        Selectable[] all = [.. screen.SceneObject.GetAll<Selectable>().Where(button => button.CanPress && FullHouse.Reaches(game, button))];
        if (all.Length < 2 || game.Forms.Top != screen)
            yield break; // Enter means the only one, or something has come over it
        var found = new HashSet<Selectable>();
        var next = new Queue<Selectable>(keys.Widget is { } first ? [first] : []);
        while (next.TryDequeue(out Selectable? from))
        {
            if (!found.Add(from))
                continue;
            foreach (Vector2 way in (Vector2[])[Vector2.UnitY, -Vector2.UnitY, Vector2.UnitX, -Vector2.UnitX])
            {
                if (from is Slider && way.X != 0)
                    continue; // changes its value
                keys.Widget = from;
                keys.Move(screen.SceneObject, way);
                if (keys.Widget is not { } to || to == from)
                    continue;
                next.Enqueue(to);
                if (way.Y != 0 && all.FirstOrDefault(other => !KeyFocus.OnlyTells(other) && IsBetween(other, from, to)) is { } missed)
                    yield return $"{(way.Y > 0 ? "Up" : "Down")} from {from.Object.Path} to {to.Object.Path} jumps over {missed.Object.Path}.";
            }
        }
        foreach (Selectable other in all.Except(found))
        {
            if (other.Object.Tag != KeyFocus.Aside || !keys.Among(screen.SceneObject).Contains(other))
                yield return $"no arrow leads to {other.Object.Path}.";
        }
    }

    /// <summary>Whether a widget stands in the same column, wholly above the lower and below the upper one.</summary>
    static bool IsBetween(Selectable other, Selectable from, Selectable to)
    {
        const float Edge = 4;
        (Selectable low, Selectable high) = from.Rect.Center.Y < to.Rect.Center.Y ? (from, to) : (to, from);
        return IsAbove(low, other) && IsAbove(other, high)
            && Math.Abs(other.Rect.Center.X - from.Rect.Center.X) < (other.Rect.Size.X + from.Rect.Size.X) / 2 - Edge;

        static bool IsAbove(Selectable low, Selectable high) =>
            high.Rect.Center.Y - low.Rect.Center.Y > (high.Rect.Size.Y + low.Rect.Size.Y) / 2 - Edge;
    }
}
