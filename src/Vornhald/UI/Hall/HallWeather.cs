namespace Vornhald.UI;

/// <summary>Rain on the square: one sheet of it below the other, without an end.</summary>
public sealed class HallWeather : UIGroupBase
{
    const float Sheet = 960, Speed = 1500, Bottom = -1300;

    RectTransform m_RainRectTransform;

    public override void OnUpdate()
    {
        base.OnUpdate();
        m_RainRectTransform.AnchoredPosition = new Vector2(0, Bottom - (float)(Time.Now * Speed % Sheet));
    }
}
