namespace Engine.Ui;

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

    /// <summary>Whether a pointer or a key holds it down now.</summary>
    public bool IsPressed => isPressed;
    /// <summary>Whether the pointer rests on it, or the keys have chosen it.</summary>
    public bool IsHovered => isHovered;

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

    /// <summary>When it came, on the unscaled clock.</summary>
    public double CameAt { get; private set; }

    protected override void OnEnable()
    {
        CameAt = App.Current.Clock.UnscaledNow;
        Show();
    }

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

    public void PointerStray(bool isAway)
    {
        isPressed = !isAway;
        Show();
    }

    public virtual void PointerClick(in PointerData pointer)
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
                graphic.Tint = IsReadElsewhere(graphic) ? null : !Interactable ? disabledText : (isHovered || isPressed) && graphic is RichText
                    ? look.HoverText : null;
        }

        // Words with a picture of their own behind them are read on that one.
        bool IsReadElsewhere(Graphic graphic) => graphic is RichText && graphic.Object.Parent?.Get<Image>() is { } behind && behind != image;
    }
}
