namespace Vornhald.UI;

/// <summary>A window over the rest of its form. It comes and goes gently, and its exit button closes it, as does a press beside it.</summary>
public abstract class WindowUIGroup : UIGroupBase
{
    /// <summary>How high the name of a window stands above it.</summary>
    const float Ribbon = 80;

    [At("Window")] RectTransform m_WindowRectTransform;
    [At("Window/Exit")] Button m_ExitButton;

    CanvasGroup Group => SceneObject.GetOrAdd<CanvasGroup>();

    public override void OnInit()
    {
        base.OnInit();
        m_ExitButton.Do(Leave);
        if (!SceneObject.GetAll<InputField>().Any()) // nobody loses what he has written by a hasty press
            SceneObject.GetOrAdd<PointerListener>().Click += LeaveIfBeside;
    }

    public override void Open()
    {
        Sounds.Play(Sounds.PanelOpen);
        base.Open();
        Group.Alpha = 0;
        m_WindowRectTransform.Scale = new Vector2(0.94f);
        Group.Fade(1, 0.2f).Forget();
        m_WindowRectTransform.Zoom(1, 0.25f, Ease.BackOut).Forget();
    }

    void LeaveIfBeside(PointerData pointer)
    {
        if (!m_WindowRectTransform.Contains(pointer.Position)
            && !m_WindowRectTransform.Contains(pointer.Position - new Vector2(0, Ribbon)))
            m_ExitButton.Press();
    }

    protected async Task Leave()
    {
        Sounds.Play(Sounds.PanelClose);
        await Group.Fade(0, 0.15f);
        Close();
    }
}

/// <summary>A window that is always opened with something.</summary>
public abstract class WindowUIGroup<T> : WindowUIGroup, ITakes<T>
{
    public required T Given { get => As<T>(); init => UserData = value; }

    public void Open(T given)
    {
        UserData = given;
        Open();
    }
}
