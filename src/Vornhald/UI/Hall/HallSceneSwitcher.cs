namespace Vornhald.UI;

/// <summary>
/// Room or square: from outside the tavern's front stands before the room; from inside it is away, and the square lies in
/// the dark.
/// </summary>
public sealed class HallSceneSwitcher : UIGroupBase
{
    const float Seconds = 0.3f, Darkness = 0.6f;

    CanvasGroup m_GuestsCanvasGroup;
    CanvasGroup m_VisitorsCanvasGroup;
    CanvasGroup m_FrontCanvasGroup;
    CanvasGroup m_WeatherCanvasGroup;
    Image m_DarkImage;

    public void GoInside(float seconds = Seconds) => Go(front: 0, Darkness, seconds);
    public void GoOutside() => Go(front: 1, 0, Seconds);

    void Go(float front, float darkness, float seconds)
    {
        m_FrontCanvasGroup.Fade(front, seconds).Forget();
        m_WeatherCanvasGroup.Fade(front, seconds).Forget();
        m_GuestsCanvasGroup.Fade(1 - front, seconds).Forget();
        m_VisitorsCanvasGroup.Fade(front, seconds).Forget();
        m_DarkImage.Fade(darkness, seconds).Forget();
    }
}
