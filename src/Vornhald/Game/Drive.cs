using System.Globalization;
using System.Text.Json;

namespace Vornhald.Game;

/// <summary>
/// Lets a program play the game like a person: it writes what is on the screen and where, and reads how fast time shall
/// pass. Pressing and steering go through the window.
/// </summary>
public sealed class Drive
{
    const double Seconds = 0.05;

    readonly string view, haste;
    readonly WindowDisplay display;
    double next;

    public Drive(string folder, WindowDisplay display)
    {
        view = Path.Combine(folder, "view.json");
        haste = Path.Combine(folder, "haste");
        this.display = display;
        App.Current.LateUpdating += Update;
    }

    void Update()
    {
        double now = Environment.TickCount64 / 1000.0;
        if (now < next)
            return;
        next = now + Seconds;
        if (File.Exists(haste) && float.TryParse(File.ReadAllText(haste), CultureInfo.InvariantCulture, out float factor))
            App.Current.Clock.Haste = factor;
        File.WriteAllText(view + ".new", JsonSerializer.Serialize(new
        {
            Time.Frame,
            Forms = UIComponent.Current.GetAll().Select(form => form.GetType().Name),
            Widgets = Pressable(),
        }));
        File.Move(view + ".new", view, overwrite: true);
    }

    /// <summary>Left, top, width and height on the screen by path, of everything that can be pressed.</summary>
    Dictionary<string, float[]> Pressable()
    {
        var found = new Dictionary<string, float[]>();
        foreach (Selectable widget in UiRoot.Current.Object.GetAll<Selectable>())
        {
            if (!widget.CanPress)
                continue;
            Vector2 size = widget.Object.Rect().Size, center = widget.Object.Rect().Center;
            Vector2 corner = display.ToScreen(center - size / 2), other = display.ToScreen(center + size / 2);
            found[widget.Object.Path] = [corner.X, other.Y, other.X - corner.X, corner.Y - other.Y];
        }
        return found;
    }
}
