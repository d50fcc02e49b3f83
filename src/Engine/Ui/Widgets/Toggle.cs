namespace Engine.Ui;

/// <summary>A switch that is on or off. In a group exactly one is on, and the one that goes off is told first.</summary>
public sealed class Toggle : Selectable
{
    bool isOn;
    ToggleGroup? group;

    public event Action<bool>? ValueChanged;

    /// <summary>Shown while it is on.</summary>
    public SceneObject? Mark { get; set; }
    /// <summary>Shown while it is off.</summary>
    public SceneObject? OffMark { get; set; }
    /// <summary>The colour of the label while the toggle is on.</summary>
    public SkiaSharp.SKColor? OnColor { get; set; }
    /// <summary>The page that this tab shows.</summary>
    public SceneObject? Page { get; set; }

    public ToggleGroup? Group
    {
        get => group;
        set
        {
            group?.Remove(this);
            group = value;
            group?.Add(this);
        }
    }

    public bool IsOn
    {
        get => isOn;
        set
        {
            if (isOn == value)
                return;
            if (group != null && !group.Allows(this, value))
                return;
            SetWithoutNotify(value);
            ValueChanged?.Invoke(value);
        }
    }

    public void SetWithoutNotify(bool value)
    {
        Set(ref isOn, value);
        Show();
    }

    public bool Press()
    {
        if (!CanPress)
            return false;
        Press(this);
        return true;
    }

    protected override void Clicked() => IsOn = !isOn;

    protected override void Show()
    {
        base.Show();
        Mark?.Active = isOn;
        OffMark?.Active = !isOn;
        Page?.Active = isOn;
        if (OnColor != null && Interactable && Object.Find("Label")?.Get<Graphic>() is { } label)
            label.Tint = isOn ? OnColor : null;
    }

    /// <summary>Turns it off because another one of its group goes on.</summary>
    internal void TurnOff()
    {
        SetWithoutNotify(false);
        ValueChanged?.Invoke(false);
    }

    protected override void OnDestroy()
    {
        Group = null;
        base.OnDestroy();
    }
}

/// <summary>Keeps at most one of its toggles on, and never lets the last one go off by itself.</summary>
public sealed class ToggleGroup : Component
{
    readonly List<Toggle> toggles = [];

    internal void Add(Toggle toggle) => toggles.Add(toggle);
    internal void Remove(Toggle toggle) => toggles.Remove(toggle);

    internal bool Allows(Toggle toggle, bool on)
    {
        if (!Enabled)
            return true;
        if (!on)
            return false;
        foreach (Toggle other in toggles.ToArray())
        {
            if (other != toggle && other.IsOn)
                other.TurnOff();
        }
        return true;
    }
}
