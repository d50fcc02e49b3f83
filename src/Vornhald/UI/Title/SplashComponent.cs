namespace Vornhald.UI;

/// <summary>The picture at the start. It goes once its animation has ended and somebody has asked it to.</summary>
public sealed class SplashComponent(UIComponent forms) : FrameworkComponent
{
    const float FadeSeconds = 0.25f;

    SceneObject? picture;
    bool isAnimationComplete, isCallHide;

    public bool IsHide { get; private set; }

    public override Task Launcher()
    {
        Show().Forget();
        return Task.CompletedTask;
    }

    async Task Show()
    {
        picture = await forms.Layouts.Create("Splash", UiRoot.Current.Object);
        await picture.Get<Animator>()!.Play("SplashWithoutAnnouncement");
        isAnimationComplete = true;
        HideIfDone();
    }

    public void HideSplash()
    {
        isCallHide = true;
        HideIfDone();
    }

    async void HideIfDone()
    {
        if (!isAnimationComplete || !isCallHide || IsHide)
            return;
        IsHide = true;
        await picture!.Find("Canvas")!.Get<CanvasGroup>()!.Fade(0, FadeSeconds);
        picture.Destroy();
    }
}
