using System.Numerics;
using System.Runtime.CompilerServices;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>One canvas as it stands in this frame. Its stamp changes with anything that would change its picture.</summary>
sealed class UiLayer
{
    /// <summary>What a layer takes over from the widgets above it.</summary>
    public readonly record struct Inherited(float Alpha, SKRect Clip);

    /// <summary>Edges, shadows and raised arms reach over their rectangles, but not so far.</summary>
    const float Overhang = 200;

    ulong stamp;
    bool isEmpty;
    SKRect area;
    Inherited inherited;
    Action<SKCanvas>? record;

    public RectTransform Rect { get; private set; } = null!;
    public int Order { get; private set; }
    public int Sequence { get; private set; }

    public void Begin(RectTransform rect, int order, int sequence, in Inherited taken)
    {
        (Rect, Order, Sequence, inherited) = (rect, order, sequence, taken);
        stamp = 17;
        isEmpty = true;
        area = SKRect.Empty;
    }

    public static SKRect Bounds(RectTransform rect)
    {
        Vector2 corner = Vector2.Transform(Vector2.Zero, rect.ToCanvas);
        Vector2 other = Vector2.Transform(rect.Size, rect.ToCanvas);
        return new SKRect(corner.X, corner.Y, other.X, other.Y).Standardized;
    }

    public void Stamp(RectTransform rect)
    {
        Mix((uint)RuntimeHelpers.GetHashCode(rect));
        Mix(rect.Size);
        Mix(new Vector2(rect.Local.M31, rect.Local.M32));
        Mix(new Vector2(rect.Local.M11, rect.Local.M12));
        Mix(new Vector2(rect.Local.M21, rect.Local.M22));
        IReadOnlyList<Widget> widgets = rect.Widgets;
        for (int i = 0; i < widgets.Count; i++)
        {
            if (!widgets[i].Enabled)
                continue;
            Mix((uint)widgets[i].Version);
            if (widgets[i] is CanvasGroup or Canvas or Mask or LayoutGroup)
                continue;
            SKRect place = rect.IsWhole ? inherited.Clip : Bounds(rect);
            area = isEmpty ? place : SKRect.Union(area, place);
            isEmpty = false;
        }
    }

    /// <summary>True when the layer looks different from the frame before.</summary>
    public bool CloseStamp()
    {
        Mix(new Vector2(inherited.Alpha, inherited.Clip.Left));
        Mix(new Vector2(inherited.Clip.Top, inherited.Clip.Right));
        Mix(new Vector2(inherited.Clip.Bottom, 0));
        Mix(new Vector2(Rect.ToCanvas.M31, Rect.ToCanvas.M32));
        Mix(new Vector2(Rect.ToCanvas.M11, Rect.ToCanvas.M22));
        bool isNew = Rect.LayerStamp != stamp;
        Rect.LayerStamp = stamp;
        return isNew;
    }

    void Mix(Vector2 value) => Mix((ulong)BitConverter.SingleToUInt32Bits(value.X) << 32 | BitConverter.SingleToUInt32Bits(value.Y));
    void Mix(ulong value) => stamp = (BitOperations.RotateLeft(stamp, 23) ^ value) * 0x9E3779B97F4A7C15;

    /// <summary>Whether the pointer reaches the layer through the masks and groups above it.</summary>
    public bool Lets(Vector2 place)
    {
        if (!inherited.Clip.Contains(place.X, UiRoot.CanvasSize.Y - place.Y))
            return false;
        for (SceneObject? above = Rect.Object.Parent; above != null; above = above.Parent)
        {
            if (above.Get<CanvasGroup>() is { Enabled: true, BlocksRaycasts: false })
                return false;
        }
        return true;
    }

    public void Draw(SKCanvas canvas)
    {
        if (inherited.Alpha > 0 && !isEmpty)
            (Rect.Picture ??= new LayerPicture()).Draw(canvas, stamp, record ??= Record, SKRect.Inflate(area, Overhang, Overhang));
    }

    void Record(SKCanvas canvas)
    {
        canvas.ClipRect(inherited.Clip);
        if (inherited.Alpha < 1)
            SaveFaded(canvas, inherited.Alpha);
        if (Rect.Object.Parent?.Get<RectTransform>() is { } parent)
            canvas.Concat(ToSkia(parent.ToCanvas));
        Paint(canvas, Rect);
        if (inherited.Alpha < 1)
            canvas.Restore();
    }

    static void SaveFaded(SKCanvas canvas, float alpha)
    {
        using var fade = new SKPaint { Color = SKColors.White.WithAlpha((byte)(alpha * 255)) };
        canvas.SaveLayer(fade);
    }

    static SKMatrix ToSkia(in Matrix3x2 m) => new(m.M11, m.M21, m.M31, m.M12, m.M22, m.M32, 0, 0, 1);

    void Paint(SKCanvas canvas, RectTransform rect)
    {
        float alpha = rect.Group is { Enabled: true } group ? group.Alpha : 1;
        if (alpha <= 0)
            return;
        canvas.Save();
        canvas.Concat(ToSkia(rect.Local));
        if (alpha < 1)
            SaveFaded(canvas, alpha);
        IReadOnlyList<Widget> widgets = rect.Widgets;
        for (int i = 0; i < widgets.Count; i++)
        {
            if (widgets[i].Enabled)
                widgets[i].Draw(canvas);
        }
        if (rect.Mask is { Enabled: true } mask)
            mask.Clip(canvas);
        IReadOnlyList<SceneObject> children = rect.Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Active && children[i].Get<RectTransform>() is { } child
                && child.Canvas is not { OverrideSorting: true, Enabled: true })
            {
                Paint(canvas, child);
            }
        }
        if (alpha < 1)
            canvas.Restore();
        canvas.Restore();
    }
}
