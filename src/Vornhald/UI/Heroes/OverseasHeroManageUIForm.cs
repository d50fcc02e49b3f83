namespace Vornhald.UI;

/// <summary>The heroes of the tavern: who goes out tonight, and what becomes of them.</summary>
public sealed class OverseasHeroManageUIForm : HeroListUIForm
{
    Button m_LeftImageButton;
    Button m_RightImageButton;
    [At("HeroOverviewPanel/HeroTitleText")] RichText m_HeroTitleTextRichText;
    [At("HeroOverviewPanel/LevelText")] RichText m_LevelTextRichText;
    [At("HeroOverviewPanel/Stars/Star_{0}")] Image[] m_Stars;
    [At("HeroOverviewPanel/Proficiency/Pip_{0}")] Image[] m_Pips;
    [At("HeroOverviewPanel/Feature")] RichText m_FeatureRichText;
    Button m_HeroDetailButtonButton;
    Button m_ProficiencyButtonButton;
    [At("HeroOverviewPanel/HeroDetailButton/New")] SceneObject m_StrengthsNew;
    [At("HeroOverviewPanel/ProficiencyButton/New")] SceneObject m_TalentsNew;
    Button m_HeroStoryButtonButton;
    Button m_AllHeroesButton;
    AllHeroesPanelUIGroup m_AllHeroesPanel;
    OverseasHeroDetailPanelUIGroup m_OverseasHeroDetailPanel;
    HeroProficiencyPanelUIGroup m_HeroProficiencyPanel;
    HeroStoryPanelUIGroup m_HeroStoryPanel;

    /// <summary>One of them can break through or learn a talent, or somebody whom the player has earned waits at the door.</summary>
    public static bool HasNews => Account.Instance.HeroData.HeroItemList.Any(static hero => hero.IsReady) || Everybody.Any(HeroPreviewUIForm.Waits);

    /// <summary>Somebody who has come since the player was here last: one press takes him along.</summary>
    static HeroItemData? Newcomer => Account.Instance.HeroData.HeroItemList.FirstOrDefault(static hero => hero.IsNew);
    protected override HeroItemData? First => Newcomer ?? base.First;

    public override void OnInit()
    {
        base.OnInit();
        m_LeftImageButton.Click += () => Step(-1);
        m_RightImageButton.Click += () => Step(1);
        m_AllHeroesButton.Click += () => m_AllHeroesPanel.Open();
        m_HeroDetailButtonButton.Click += () => m_OverseasHeroDetailPanel.Open(Selected);
        m_ProficiencyButtonButton.Click += () => m_HeroProficiencyPanel.Open(Selected);
        m_HeroStoryButtonButton.Click += () => m_HeroStoryPanel.Open(Selected);
    }

    static bool IsAnybodyMissing => Everybody.Any(static hero => Account.Instance.HeroData.GetHeroItemData(hero.Guid) == null);

    protected override Task AfterHeroes(RectTransform row) =>
        IsAnybodyMissing && Openings.IsOpen<SupplyBoxUIForm>() ? Cells.Add<SupplyBoxItem>(this, row) : Task.CompletedTask;

    internal Task LookForCrates() => GoOnAfter(UIComponent.Current.Visit<SupplyBoxUIForm>(Released));

    void Step(int by)
    {
        IReadOnlyList<HeroItemData> owned = Account.Instance.HeroData.HeroItemList;
        Select(owned[(owned.ToList().IndexOf(Selected) + by + owned.Count) % owned.Count]);
    }

    public override void Meet(HeroConfig stranger) => Greet(stranger).Forget();

    async Task Greet(HeroConfig stranger)
    {
        await GoOnAfter(HeroPreviewUIForm.Visit(stranger, Released));
        if (Account.Instance.HeroData.GetHeroItemData(stranger.Guid) != null)
            m_AllHeroesPanel.Close(); // he may have been met there
    }

    protected override void Refresh()
    {
        base.Refresh();
        HeroConfig hero = ConfigOf(Selected);
        m_LeftImageButton.Object.Active = m_RightImageButton.Object.Active = Account.Instance.HeroData.HeroItemList.Count > 1;
        m_HeroTitleTextRichText.Text = Text(hero.TitleName);
        m_LevelTextRichText.Text = Ls("Hero.Level", Selected.FullLevel);
        m_FeatureRichText.Text = $"{TextMarks.Highlighted(Ls("Default"))}\n{Text(hero.AttributeText)}";
        Pips.Show(m_Stars, Selected.Breakthroughs);
        m_StrengthsNew.Active = Selected.CanBreakThrough || Selected.CanReadOn;
        m_TalentsNew.Active = Selected.CanLearnTalent;
        Pips.Show(m_Pips, Selected.Talents, hero.OverseasHeroProficiencyConfigList.Count);
    }

    protected override void OnClosed() => NoviceGuidanceTaskUIForm.TakeWhatIsDone();
}

/// <summary>Everybody at a glance.</summary>
public sealed class AllHeroesPanelUIGroup : WindowUIGroup
{
    ScrollRect m_HeroGridScrollRect;

    protected override void OnOpen()
    {
        var form = (HeroListUIForm)Parent;
        OverseasHeroItem.Fill(form, m_HeroGridScrollRect.Content!, HeroListUIForm.Everybody, cell =>
        {
            cell.CheckState(form.Selected);
            if (cell.Hero != null)
                cell.Transform.Object.Get<Button>()!.Do(Leave);
        }).Forget();
    }
}

/// <summary>The way to those who come in crates.</summary>
public sealed class SupplyBoxItem : UIGroupBase
{
    [At("")] Button m_OpenButton;

    public override void OnInit()
    {
        base.OnInit();
        m_OpenButton.Do(((OverseasHeroManageUIForm)Parent).LookForCrates);
    }
}
