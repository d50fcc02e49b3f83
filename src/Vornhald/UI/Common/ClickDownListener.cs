namespace Vornhald.UI;

/// <summary>Goes on pressing its button while the player holds it down.</summary>
public sealed class ClickDownListener : Component
{
    const float InvokeTime = 0.5f, InvokeTimeDistance = 0.08f;

    float untilNext = InvokeTime;

    protected override void OnUpdate()
    {
        var button = Object.Get<Button>()!;
        if (!button.IsPressed)
        {
            untilNext = InvokeTime;
            return;
        }
        untilNext -= Time.Delta;
        if (untilNext > 0)
            return;
        untilNext = InvokeTimeDistance;
        if (button.Interactable)
            button.Invoke();
    }
}

static class HeldDown
{
    /// <summary>Does the work once a press, and on and on while it lasts, as buttons for amounts do.</summary>
    public static void Repeat(this Button button, Action work)
    {
        button.Click += work;
        button.Object.GetOrAdd<ClickDownListener>();
    }

    /// <summary>The same for work that takes a while: it begins anew only after its end.</summary>
    public static void Repeat(this Button button, Func<Task> work)
    {
        button.Do(work);
        button.Object.GetOrAdd<ClickDownListener>();
    }

    /// <summary>Shows something for as long as the pointer holds the thing down.</summary>
    public static void WhileHeld(this SceneObject thing, Action show, Action hide)
    {
        Readable read = thing.GetOrAdd<Readable>();
        read.Opened += show;
        read.Closed += hide;
    }
}
