namespace Vornhald.UI;

/// <summary>Feeds a pet until the bar is full. What the bowl brings shows before it is eaten.</summary>
public sealed class PetLevelUpPanelUIGroup : WindowUIGroup<PetItemData>, ITakesExp
{
    [At("Window/Table/PetIcon")] Image m_PetIconImage;
    [At("Window/Table/PetName")] RichText m_PetNameRichText;
    [At("Window/Table/PetLevel")] RichText m_PetLevelRichText;
    [At("Window/Table/Next")] RichText m_NextRichText;
    [At("Window/ExpText")] RichText m_ExpTextRichText;
    [At("Window/AddExpText")] RichText m_AddExpTextRichText;
    [At("Window/LevelSlider/Fill")] Image m_LevelSliderImage;
    [At("Window/LevelSlider/NowExpFill")] Image m_NowExpFillImage;
    [At("Window/ItemScrollView")] ScrollRect m_ItemScrollViewScrollRect;
    [At("Window/TipNoMaterial")] RectTransform m_TipNoMaterialRectTransform;
    [At("Window/LevelUpButton")] Button m_LevelUpButton;

    PetItemData pet = null!;
    List<PetExpItem> cells = [];

    static PetsDatabase Configs => Content.Pets;

    /// <summary>The last bite may be too much; it counts for the next level.</summary>
    public bool HasRoom => pet.Exp + ExpItem.Sum(cells) < Configs.GetMaxExp(pet.Level);

    public override void OnInit()
    {
        base.OnInit();
        m_LevelUpButton.Do(Feed);
    }

    protected override void OnOpen()
    {
        pet = Given;
        PetBaseConfig config = Configs.Find(pet.Guid)!;
        Bind.Sprite(this, m_PetIconImage, config.IconReference + "@4", fadeSeconds: 0);
        m_PetNameRichText.Text = Text(config.Name);
        m_PetLevelRichText.Text = Ls("Hero.Level", pet.Level);
        m_NextRichText.Text = PetSkill.TellNext(config, pet.Level);
        FillBowls();
    }

    async void FillBowls()
    {
        cells = [];
        RefreshUpgradePreview();
        PetExpMaterial[] owned = [.. ExpItem.Owned<PetExpMaterial>()];
        m_TipNoMaterialRectTransform.Object.Active = owned.Length == 0;
        cells = await PetExpItem.Fill(this, m_ItemScrollViewScrollRect.Content!, owned);
    }

    public void RefreshUpgradePreview()
    {
        int need = Configs.GetMaxExp(pet.Level), added = ExpItem.Sum(cells);
        m_NowExpFillImage.Fill((float)pet.Exp / need, 0.1f).Forget();
        m_LevelSliderImage.Fill(Math.Min(1, (float)(pet.Exp + added) / need), 0.2f).Forget();
        m_ExpTextRichText.Text = $"{(pet.Exp + added).InDigits()} / {need.InDigits()}";
        m_AddExpTextRichText.Text = added > 0 ? $"+{added.InDigits()}" : "";
        m_LevelUpButton.Interactable = added > 0;
        cells.ForEach(static cell => cell.Refresh());
    }

    async Task Feed()
    {
        if (!ExpItem.Use(cells, pet.AddExp))
            return;
        Sounds.Play("event:/UI/Button/Button-Hold");
        ((PetUIForm)Parent).Refresh();
        if (pet.Exp >= Configs.GetMaxExp(pet.Level))
            await Leave();
        else
            FillBowls();
    }
}

/// <summary>Something to eat.</summary>
public sealed class PetExpItem : ExpItem;

/// <summary>The step to the next level, once a pet has eaten enough.</summary>
public sealed class PetBreachPanelUIGroup : WindowUIGroup<PetItemData>
{
    [At("Window/Table/PetIcon")] Image m_PetIconImage;
    [At("Window/Table/PetLevel")] RichText m_PetLevelRichText;
    [At("Window/Table/PetTargetLevel")] RichText m_PetTargetLevelRichText;
    [At("Window/Next")] RichText m_NextRichText;
    [At("Window/MateriaList")] RectTransform m_MateriaListRectTransform;
    [At("Window/BreachButton")] Button m_BreachButton;

    PetItemData pet = null!;

    PetBaseConfig Config => Content.Pets.Find(pet.Guid)!;
    ItemNeeds Needs => new() { MaterialList = Config.MaterialList[pet.Level - 1] };

    public override void OnInit()
    {
        base.OnInit();
        m_BreachButton.Do(Breach);
    }

    protected override void OnOpen()
    {
        pet = Given;
        Bind.Sprite(this, m_PetIconImage, Config.IconReference + "@4", fadeSeconds: 0);
        m_PetLevelRichText.Text = Ls("Hero.Level", pet.Level);
        m_PetTargetLevelRichText.Text = Ls("Hero.Level", pet.Level + 1);
        m_NextRichText.Text = PetSkill.TellNext(Config, pet.Level);
        m_BreachButton.DimUnlessAffordable(new Price(Needs));
        CommonMaterialItem.Fill(this, m_MateriaListRectTransform, CommonMaterialItem.Costs(Needs)).Forget();
    }

    async Task Breach()
    {
        if (!Deal.Run(new Price(Needs), [], pet.LevelUp))
            return;
        Sounds.Play("event:/UI/Effect/UpgradePanel");
        ((PetUIForm)Parent).Refresh();
        await Leave();
    }
}

/// <summary>A trait goes, another comes, for coins.</summary>
public sealed class PetResetPanelUIGroup : WindowUIGroup<(PetItemData, int)>
{
    [At("Window")] SpriteList m_Frames;
    [At("Window/Old/Rarity")] Image m_RarityImage;
    [At("Window/Old/Icon")] Image m_IconImage;
    [At("Window/Old/AttributeName")] RichText m_AttributeNameRichText;
    [At("Window/Old/AttributeDesc")] RichText m_AttributeDescRichText;
    [At("Window/Odds/Rarity_{0}/Chance")] RichText[] m_Chances;
    [At("Window/ResetPrice")] RichText m_ResetPriceRichText;
    [At("Window/ResetButton")] Button m_ResetButton;

    PetItemData pet = null!;
    int index;

    static Price Price => new(Content.Pets.ResetPrice, CurrencyType.Coin);
    PetAttributeBaseConfig Trait => Database.Get<PetAttributesDatabase>().Find(pet.AttributesList[index])!;

    public override void OnInit()
    {
        base.OnInit();
        m_ResetButton.Do(Ask);
    }

    protected override void OnOpen()
    {
        (pet, index) = Given;
        Show();
    }

    void Show()
    {
        PetAttributeBaseConfig old = Trait;
        m_RarityImage.Sprite = m_Frames.Sprites[(int)old.Rarity];
        Bind.Sprite(this, m_IconImage, old.IconReference, fadeSeconds: 0);
        m_AttributeNameRichText.Text = Text(old.Name);
        m_AttributeDescRichText.Text = Text(old.Desc);
        PetBaseConfig config = Content.Pets.Find(pet.Guid)!;
        ILookup<AttributeRarity, int> weights = config.AttributeList.Select(static trait => trait.Value!).Where(trait => trait != old)
            .ToLookup(static trait => trait.Rarity, config.Weight);
        float all = weights.Sum(static rarity => rarity.Sum());
        for (int i = 0; i < m_Chances.Length; i++)
            m_Chances[i].Text = (weights[(AttributeRarity)i].Sum() / all).Written("0%");
        m_ResetButton.DimUnlessAffordable(Price);
        m_ResetPriceRichText.Text = Ls("Pet.Price", Price.Amount, Account.Instance.Coin.Value);
    }

    /// <summary>Nobody gives a golden one away by mistake.</summary>
    async Task Ask()
    {
        if (Trait.Rarity == AttributeRarity.Gold && !(Deal.CanAfford(Price) && await Dialogs.Warn("Pet.ResetGold", 3)))
            return;
        if (!Deal.Run(Price, [], () => pet.ResetAttribute(pet.AttributesList[index], index)))
            return;
        Sounds.Play($"event:/UI/Effect/AchievementTips-LV{(int)Trait.Rarity + 1}");
        ((PetUIForm)Parent).Refresh();
        Show();
        m_RarityImage.Rect.Scale = new(1.4f);
        await m_RarityImage.Rect.Zoom(1, 0.5f, Ease.BackOut);
    }
}
