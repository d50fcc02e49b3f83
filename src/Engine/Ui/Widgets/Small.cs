namespace Engine.Ui;

/// <summary>Turns: something is being waited for.</summary>
public sealed class Spinner : Component
{
    public float DegreesPerSecond { get; set; } = -240;

    protected override void OnUpdate() => this.Rect().Rotation += DegreesPerSecond * Time.UnscaledDelta;
}

/// <summary>The button that is waited for grows a little now and then.</summary>
public sealed class Breath : Component
{
    const float Every = 3, Length = 0.8f, Growth = 0.02f;

    float time = Length;

    protected override void OnUpdate()
    {
        time = Object.Get<Selectable>() is { Interactable: true } ? (time + Time.UnscaledDelta) % Every : Length;
        this.Rect().Scale = new(time < Length ? 1 + Growth * MathF.Sin(MathF.PI * time / Length) : 1);
    }
}

/// <summary>Pictures that a layout holds ready for its screen.</summary>
public sealed class SpriteList(IReadOnlyList<Sprite> sprites) : Component
{
    public IReadOnlyList<Sprite> Sprites { get; } = sprites;
}

/// <summary>What a press of a link does.</summary>
public readonly record struct LinkInfo(string LinkId, Action LinkAction);

/// <summary>Makes the links of the text on the same object work. One that nobody has spoken for does nothing.</summary>
public sealed class ClickLinkText : Component, IPointerTarget
{
    public List<LinkInfo> LinkInfoList { get; } = [];

    RichText Text => Object.Get<RichText>()!;

    public bool TakesPress => true;

    public void PointerClick(in PointerData pointer)
    {
        if (Text.LinkAt(Text.Rect.ToLocal(pointer.Position)) is { } link)
        {
            LinkInfoList.Find(known => known.LinkId == link).LinkAction?.Invoke();
            return;
        }
        // Beside its links the text belongs to the widget that it labels.
        for (SceneObject? above = Object.Parent; above != null; above = above.Parent)
        {
            if (above.Get<Selectable>() is not { } labelled)
                continue;
            labelled.PointerClick(pointer);
            return;
        }
    }
}

/// <summary>
/// Shows a text that is longer than its scroll view: slowly to one end, a rest, and back. What fits stays where it is.
/// </summary>
public sealed class TextScrollingTool : Component
{
    const float Near = 0.001f;

    float speed, rest;

    /// <summary>Shares of the way a second, upwards first.</summary>
    public float Speed { get; init; }
    /// <summary>Seconds at each end.</summary>
    public float StopTime { get; init; }

    protected override void OnStart() => (speed, rest) = (Speed, StopTime);

    protected override void OnUpdate()
    {
        ScrollRect view = Object.Get<ScrollRect>()!;
        if (view.Excess.Y <= 0)
            return;
        float value = view.NormalizedPosition.Y;
        if (speed > 0 ? value > 1 - Near : value < Near)
        {
            if ((rest -= Time.Delta) > 0)
                return;
            (speed, rest) = (-speed, StopTime);
        }
        view.NormalizedPosition = new(0, Math.Clamp(value + speed * Time.Delta, 0, 1));
    }
}

/// <summary>The first four pictures below the same object appear from left to right.</summary>
public sealed class ShowImageSlowly(float speed) : Component
{
    const int Most = 4;

    protected override void OnUpdate()
    {
        foreach (SceneObject child in Object.Children.Take(Most))
            child.Get<Image>()?.FillAmount += speed * Time.Delta;
    }
}

/// <summary>Passes all that a pointer does on to whoever listens. The handlers at the time of each event count.</summary>
public sealed class PointerListener : Component, IPointerTarget
{
    public event Action<PointerData>? Down, Up, Click, Begin, Dragged, End;
    public event Action? Entered, Left;
    public event Action<System.Numerics.Vector2>? Wheel;

    public bool TakesDrag => Dragged != null || Begin != null;
    public void PointerEnter() => Entered?.Invoke();
    public void PointerExit() => Left?.Invoke();
    public void PointerDown(in PointerData pointer) => Down?.Invoke(pointer);
    public void PointerUp(in PointerData pointer) => Up?.Invoke(pointer);
    public void PointerClick(in PointerData pointer) => Click?.Invoke(pointer);
    public void DragBegin(in PointerData pointer) => Begin?.Invoke(pointer);
    public void Drag(in PointerData pointer) => Dragged?.Invoke(pointer);
    public void DragEnd(in PointerData pointer) => End?.Invoke(pointer);

    public bool PointerWheel(in PointerData pointer, System.Numerics.Vector2 wheel)
    {
        Wheel?.Invoke(wheel);
        return Wheel != null;
    }
}

/// <summary>A part of a layout that doesn't show itself, but is copied as often as a screen needs it.</summary>
public sealed class Template(Func<SceneObject, SceneObject> copy) : Component
{
    /// <summary>A copy as the last child of the parent.</summary>
    public SceneObject Make(SceneObject parent) => copy(parent);
}
