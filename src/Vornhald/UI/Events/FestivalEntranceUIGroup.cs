namespace Vornhald.UI;

/// <summary>The way to the night that a festival has to itself, below the places on the map, with how long it still lasts.</summary>
public sealed class FestivalEntranceUIGroup : UIGroupBase
{
    Button m_TaruNetworkButton;
    RichText m_TextRichText;
    RichText m_TaruNetworkCountDownRichText;
    Shown shownSeconds;
    FestivalNightItemData? night;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.Active = false;
        m_TaruNetworkButton.Do(() => ((MapUIForm)Parent).ShowPlace(Content.Maps.Find(night!.Place.Guid)!));
    }

    /// <summary>False when no festival has one tonight, or the player doesn't know festivals yet.</summary>
    public bool Show()
    {
        night = Openings.IsOpen<EventUIForm>() ? Account.Instance.ActivityData.OpenActivityItemList.OfType<FestivalNightItemData>()
            .FirstOrDefault(static night => night.IsOn) : null;
        m_TextRichText.Text = Text(night?.GetActivityConfig()?.Name ?? default);
        return SceneObject.Active = night != null;
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        if (night == null)
            return;
        shownSeconds.CountDown(m_TaruNetworkCountDownRichText, night.EndTime, "<sprite name=clock tint> ");
        SceneObject.Active = night.IsOn;
    }
}
