namespace Vornhald.UI;

/// <summary>A button that opens a screen which needs nothing to begin with. In a layout: <c>opens=HelpUIForm</c>.</summary>
public sealed class Door(string screen) : Component
{
    public string Screen => screen;
    /// <summary>Whether this edition has the screen.</summary>
    public bool IsThere => UIForms.Find(screen) != null;

    /// <summary>What comes and goes with the screen: the button, or the area around it, which may hold a dot as well.</summary>
    public SceneObject Place => Object.Parent is { } above && above.Get<LayoutGroup>() == null ? above : Object;

    internal static void Add(SceneObject thing, string screen)
    {
        thing.Add(new Door(screen));
        thing.Get<Button>()!.Click += () => UIComponent.Current.Open(UIForms.Find(screen)!);
    }
}
