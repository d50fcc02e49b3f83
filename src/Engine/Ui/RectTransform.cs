using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// The rectangle of a widget, placed by anchors in its parent's. Units are those of the canvas, 1080 x 1920, y up.
/// <see cref="Rect"/> and <see cref="ToCanvas"/> hold what the last frame showed.
/// </summary>
public sealed class RectTransform : Component
{
    readonly List<Widget> widgets = [];

    public Vector2 AnchorMin { get; set; } = new(0.5f);
    public Vector2 AnchorMax { get; set; } = new(0.5f);
    public Vector2 Pivot { get; set; } = new(0.5f);
    /// <summary>The way from the place between the anchors to the pivot.</summary>
    public Vector2 AnchoredPosition { get; set; }
    /// <summary>What is added to the distance of the anchors.</summary>
    public Vector2 SizeDelta { get; set; }
    /// <summary>A larger content than the rectangle itself: pressed buttons and scroll views move their children.</summary>
    public Vector2 ChildShift { get; set; }

    public Vector2 Scale { get => Object.Scale; set => Object.Scale = value; }
    /// <summary>The rotation in degrees, against the clock.</summary>
    public float Rotation { get => Object.Rotation * 180 / MathF.PI; set => Object.Rotation = value * MathF.PI / 180; }

    /// <summary>Distance of the lower left corner from the lower left anchor.</summary>
    public Vector2 OffsetMin
    {
        get => AnchoredPosition - SizeDelta * Pivot;
        set
        {
            Vector2 change = value - OffsetMin;
            SizeDelta -= change;
            AnchoredPosition += change * (Vector2.One - Pivot);
        }
    }

    /// <summary>Distance of the upper right corner from the upper right anchor.</summary>
    public Vector2 OffsetMax
    {
        get => AnchoredPosition + SizeDelta * (Vector2.One - Pivot);
        set
        {
            Vector2 change = value - OffsetMax;
            SizeDelta += change;
            AnchoredPosition += change * Pivot;
        }
    }

    /// <summary>Width and height.</summary>
    public Vector2 Size { get; internal set; }
    /// <summary>Leads from this rectangle's upper left corner, y down, to the canvas, y down.</summary>
    public Matrix3x2 ToCanvas { get; internal set; } = Matrix3x2.Identity;

    /// <summary>The middle on the canvas, y up.</summary>
    public Vector2 Center
    {
        get
        {
            Vector2 middle = Vector2.Transform(Size / 2, ToCanvas);
            return middle with { Y = UiRoot.CanvasSize.Y - middle.Y };
        }
    }

    /// <summary>Reaches to the left and right edge of the window, wherever its parent is, and what is as high as the canvas to all edges.</summary>
    public bool IsWide { get; set; }
    /// <summary>The broadest shape of a window, width by height, up to whose edges a wide object reaches. 0 knows no limit.</summary>
    public float WidestShape { get; set; }
    /// <summary>
    /// Fills the whole canvas, wherever an animation has moved it for the moment. A plain surface that does so fills the whole
    /// window, and so does what it keeps from the pointer.
    /// </summary>
    internal bool IsWhole { get; private set; }

    internal IReadOnlyList<Widget> Widgets => widgets;
    internal Matrix3x2 Local;
    internal Canvas? Canvas;
    internal CanvasGroup? Group;
    internal LayoutGroup? Layout;
    internal Mask? Mask;
    internal bool FitWidth, FitHeight;
    /// <summary>The picture of the layer whose top this is.</summary>
    internal LayerPicture? Picture;
    internal ulong LayerStamp;

    /// <summary>Makes the rectangle as wide or high as what it holds.</summary>
    public void Fit(bool width, bool height) => (FitWidth, FitHeight) = (width, height);

    protected override void OnDestroy()
    {
        Picture?.Dispose();
        Picture = null;
    }

    internal void Add(Widget widget)
    {
        widgets.Add(widget);
        switch (widget)
        {
            case Canvas canvas: Canvas = canvas; break;
            case CanvasGroup group: Group = group; break;
            case LayoutGroup layout: Layout = layout; break;
            case Mask mask: Mask = mask; break;
        }
    }

    internal void Remove(Widget widget)
    {
        widgets.Remove(widget);
        if (widget == Canvas)
            Canvas = null;
        else if (widget == Group)
            Group = null;
        else if (widget == Layout)
            Layout = null;
        else if (widget == Mask)
            Mask = null;
    }

    /// <summary>Fills its parent, less a margin.</summary>
    public RectTransform Stretch(float left = 0, float top = 0, float right = 0, float bottom = 0)
    {
        (AnchorMin, AnchorMax) = (Vector2.Zero, Vector2.One);
        SizeDelta = new Vector2(-left - right, -top - bottom);
        AnchoredPosition = new Vector2(left, bottom) + SizeDelta * Pivot;
        return this;
    }

    /// <summary>What the contents need: the larger of all widgets' wishes, else the size that is set.</summary>
    public Vector2 PreferredSize(float width)
    {
        Vector2 wish = Layout is { Enabled: true } ? Layout.Measure(width) : Vector2.Zero;
        foreach (Widget widget in widgets)
        {
            if (widget.Enabled)
                wish = Vector2.Max(wish, widget.Measure(width));
        }
        return new Vector2(FitWidth && wish.X > 0 ? wish.X : SizeDelta.X, FitHeight && wish.Y > 0 ? wish.Y : SizeDelta.Y);
    }

    internal void Arrange(RectTransform? parent)
    {
        IsWhole = parent == null || parent.IsWhole && AnchorMin == Vector2.Zero && AnchorMax == Vector2.One && SizeDelta == Vector2.Zero;
        Vector2 parentSize = parent?.Size ?? UiRoot.CanvasSize;
        if (FitWidth || FitHeight)
        {
            Vector2 room = parentSize * (AnchorMax - AnchorMin) + SizeDelta;
            Vector2 wish = PreferredSize(FitWidth ? 0 : room.X);
            SizeDelta = new Vector2(FitWidth ? wish.X : SizeDelta.X, FitHeight ? wish.Y : SizeDelta.Y);
        }
        Size = Vector2.Max(Vector2.Zero, parentSize * (AnchorMax - AnchorMin) + SizeDelta);
        Layout?.Shrink(Size);
        Vector2 place = parentSize * (AnchorMin + (AnchorMax - AnchorMin) * Pivot) + AnchoredPosition;
        if (parent != null)
            place += parent.ChildShift;
        place.Y = parentSize.Y - place.Y;
        if (IsWide && parent != null)
            place = Widen(place, parent);
        var pivot = new Vector2(Size.X * Pivot.X, Size.Y * (1 - Pivot.Y));
        Local = Scale == Vector2.One && Object.Rotation == 0
            ? Matrix3x2.CreateTranslation(place - pivot)
            : Matrix3x2.CreateTranslation(-pivot) * Matrix3x2.CreateScale(Scale)
                * Matrix3x2.CreateRotation(-Object.Rotation) * Matrix3x2.CreateTranslation(place);
        ToCanvas = parent == null ? Local : Local * parent.ToCanvas;
        Layout?.Arrange();
    }

    /// <summary>Takes the size that reaches to the edges, and tells where the pivot is then.</summary>
    Vector2 Widen(Vector2 place, RectTransform parent)
    {
        SKRect shown = UiRoot.Shown;
        if (WidestShape > 0)
            shown.Inflate(Math.Min(0, (shown.Height * WidestShape - shown.Width) / 2), 0);
        if (!Matrix3x2.Invert(parent.ToCanvas, out Matrix3x2 back))
            return place;
        Vector2 corner = Vector2.Transform(new Vector2(shown.Left, shown.Top), back), other = Vector2.Transform(new Vector2(shown.Right, shown.Bottom), back);
        bool isHigh = parent.IsWhole && AnchorMin.Y == 0 && AnchorMax.Y == 1;
        Size = isHigh ? other - corner : Size with { X = other.X - corner.X };
        return new Vector2(corner.X + Size.X * Pivot.X, isHigh ? corner.Y + Size.Y * (1 - Pivot.Y) : place.Y);
    }

    /// <summary>A place on the canvas, y up, as seen from the upper left corner, y down.</summary>
    public Vector2 ToLocal(Vector2 point) => Matrix3x2.Invert(ToCanvas, out Matrix3x2 back)
        ? Vector2.Transform(point with { Y = UiRoot.CanvasSize.Y - point.Y }, back)
        : new Vector2(float.NaN);

    /// <summary>The part of the window that a plain surface in this place covers, from the upper left corner, y down.</summary>
    internal SKRect Surface
    {
        get
        {
            if (!IsWhole || !Matrix3x2.Invert(ToCanvas, out Matrix3x2 back))
                return SKRect.Create(Size.X, Size.Y);
            SKRect shown = UiRoot.Shown;
            Vector2 corner = Vector2.Transform(new Vector2(shown.Left, shown.Top), back),
                other = Vector2.Transform(new Vector2(shown.Right, shown.Bottom), back);
            return new SKRect(corner.X, corner.Y, other.X, other.Y);
        }
    }

    public bool Contains(Vector2 point)
    {
        if (IsWhole)
            return true;
        Vector2 local = ToLocal(point);
        return local.X >= 0 && local.Y >= 0 && local.X < Size.X && local.Y < Size.Y;
    }
}

/// <summary>Short ways from scene objects to their rectangles.</summary>
public static class RectTransforms
{
    /// <summary>The rectangle of a component's object. Every widget has one.</summary>
    public static RectTransform Rect(this Component component) => component.Object.Rect();
    public static RectTransform Rect(this SceneObject thing) => thing.Get<RectTransform>()
        ?? throw new InvalidOperationException($"{thing.Path} has no rectangle. Only objects of the interface have one.");

    public static SceneObject AddChild(this SceneObject parent, string name)
    {
        var child = new SceneObject(name, parent);
        child.Add<RectTransform>();
        return child;
    }
}
