namespace Vornhald.UI;

/// <summary>The way into the guided night: dark, somebody who speaks, and one line before it gets light.</summary>
public sealed class BeginnerTutorialLoadingUIForm : BaseUIForm, IUIProgress
{
    const int Order = 10_000;
    const float FadeSeconds = 0.5f, StepSeconds = 0.5f, ReadSeconds = 1;

    CanvasGroup m_ContentCanvasGroup;
    RichText m_PercentageRichText;
    RichText m_EndSayRichText;
    float shown;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null };

    public override void OnOpen()
    {
        base.OnOpen();
        m_ContentCanvasGroup.Fade(1, FadeSeconds).Forget();
    }

    public async Task SetProgress(int progress)
    {
        await Tween.Run(m_PercentageRichText, nameof(SetProgress), shown, progress / 100f, StepSeconds, share =>
        {
            shown = share;
            m_PercentageRichText.Text = share.Written("P0");
        });
        if (progress < 100)
            return;
        await m_ContentCanvasGroup.Fade(0, FadeSeconds);
        await m_EndSayRichText.Fade(1, FadeSeconds);
        await Wait.Seconds(ReadSeconds, Released);
    }

    /// <summary>Above all other forms, whenever they were opened.</summary>
    protected override void OnSortOrderChanged(int sortOrder) => Canvas.SortingOrder = Order;

    public override void OnClose(Action? closeComplete)
    {
        base.OnClose(closeComplete);
        UIComponent.Current.Release(this);
    }
}
