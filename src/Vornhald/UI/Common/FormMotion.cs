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
