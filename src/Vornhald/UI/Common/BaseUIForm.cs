using SkiaSharp;

namespace Vornhald.UI;

/// <summary>
/// The game's forms: a darkened picture of the game behind them, full-screen effects off while they are open, and a way
/// of coming and going.
/// </summary>
public abstract class BaseUIForm : UIFormBase
{
    const float BackdropSeconds = 0.67777f;
    /// <summary>A window that keeps its shape so long is no longer being pulled at.</summary>
    const float RestSeconds = 0.5f;

    Sprite? backdrop;
    /// <summary>What the window showed when the backdrop was taken, and in the last frame.</summary>
    SKRect pictured, seen;
    /// <summary>The language of the texts in it.</summary>
    string spoken = "";
    float rested;
    Task? closing;

    /// <summary>Keeps the effects of the game's picture as they are: for forms over a running battle.</summary>
    protected virtual bool EnableVolume => false;
    protected virtual bool EnableBlurBackground => true;
    /// <summary>Keeps the form inside the margins of the screen instead of reaching to its upper and right edge.</summary>
    protected virtual bool EnableSafeAreaAdapt => false;
    protected virtual FormMotion Motion => FormMotion.Default;

    public override void OnOpen()
    {
        closing = null;
        SceneObject.GetOrAdd<CanvasGroup>().Interactable = true;
        SetBackgroundRaycastTarget(true);
        if (!EnableSafeAreaAdapt)
            Transform.OffsetMax = -UIComponent.Current.Root.OffsetMax;
        if (EnableBlurBackground)
            AddBlurBackground();
        if (!EnableVolume)
            UIComponent.Current.PostProcessing.HoldOff(this);
        base.OnOpen();
        if (Motion.Animated)
            Animator.Play(Motion.Appear ?? GetType().Name);
        Sounds.Play(Motion.OpenSound);
        Lessons.Opened(this);
        Openings.See(GetType().Name);
        if (GameHost.IsRunning)
            Reports.OpenUI(GetType().Name);
    }

    protected Animator Animator => SceneObject.GetOrAdd<Animator>();

    /// <summary>Whether presses end here or reach what lies below.</summary>
    public void SetBackgroundRaycastTarget(bool enable) => SceneObject.GetOrAdd<CanvasGroup>().BlocksRaycasts = enable;

    /// <summary>The last picture, blurred and darkened, comes up behind the form.</summary>
    void AddBlurBackground()
    {
        DropBackdrop();
        using (SKImage shown = NoteUIGroup.Seen.Any() ? Backdrops.Below(this) : App.Current.Display.Capture())
            ShowBackdrop(shown);
        Image image = BackgroundImage;
        image.RaycastTarget = true;
        float brightness = IsBlurred ? 0.5f : 0.42f;
        bool isDimmed = UIComponent.Current.GetAll().Any(form => form != this && form is BaseUIForm { backdrop: not null });
        ProcessBackgroundImage(image, isDimmed ? MathF.Sqrt(brightness) : brightness); // two in full would leave it black
    }

    static bool IsBlurred => UIComponent.Current.QualityLevel >= 2;

    void ShowBackdrop(SKImage shown)
    {
        backdrop = Backdrops.Make(shown, IsBlurred);
        (pictured, spoken) = (UiRoot.Shown, UIComponent.Current.Texts.Locale);
        (BackgroundImage.Sprite, BackgroundImage.Fit) = (backdrop, ImageFit.Cover); // while somebody pulls at the window
    }

    bool IsBackdropOld => backdrop != null && (pictured != UiRoot.Shown || spoken != UIComponent.Current.Texts.Locale);

    public override void OnUpdate()
    {
        base.OnUpdate();
        rested = seen == UiRoot.Shown ? rested + Time.UnscaledDelta : 0;
        seen = UiRoot.Shown;
        if (IsBackdropOld && rested >= RestSeconds && !IsLeaving && !App.Current.Input.IsMinimised)
            RenewBackdrop();
    }

    /// <summary>
    /// A window of another shape would show a small part of the old picture, and that large. What lies below comes first, as it
    /// is in the picture.
    /// </summary>
    void RenewBackdrop()
    {
        if (UIComponent.Current.GetAll().TakeWhile(form => form != this)
            .Any(static form => form is BaseUIForm { IsBackdropOld: true, IsLeaving: false }))
        {
            return;
        }
        SpriteAtlas old = backdrop!.Atlas;
        using (SKImage shown = Backdrops.Below(this))
            ShowBackdrop(shown);
        old.Dispose();
    }

    protected Image BackgroundImage
    {
        get
        {
            SceneObject? behind = SceneObject.Find("Backdrop");
            if (behind == null)
            {
                behind = SceneObject.AddChild("Backdrop");
                behind.SetParent(SceneObject, 0);
                behind.Rect().Stretch().IsWide = true;
            }
            return behind.GetOrAdd<Image>();
        }
    }

    protected virtual void ProcessBackgroundImage(Image image, float brightness)
    {
        byte grey = (byte)(brightness * 255);
        image.Color = new SKColor(grey, grey, grey, 0);
        image.Paint(new SKColor(grey, grey, grey), BackdropSeconds).Forget();
    }

    /// <summary>Lets the form go as it wants to. A second call waits for the first.</summary>
    public Task Close() => closing ??= CloseOnce();

    public bool IsLeaving => closing is { IsCompleted: false };

    async Task CloseOnce()
    {
        SceneObject.GetOrAdd<CanvasGroup>().Interactable = false; // one choice closed it, so no other counts
        SetBackgroundRaycastTarget(!Motion.LetsThrough);
        if (EnableBlurBackground)
            BackgroundImage.Paint(SKColors.Transparent, BackdropSeconds).Forget();
        Sounds.Play(Motion.CloseSound);
        await OnClosing();
        if (!SceneObject.IsAlive())
            return;
        UIComponent.Current.Close(this);
        if (Motion.Release)
            UIComponent.Current.Release(this);
        OnClosed();
    }

    /// <summary>What shows before the form is gone.</summary>
    protected virtual Task OnClosing() =>
        Motion.Animated ? Animator.Play(Motion.Disappear ?? GetType().Name + "_Disappear") : Task.CompletedTask;

    protected virtual void OnClosed() { }

    /// <summary>Cleans up after a form that didn't open, as others do when they close: a battle that it had stopped goes on.</summary>
    internal void AfterFailure() => OnClosed();

    public override void OnClose(Action? closeComplete)
    {
        UIComponent.Current.PostProcessing.Release(this);
        DropBackdrop();
        base.OnClose(closeComplete);
    }

    void DropBackdrop()
    {
        if (backdrop == null)
            return;
        BackgroundImage.Sprite = null;
        BackgroundImage.Color = SKColors.Transparent;
        backdrop.Atlas.Dispose();
        backdrop = null;
    }

    /// <summary>A message of an embedded page: its path and its arguments.</summary>
    public virtual void OnReceivedWebViewMessage(string path, IReadOnlyDictionary<string, string> arguments) { }
}

/// <summary>A form that is always opened with something.</summary>
public abstract class BaseUIForm<T> : BaseUIForm, ITakes<T>
{
    public required T Given { get => As<T>(); init => UserData = value; }
}
