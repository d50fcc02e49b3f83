namespace Vornhald.UI;

/// <summary>A weapon grows: whoever has blessed it flies into it, and something larger comes out.</summary>
public sealed class EvoWeaponDialogUIGroup : UIGroupBase
{
    Image m_IconImage;
    Image m_SuperIconImage;
    Image m_LightImage;
    [At("Card/Flame_{0}")] Image[] m_Flames;
    RichText m_NameRichText;
    RichText m_GodRichText;
    Image m_GodPictureImage;
    RichText m_DescRichText;
    Button m_ConfirmButton;
    Button m_SkipButton;
    [At("")] Animator m_Animator;

    /// <summary>
    /// Seconds until the fight goes on by itself, unless a press ends them: a glance for a weapon that the player knows, and time to
    /// read about one that he has never had.
    /// </summary>
    const double Admired = 1.8, Studied = 6;

    TaskCompletionSource read = new();
    string change = "";

    public override void OnInit()
    {
        base.OnInit();
        m_SkipButton.Click += m_Animator.Skip;
        m_Animator.Signal += _ => Sounds.Play($"event:/UI/Remould/Remould-{change}"); // when they meet
        m_ConfirmButton.Click += () => read.TrySetResult();
    }

    public async Task Show(WeaponDetail weapon, HeroGains gains)
    {
        Bind.Sprite(this, m_IconImage, weapon.IconReference, fadeSeconds: 0);
        for (int i = 0; i < m_Flames.Length; i++)
        {
            m_Flames[i].Object.Active = i < weapon.BlessParts.Count;
            if (i < weapon.BlessParts.Count)
                Bind.Sprite(this, m_Flames[i], weapon.BlessParts[i].IconReference, fadeSeconds: 0);
        }
        gains.EvoWeapon(weapon);
        bool isKnown = Account.Instance.StatisticsData.SuperWeaponDic.ContainsKey($"{weapon.WeaponGuid}+{(int)weapon.WeaponEvoType}");
        SuperEquipmentConfig evolved = weapon.SuperEquipmentConfig!;
        Bind.Sprite(this, m_SuperIconImage, evolved.IconReference, fadeSeconds: 0);
        m_NameRichText.Text = Text(evolved.Name);
        m_DescRichText.Text = TextMarks.ReplaceHighlight(Text(evolved.Desc));
        AttributeEntryDatabase? god = weapon.WeaponEvoType.Giver();
        change = god == null ? "Unspecialized" : weapon.WeaponEvoType.ToString();
        m_NameRichText.Color = m_LightImage.Color = weapon.WeaponEvoType.Color();
        m_GodRichText.Text = god == null ? "" : $"{Text(god.Name)} · {Text(god.Title)}";
        m_GodPictureImage.Object.Active = god != null;
        Bind.Sprite(this, m_GodPictureImage, god?.GodSprite ?? default, fadeSeconds: 0);
        read = new TaskCompletionSource();
        Open();
        m_SkipButton.Object.Active = true;
        Sounds.Play(god?.VoiceEventReference);
        await m_Animator.Play("EvoWeaponDialog");
        m_SkipButton.Object.Active = false;
        await Task.WhenAny(read.Task, Wait.Seconds(isKnown ? Admired : Studied, Released));
        Close();
    }
}
