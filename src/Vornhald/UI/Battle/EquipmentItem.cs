namespace Vornhald.UI;

/// <summary>A weapon in the hero's hands: its picture, and a star for each blessing on it.</summary>
public sealed class EquipmentItem : UIGroupBase
{
    Image m_IconImage;
    [At("Stars/Star_{0}")] Image[] m_Stars;
    RectTransform m_EmptyRectTransform;

    public WeaponDetail? Weapon { get; private set; }

    public void RefreshData(WeaponDetail? weapon)
    {
        if (weapon != Weapon || weapon == null)
            Bind.Sprite(this, m_IconImage, Icon(weapon));
        Weapon = weapon;
        m_EmptyRectTransform.Object.Active = weapon == null;
        for (int i = 0; i < m_Stars.Length; i++)
            m_Stars[i].Object.Active = i < weapon?.BlessParts.Count;
    }

    public static AssetRef Icon(WeaponDetail? weapon) =>
        weapon?.SuperEquipmentConfig?.IconReference is { IsValid: true } evolved ? evolved : weapon?.WeaponConfig.IconReference ?? default;
}
