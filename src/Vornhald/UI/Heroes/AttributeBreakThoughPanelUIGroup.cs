namespace Vornhald.UI;

/// <summary>A breakthrough: what it costs, and what the hero can do from then on.</summary>
public sealed class AttributeBreakThoughPanelUIGroup : WindowUIGroup<HeroItemData>
{
    [At("Window/HeroName")] RichText m_HeroNameRichText;
    [At("Window/FeaturesName")] RichText m_FeaturesNameRichText;
    [At("Window/FeaturesDesc")] RichText m_FeaturesDescRichText;
    [At("Window/Levels")] RichText m_LevelsRichText;
    [At("Window/Stars/Star_{0}")] Image[] m_Stars;
    [At("Window/MaterialScrollView")] ScrollRect m_MaterialScrollViewScrollRect;
    [At("Window/ConfirmButton")] Button m_ConfirmButton;

    HeroItemData hero = null!;

    static HeroDatabase Heroes => Content.Heroes;
    ItemNeeds Needs => Heroes.OverseasHeroBreakThoughNeeds.ElementAtOrDefault(hero.Breakthroughs) ?? new ItemNeeds();
    LevelDetailDesc? Step(int level) => Heroes.Find(hero.Guid)!.LevelDetailDescs.ElementAtOrDefault(level);

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Click += Confirm;
    }

    protected override void OnOpen()
    {
        hero = Given;
        m_HeroNameRichText.Text = Text(Heroes.Find(hero.Guid)!.Name);
        m_FeaturesNameRichText.Text = Text(Step(hero.Breakthroughs)?.FeaturesName ?? default);
        m_FeaturesDescRichText.Text = Text(Step(hero.Breakthroughs)?.FeaturesDesc ?? default);
        int opened = Heroes.OverseasHeroLevelConfigList.Count(row => row.InfluenceLevel == hero.Breakthroughs + 1);
        OverseasHeroLevelConfig? now = hero.Row, next = hero.NextRow;
        m_LevelsRichText.Text = opened > 0 ? Ls("Hero.Opens", hero.FullLevel + 1, hero.FullLevel + opened,
            next?.AttackAdjust - now?.AttackAdjust, next?.HpAdjust - now?.HpAdjust) : "";
        Pips.Show(m_Stars, hero.Breakthroughs + 1);
        m_ConfirmButton.DimUnlessAffordable(new Price(Needs));
        CommonMaterialItem.Fill(this, m_MaterialScrollViewScrollRect.Content!, CommonMaterialItem.Costs(Needs)).Forget();
    }

    void Confirm()
    {
        RewardBaseConfig? reward = Step(hero.Breakthroughs)?.InfluenceReward;
        if (!Deal.Run(new Price(Needs), reward == null ? [] : [reward], hero.BreakThrough))
            return;
        Sounds.Play("event:/UI/Button/Button-UnlockSuccess");
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Close();
    }
}
