namespace Vornhald.UI;

// A run up the lane knows only how far the hero has come.
public sealed partial class BattleInfoUIForm
{
    RectTransform m_ParkourSliderRectTransform;
    [At("ParkourSlider/Fill")] Image m_ParkourFillImage;
    RichText m_DistanceRichText;
    Shown shownPercent;

    void FollowRun()
    {
        bool isRun = GameHost.Current.Stage.MapConfig is ParkourMapConfig;
        m_ParkourSliderRectTransform.Object.Active = isRun;
        if (!isRun)
            return;
        foreach (string part in (string[])["Background/Wave", "Background/Time", "Background/Kill", "Background/Coin", "EquipmentRoot", "Exp", "Fanaticism"])
            SceneObject.Find(part)!.Active = false;
    }

    void ShowRun()
    {
        if (!Battle.World.TryGet(Hero, out ParkourState run))
            return;
        float share = run.Timer / run.VictoryTime;
        m_ParkourFillImage.FillAmount = share;
        int percent = (int)(share * 100);
        if (shownPercent.Changes(percent))
            m_DistanceRichText.Text = $"{percent}%";
    }
}
