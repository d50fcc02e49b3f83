namespace Vornhald.UI;

/// <summary>The crates that will still be dropped, and when the next one is.</summary>
public sealed class CratesToCome : Instrument
{
    public const int Most = 5;

    RichText m_AirDropTimeRichText;
    [At("Slot_{0}")] Image[] m_Slots;

    Crates crates;
    int shownCrates = -1;
    Shown shownSeconds;

    public override void OnInit()
    {
        base.OnInit();
        crates = Battle.Frame.Find<Crates>()!;
    }

    protected override void Show()
    {
        const float Bounce = 1.08f;
        int waiting = crates.WaitPropList.Count;
        int seconds = waiting > 0 ? (int)MathF.Ceiling(crates.Timer) : -1;
        if (shownSeconds.Changes(seconds))
            m_AirDropTimeRichText.Text = seconds < 0 ? "" : seconds.AsClock();
        if (waiting == shownCrates)
            return;
        SceneObject.Active = waiting > 0 || Director.IsEndless; // where he may buy some
        for (int i = 0; i < m_Slots.Length; i++)
        {
            Bind.Sprite(this, m_Slots[i], i < waiting
                ? Content.Props.Find(crates.WaitPropList[i].Guid)?.IconReference ?? default : default, fadeSeconds: 0);
        }
        if (shownCrates >= 0)
        {
            Transform.Scale = new Vector2(Bounce);
            Transform.Zoom(1, 0.3f, Ease.BackOut).Forget();
        }
        shownCrates = waiting;
    }
}
