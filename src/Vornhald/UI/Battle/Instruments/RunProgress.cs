namespace Vornhald.UI;

/// <summary>How far the hero has come on a run up the lane, and how far behind him the tram is.</summary>
public sealed class RunProgress : Instrument
{
    const float Danger = 0.4f;
    static readonly SkiaSharp.SKColor calm = new(0x8F, 0xD6, 0xC8), danger = new(0xFF, 0x6F, 0x59);

    Image m_FillImage;
    RichText m_DistanceRichText;
    Image m_GapFillImage;
    RichText m_GapRichText;
    Shown shownPercent, shownGap;
    float fullGap;

    public override void OnInit()
    {
        base.OnInit();
        var lane = GameHost.Current.Stage.MapConfig as ParkourMapConfig;
        SceneObject.Active = lane != null;
        if (lane == null)
            return;
        fullGap = Math.Max(1, lane.StartDistance - ParkourState.CaughtWithin);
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
        fullGap = Math.Max(fullGap, run.Gap);
        share = Math.Max(0, run.Gap / fullGap);
        m_GapFillImage.FillAmount = share;
        m_GapFillImage.Color = share < Danger ? danger : calm;
        int gap = (int)MathF.Ceiling(Math.Max(0, run.Gap));
        if (shownGap.Changes(gap))
            m_GapRichText.Text = Ls("Run.Gap", gap);
    }
}
