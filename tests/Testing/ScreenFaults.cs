using Engine;
using Engine.Ui;
using SkiaSharp;
using static Engine.Ui.ScreenSpace;

namespace Tests;

/// <summary>
/// Looks at what the last frame showed, as an eye would: what lies on something else, is cut, squashed or covered. Lists that
/// scroll may be as long as they like.
/// </summary>
public static class ScreenFaults
{
    /// <summary>Units by which things may touch without anybody seeing it.</summary>
    const float Touch = 10;
    /// <summary>A list that hides less than that looks cut rather than long.</summary>
    const float AlmostNothing = 60;
    /// <summary>How much of something has to show at the edge of a list to tell that it goes on.</summary>
    const float PeepsIn = 16;

    /// <summary>The largest share of the height of one of two pages that may be empty in one piece.</summary>
    const float MostEmpty = 0.62f;

    readonly record struct Seen(SceneObject Thing, SKRect Area, int Order);

    /// <param name="top">Only this screen, on which nothing may lie. When left out everything, with what others cover.</param>
    public static IEnumerable<string> Find(SceneObject? top = null)
    {
        SceneObject[] all = [.. (top ?? UiRoot.Current.Object).Descendants().Where(static thing => thing.ActiveInTree && IsShown(thing))];
        return Overlaps(all).Concat(all.SelectMany(Crowded)).Concat(top == null ? [] : all.SelectMany(Covered));
    }

    /// <summary>One of the two pages that a broad window shows side by side looks forgotten.</summary>
    public static IEnumerable<string> EmptyPages(SceneObject page)
    {
        if (!UiRoot.IsBroad
            || page.Descendants().FirstOrDefault(static thing => thing is { Name: "Ground", ActiveInTree: true, Children.Count: > 2 }) is not { } ground)
            yield break;
        SKRect[] things = [.. page.Descendants().Where(thing => thing.ActiveInTree && IsShown(thing) && !IsBelow(thing, ground) && thing.Get<Graphic>() is
            { Enabled: true, Color.Alpha: > 60 } && thing.Get<RichText>()?.Text != "").Select(static thing => Area(thing.Rect()))
            .Where(static area => area.Height < UiRoot.CanvasSize.Y)];
        foreach (bool isEast in (bool[])[false, true])
        {
            float middle = UiRoot.CanvasSize.X / 2 + UiRoot.BroadPage / 4 * (isEast ? 1 : -1), end = 0, gap = 0;
            foreach (SKRect area in things.Where(area => area.Left < middle + UiRoot.CanvasSize.X / 4 && area.Right > middle - UiRoot.CanvasSize.X / 4)
                .OrderBy(static area => area.Top))
                (gap, end) = (Math.Max(gap, area.Top - end), Math.Max(end, area.Bottom));
            gap = Math.Max(gap, UiRoot.CanvasSize.Y - end);
            if (gap > MostEmpty * UiRoot.CanvasSize.Y)
                yield return $"{page.Name} has nothing on {gap:0} units of its {(isEast ? "right" : "left")} page.";
        }
    }

    static IEnumerable<string> Overlaps(SceneObject[] all)
    {
        SKRect window = UiRoot.Shown;
        var texts = new List<Seen>();
        var buttons = new List<Seen>();
        foreach ((int order, SceneObject thing) in all.Index())
        {
            if (thing.Get<Image>() is { Enabled: true, Sprite: null, Surface: true, Color.Alpha: > 60 } surface && !IsInList(thing))
            {
                SKRect area = Area(thing.Rect());
                if (area.Width >= UiRoot.CanvasSize.X - 1 && area.Height >= UiRoot.CanvasSize.Y - 1 && !CoversWindow(surface, area))
                    yield return $"{thing.Path} ends before the edges of the window.";
            }
            if (thing.Get<RichText>() is { Enabled: true, Text: not "", Color.Alpha: > 0 } text && IsOnTop(thing, thing.Rect().Center))
            {
                if (Crammed(text) is { } crammed)
                    yield return crammed;
                SKRect area = Ink(text);
                if (IsNeverWhole(thing, area))
                    yield return $"\"{text.PlainText}\" ({thing.Path}) is cut, however far its list is scrolled.";
                if (!window.IntersectsWith(SKRect.Inflate(area, -Touch, 0)))
                    continue; // it waits outside
                if (!IsInList(thing) && !SKRect.Inflate(window, 1, 1).Contains(area))
                    yield return $"\"{text.PlainText}\" ({thing.Path}) is cut by the edge of the window.";
                texts.Add(new Seen(thing, area, order));
            }
            if (thing.Get<ScrollRect>() is { Vertical: true, Excess.Y: > Touch and < AlmostNothing } list)
                yield return $"{thing.Path} needs {list.Excess.Y} more to show all that it holds.";
            else if (thing.Get<ScrollRect>() is { Vertical: true } longer && EndsBelowRow(longer))
                yield return $"{thing.Path} ends exactly below a row, so nothing tells that it goes on.";
            if (thing.Get<Selectable>() is { CanPress: true } && thing.Get<Joystick>() == null && IsOnTop(thing, thing.Rect().Center))
                buttons.Add(new Seen(thing, Clipped(thing), order));
        }
        foreach (List<Seen> kind in (List<Seen>[])[texts, buttons])
        {
            for (int i = 0; i < kind.Count; i++)
            {
                for (int j = i + 1; j < kind.Count; j++)
                {
                    SKRect both = SKRect.Intersect(kind[i].Area, kind[j].Area);
                    if (both.Width > Touch && both.Height > Touch && !IsOnCard(kind[i].Area, kind[j].Area) && !IsBelow(kind[j].Thing, kind[i].Thing)
                        && !IsBelow(kind[i].Thing, kind[j].Thing))
                        yield return $"{Name(kind[i].Thing)} and {Name(kind[j].Thing)} lie on each other.";
                }
            }
        }
    }

    /// <summary>Whether there is more to scroll to, and nothing of it looks in.</summary>
    static bool EndsBelowRow(ScrollRect list)
    {
        if (list.Content is not { } content || list.Excess.Y - list.Offset.Y < AlmostNothing)
            return false;
        SKRect view = Area(list.Rect());
        return !content.Object.Descendants().Any(thing => thing.ActiveInTree && IsShown(thing) && thing.Get<Graphic>() is { Enabled: true, Color.Alpha: > 60 }
            && Area(thing.Rect()) is var area && area.Top > view.Top && area.Top < view.Bottom - PeepsIn && area.Bottom > view.Bottom + PeepsIn);
    }

    /// <summary>What is wrong with a text that doesn't fit into its place.</summary>
    public static string? Crammed(RichText text)
    {
        Vector2 size = text.ShownSize, room = text.Rect().Size;
        return size.X > room.X + Touch || size.Y > room.Y + 2 * Touch ? $"\"{text.PlainText}\" ({text.Object.Path}) needs {size} and has {room}."
            : text.ShownLetters < RichText.ReadableLetters - 0.5f && text.ShownLetters < text.FontSize
                ? $"\"{text.PlainText}\" ({text.Object.Path}) shrinks from {text.FontSize} to {text.ShownLetters:0}." : null;
    }

    /// <summary>Buttons and ends of lists that the pointer can't reach.</summary>
    static IEnumerable<string> Covered(SceneObject thing)
    {
        if (thing.Get<RectTransform>() is not { } rect)
            yield break;
        Vector2 middle = rect.Center, half = rect.Size / 2;
        if (thing.Get<Selectable>() is { CanPress: true } && !IsInList(thing)
            && rect.Size.Y < UiRoot.CanvasSize.Y) // what fills the screen can be pressed beside the rest
        {
            SKRect window = UiRoot.Shown;
            if (middle.X + half.X < window.Left || middle.X - half.X > window.Right || middle.Y + half.Y < 0 || middle.Y - half.Y > UiRoot.CanvasSize.Y)
                yield return $"{thing.Path} lies off the screen at {middle}.";
            else if (window.Contains(middle.X, UiRoot.CanvasSize.Y - middle.Y) && UiRoot.Current.Pointer.Hit(middle) is { } hit && !IsBelow(hit, thing))
                yield return $"{thing.Path} lies under {hit.Path}.";
        }
        if (thing.Get<ScrollRect>() is { Vertical: true }
            && UiRoot.Current.Pointer.Hit(middle - new Vector2(0, half.Y - 2 * Touch)) is { } over && !IsBelow(over, thing) && !IsBelow(thing, over))
        {
            yield return $"The end of {thing.Path} lies under {over.Path}.";
        }
    }

    /// <summary>A row, column or grid whose children don't fit into it, or are squashed by it.</summary>
    static IEnumerable<string> Crowded(SceneObject thing)
    {
        if (thing.Get<LayoutGroup>() is not { } group || IsInList(thing) || thing.Get<ScrollRect>() != null || group.Rect.Size.X * group.Rect.Size.Y <= 0)
            yield break;
        foreach (RectTransform child in thing.Children.Where(static child => child.Active && child.Tag != "free").Select(static child => child.Rect()))
        {
            Vector2 low = child.AnchoredPosition - child.SizeDelta * child.Scale * child.Pivot, high = low + child.SizeDelta * child.Scale;
            Vector2 room = group.Shrinks ? group.Rect.Size / group.Rect.Scale : group.Rect.Size;
            if (low.X < -Touch && !group.Shrinks || high.X > room.X + Touch || -low.Y > room.Y + Touch)
            {
                yield return $"{child.Object.Path} runs out of its {group.Direction}: {low} to {high} in {room}.";
                yield break;
            }
            if (child.Object.Get<Selectable>() is { CanPress: true } && Math.Min(child.Size.X, child.Size.Y) < 1)
                yield return $"{child.Object.Path} has no size in its {group.Direction}. Give it one, or the {group.Direction} \"stretch\".";
        }
    }

    /// <summary>A small button may lie on a large one, such as the price on a card.</summary>
    static bool IsOnCard(SKRect one, SKRect other)
    {
        (float size, float otherSize) = (one.Width * one.Height, other.Width * other.Height);
        return Math.Max(size, otherSize) > 4 * Math.Min(size, otherSize);
    }

    static string Name(SceneObject thing) => thing.Get<RichText>() is { } text ? $"\"{text.PlainText}\" ({thing.Path})" : thing.Path;

    static bool IsBelow(SceneObject thing, SceneObject above)
    {
        for (SceneObject? next = thing; next != null; next = next.Parent)
        {
            if (next == above)
                return true;
        }
        return false;
    }

    static bool IsInList(SceneObject thing)
    {
        for (SceneObject? above = thing.Parent; above != null; above = above.Parent)
        {
            if (above.Get<ScrollRect>() != null || above.Get<Carousel>() != null || above.Get<Mask>() != null)
                return true;
        }
        return false;
    }

    /// <summary>
    /// Whether something stands beside the contents of its list, or runs out of it to the side to which nobody can scroll.
    /// </summary>
    static bool IsNeverWhole(SceneObject thing, SKRect area)
    {
        SceneObject? above = thing.Parent;
        while (above != null && above.Get<ScrollRect>() == null)
            above = above.Parent;
        if (above?.Get<ScrollRect>() is not { Content: { } content } list)
            return false;
        SKRect view = Area(above.Rect()), reach = SKRect.Union(view, Area(content));
        return list.Vertical ? area.Top < reach.Top - Touch || area.Bottom > reach.Bottom + Touch || area.Left < view.Left - Touch
            || area.Right > view.Right + Touch
            : area.Top < view.Top - Touch || area.Bottom > view.Bottom + Touch;
    }

    /// <summary>Nothing that keeps the pointer away lies over it, but for what it lies on itself.</summary>
    static bool IsOnTop(SceneObject thing, Vector2 place)
    {
        if (!UiRoot.Shown.Contains(place.X, UiRoot.CanvasSize.Y - place.Y))
            return false;
        SceneObject? hit = UiRoot.Current.Pointer.Hit(place);
        return hit == null || IsBelow(thing, hit) || IsBelow(hit, thing) || hit.Parent == thing.Parent;
    }

    /// <summary>Sheets that close in from above and below may each leave the other half free.</summary>
    static bool CoversWindow(Image surface, SKRect area)
    {
        SKRect window = UiRoot.Shown;
        return area.Left <= window.Left && area.Right >= window.Right
            || surface.Rect().Contains(new Vector2(window.Left + 2, UiRoot.CanvasSize.Y / 2))
            && surface.Rect().Contains(new Vector2(window.Right - 2, UiRoot.CanvasSize.Y / 2));
    }
}
