namespace Vornhald.UI;

/// <summary>A weapon that has just come to the workshop, in all its glory. Opened with it; a tap anywhere ends it.</summary>
public sealed class WeaponUnlockUIForm : BaseUIForm
{
    Button m_MaskButton;
    Image m_WeaponIconImage;
    RichText m_WeaponNameRichText;
    RichText m_WeaponDescRichText;

    protected override FormMotion Motion => new() { OpenSound = "event:/UI/Button/Button-UnlockSuccess", LetsThrough = false };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_MaskButton.Click += () => Close().Forget();
    }

    public override void OnOpen(object? userData)
    {
        base.OnOpen(userData);
        if (userData is not WeaponConfig weapon)
            return;
        Bind.Sprite(this, m_WeaponIconImage, weapon.IconReference);
        m_WeaponNameRichText.Text = Text(weapon.Name);
        m_WeaponDescRichText.Text = Text(weapon.Desc);
    }
}
