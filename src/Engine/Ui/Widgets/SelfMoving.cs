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

    protected override void OnDisable() => Object.Get<RectTransform>()?.Scale = new(1);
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

/// <summary>Stands differently in a window with room for two pages side by side, also when the window becomes one or stops being one.</summary>
public sealed class TwoShapes(Action<bool> arrange) : Component
{
    bool isBroad;

    protected override void OnUpdate() => Show();

    internal void Show()
    {
        if (isBroad == UiRoot.IsBroad)
            return;
        isBroad = UiRoot.IsBroad;
        arrange(isBroad);
    }
}
