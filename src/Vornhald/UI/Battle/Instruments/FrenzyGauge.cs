using SkiaSharp;

namespace Vornhald.UI;

/// <summary>How far the hero is from his fanatic mode.</summary>
public sealed class FrenzyGauge : Instrument
{
    const float Thaws = 1.5f; // the lock goes slowly
    const float Endless = 1e6f; // one that lasts all night

    [At("FanaticismFill_{0}")] Image[] m_Fills;
    Image m_LockedImage;
    RichText m_NameRichText;
    Shown shownSeconds;

    protected override void Show()
    {
        if (!Battle.World.TryGet(Hero, out FanaticismData gauge))
            return;
        bool isOn = Battle.World.TryGet(Hero, out FanaticismStatus frenzy), rests = !isOn && gauge.ColdDownTimer > 0;
        m_LockedImage.Object.Active = rests;
        m_LockedImage.Alpha = Math.Min(1, gauge.ColdDownTimer / Thaws);
        Name(isOn ? (int)MathF.Ceiling(frenzy.Timer < Endless ? frenzy.Timer / Battle.Clock.DefaultTimeSpeed : 0)
            : rests ? -(int)MathF.Ceiling(gauge.ColdDownTimer) : 0);
        float value = isOn ? 1 : rests ? 0 : gauge.Value;
        for (int i = 0; i < m_Fills.Length; i++)
        {
            m_Fills[i].FillAmount = value * m_Fills.Length - i;
            m_Fills[i].Color = isOn ? Palette.Mustard : SKColors.White;
        }
    }

    /// <summary>Says how long the flames burn, or stay dark: then the seconds are below zero.</summary>
    void Name(int seconds)
    {
        if (shownSeconds.Changes(seconds))
            m_NameRichText.Text = seconds > 0 ? Ls("Frenzy.Lasts", seconds) : seconds < 0 ? Ls("Frenzy.Rests", -seconds) : Text("Forms/Battle.Frenzy");
    }
}
