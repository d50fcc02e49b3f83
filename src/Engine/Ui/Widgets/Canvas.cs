using SkiaSharp;

namespace Engine.Ui;

/// <summary>A layer of the interface. Those that override the sorting lie above all with a lower order.</summary>
public class Canvas : Widget
{
    public bool OverrideSorting { get; set; } = true;
    public int SortingOrder { get; set; }
}

/// <summary>Lifts a part of a form above or below it, by an order of its own.</summary>
public sealed class SortingGroup : Canvas;

/// <summary>Fades a group of widgets as one, and takes them away from the pointer.</summary>
public sealed class CanvasGroup : Widget
{
    float alpha = 1;

    public float Alpha { get => alpha; set => Set(ref alpha, Math.Clamp(value, 0, 1)); }
    /// <summary>False makes every button inside refuse the pointer; they still hide what lies below.</summary>
    public bool Interactable { get; set; } = true;
    /// <summary>False lets the pointer through to what lies below.</summary>
    public bool BlocksRaycasts { get; set; } = true;
}

/// <summary>Cuts off what leaves the rectangle.</summary>
public sealed class Mask : Widget
{
    float radius;

    public float Radius { get => radius; set => Set(ref radius, value); }
    /// <summary>How far beyond the rectangle, sideways and up and down, the edges and shadows of what it holds still show.</summary>
    public SKSize Overhang { get; set; }

    internal void Clip(SKCanvas canvas)
    {
        var bounds = SKRect.Create(Rect.Size.X, Rect.Size.Y);
        bounds.Inflate(Overhang);
        if (radius > 0)
            canvas.ClipRoundRect(new SKRoundRect(bounds, radius), SKClipOperation.Intersect, true);
        else
            canvas.ClipRect(bounds);
    }
}
