using System.Numerics;
using SkiaSharp;

namespace Engine.Ui;

/// <summary>
/// The interface of an application: lays out all widgets once a frame and draws the layers in their order. A layer in
/// which nothing changed is drawn from its recorded picture.
/// </summary>
public sealed class UiRoot : Component, IDrawable
{
    public static readonly Vector2 CanvasSize = new(1080, 1920);
    [ThreadStatic] static UiRoot? current;

    readonly List<UiLayer> layers = [];
    readonly Stack<UiLayer> spare = [];
    readonly Tweens tweens = new();
    int sequence;
    int drawn; // how it looked then

    public static UiRoot Current => current
        ?? throw new InvalidOperationException("The interface has not been started. Create it with UiRoot.Create().");

    public static bool Exists => current != null;

    public static UiRoot Create() => new SceneObject("Ui").Add(new UiRoot());

    /// <summary>The place in the order of layers: above the battle.</summary>
    public int Order => 1000;
    public UiPointer Pointer { get; private set; } = null!;
    public KeyFocus Keys { get; private set; } = null!;
    /// <summary>Traditional instead of simplified forms where a Chinese character has both.</summary>
    public bool IsTraditional { get; set; }
    /// <summary>The address of the picture that texts call by a short name.</summary>
    public Func<string, string> InlineSprite { get; set; } = static name => "ui/icons/" + name;
    /// <summary>Called after whatever was pressed has done its work.</summary>
    public Action? Pressed { get; set; }
    /// <summary>Told of everything that the pointer does to a widget.</summary>
    public Action<Component, PointerMoment>? Touched { get; set; }
    /// <summary>Whether what a press has asked for is still on its way. Until then nobody presses the same place again.</summary>
    public Func<bool> IsAwaiting { get; set; } = static () => false;
    internal Tweens Tweens => tweens;
    /// <summary>All that the window shows, in units of the canvas, y down: the canvas and what lies around it.</summary>
    public static SKRect Shown => App.Current.Display.Fit.Shown;
    /// <summary>How wide two pages side by side are.</summary>
    public const float BroadPage = 2280;
    /// <summary>Whether the window has room for two pages side by side, and for something of what lies behind.</summary>
    public static bool IsBroad => Shown.Width > BroadPage + 100;
    /// <summary>Layers that look different from the frame before: none while nothing moves.</summary>
    public int ChangedLayers { get; private set; }
    /// <summary>The layers from the highest to the lowest, as the last frame showed them.</summary>
    internal IReadOnlyList<UiLayer> Layers => layers;
    public bool HasChanged => Look() != drawn;

    protected override void OnCreate()
    {
        current = this;
        Object.Add<RectTransform>().SizeDelta = CanvasSize;
        (Pointer, Keys) = (new UiPointer(this), new KeyFocus(this));
        App.Current.Draw(this);
        App.Current.Updating += BeforeUpdate;
        App.Current.LateUpdating += Arrange;
    }

    protected override void OnDestroy()
    {
        App.Current.StopDrawing(this);
        App.Current.Updating -= BeforeUpdate;
        App.Current.LateUpdating -= Arrange;
        if (current == this)
            current = null;
    }

    void BeforeUpdate()
    {
        Pointer.Route(App.Current.Input);
        tweens.Update(Time.Delta);
    }

    /// <summary>Places everything now instead of with the next frame.</summary>
    public void Arrange()
    {
        foreach (UiLayer layer in layers)
            spare.Push(layer);
        layers.Clear();
        sequence = ChangedLayers = 0;
        var whole = new UiLayer.Inherited(1, Shown);
        RectTransform rect = Object.Rect();
        UiLayer ground = Take(rect, 0, whole);
        Arrange(rect, null, ground, whole);
        Close(ground);
        layers.Sort(static (a, b) => a.Order != b.Order ? b.Order.CompareTo(a.Order) : b.Sequence.CompareTo(a.Sequence));
    }

    void Close(UiLayer layer)
    {
        if (layer.CloseStamp())
            ChangedLayers++;
    }

    UiLayer Take(RectTransform rect, int order, in UiLayer.Inherited inherited)
    {
        UiLayer layer = spare.TryPop(out UiLayer? known) ? known : new UiLayer();
        layer.Begin(rect, order, sequence++, inherited);
        layers.Add(layer);
        return layer;
    }

    void Arrange(RectTransform rect, RectTransform? parent, UiLayer layer, UiLayer.Inherited inherited)
    {
        rect.Arrange(parent);
        if (rect.Canvas is { OverrideSorting: true, Enabled: true } canvas)
        {
            layer = Take(rect, canvas.SortingOrder, inherited);
            Below(rect, layer, inherited);
            Close(layer);
            return;
        }
        Below(rect, layer, inherited);
    }

    void Below(RectTransform rect, UiLayer layer, UiLayer.Inherited inherited)
    {
        layer.Stamp(rect);
        if (rect.Group is { Enabled: true } group)
            inherited = inherited with { Alpha = inherited.Alpha * group.Alpha };
        if (rect.Mask is { Enabled: true })
            inherited = inherited with { Clip = SKRect.Intersect(inherited.Clip, UiLayer.Bounds(rect)) };
        IReadOnlyList<SceneObject> children = rect.Object.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (children[i].Active && children[i].Get<RectTransform>() is { } child)
                Arrange(child, rect, layer, inherited);
        }
    }

    int Look()
    {
        var look = new HashCode();
        foreach (UiLayer layer in layers)
            look.Add(layer.Rect.LayerStamp);
        Keys.AddLook(ref look);
        return look.ToHashCode();
    }

    public void Draw(IDisplay display)
    {
        drawn = Look();
        for (int i = layers.Count - 1; i >= 0; i--)
            layers[i].Draw(display.Canvas);
        Keys.Draw(display.Canvas);
    }
}
