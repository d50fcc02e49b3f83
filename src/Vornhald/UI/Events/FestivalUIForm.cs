namespace Vornhald.UI;

/// <summary>A page of a festival: it tells what is left of it, and closes when the festival does, whoever stands in it.</summary>
public abstract class FestivalUIForm<T> : PageUIForm<T> where T : BaseActivityItemData
{
    RichText m_TimeLeftRichText;
    Shown shownHours;

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (shownHours.Changes((int)Math.Floor(TrustedClock.Until(Given.EndTime).TotalHours)))
            m_TimeLeftRichText.Text = Festivals.TimeLeft(Given.EndTime);
        if (Given.EndTime <= TrustedClock.Now && !IsLeaving)
            Close().Forget();
    }
}
