namespace Vornhald.UI;

// What still helps the hero, and for how long.
public sealed partial class BattleInfoUIForm
{
    RectTransform m_TimeLimitedReinforcementRectTransform;
    Image m_TimeLimitedReinforcementIconImage;
    RichText m_TimeLimitedReinforcementTimerRichText;

    void FollowReinforcement()
    {
        RegisterUIMessageReceiver(UIMessageKey.RefreshTimeLimitedReinforcement, ShowReinforcement);
        ShowReinforcement();
    }

    /// <summary>It comes in from the side, and goes there when its time is over.</summary>
    void ShowReinforcement()
    {
        TimeLimitedReinforcementConfig? help = Director.SelectTimeLimitedReinforcementConfig;
        if (help != null)
            Bind.Sprite(this, m_TimeLimitedReinforcementIconImage, help.IconReference);
        bool isSeen = help != null && shownCards is not { Count: > 0 };
        m_TimeLimitedReinforcementRectTransform.Slide(isSeen ? Seen : Hidden, isSeen, SlideSeconds).Forget();
    }

    void CountReinforcement(int seconds)
    {
        if (Director.SelectTimeLimitedReinforcementConfig != null)
            m_TimeLimitedReinforcementTimerRichText.Text = Math.Max(0, (int)EnemySpawnComponent.ReinforcementTime - seconds).AsClock();
    }
}
