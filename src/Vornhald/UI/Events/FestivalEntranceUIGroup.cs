namespace Vornhald.UI;

/// <summary>The way to the night that a festival has to itself, below the places on the map, with how long it still lasts.</summary>
public sealed class FestivalEntranceUIGroup : UIGroupBase
{
    Button m_TaruNetworkButton;
    RichText m_TextRichText;
    RichText m_TaruNetworkCountDownRichText;
    Shown shownSeconds;
    FestivalNightItemData? night;
    float untilLook;

    /// <summary>None when no festival has one tonight, or the player doesn't know festivals yet.</summary>
    static FestivalNightItemData? Tonight => Openings.IsOpen<EventUIForm>()
        ? Account.Instance.ActivityData.OpenActivityItemList.OfType<FestivalNightItemData>().FirstOrDefault(static night => night.IsOn) : null;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.Active = false;
        m_TaruNetworkButton.Do(() => ((MapUIForm)Parent).ShowPlace(Content.Maps.Find(night!.Place.Guid)!));
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if ((untilLook -= Time.UnscaledDelta) <= 0)
            Show();
        if (night != null)
            shownSeconds.CountDown(m_TaruNetworkCountDownRichText, night.EndTime, "<sprite name=clock tint> ");
    }

    /// <summary>A festival may begin or end while somebody looks at the map.</summary>
    void Show()
    {
        untilLook = 0.5f;
        night = Tonight;
        m_TextRichText.Text = Text(night?.GetActivityConfig()?.Name ?? default);
        SceneObject.Active = night != null;
    }
}
