using SkiaSharp;

namespace Vornhald.UI;

/// <summary>A weapon of the hero with a mark for each part and blessing on it.</summary>
public sealed class EquipmentItem : UIGroupBase, ITakes<WeaponDetail>
{
    const int MostMarks = 6;
    const float Bounce = 1.25f; // something new

    Image m_EvolvedImage;
    Image m_IconImage;
    Image m_ArtifactBlessingEffectImage;
    Image m_LockImage;
    SceneObject m_Parts;
    SceneObject m_Bless;
    AssetRef shown;

    /// <summary>The hero can carry no weapon here.</summary>
    public Image LockImage => m_LockImage;

    public override void OnInit()
    {
        base.OnInit();
        if (UserData is WeaponDetail weapon)
            RefreshData(weapon, showDetail: true);
    }

    /// <summary>Shows a weapon. Without details its parts are marks without pictures.</summary>
    public void RefreshData(WeaponDetail weapon, bool showDetail)
    {
        if (shown != weapon.IconReference)
        {
            Bind.Sprite(this, m_IconImage, shown = weapon.IconReference);
            m_IconImage.Rect.Scale = new Vector2(Bounce);
            m_IconImage.Rect.Zoom(1, 0.4f, Ease.BackOut).Forget();
        }
        m_EvolvedImage.Object.Active = m_ArtifactBlessingEffectImage.Object.Active = weapon.IsEvo;
        m_EvolvedImage.Color = weapon.WeaponEvoType.Color();
        Bind.Sprite(this, m_ArtifactBlessingEffectImage, weapon.WeaponEvoType.Giver()?.GodSprite ?? "ui/icons/star");
        for (int i = 0; i < weapon.WeaponParts.Count; i++)
            Mark(m_Parts, i, weapon.WeaponParts[i], showDetail);
        for (int i = 0; i < weapon.BlessParts.Count; i++)
        {
            if (m_Bless.Find($"Slot_{i}") is not { } slot)
                continue;
            slot.Active = true;
            slot.Get<Image>()!.Color = weapon.BlessParts[i].Type.Color();
        }
        if (weapon.WeaponParts.Count > MostMarks && m_Parts.Find("Slot_More") is { } more)
        {
            more.Active = true;
            more.Get<RichText>()!.Text = $"+{weapon.WeaponParts.Count - MostMarks}";
        }
    }

    void Mark(SceneObject parts, int index, WeaponPart part, bool showDetail)
    {
        if (parts.Find($"Slot_{index}") is not { } slot)
            return;
        slot.Active = true;
        if (slot.Find("Icon")?.Get<Image>() is not { } icon)
            return;
        icon.Object.Active = showDetail;
        Bind.Sprite(this, icon, part.IconReference);
        slot.Find("Resonator")!.Active = showDetail && part.PartConfig.IsResonator;
    }
}

/// <summary>The colours of blessings as they show on the screen.</summary>
static class BlessColors
{
    public static SKColor Color(this PartType type) => type switch
    {
        PartType.Red => new SKColor(0xFF, 0x6F, 0x59),
        PartType.Gold => new SKColor(0xFF, 0xC2, 0x3D),
        PartType.Blue => new SKColor(0x35, 0xC4, 0xF7),
        PartType.Purple => new SKColor(0xAE, 0x9B, 0xE3),
        PartType.Green => new SKColor(0xA6, 0xF0, 0x8F),
        _ => throw new ArgumentOutOfRangeException(nameof(type), type, "Blessings know no such colour."),
    };

    /// <summary>What a weapon has become shines in the colour of its blessing, or white where several had a hand in it.</summary>
    public static SKColor Color(this WeaponEvoType type) => Enum.TryParse(type.ToString(), out PartType colour) ? colour.Color() : Palette.Bone;
}
