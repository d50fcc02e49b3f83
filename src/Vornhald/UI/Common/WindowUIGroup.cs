namespace Vornhald.UI;

/// <summary>A window over the rest of its form. It comes and goes gently, and its exit button closes it.</summary>
public abstract class WindowUIGroup : UIGroupBase
{
    [At("Window")] RectTransform m_WindowRectTransform;
    [At("Window/Exit")] Button m_ExitButton;

    CanvasGroup Group => SceneObject.GetOrAdd<CanvasGroup>();

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ExitButton.Do(Leave);
    }

    public override void Open(object? userData = null)
    {
        Sounds.Play(Sounds.PanelOpen);
        base.Open(userData);
        Group.Alpha = 0;
        m_WindowRectTransform.Scale = new Vector2(0.94f);
        Group.Fade(1, 0.2f).Forget();
        m_WindowRectTransform.Zoom(1, 0.25f, Ease.BackOut).Forget();
    }

    protected async Task Leave()
    {
        Sounds.Play(Sounds.PanelClose);
        await Group.Fade(0, 0.15f);
        Close();
    }
}
