namespace Vornhald.UI;

// The cards of fate that lie on an endless run. Who holds them down can read them.
public sealed partial class BattleInfoUIForm
{
    RectTransform m_TimeLimitedFateCardRectTransform;
    RichText m_TimeLimitedFateCardTimerRichText;
    RectTransform m_FateCardPanelRectTransform;
    RichText m_FateCardContentRichText;

    List<FateCardEntryConfig>? shownCards;
    Shown shownFateSeconds;

    void FollowFate() => m_TimeLimitedFateCardRectTransform.Object.WhileHeld(() =>
    {
        Sounds.Play("event:/UI/Button/Button-Hold");
        m_FateCardPanelRectTransform.Object.Active = true;
    }, () => m_FateCardPanelRectTransform.Object.Active = false);

    void ShowFate()
    {
        EndlessFate fate = Battle.Get<EndlessFate>();
        if (fate.Cards != shownCards)
        {
            shownCards = fate.Cards;
            m_TimeLimitedFateCardRectTransform.Object.Active = fate.Cards.Count > 0;
            m_FateCardContentRichText.Text = string.Join('\n', fate.Cards.Select(static card => $"- {Text(card.Desc)}"));
            ShowReinforcement(); // they lie in the same place
        }
        int seconds = (int)fate.CardTime;
        if (fate.Cards.Count > 0 && shownFateSeconds.Changes(seconds))
            m_TimeLimitedFateCardTimerRichText.Text = seconds.AsClock();
    }
}
