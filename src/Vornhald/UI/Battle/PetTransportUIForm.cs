namespace Vornhald.UI;

/// <summary>A pet of the player comes out of its kennel: who it is, how far it has come, and what it has learnt on the way.</summary>
public sealed class PetTransportUIForm : BaseUIForm<Guid>
{
    const float IdleSeconds = 1.7f;

    Button m_LeaveButton;
    Figure m_PetPointFigure;
    RichText m_NameRichText;
    [At("Panel/Level/Level_{0}")] PetLevel[] m_Levels;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_LeaveButton.Do(Close);
        Guid guid = Given;
        if (Database.Get<PetsDatabase>()!.Find(guid) is not { } pet)
            return;
        m_PetPointFigure.Show(new AssetRef(pet.PictureReference + "@4"));
        m_PetPointFigure.Loop("idle", IdleSeconds);
        m_NameRichText.Text = pet.Name.Of(UIComponent.Current.Texts);
        PetAttributeBaseConfig[] traits = [.. PetAttributeBaseConfig.Of(Account.Instance.PetData.GetPetItemData(guid)?.AttributesList)];
        for (int i = 0; i < m_Levels.Length; i++)
            m_Levels[i].Show(isReached: i < Account.Instance.PetData.GetPetItemLevel(guid), traits.ElementAtOrDefault(i));
    }
}

/// <summary>A level of a pet, and the trait that it brought.</summary>
public sealed class PetLevel : UIGroupBase
{
    [At("")] SpriteList m_Frames;
    Image m_StarImage;
    Image m_RarityImage;
    Image m_IconImage;

    public void Show(bool isReached, PetAttributeBaseConfig? trait)
    {
        SceneObject.Active = isReached;
        if (trait == null)
            return;
        m_StarImage.Object.Active = false;
        m_RarityImage.Object.Active = true;
        m_RarityImage.Sprite = m_Frames.Sprites[(int)trait.Rarity];
        Bind.Sprite(this, m_IconImage, trait.IconReference);
    }
}
