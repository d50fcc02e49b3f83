namespace Engine.Ui;

/// <summary>The pictures of a button in its four states, and how far its face moves.</summary>
public sealed record ButtonLook(Sprite Normal, Sprite Hover, Sprite Pressed, Sprite Disabled, float Lip)
{
    /// <summary>The colour of the texts while the pointer is on the button, where the face turns light.</summary>
    public SkiaSharp.SKColor? HoverText { get; init; }
    /// <summary>How far the face rises below the pointer.</summary>
    public float Rise { get; init; } = 4;
}

/// <summary>Calls its handlers when it is pressed.</summary>
public sealed class Button : Selectable
{
    event Action? Handlers;

    /// <summary>Handlers run in the order in which they were added. One that fails is logged, and the others go on.</summary>
    public event Action Click { add => Handlers += value; remove => Handlers -= value; }

    public void ClearClicks() => Handlers = null;

    /// <summary>Takes no further press until the work is done. Its error is logged.</summary>
    public void Do(Func<Task> work) => Click += () => Run(work).Forget();

    async Task Run(Func<Task> work)
    {
        if (!Interactable)
            return;
        IsBusy = true;
        try
        {
            await work();
        }
        finally
        {
            if (this.IsAlive())
                IsBusy = false;
        }
    }

    /// <summary>Presses the button as the player would: refused when it can't be seen or used.</summary>
    public bool Press()
    {
        if (!CanPress)
            return false;
        Press(this);
        return true;
    }

    /// <summary>Runs the handlers whatever the button's state: for tutorials and shortcuts.</summary>
    public void Invoke() => Clicked();

    protected override void Clicked() => Guard.Each(Handlers, App.Current.Log);
}
