namespace Vornhald.UI;

/// <summary>The privacy notice, in plain words.</summary>
public sealed class CertificationUIForm : BaseUIForm
{
    Button m_CloseButton;

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_CloseButton.Do(Close);
    }
}
