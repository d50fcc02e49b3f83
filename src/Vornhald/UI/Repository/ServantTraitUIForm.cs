namespace Vornhald.UI;

/// <summary>
/// Fragments change a trait of a pet. The player says whose and which, and of some fragments also into what. Answers whether
/// one was changed.
/// </summary>
public sealed class ServantTraitUIForm : BaseUIForm<FragmentsExpendableMaterial>, IAnswers<bool>
{
    RichText m_TitleRichText;
    [At("Window/Choices/Content")] RectTransform m_ContentRectTransform;
    RectTransform m_HostRectTransform;
    Button m_CancelButton;

    readonly TaskCompletionSource<bool> answer = new();
    FragmentsExpendableMaterial fragments = null!;

    public Task<bool> Answer => answer.Task;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        fragments = Given;
        m_CancelButton.Do(Close);
        LoadPetIcon();
    }

    void Show(string title, IEnumerable<TraitChoice> choices)
    {
        m_TitleRichText.Text = Ls(title);
        Traititem.Fill(this, m_ContentRectTransform, choices).Forget();
    }

    static TraitChoice Of(PetAttributeBaseConfig trait, Action? press = null) => new(trait.IconReference, trait.Name, trait.Desc, trait.Rarity, press);

    void LoadPetIcon()
    {
        TraitChoice[] pets =
        [
            .. from pet in fragments.Pets
               let config = Content.Pets.Find(pet.Guid)!
               select new TraitChoice(config.IconReference, config.Name, config.Desc, AttributeRarity.White,
               () => LoadPetTrait(pet, fragments.TraitsFor(config))),
        ];
        Show(pets.Length > 0 ? "ServantTrait.Pet" : "ServantTrait.Nobody", pets);
        m_HostRectTransform.Object.Active = pets.Length == 0;
    }

    void LoadPetTrait(PetItemData pet, PetAttributeBaseConfig[] others) =>
        Show("ServantTrait.Old", PetAttributeBaseConfig.Of(pet.AttributesList).Select(old => Of(old, () =>
    {
        if (fragments.Custom)
            OpenSelectAttribute(pet, old, others);
        else
            ReplaceAttribute(pet, old, others).Forget();
    })));

    void OpenSelectAttribute(PetItemData pet, PetAttributeBaseConfig old, PetAttributeBaseConfig[] others) =>
        Show("ServantTrait.New", others.Where(other => other != old).Select(other => Of(other, () => ReplaceAttribute(pet, old, [other]).Forget())));

    /// <summary>Chance decides among several.</summary>
    async Task ReplaceAttribute(PetItemData pet, PetAttributeBaseConfig old, PetAttributeBaseConfig[] others)
    {
        string question = fragments.Custom ? Ls("UsingRealityFragments", Text(old.Name), Text(others[0].Name)) : Ls("UsingDreamFragments", Text(old.Name));
        if (!await Dialogs.Ask(Text(fragments.Name), question, Ls("ServantTrait.Change")) || answer.Task.IsCompleted)
            return;
        PetAttributeBaseConfig drawn = (others.Length > 1 ? Array.FindAll(others, other => other != old) : others).PickOne();
        pet.ReplaceAttribute(old.Guid, drawn.Guid);
        fragments.UseUp(1);
        GameHost.Current.SaveAccount();
        answer.SetResult(true);
        Show("ServantTrait.Result", [Of(old), Of(drawn)]);
    }
}

/// <summary>A pet or a trait, and what pressing it does.</summary>
public sealed record TraitChoice(AssetRef Icon, LocalizedString Name, LocalizedString Desc, AttributeRarity Rarity, Action? Press);

public sealed class Traititem : Cell<TraitChoice>
{
    [At("")] Button m_TraititemButton;
    [At("")] SpriteList m_Frames;
    Image m_RarityImage;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;

    public override void OnInit()
    {
        base.OnInit();
        TraitChoice choice = Given;
        m_RarityImage.Sprite = m_Frames.Sprites[(int)choice.Rarity];
        Bind.Sprite(this, m_IconImage, choice.Icon);
        m_NameRichText.Text = Text(choice.Name);
        m_DescRichText.Text = Text(choice.Desc);
        SceneObject.GetOrAdd<CanvasGroup>().BlocksRaycasts = choice.Press != null;
        m_TraititemButton.Click += () => choice.Press?.Invoke();
    }
}
