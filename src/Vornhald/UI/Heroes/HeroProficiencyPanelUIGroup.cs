namespace Vornhald.UI;

/// <summary>The talents of a hero, learned one after the other.</summary>
public sealed class HeroProficiencyPanelUIGroup : WindowUIGroup<HeroItemData>
{
    [At("Window/Pips/Pip_{0}")] Image[] m_Pips;
    [At("Window/ProficiencyScrollView")] ScrollRect m_ProficiencyScrollViewScrollRect;
    [At("Window/Price")] RichText m_PriceRichText;
    [At("Window/Price/Icon")] Image m_PriceIconImage;
    [At("Window/Upgrade")] Button m_UpgradeButton;

    HeroItemData hero = null!;

    HeroConfig Config => Content.Heroes.Find(hero.Guid)!;

    public override void OnInit()
    {
        base.OnInit();
        m_UpgradeButton.Click += Learn;
    }

    protected override void OnOpen()
    {
        hero = Given;
        Refresh();
    }

    void Refresh()
    {
        HeroConfig config = Config;
        Pips.Show(m_Pips, hero.Talents, config.OverseasHeroProficiencyConfigList.Count);
        MaterialBase? material = Content.Materials.Find(config.HeroProficiencyUpgradeMaterial);
        bool canLearn = hero.Talents < config.OverseasHeroProficiencyConfigList.Count && material != null;
        m_PriceRichText.Object.Active = m_UpgradeButton.Object.Active = canLearn;
        if (canLearn)
        {
            m_UpgradeButton.DimUnlessAffordable(new Price((material!.Guid, 1)));
            Bind.Sprite(this, m_PriceIconImage, material.IconReference);
            m_PriceRichText.Text = $"{Text(material.Name)} {Account.Instance.MaterialPackData.GetMaterialCount(material.Guid).InDigits()}/1";
        }
        ProficiencyItem.Fill(this, m_ProficiencyScrollViewScrollRect.Content!,
            Enumerable.Range(0, config.OverseasHeroProficiencyConfigList.Count).Select(index => (hero, index))).Forget();
    }

    void Learn()
    {
        if (!Deal.Run(new Price((Config.HeroProficiencyUpgradeMaterial, 1)), [], hero.LearnTalent))
            return;
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Refresh();
    }
}

/// <summary>One talent. Some work only after a breakthrough.</summary>
public sealed class ProficiencyItem : Cell<(HeroItemData, int)>
{
    RichText m_ProficencyDescRichText;
    RectTransform m_MaskRectTransform;
    RectTransform m_ProfiRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        (HeroItemData hero, int index) = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        OverseasHeroProficiencyConfig talent = config.OverseasHeroProficiencyConfigList[index];
        LevelDetailDesc? needed = talent.ActiveNeedInfluenceLevel > hero.Breakthroughs
            ? config.LevelDetailDescs.ElementAtOrDefault(talent.ActiveNeedInfluenceLevel - 1) : null;
        m_ProficencyDescRichText.Text = (needed == null ? "" : TextMarks.Highlighted(Ls("Hero.AfterBreakthrough", Text(needed.FeaturesName))) + "\n")
            + Text(talent.ProficiencyDesc);
        bool learned = index < hero.Talents;
        m_MaskRectTransform.Object.Active = !learned;
        m_ProfiRectTransform.Object.Active = learned;
    }
}
