namespace Vornhald.UI;

/// <summary>The instruments of a running battle.</summary>
public sealed class BattleInfoUIForm : BaseUIForm
{
    RichText m_TimeRichText;

    public override bool CoversOthers => false;
    protected override bool EnableVolume => true;
    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Animated = false, OpenSound = null, CloseSound = null };
}
