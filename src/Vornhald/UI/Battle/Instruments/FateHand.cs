namespace Vornhald.UI;

/// <summary>The cards of fate that lie on an endless run. Who holds them down can read them.</summary>
public sealed class FateHand : Instrument
{
    RichText m_TimeLimitedFateCardTimerRichText;
    RectTransform m_FateCardPanelRectTransform;
    RichText m_FateCardContentRichText;

    List<FateCardEntryConfig>? shownCards;
    Shown shownSeconds;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.WhileHeld(() =>
        {
            Sounds.Play("event:/UI/Button/Button-Hold");
            m_FateCardPanelRectTransform.Object.Active = true;
        }, () => m_FateCardPanelRectTransform.Object.Active = false);
    }

    protected override void Show()
    {
        EndlessFate fate = Battle.Get<EndlessFate>();
        if (fate.Cards != shownCards)
        {
            shownCards = fate.Cards;
            SceneObject.Active = fate.Cards.Count > 0;
            m_FateCardContentRichText.Text = string.Join('\n', fate.Cards.Select(static card => $"- {Text(card.Desc)}"));
        }
        int seconds = (int)fate.CardTime;
        if (fate.Cards.Count > 0 && shownSeconds.Changes(seconds))
            m_TimeLimitedFateCardTimerRichText.Text = seconds.AsClock();
    }
}
