namespace Vornhald.UI;

/// <summary>A run up the lane knows only how far the hero has come.</summary>
public sealed class RunProgress : Instrument
{
    Image m_FillImage;
    RichText m_DistanceRichText;
    Shown shownPercent;

    public override void OnInit()
    {
        base.OnInit();
        SceneObject.Active = GameHost.Current.Stage.MapConfig is ParkourMapConfig;
        if (!SceneObject.Active)
            return;
        foreach (string other in (string[])["Background/Wave", "Background/Time", "Background/Kill", "Background/Coin", "EquipmentRoot", "Exp", "Fanaticism"])
            Parent.SceneObject.Find(other)!.Active = false;
    }

    protected override void Show()
    {
        if (!Battle.World.TryGet(Hero, out ParkourState run))
            return;
        float share = run.Timer / run.VictoryTime;
        m_FillImage.FillAmount = share;
        int percent = (int)(share * 100);
        if (shownPercent.Changes(percent))
            m_DistanceRichText.Text = $"{percent}%";
    }
}
