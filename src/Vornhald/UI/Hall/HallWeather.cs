namespace Vornhald.UI;

/// <summary>Some evenings it rains on the square, more often after a victory: the town has to celebrate somehow.</summary>
public sealed class HallWeather : UIGroupBase
{
    const float Sheet = 960, Speed = 1500, Bottom = -1300;
    const double Chance = 0.2, ChanceAfterVictory = 0.45;
    const float BehindWindows = 0.3f;

    RectTransform m_RainRectTransform;
    [At("")] CanvasGroup m_CanvasGroup;

    SoundInstance? heard;

    public override void OnInit()
    {
        base.OnInit();
        bool rains = Luck.Dice.NextDouble() < (Account.Instance.LastBattleResult == BattleResult.Victory ? ChanceAfterVictory : Chance);
        SceneObject.Active = rains;
        SceneObject.Parent!.Find("Square/Puddles")!.Active = rains;
        WhenReleased(() => heard?.Stop(1));
    }

    /// <summary>One sheet of rain below the other, without an end; indoors it is only heard through the windows.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        m_RainRectTransform.AnchoredPosition = m_RainRectTransform.AnchoredPosition with { Y = Bottom - (float)(Time.Now * Speed % Sheet) };
        heard ??= GameHost.Current.Audio.Start("event:/UI/Effect/Rain");
        heard.Volume = BehindWindows + (1 - BehindWindows) * m_CanvasGroup.Alpha;
    }
}
