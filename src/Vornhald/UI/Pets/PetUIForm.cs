using System.Text.RegularExpressions;

namespace Vornhald.UI;

/// <summary>The kennel: who lives there, what each pet can do, and who comes along tonight.</summary>
public sealed class PetUIForm : PageUIForm
{
    ScrollRect m_PetScrollViewScrollRect;
    [At("Strip/OpenButton")] Button m_OpenButton;
    [At("Strip/OpenButton/Count")] RichText m_CountRichText;
    Figure m_PetIconFigure;
    [At("PetArea/Paper/PetName")] RichText m_PetNameRichText;
    RichText m_PetDescRichText;
    RichText m_PetSkillRichText;
    RichText m_PetSkillDescRichText;
    Button m_UseButton;
    Button m_LockButton;
    [At("ResetPrice")] RichText m_ResetPriceRichText;
    [At("AttributePanel/Rows/Slot_{0}")] PetAttributeItem[] m_Traits;
    [At("LevelArea/Way")] RichText m_WayRichText;
    [At("LevelArea/Level")] RectTransform m_LevelRectTransform;
    [At("LevelArea/Level/PetLevel")] RichText m_PetLevelRichText;
    [At("LevelArea/Level/ExpText")] RichText m_ExpTextRichText;
    [At("LevelArea/Level/LevelSlider/Fill")] Image m_LevelSliderImage;
    [At("LevelArea/Level/Next")] RichText m_NextRichText;
    [At("LevelArea/Level/Food")] RectTransform m_FoodRectTransform;
    [At("LevelArea/Level/LevelUpButton")] Button m_LevelUpButton;
    [At("LevelArea/Level/AdvancedButton")] Button m_AdvancedButton;
    [At("Money/Coin")] RichText m_CoinRichText;
    [At("PetListPanel")] PetListPanel m_PetListPanel;
    [At("LevelUpPanel")] PetLevelUpPanelUIGroup m_LevelUpPanel;
    [At("BreachPanel")] PetBreachPanelUIGroup m_BreachPanel;
    [At("ResetPanel")] PetResetPanelUIGroup m_ResetPanel;

    List<PetItem> cells = [];

    static PetData Pets => Account.Instance.PetData;
    static PetsDatabase Configs => Content.Pets;

    /// <summary>All pets: first those who are here, then those who may still come.</summary>
    public static PetBaseConfig[] All => [.. Configs.Values.OrderBy(static pet => Pets.GetPetItemData(pet.Guid) == null)];

    public PetBaseConfig Selected { get; private set; } = null!;
    PetItemData? Owned => Pets.GetPetItemData(Selected.Guid);

    protected override string ChosenMark => "ActiveBackGround";
    protected internal override void GoOnFrom(PageUIForm before) => Select(((PetUIForm)before).Selected);

    public override void OnInit()
    {
        Selected = Array.Find(All, static pet => Pets.GetPetItemData(pet.Guid)?.CanGrow == true) ?? All[0];
        base.OnInit();
        m_OpenButton.Click += () => m_PetListPanel.Open();
        m_UseButton.Click += () => Take(along: true);
        m_LockButton.Click += () => Take(along: false);
        m_LevelUpButton.Click += () => m_LevelUpPanel.Open(Owned!);
        m_AdvancedButton.Click += () => m_BreachPanel.Open(Owned!);
        m_ResetPriceRichText.Text = Ls("Pet.ChangeCosts", Configs.ResetPrice);
        Fill();
    }

    async void Fill()
    {
        Refresh();
        cells = await PetItem.Fill(this, m_PetScrollViewScrollRect.Content!, All);
        cells.ForEach(cell => cell.Refresh(Selected));
    }

    void Take(bool along)
    {
        if (along)
            Pets.AddCarryPet(Selected.Guid);
        else
            Pets.RemoveCarryPet(Selected.Guid);
        GameHost.Current.SaveAccount();
        Refresh();
    }

    public void Select(PetBaseConfig pet)
    {
        Sounds.Play(Sounds.Tab);
        Selected = pet;
        Refresh();
    }

    /// <summary>Offers to change the trait in this place into another one.</summary>
    public void ChangeTrait(int index) => m_ResetPanel.Open((Owned!, index));

    public void Refresh()
    {
        PetItemData? owned = Owned;
        cells.ForEach(cell => cell.Refresh(Selected));
        m_CountRichText.Text = $"{Pets.PetItemList.Count} / {Configs.Values.Count}";
        m_CoinRichText.Text = Account.Instance.Coin.Value.InDigits();
        m_PetIconFigure.Show(Selected.PictureReference + "@4");
        m_PetIconFigure.Color = PetItem.Shade(owned != null);
        m_PetNameRichText.Text = Text(Selected.Name);
        m_PetDescRichText.Text = Text(Selected.Desc);
        m_PetSkillRichText.Text = Text(Selected.SkillName);
        m_PetSkillDescRichText.Text = PetSkill.Tell(Selected, owned?.Level ?? 1);
        m_UseButton.Object.Active = owned != null && !Pets.IsCarryPet(Selected.Guid);
        m_LockButton.Object.Active = owned != null && Pets.IsCarryPet(Selected.Guid);
        for (int i = 0; i < m_Traits.Length; i++)
            m_Traits[i].Show(owned, i);
        m_WayRichText.Text = Text(Selected.GetWay);
        m_WayRichText.Object.Active = owned == null;
        m_LevelRectTransform.Object.Active = owned != null;
        if (owned != null)
            ShowLevel(owned);
    }

    void ShowLevel(PetItemData pet)
    {
        int need = Configs.GetMaxExp(pet.Level);
        bool isGrown = pet.Level >= Configs.MaxLevel, isFull = pet.Exp >= need;
        m_PetLevelRichText.Text = Ls("Hero.Level", pet.Level);
        m_ExpTextRichText.Text = isGrown ? "" : $"{Math.Min(pet.Exp, need).InDigits()} / {need.InDigits()}"
            + string.Concat(Selected.MaterialList[pet.Level - 1].Select(Besides));
        m_LevelSliderImage.Fill(isGrown ? 1 : Math.Min(1, (float)pet.Exp / need), 0.3f).Forget();
        m_NextRichText.Text = isGrown ? Ls("Pet.Grown") : PetSkill.TellNext(Selected, pet.Level);
        m_LevelUpButton.Object.Active = !isGrown && !isFull;
        m_AdvancedButton.Object.Active = !isGrown && isFull;
        m_FoodRectTransform.Object.Active = !isGrown;
        m_LevelUpButton.DimUnless(static () => Account.Instance.MaterialPackData.ExpIn<PetExpMaterial>() > 0);
        m_AdvancedButton.DimUnless(() => pet.CanGrow);
        PetFoodItem.Fill(this, m_FoodRectTransform, Content.Materials.GetMaterials<PetExpMaterial>()).Forget();
    }

    /// <summary>What its next level takes besides food, so that nobody learns that only once it has eaten.</summary>
    static string Besides(MaterialParam part)
    {
        int held = Account.Instance.MaterialPackData.GetMaterialCount(part.Material.Value!.Guid);
        string count = held < part.Count ? $"<color=red>{held.InDigits()}</color>" : held.InDigits();
        return $"  +  <sprite name={part.Material.Value.IconReference}> {count}/{part.Count.InDigits()}";
    }
}

/// <summary>What a pet's skill does, in words.</summary>
static partial class PetSkill
{
    public static string Tell(PetBaseConfig pet, int level) => TextMarks.ReplaceHighlight(Whole(pet, level));

    /// <summary>The same for the next level. Numbers that get better are green.</summary>
    public static string TellNext(PetBaseConfig pet, int level)
    {
        string[] before = [.. Number().Matches(Whole(pet, level)).Select(static number => number.Value)];
        int i = 0;
        string next = Number().Replace(TextMarks.RemoveHighlight(Whole(pet, level + 1)),
            number => before[i++] == number.Value ? number.Value : $"<color=green>{number.Value}</color>");
        return Words.Ls("Pet.Next", level + 1, next);
    }

    static string Whole(PetBaseConfig pet, int level)
    {
        string told = pet.TellSkill(UIComponent.Current.Texts, level);
        return pet.NoActiveSkill ? told : $"{told} {Words.Ls("Pet.Every", pet.SkillColdDownTime[level - 1])}";
    }

    [GeneratedRegex(@"\d+([.,]\d+)?%?")]
    private static partial Regex Number();
}

/// <summary>One pet of the strip. Who isn't here yet is only a shape.</summary>
public class PetItem : Cell<PetBaseConfig>
{
    [At("")] Button m_SelectButton;
    [At("ActiveBackGround")] RectTransform m_ActiveBackGroundRectTransform;
    Image m_IconImage;
    RectTransform m_UsingIconRectTransform;
    RectTransform m_LockRectTransform;

    protected PetBaseConfig Pet { get; private set; } = null!;
    protected bool IsHere { get; private set; }
    protected virtual PetUIForm Form => (PetUIForm)Parent;

    public static SkiaSharp.SKColor Shade(bool isHere) => isHere ? SkiaSharp.SKColors.White : Palette.Ink;

    public override void OnInit()
    {
        base.OnInit();
        Pet = Given;
        IsHere = Account.Instance.PetData.GetPetItemData(Pet.Guid) != null;
        Bind.Sprite(this, m_IconImage, Pet.IconReference + "@2", fadeSeconds: 0);
        m_IconImage.Color = Shade(IsHere);
        m_LockRectTransform.Object.Active = !IsHere;
        m_SelectButton.Click += Select;
        Refresh(Form.Selected);
    }

    protected virtual void Select() => Form.Select(Pet);

    public void Refresh(PetBaseConfig selected)
    {
        m_UsingIconRectTransform.Object.Active = Account.Instance.PetData.IsCarryPet(Pet.Guid);
        m_ActiveBackGroundRectTransform.Object.Active = Pet == selected;
    }
}

/// <summary>All pets at once.</summary>
public sealed class PetListPanel : UIGroupBase
{
    [At("Window/PetScrollView")] ScrollRect m_PetScrollViewScrollRect;
    [At("Window/OpenButton")] Button m_OpenButton;
    [At("Window/Count")] RichText m_CountRichText;

    public override void OnInit()
    {
        base.OnInit();
        m_OpenButton.Click += () => Close();
    }

    protected override void OnOpen()
    {
        PetBaseConfig[] all = PetUIForm.All;
        m_CountRichText.Text = $"{Account.Instance.PetData.PetItemList.Count} / {all.Length}";
        PetListItem.Fill(this, m_PetScrollViewScrollRect.Content!, all).Forget();
    }
}

/// <summary>A pet of the long list, with its name or the place where it may be met.</summary>
public sealed class PetListItem : PetItem
{
    RichText m_NameRichText;

    protected override PetUIForm Form => (PetUIForm)((PetListPanel)Parent).Parent;

    public override void OnInit()
    {
        base.OnInit();
        m_NameRichText.Text = Text(IsHere ? Pet.Name : Pet.GetWay);
        m_NameRichText.Color = IsHere ? SkiaSharp.SKColors.White : new(0xB4, 0xD0, 0xD0);
    }

    protected override void Select()
    {
        base.Select();
        ((PetListPanel)Parent).Close();
    }
}

/// <summary>One trait, or the place of one that a later level brings.</summary>
public sealed class PetAttributeItem : UIGroupBase
{
    [At("")] SpriteList m_Frames;
    Image m_RarityImage;
    Image m_IconImage;
    RichText m_NameRichText;
    RichText m_DescRichText;
    Button m_ResetButton;
    RectTransform m_LockImageRectTransform;
    RichText m_LockTextRichText;

    int index;

    public override void OnInit()
    {
        base.OnInit();
        m_ResetButton.Click += () => ((PetUIForm)Parent).ChangeTrait(index);
    }

    /// <summary>Shows the trait of a place. One that only a newer game knows is kept for it, and takes no place here.</summary>
    public void Show(PetItemData? pet, int place)
    {
        (index, PetAttributeBaseConfig? trait) = (pet?.AttributesList ?? []).Index()
            .Select(static own => (own.Index, Database.Get<PetAttributesDatabase>().Find(own.Item)))
            .Where(static own => own.Item2 != null).ElementAtOrDefault(place);
        m_LockImageRectTransform.Object.Active = trait == null;
        m_ResetButton.Object.Active = trait != null;
        m_LockTextRichText.Text = Ls("Pet.TraitLocked", place + 1);
        if (trait == null)
            return;
        m_RarityImage.Sprite = m_Frames.Sprites[(int)trait.Rarity];
        Bind.Sprite(this, m_IconImage, trait.IconReference, fadeSeconds: 0);
        m_NameRichText.Text = Text(trait.Name);
        m_DescRichText.Text = Text(trait.Desc);
    }
}

/// <summary>What is in the larder.</summary>
public sealed class PetFoodItem : Cell<PetExpMaterial>
{
    Image m_IconImage;
    RichText m_HasNumRichText;

    public override void OnInit()
    {
        base.OnInit();
        PetExpMaterial food = Given;
        Bind.Sprite(this, m_IconImage, food.IconReference, fadeSeconds: 0);
        m_HasNumRichText.Text = Account.Instance.MaterialPackData.GetMaterialCount(food.Guid).InDigits();
    }
}
