namespace Vornhald.UI;

/// <summary>A weapon that has just come to the workshop, in all its glory. Opened with it; it goes by itself, or with a tap.</summary>
public sealed class WeaponUnlockUIForm : BaseUIForm<WeaponConfig>
{
    const double Read = 4;

    Button m_MaskButton;
    Image m_WeaponIconImage;
    RichText m_WeaponNameRichText;
    RichText m_WeaponDescRichText;

    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Button/Button-UnlockSuccess", LetsThrough = false, Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_MaskButton.Click += () => Close().Forget();
    }

    public override void OnOpen()
    {
        base.OnOpen();
        WeaponConfig weapon = Given;
        Bind.Sprite(this, m_WeaponIconImage, weapon.IconReference);
        m_WeaponNameRichText.Text = Text(weapon.Name);
        m_WeaponDescRichText.Text = Text(weapon.Desc);
        m_MaskButton.PressAfter(Read, Released).Forget();
    }
}
