namespace Vornhald.UI;

/// <summary>What is heard when the pointer does something to a widget: "hear=Enter:event:/UI/Button/Button-Hover".</summary>
public sealed class WidgetSounds : Component
{
    readonly Dictionary<PointerMoment, string> sounds = [];

    public static void Add(SceneObject widget, string written) => LocaleTable.Read(written, (moment, sound) =>
        widget.GetOrAdd<WidgetSounds>().sounds[Enum.Parse<PointerMoment>(moment)] = sound);

    internal static void Hear(Component widget, PointerMoment moment)
    {
        if (widget.Object.Get<WidgetSounds>()?.sounds.TryGetValue(moment, out string? sound) == true)
            Sounds.Play(sound);
    }
}
