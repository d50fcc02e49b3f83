namespace Vornhald.UI;

/// <summary>A hero in figures, and the way to better ones.</summary>
public sealed class OverseasHeroDetailPanelUIGroup : WindowUIGroup<HeroItemData>
{
    [At("Window/HeroIcon")] Image m_HeroIconImage;
    [At("Window/HeroName")] RichText m_HeroNameRichText;
    [At("Window/LevelText")] RichText m_LevelTextRichText;
    [At("Window/ExpText")] RichText m_ExpTextRichText;
    [At("Window/LevelProgress/Fill")] Image m_ProgressImage;
    [At("Window/Stars/Star_{0}")] Image[] m_Stars;
    [At("Window/PlayerFigure/Hp")] StatRow m_Hp;
    [At("Window/PlayerFigure/Attack")] StatRow m_Attack;
    [At("Window/PlayerFigure/Defence")] StatRow m_Defence;
    [At("Window/PlayerFigure/Speed")] StatRow m_Speed;
    [At("Window/PlayerFigure/PickUpRange")] StatRow m_PickUpRange;
    [At("Window/PlayerFigure/CoinAddition")] StatRow m_CoinAddition;
    ScrollRect m_AttributeScrollViewScrollRect;
    Button m_LevelUpButtonButton;
    Button m_BreakThoughButtonButton;
    RectTransform m_MaxTextRectTransform;
    HeroUpgradePanelUIGroup m_HeroUpgradePanel;
    AttributeBreakThoughPanelUIGroup m_AttributeBreakThoughPanel;

    HeroItemData hero = null!;

    static HeroDatabase Heroes => Content.Heroes;

    public override void OnInit()
    {
        base.OnInit();
        m_BreakThoughButtonButton.Click += () => m_AttributeBreakThoughPanel.Open(hero);
        m_LevelUpButtonButton.Click += () => m_HeroUpgradePanel.Open(hero);
        RegisterUIMessageReceiver(UIMessageKey.RefreshHeroManageUIForm, () =>
        {
            if (SceneObject.Active)
                RefreshHeroDetail();
        });
    }

    protected override void OnOpen()
    {
        hero = Given;
        m_LevelUpButtonButton.DimUnless(static () => Account.Instance.MaterialPackData.ExpIn<CharacterExpMaterial>() > 0);
        m_BreakThoughButtonButton.DimUnless(() => hero.CanBreakThrough);
        RefreshHeroDetail();
    }

    void RefreshHeroDetail()
    {
        HeroConfig config = Heroes.Find(hero.Guid)!;
        HeroSkinConfig? skin = config.FindSkin(hero.SkinGuid);
        Bind.Sprite(this, m_HeroIconImage, skin?.Portrait ?? default);
        m_HeroNameRichText.Text = Text(skin?.Name ?? config.Name);
        Pips.Show(m_Stars, hero.Breakthroughs);

        OverseasHeroLevelConfig? next = hero.NextRow;
        int needed = Heroes.ExpToLeave(hero.Row);
        bool full = hero.HeroExp >= needed;
        m_LevelTextRichText.Text = Ls("Hero.Level", hero.FullLevel);
        m_ExpTextRichText.Text = needed < 1 ? Ls("Hero.Max") : $"{hero.HeroExp.InDigits()}/{needed.InDigits()}";
        m_ProgressImage.Fill(needed < 1 ? 1 : (float)hero.HeroExp / needed, 0.3f).Forget();
        m_MaxTextRectTransform.Object.Active = next == null;
        m_BreakThoughButtonButton.Object.Active = full && next != null && next.InfluenceLevel != hero.Breakthroughs;
        m_LevelUpButtonButton.Object.Active = !m_MaxTextRectTransform.Object.Active && !m_BreakThoughButtonButton.Object.Active;

        OverseasHeroProperty now = Heroes.GetOverseasHeroProperty(hero.Guid, hero.Breakthroughs, hero.HeroLevel);
        m_Hp.Show(now.Hp);
        m_Attack.Show(now.Attack);
        m_Defence.Show(now.Defense);
        m_Speed.Show(now.Speed);
        m_PickUpRange.Show(config.PickUpDis);
        m_CoinAddition.Show(config.CoinAddition);
        AttributeBarItem.Fill(this, m_AttributeScrollViewScrollRect.Content!,
            Enumerable.Range(0, config.LevelDetailDescs.Count + 1).Select(index => (hero, index))).Forget();
    }
}

/// <summary>One figure of a hero, and by how much it would grow.</summary>
public sealed class StatRow : UIGroupBase
{
    RichText m_ValueRichText;
    RichText m_GainRichText;

    public void Show(float value, float gain = 0)
    {
        m_ValueRichText.Text = value.Written("0.##");
        m_GainRichText.Text = MathF.Round(gain, 2) > 0 ? gain.Written("+0.##") : ""; // a hero is hardly faster after one level
    }
}

/// <summary>What a hero can do, first by himself and then with each breakthrough.</summary>
public sealed class AttributeBarItem : Cell<(HeroItemData, int)>
{
    RichText m_AttributeNameRichText;
    RichText m_AttributeDescRichText;
    RectTransform m_MaskRectTransform;
    [At("Stars/Star_{0}")] RectTransform[] m_Stars;
    [At("")] CanvasGroup m_RowCanvasGroup;

    public override void OnInit()
    {
        base.OnInit();
        (HeroItemData hero, int index) = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        LevelDetailDesc? step = index == 0 ? null : config.LevelDetailDescs[index - 1];
        m_AttributeNameRichText.Text = step == null ? Ls("Default") : Text(step.FeaturesName);
        m_AttributeDescRichText.Text = Text(step?.FeaturesDesc ?? config.AttributeText);
        bool locked = hero.Breakthroughs < index;
        m_MaskRectTransform.Object.Active = locked;
        m_RowCanvasGroup.Alpha = locked ? 0.6f : 1;
        for (int i = 0; i < m_Stars.Length; i++)
            m_Stars[i].Object.Active = i < index;
    }
}
