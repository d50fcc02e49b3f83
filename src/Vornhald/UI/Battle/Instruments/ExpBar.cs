namespace Vornhald.UI;

/// <summary>The hero's level, and what he has gathered for the next one.</summary>
public sealed class ExpBar : Instrument
{
    const float Seconds = 0.3f;

    RichText m_LevelRichText;
    RichText m_ExpAmountRichText;
    Image m_FillImage;
    Image m_WaterFillImage;
    int shownLevel;

    public override void OnInit()
    {
        base.OnInit();
        HeroGains gains = Battle.Gains;
        gains.OnExpChanged += ShowExp;
        WhenReleased(() => gains.OnExpChanged -= ShowExp);
        ShowExp();

        void ShowExp()
        {
            if (gains.Level != shownLevel)
            {
                m_LevelRichText.Text = (shownLevel = gains.Level).InDigits();
                m_FillImage.FillAmount = 0;
            }
            Fill(Math.Clamp(gains.Exp / gains.LevelUpNeed(gains.Level + 1), 0, 1));
        }
    }

    void Fill(float share)
    {
        Tween.Run(m_FillImage, nameof(Fill), m_FillImage.FillAmount, share, Seconds, value =>
        {
            m_FillImage.FillAmount = m_WaterFillImage.FillAmount = value;
            m_ExpAmountRichText.Text = (MathF.Floor(value * 100) / 100).Written("P0");
        }).Forget();
        Swell().Forget();
    }

    /// <summary>The bar lights up and settles again. More of it while it does changes nothing.</summary>
    async Task Swell()
    {
        const float Light = 0.35f, SwellSeconds = 0.2f, SettleSeconds = 0.6f;
        if (m_WaterFillImage.Alpha > 0)
            return;
        await m_WaterFillImage.Fade(Light, SwellSeconds);
        await m_WaterFillImage.Fade(0, SettleSeconds);
    }
}
