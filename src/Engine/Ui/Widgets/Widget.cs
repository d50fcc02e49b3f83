using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>A component that shows in the interface. Whoever changes what it looks like calls <see cref="Changed"/>.</summary>
public abstract class Widget : Component
{
    static int changes;

    public RectTransform Rect { get; private set; } = null!;
    internal int Version { get; private set; }

    protected override void OnCreate()
    {
        Rect = Object.GetOrAdd<RectTransform>();
        Rect.Add(this);
        Changed();
    }

    protected override void OnDestroy() => Rect.Remove(this);

    /// <summary>The next frame draws the form anew.</summary>
    protected internal void Changed() => Version = Interlocked.Increment(ref changes);

    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Changed();
    }

    /// <summary>The size it would like to have; a width of 0 is free.</summary>
    internal virtual Vector2 Measure(float width) => Vector2.Zero;

    /// <summary>Draws the widget from the upper left corner of its rectangle, y down.</summary>
    internal virtual void Draw(SKCanvas canvas) { }
}

/// <summary>A widget with a colour, which catches the pointer unless told otherwise.</summary>
public abstract class Graphic : Widget
{
    SKColor color = SKColors.White;
    SKColor? tint;
    float grey;

    public SKColor Color { get => color; set => Set(ref color, value); }
    /// <summary>Shown instead of the colour, as on a disabled button.</summary>
    internal SKColor? Tint { get => tint; set => Set(ref tint, value); }
    /// <summary>1 takes all colour away.</summary>
    public float Grey { get => grey; set => Set(ref grey, value); }
    public bool RaycastTarget { get; set; }

    public float Alpha { get => color.Alpha / 255f; set => Color = color.WithAlpha((byte)Math.Clamp(value * 255, 0, 255)); }

    protected SKColor Shown => tint?.WithAlpha((byte)(tint.Value.Alpha * color.Alpha / 255)) ?? color;

    protected SKColorFilter? Filter()
    {
        SKColorFilter? tinted = Shown.WithAlpha(255) == SKColors.White
            ? null
            : SKColorFilter.CreateBlendMode(Shown.WithAlpha(255), SKBlendMode.Modulate);
        if (grey <= 0)
            return tinted;
        float c = 1 - grey, r = 0.213f * grey, g = 0.715f * grey, b = 0.072f * grey;
        var greyed = SKColorFilter.CreateColorMatrix(
            [c + r, g, b, 0, 0, r, c + g, b, 0, 0, r, g, c + b, 0, 0, 0, 0, 0, 1, 0]);
        return tinted == null ? greyed : SKColorFilter.CreateCompose(tinted, greyed);
    }
}
