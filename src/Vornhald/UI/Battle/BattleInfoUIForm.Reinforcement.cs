namespace Vornhald.UI;

// What still helps the hero, and for how long.
public sealed partial class BattleInfoUIForm
{
    RectTransform m_TimeLimitedReinforcementRectTransform;
    Image m_TimeLimitedReinforcementIconImage;
    RichText m_TimeLimitedReinforcementTimerRichText;

    void FollowReinforcement()
    {
        RegisterUIMessageReceiver(UIMessageKey.RefreshTimeLimitedReinforcement, _ => ShowReinforcement());
        ShowReinforcement();
    }

    void ShowReinforcement()
    {
        TimeLimitedReinforcementConfig? help = Director.SelectTimeLimitedReinforcementConfig;
        m_TimeLimitedReinforcementRectTransform.Object.Active = help != null;
        if (help != null)
            Bind.Sprite(this, m_TimeLimitedReinforcementIconImage, help.IconReference);
    }

    void CountReinforcement(int seconds)
    {
        if (Director.SelectTimeLimitedReinforcementConfig != null)
            m_TimeLimitedReinforcementTimerRichText.Text = BattleTime(Math.Max(0, (int)EnemySpawnComponent.ReinforcementTime - seconds));
    }
}
