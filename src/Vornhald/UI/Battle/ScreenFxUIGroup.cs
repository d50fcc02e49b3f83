namespace Vornhald.UI;

/// <summary>What drifts over the view of a place, without an end: rain down, embers up.</summary>
public sealed class ScreenFxUIGroup : UIGroupBase
{
    const float Sheet = 960;

    Template m_SheetsTemplate;
    float time;
    readonly List<(RectTransform Sheets, float Drift)> drifting = [];

    public override void OnInit()
    {
        base.OnInit();
        foreach (ScreenEffect effect in GameHost.Current.Stage.MapConfig?.ScreenFx ?? [])
        {
            SceneObject sheets = m_SheetsTemplate.Make(SceneObject);
            foreach (SceneObject sheet in sheets.Children)
                Bind.Sprite(this, sheet.Get<Image>()!, effect.Picture);
            drifting.Add((sheets.Rect(), effect.Drift));
        }
    }

    /// <summary>The effects rest while the battle does.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        if (BattleContext.Current == null)
            return;
        time += TimeSystem.DeltaTime;
        foreach ((RectTransform sheets, float drift) in drifting)
            sheets.AnchoredPosition = new Vector2(0, (drift * time % Sheet + Sheet) % Sheet - Sheet);
    }
}
