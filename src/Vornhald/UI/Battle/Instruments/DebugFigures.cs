namespace Vornhald.UI;

/// <summary>Figures for those who write the waves, and a door to more. Only test builds have them.</summary>
public sealed class DebugFigures : Instrument
{
    const float Every = 0.5f;

    [At("")] Button m_DebugButton;
    RichText m_FiguresRichText;
    float due;

    public override void OnInit()
    {
        base.OnInit();
        UIForms.Bind(m_DebugButton, nameof(DataDebugWindow));
        SceneObject.Active = ChannelSetting.Current.BuildForTest;
    }

    protected override void Show()
    {
        if (!SceneObject.Active || (due -= Time.UnscaledDelta) > 0)
            return;
        due = Every;
        m_FiguresRichText.Text = Director.Figures;
    }
}
