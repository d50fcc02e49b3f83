using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// A stick under the player's finger, wherever no widget above takes it. It appears where the finger goes down and comes
/// along when the finger runs away, or it keeps one place.
/// </summary>
public sealed class Joystick : Widget, IPointerTarget
{
    const float BaseRadius = 120, KnobRadius = 52;
    static readonly SKColor bone = new(0xF5, 0xEA, 0xD3);

    Vector2? held;
    Vector2 value;

    /// <summary>Where it stays, on the canvas; null lets it appear below the finger.</summary>
    public Vector2? Home { get; init; }
    /// <summary>Off, fingers don't move it; code still may.</summary>
    public bool Activated { get; set; } = true;
    /// <summary>Each axis from -1 to 1.</summary>
    public Vector2 Value { get => value; set => Set(ref this.value, value); }

    /// <summary>Creates the stick in a layer of its own below all forms and their signs.</summary>
    public static Joystick Create(Vector2? home = null)
    {
        SceneObject layer = UiRoot.Current.Object.AddChild("Joystick");
        layer.Rect().Stretch();
        layer.Add(new Canvas { SortingOrder = -3 });
        return layer.Add(new Joystick { Home = home });
    }

    public bool TakesPress => Activated;
    public bool TakesDrag => Activated;
    public bool TakesHeld => Activated;

    public void PointerDown(in PointerData pointer)
    {
        held = Home ?? pointer.Position;
        Changed();
    }

    public void Drag(in PointerData pointer)
    {
        if (held is not { } center)
            return;
        Vector2 push = (pointer.Position - center) / BaseRadius;
        if (push.Length() > 1)
            push /= push.Length();
        if (Home == null)
            held = pointer.Position - push * BaseRadius;
        Value = push;
        Changed();
    }

    public void PointerUp(in PointerData pointer)
    {
        held = null;
        Value = Vector2.Zero;
        Changed();
    }

    internal override void Draw(SKCanvas canvas)
    {
        if ((held ?? Home) is not { } center)
            return;
        var middle = new SKPoint(center.X, UiRoot.CanvasSize.Y - center.Y);
        using var paint = new SKPaint { IsAntialias = true, Color = bone.WithAlpha(38) };
        canvas.DrawCircle(middle, BaseRadius, paint);
        paint.Color = bone.WithAlpha(held == null ? (byte)70 : (byte)130);
        canvas.DrawCircle(middle.X + value.X * BaseRadius, middle.Y - value.Y * BaseRadius, KnobRadius, paint);
    }
}
