namespace Vornhald.UI;

/// <summary>A weapon grows: its blessings fly into it, and something larger comes out.</summary>
public sealed class EvoWeaponDialogUIGroup : UIGroupBase
{
    Image m_IconImage;
    Image m_SuperIconImage;
    Image m_LightImage;
    [At("Card/Flame_{0}")] Image[] m_Flames;
    RichText m_NameRichText;
    RichText m_GodRichText;
    RichText m_DescRichText;
    Button m_ConfirmButton;
    Button m_SkipButton;
    [At("")] Animator m_Animator;

    TaskCompletionSource read = new();

    public override void OnInit(object? userData)
    {
        base.OnInit(null);
        m_SkipButton.Click += m_Animator.Skip;
        m_Animator.Signal += static _ => Sounds.Play("event:/PlayerEffect/Battle-SuperImpact"); // when the flames meet
        m_ConfirmButton.Click += () => read.TrySetResult();
    }

    public async Task Show(WeaponDetail weapon, OuterSystem.PlayerControllerSystem gains)
    {
        Bind.Sprite(this, m_IconImage, weapon.IconReference, fadeSeconds: 0);
        for (int i = 0; i < m_Flames.Length; i++)
        {
            m_Flames[i].Object.Active = i < weapon.BlessParts.Count;
            if (i < weapon.BlessParts.Count)
                m_Flames[i].Color = weapon.BlessParts[i].Type.Color();
        }
        gains.EvoWeapon(weapon);
        SuperEquipmentConfig evolved = weapon.SuperEquipmentConfig!;
        Bind.Sprite(this, m_SuperIconImage, evolved.IconReference, fadeSeconds: 0);
        m_NameRichText.Text = Text(evolved.Name);
        m_DescRichText.Text = GameUtility.ReplaceHighlight(Text(evolved.Desc));
        // Who gave all of its blessings has had a hand in it.
        bool isPure = weapon.WeaponEvoType != WeaponEvoType.Mixed;
        PartType color = weapon.BlessParts[0].Type;
        m_NameRichText.Color = m_LightImage.Color = isPure ? color.Color() : new SkiaSharp.SKColor(0xF5, 0xEA, 0xD3);
        m_GodRichText.Text = isPure && color.Entries() is { } god ? $"{Text(god.Title)} {Text(god.Name)}" : "";
        read = new TaskCompletionSource();
        Open();
        m_SkipButton.Object.Active = true;
        await m_Animator.Play("EvoWeaponDialog");
        m_SkipButton.Object.Active = false;
        await read.Task;
        Close();
    }
}
