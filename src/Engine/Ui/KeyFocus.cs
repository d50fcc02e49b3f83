using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>The widget that the keyboard means: it wears an edge, the arrows carry it on, and Enter presses it.</summary>
public sealed class KeyFocus(UiRoot root)
{
    /// <summary>One beside the way is passed for another so many times farther along.</summary>
    const float Detour = 3, Aslant = 0.3f;
    const float SliderStep = 0.1f;
    const float Edge = 7, Radius = 28, Sign = 25, SignSize = 30;
    static readonly SKColor mustard = new(0xFF, 0xC2, 0x3D), ink = new(0x0B, 0x21, 0x29);

    Selectable? widget, held;
    readonly TextLayout?[] digits = new TextLayout?[9];

    /// <summary>The player has last used a key, not the mouse.</summary>
    public bool IsInUse { get; set; }
    /// <summary>What the number keys press, from 1 on. As long as the keys are in use each wears its number.</summary>
    public IReadOnlyList<Selectable> Numbered { get; set; } = [];

    /// <summary>Null as long as the player uses the mouse, and while the widget can't be pressed or a window lies over it.</summary>
    public Selectable? Widget
    {
        get => widget.IsAlive() && IsReachable(widget) ? widget : null;
        set
        {
            if (value == widget)
                return;
            Release();
            if (widget.IsAlive())
                widget.PointerExit();
            widget = value;
            value?.PointerEnter();
            if (value != null)
                root.Touched?.Invoke(value, PointerMoment.Enter);
        }
    }

    /// <summary>What only explains something, or isn't what the screen asks, stands in no arrow's way, and Tab comes there last.</summary>
    public const string Aside = "aside";

    /// <summary>Whether a widget answers nothing that the screen asks.</summary>
    public static bool OnlyTells(Selectable other) => other is Readable || other.Object.Tag == Aside;
    /// <summary>Whether a widget is an answer, and doesn't ask for a value.</summary>
    public static bool IsAnswer(Selectable other) => !OnlyTells(other) && other is not (Slider or InputField);

    /// <summary>
    /// Goes on to the nearest one in a direction, y up, or first of all to the uppermost, of several side by side to the one there.
    /// </summary>
    public void Move(SceneObject within, Vector2 way)
    {
        bool isAside = Widget?.Object.Tag == Aside; // whoever has begun to look at what explains itself goes on with it
        Selectable[] all = [.. InOrder(within).Where(other => isAside || other.Object.Tag != Aside)];
        if (Widget is not { } from)
        {
            Show(way.X > 0 ? all.LastOrDefault(other => MathF.Abs(other.Rect.Center.Y - all[0].Rect.Center.Y) < Edge) : all.FirstOrDefault());
            return;
        }
        if (from is Slider slider && way.X != 0)
        {
            slider.Value += way.X * SliderStep;
            return;
        }
        // What can only be read lies behind all others, until one has begun to read.
        if (Nearest(all.Where(other => from is Readable || other is not Readable)) is { } next || (next = Nearest(all)) != null)
            Show(next);
        else
            Read(within, way);

        Selectable? Nearest(IEnumerable<Selectable> others) => others.Where(other => other != from && Distance(other) < float.PositiveInfinity).MinBy(Distance);

        float Distance(Selectable to)
        {
            Vector2 there = to.Rect.Center - from.Rect.Center, half = from.Rect.Size / 2;
            if (to is Readable)
                there -= Vector2.Clamp(there, -half, half); // small ones lie all along a wide button
            float along = Vector2.Dot(there, way);
            if (along < 1)
                return float.PositiveInfinity;
            // What lies wholly beyond its edge, and before any part of it, is no detour, though their middles aren't in line.
            Vector2 touch = half + to.Rect.Size / 2;
            bool isBeyond = along > Vector2.Dot(touch, Vector2.Abs(way)) - Edge;
            float beside = (there - along * way).Length(), before = isBeyond ? Math.Min(beside, way.X != 0 ? touch.Y : touch.X) : 0;
            return along + Detour * (beside - before) + Aslant * before;
        }
    }

    /// <summary>Where nothing more can be chosen there may be more to read.</summary>
    void Read(SceneObject within, Vector2 way)
    {
        const float Share = 0.6f;
        ScrollRect? text = within.GetAll<ScrollRect>().LastOrDefault(text => text.Object.ActiveInTree && text.Excess * way != Vector2.Zero
            && !text.Object.GetAll<Selectable>().Any(static other => other.CanPress) && IsSeen(text));
        text?.ScrollTo(text.Offset + new Vector2(way.X, -way.Y) * text.Rect.Size * Share).Forget();
    }

    /// <summary>Goes on in the order in which one reads, and round.</summary>
    public void Step(SceneObject within, int step)
    {
        Selectable[] all = InOrder(within);
        if (all.Length > 0)
            Show(all[(Widget is { } from ? Array.IndexOf(all, from) + step + all.Length : 0) % all.Length]);
    }

    /// <summary>Presses a widget, which stays down until <see cref="Release"/>.</summary>
    public bool Press(Selectable? pressed)
    {
        if (pressed is not { CanPress: true })
            return false;
        Release();
        held = pressed;
        pressed.PointerDown(default);
        root.Touched?.Invoke(pressed, PointerMoment.Click);
        pressed.PointerClick(default);
        return true;
    }

    public void Release()
    {
        Selectable? released = held;
        held = null;
        if (released.IsAlive())
            released.PointerUp(default);
    }

    /// <summary>All that can be chosen, in the order in which one reads.</summary>
    public IReadOnlyList<Selectable> Among(SceneObject within) => InOrder(within);

    Selectable[] InOrder(SceneObject within) =>
        [.. within.GetAll<Selectable>().Where(IsReachable).OrderBy(OnlyTells)
            .ThenByDescending(static other => MathF.Round(other.Rect.Center.Y / 40)).ThenBy(static other => other.Rect.Center.X)];

    /// <summary>Whether a widget can be seen, or be scrolled to in a list that nothing covers.</summary>
    bool IsReachable(Selectable other) => other.CanPress && other.Rect.Size.X >= 1
        && (IsSeen(other) || ListOf(other) is { } list && !list.Rect.Contains(other.Rect.Center) && list.Object.GetAll<Selectable>().Any(IsSeen));

    bool IsSeen(Widget other)
    {
        for (SceneObject? hit = root.Pointer.Hit(other.Rect.Center); hit != null; hit = hit.Parent)
        {
            if (hit == other.Object)
                return true;
        }
        return false;
    }

    static ScrollRect? ListOf(Selectable other)
    {
        SceneObject? above = other.Object.Parent;
        while (above != null && above.Get<ScrollRect>() == null)
            above = above.Parent;
        return above?.Get<ScrollRect>();
    }

    /// <summary>Chooses a widget, and scrolls there.</summary>
    public void Show(Selectable? next)
    {
        Widget = next;
        if (next != null && ListOf(next) is { } list)
            list.ScrollTo(next.Rect).Forget();
    }

    bool WearsNumber(int i) => Numbered[i].IsAlive() && Numbered[i].CanPress && IsReachable(Numbered[i]);

    /// <summary>Whether a widget fills the screen, and needs no edge to be found.</summary>
    public static bool IsEverywhere(Selectable widget) => widget.Rect.Size.X >= UiRoot.CanvasSize.X && widget.Rect.Size.Y >= UiRoot.CanvasSize.Y;

    Selectable? Framed => Widget is { } chosen && !IsEverywhere(chosen) ? chosen : null;

    /// <summary>All that decides what <see cref="Draw"/> draws.</summary>
    internal void AddLook(ref HashCode look)
    {
        for (int i = 0; IsInUse && i < Numbered.Count; i++)
            look.Add(WearsNumber(i) ? UiLayer.Bounds(Numbered[i].Rect) : SKRect.Empty);
        look.Add(Framed is { } shown ? UiLayer.Bounds(shown.Rect) : SKRect.Empty);
    }

    internal void Draw(SKCanvas canvas)
    {
        for (int i = 0; IsInUse && i < Numbered.Count; i++)
        {
            if (WearsNumber(i))
                DrawNumber(canvas, i + 1, UiLayer.Bounds(Numbered[i].Rect));
        }
        if (Framed is not { } shown)
            return;
        SKRect area = UiLayer.Bounds(shown.Rect);
        area.Inflate(Edge, Edge);
        using var pen = new SKPaint { IsAntialias = true, IsStroke = true, StrokeWidth = 2 * Edge, Color = ink };
        canvas.DrawRoundRect(area, Radius, Radius, pen);
        (pen.StrokeWidth, pen.Color) = (Edge, mustard);
        canvas.DrawRoundRect(area, Radius, Radius, pen);
    }

    /// <summary>Draws a number on the upper left corner.</summary>
    void DrawNumber(SKCanvas canvas, int number, in SKRect area)
    {
        TextLayout digit = digits[number - 1] ??= new TextLayout($"{number}", SignSize, bold: true);
        using var paint = new SKPaint { IsAntialias = true, Color = ink };
        float x = area.Left + Sign / 2, y = area.Top + Sign / 2;
        canvas.DrawCircle(x, y, Sign, paint);
        canvas.Save();
        canvas.Translate(x - digit.Width / 2, 0);
        digit.Draw(canvas, y - digit.Height / 2, paint, mustard, inOneColor: true);
        canvas.Restore();
    }
}
