namespace Vornhald.UI;

/// <summary>What helps the hero from the start of the night, and for how long. Cards of fate lie in the same place, and over it.</summary>
public sealed class ReinforcementClock : Instrument
{
    Image m_TimeLimitedReinforcementIconImage;
    RichText m_TimeLimitedReinforcementTimerRichText;
    bool? isSeen;
    Shown shownSeconds;

    protected override void Show()
    {
        TimeLimitedReinforcementConfig? help = Director.SelectTimeLimitedReinforcementConfig;
        bool isWanted = help != null && Battle.Get<EndlessFate>().Cards.Count == 0;
        if (isWanted != isSeen)
        {
            isSeen = isWanted;
            if (help != null)
                Bind.Sprite(this, m_TimeLimitedReinforcementIconImage, help.IconReference);
            Slide(isWanted);
        }
        int left = Math.Max(0, (int)EnemySpawnComponent.ReinforcementTime - (int)Director.Time);
        if (help != null && shownSeconds.Changes(left))
            m_TimeLimitedReinforcementTimerRichText.Text = left.AsClock();
    }
}
