namespace Vornhald.UI;

/// <summary>The sounds that most screens share.</summary>
public static class Sounds
{
    public const string Click = "event:/UI/Button/Button-CommonClick";
    public const string Error = "event:/UI/Button/Button-Error";
    public const string Tab = "event:/UI/Button/Button-Tab";
    public const string PanelOpen = "event:/UI/Effect/UI-PanelOpen";
    public const string PanelClose = "event:/UI/Effect/UI-PanelClose";

    [ThreadStatic] static long lastFrame;

    public static void Play(string? path)
    {
        if (path == null)
            return;
        lastFrame = Time.Frame;
        UIComponent.Current.PlaySound?.Invoke(path);
    }

    /// <summary>Whatever is pressed can be heard: without a sound of its own, as a tap.</summary>
    internal static void Answer()
    {
        if (lastFrame != Time.Frame)
            Play(Click);
    }
}
