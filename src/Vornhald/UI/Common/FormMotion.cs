namespace Vornhald.UI;

/// <summary>How a form comes and goes: the states of its layout, its sounds, and whether it stays loaded.</summary>
public sealed record FormMotion
{
    public static readonly FormMotion Default = new();

    /// <summary>Null: the form's own name, and the same with "_Disappear".</summary>
    public string? Appear { get; init; }
    public string? Disappear { get; init; }
    public string? OpenSound { get; init; } = Sounds.PanelOpen;
    public string? CloseSound { get; init; } = Sounds.PanelClose;
    /// <summary>A form that is thrown away is made anew with the next opening.</summary>
    public bool Release { get; init; }
    public bool Animated { get; init; } = true;
    /// <summary>While it goes, presses reach what lies below. Not where a second, hasty one would do harm there.</summary>
    public bool LetsThrough { get; init; } = true;
}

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
