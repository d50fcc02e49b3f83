namespace Engine.Ui;

/// <summary>The pictures of a button in its four states, and how far its face moves.</summary>
public sealed record ButtonLook(Sprite Normal, Sprite Hover, Sprite Pressed, Sprite Disabled, float Lip)
{
    /// <summary>Of the texts while the pointer is on the button, where the face turns light.</summary>
    public SkiaSharp.SKColor? HoverText { get; init; }
    /// <summary>How far the face rises below the pointer.</summary>
    public float Rise { get; init; } = 4;
}

/// <summary>Anything that can be pressed or refuses to be.</summary>
public abstract class Selectable : Widget, IPointerTarget
{
    static readonly SkiaSharp.SKColor disabledText = new(0x93, 0xAB, 0xB0);

    bool interactable = true, isBusy, isHovered, isPressed;
    ButtonLook? look;

    public bool Interactable
    {
        get => interactable && !isBusy;
        set
        {
            interactable = value;
            Show();
        }
    }

    /// <summary>Refuses as long as its work runs. What the work makes of <see cref="Interactable"/> holds afterwards.</summary>
    public bool IsBusy
    {
        get => isBusy;
        private protected set
        {
            isBusy = value;
            Show();
        }
    }

    public ButtonLook? Look
    {
        get => look;
        set
        {
            look = value;
            Show();
        }
    }

    /// <summary>Whether a pointer holds it down now.</summary>
    public bool IsPressed => isPressed;

    /// <summary>Whether a press would do something now: shown, allowed, and not inside a group that refuses.</summary>
    public bool CanPress
    {
        get
        {
            for (SceneObject? above = Object; above != null; above = above.Parent)
            {
                if (above.Get<CanvasGroup>() is { Enabled: true } group && !(group.Interactable && group.BlocksRaycasts))
                    return false;
            }
            return Interactable && IsRunning;
        }
    }

    protected override void OnEnable() => Show();

    protected override void OnDisable()
    {
        isHovered = isPressed = false;
        Show();
    }

    public void PointerEnter()
    {
        isHovered = true;
        Show();
    }

    public void PointerExit()
    {
        isHovered = false;
        Show();
    }

    public virtual void PointerDown(in PointerData pointer)
    {
        isPressed = true;
        Show();
    }

    public virtual void PointerUp(in PointerData pointer)
    {
        isPressed = false;
        Show();
    }

    public void PointerClick(in PointerData pointer)
    {
        if (Interactable)
            Press(this);
    }

    private protected static void Press(Selectable pressed)
    {
        pressed.Clicked();
        UiRoot.Current.Pressed?.Invoke();
    }

    protected abstract void Clicked();

    protected virtual void Show()
    {
        if (look == null || Rect.Object.Get<Image>() is not { } image)
            return;
        (image.Sprite, float shift) = Interactable switch
        {
            false => (look.Disabled, look.Lip),
            _ when isPressed => (look.Pressed, look.Lip),
            _ when isHovered => (look.Hover, -look.Rise),
            _ => (look.Normal, 0),
        };
        Rect.ChildShift = new System.Numerics.Vector2(0, -shift);
        foreach (Graphic graphic in Object.GetAll<Graphic>())
        {
            if (graphic != image)
                graphic.Tint = IsReadElsewhere(graphic) ? null : !Interactable ? disabledText : (isHovered || isPressed) && graphic is RichText ? look.HoverText : null;
        }

        // Words with a picture of their own behind them are read on that one.
        bool IsReadElsewhere(Graphic graphic) => graphic is RichText && graphic.Object.Parent?.Get<Image>() is { } behind && behind != image;
    }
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

    /// <summary>As the player would: refused when the button can't be seen or used.</summary>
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
