using System.Numerics;

namespace Engine.Ui;

/// <summary>
/// A window onto a larger content, moved by dragging, throwing and the wheel. It springs back from its ends.
/// </summary>
public sealed class ScrollRect : Widget, IPointerTarget
{
    const float Friction = 4, Spring = 14, WheelStep = 160;
    /// <summary>For how many seconds a hand's speed counts: who rests before he lets go throws nothing.</summary>
    internal const float Swing = 0.05f;

    bool isDragging;
    /// <summary>How far the pointer has drawn the content since the last frame. Several of its steps may come in one.</summary>
    Vector2 drawn;
    Vector2 speed, wheelGoal;

    public RectTransform? Content { get; set; }
    public bool Horizontal { get; set; }
    public bool Vertical { get; set; } = true;
    public bool Draggable { get; set; } = true;
    public Scrollbar? Bar { get; set; }

    public bool TakesPress => false;
    public bool TakesDrag => Draggable;

    /// <summary>How far the content reaches beyond the window on the ways that it can be scrolled.</summary>
    public Vector2 Excess => Content == null ? Vector2.Zero : Allowed(Vector2.Max(Vector2.Zero, Content.Size * Content.Scale - Rect.Size));

    /// <summary>How far the content is scrolled away to the left and above, in units from its upper left corner.</summary>
    public Vector2 Offset
    {
        get => Content == null ? Vector2.Zero : new Vector2(-Content.AnchoredPosition.X, Content.AnchoredPosition.Y);
        set
        {
            if (Content == null || value == Offset)
                return;
            Content.AnchoredPosition = new Vector2(-value.X, value.Y);
            ShowBar();
        }
    }

    /// <summary>0 to 1 from the left, and from below.</summary>
    public Vector2 NormalizedPosition
    {
        get
        {
            Vector2 excess = Excess;
            return new Vector2(excess.X <= 0 ? 0 : Offset.X / excess.X, excess.Y <= 0 ? 1 : 1 - Offset.Y / excess.Y);
        }
        set => Offset = new Vector2(value.X * Excess.X, (1 - value.Y) * Excess.Y);
    }

    public Task ScrollTo(Vector2 offset, float seconds = 0.3f)
    {
        speed = wheelGoal = Vector2.Zero;
        Vector2 from = Offset, to = Vector2.Clamp(offset, Vector2.Zero, Excess);
        return Tween.Run(this, nameof(ScrollTo), 0, 1, seconds, share => Offset = Vector2.Lerp(from, to, share));
    }

    /// <summary>Brings a child of the content into sight.</summary>
    public Task ScrollTo(RectTransform child, float seconds = 0.3f)
    {
        Vector2 top = Vector2.Transform(Vector2.Zero, child.ToCanvas) - Vector2.Transform(Vector2.Zero, Content!.ToCanvas);
        return ScrollTo(top - (Rect.Size - child.Size) / 2, seconds);
    }

    public void PointerDown(in PointerData pointer) => speed = Vector2.Zero;

    public void DragBegin(in PointerData pointer)
    {
        Tween.Kill(this);
        isDragging = true;
        speed = wheelGoal = drawn = Vector2.Zero;
    }

    public void Drag(in PointerData pointer)
    {
        Vector2 change = Allowed(new Vector2(-pointer.Delta.X, pointer.Delta.Y));
        Vector2 beyond = Beyond(Offset);
        if (Vector2.Dot(beyond, change) > 0)
            change *= 0.4f; // it resists beyond its ends
        Offset += change;
        drawn += change;
    }

    public void DragEnd(in PointerData pointer) => isDragging = false;

    public bool PointerWheel(in PointerData pointer, Vector2 wheel)
    {
        if (Allowed(Excess) == Vector2.Zero)
            return false;
        Vector2 change = Vertical ? new Vector2(0, -wheel.Y) : new Vector2(-wheel.Y - wheel.X, 0);
        speed = Vector2.Zero;
        wheelGoal += change * WheelStep;
        return true;
    }

    Vector2 Allowed(Vector2 change) => new(Horizontal ? change.X : 0, Vertical ? change.Y : 0);

    Vector2 Beyond(Vector2 offset) => offset - Vector2.Clamp(offset, Vector2.Zero, Excess);

    protected override void OnUpdate()
    {
        ShowBar();
        float delta = Time.UnscaledDelta;
        if (isDragging && delta > 0)
            (speed, drawn) = (Vector2.Lerp(drawn / delta, speed, MathF.Exp(-delta / Swing)), Vector2.Zero);
        if (isDragging || Content == null)
            return;
        if (wheelGoal != Vector2.Zero)
        {
            Vector2 step = wheelGoal.Length() < 1 ? wheelGoal : wheelGoal * Math.Min(1, delta * 16);
            wheelGoal -= step;
            Offset = Vector2.Clamp(Offset + step, Vector2.Zero, Excess);
        }
        Vector2 beyond = Beyond(Offset);
        if (beyond.Length() > 0.5f)
        {
            speed = Vector2.Zero;
            Offset -= beyond * Math.Min(1, delta * Spring);
        }
        else if (beyond != Vector2.Zero)
        {
            Offset -= beyond;
        }
        else if (speed.Length() > 20)
        {
            Offset += speed * delta;
            speed *= Math.Max(0, 1 - delta * Friction);
        }
    }

    void ShowBar()
    {
        if (Bar == null || Content == null)
            return;
        float whole = Vertical ? Content.Size.Y : Content.Size.X, seen = Vertical ? Rect.Size.Y : Rect.Size.X;
        Bar.Show(Vertical ? 1 - NormalizedPosition.Y : NormalizedPosition.X, whole <= 0 ? 1 : Math.Min(1, seen / whole));
    }
}
