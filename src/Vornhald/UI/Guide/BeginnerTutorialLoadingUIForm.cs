namespace Vornhald.UI;

/// <summary>The way into the guided night: dark, somebody who speaks, and one line before it gets light.</summary>
public sealed class BeginnerTutorialLoadingUIForm : LoadingUIForm
{
    const float FadeSeconds = 0.5f, StepSeconds = 0.5f, ReadSeconds = 1;

    CanvasGroup m_ContentCanvasGroup;
    RichText m_PercentageRichText;
    RichText m_EndSayRichText;
    float shown;

    public override void OnOpen()
    {
        base.OnOpen();
        m_ContentCanvasGroup.Fade(1, FadeSeconds).Forget();
    }

    public override async Task SetProgress(int progress)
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
}
