namespace Vornhald.UI;

/// <summary>The heroes of the tavern: who goes out tonight, and what becomes of them.</summary>
public sealed class OverseasHeroManageUIForm : PageUIForm
{
    ScrollRect m_HeroScrollViewScrollRect;
    Button m_LeftImageButton;
    Button m_RightImageButton;
    Figure m_HeroPictureFigure;
    [At("HeroOverviewPanel/HeroNameText")] RichText m_HeroNameTextRichText;
    [At("HeroOverviewPanel/HeroTitleText")] RichText m_HeroTitleTextRichText;
    [At("HeroOverviewPanel/LevelText")] RichText m_LevelTextRichText;
    [At("HeroOverviewPanel/Stars/Star_{0}")] Image[] m_Stars;
    [At("HeroOverviewPanel/Proficiency/Pip_{0}")] Image[] m_Pips;
    [At("HeroOverviewPanel/Feature")] RichText m_FeatureRichText;
    Item m_Item;
    RectTransform m_HeroStateImageActiveRectTransform;
    Button m_EnableHeroButton;
    Button m_HeroDetailButtonButton;
    Button m_ProficiencyButtonButton;
    Button m_HeroStoryButtonButton;
    Button m_HeroChangeSkinButtonButton;
    Button m_OrnamentButton;
    [At("HeroPreview/OrnamentButton/Icon")] Image m_OrnamentImage;
    OverseasHeroDetailPanelUIGroup m_OverseasHeroDetailPanel;
    HeroProficiencyPanelUIGroup m_HeroProficiencyPanel;
    HeroSkinChangePanelUIGroup m_HeroSkinChangePanel;
    HeroStoryPanelUIGroup m_HeroStoryPanel;

    List<OverseasHeroItem> cells = [];

    /// <summary>Always one that the player has.</summary>
    public HeroItemData Selected { get; private set; } = null!;

    public override void OnInit(object? userData)
    {
        Selected = Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuidWithUnlock) ?? Account.Instance.HeroData.HeroItemList[0];
        base.OnInit(userData);
        m_LeftImageButton.Click += () => Step(-1);
        m_RightImageButton.Click += () => Step(1);
        m_LeftImageButton.Object.Active = m_RightImageButton.Object.Active = Account.Instance.HeroData.HeroItemList.Count > 1;
        m_EnableHeroButton.Click += EnableHero;
        m_HeroDetailButtonButton.Click += () => m_OverseasHeroDetailPanel.Open(Selected);
        m_ProficiencyButtonButton.Click += () => m_HeroProficiencyPanel.Open(Selected);
        m_HeroStoryButtonButton.Click += () => m_HeroStoryPanel.Open(Selected);
        m_HeroChangeSkinButtonButton.Click += () => m_HeroSkinChangePanel.Open(Selected);
        m_OrnamentButton.Click += () => UIComponent.Current.Open<OrnamentManageUIForm>(userData: Selected);
        RegisterUIMessageReceiver(UIMessageKey.RefreshHeroManageUIForm, _ => Refresh());
        See(Selected);
        RefreshHeroItem().Forget();
        Refresh();
    }

    /// <summary>Whoever was looked at is no longer new, nor is his rank.</summary>
    static void See(HeroItemData hero)
    {
        hero.IsNewOff();
        hero.LevelLightOff();
    }

    /// <summary>The player's heroes come first, then those whom he has yet to meet.</summary>
    async Task RefreshHeroItem()
    {
        IReadOnlyList<HeroItemData> owned = Account.Instance.HeroData.HeroItemList;
        var others = Database.Get<HeroDatabase>()!.Values.Where(hero => !hero.Ignore && !owned.Any(mine => mine.Guid == hero.Guid));
        cells = await Cells.Fill<OverseasHeroItem>(this, m_HeroScrollViewScrollRect.Content!, [.. owned, .. others]);
        foreach (OverseasHeroItem cell in cells)
            cell.CheckState(Selected);
        if (UIForms.Find("SupplyBoxUIForm") != null)
            await Cells.Add<SupplyBoxItem>(this, m_HeroScrollViewScrollRect.Content!);
        await Wait.Frame();
        ScrollToHero();
    }

    void Step(int by)
    {
        IReadOnlyList<HeroItemData> owned = Account.Instance.HeroData.HeroItemList;
        Select(owned[(owned.ToList().IndexOf(Selected) + by + owned.Count) % owned.Count]);
    }

    public void Select(HeroItemData hero)
    {
        if (hero == Selected)
            return;
        Sounds.Play(Sounds.Tab);
        See(hero);
        Selected = hero;
        Refresh();
        ScrollToHero();
    }

    void ScrollToHero()
    {
        if (cells.Find(cell => cell.Hero == Selected) is { } cell)
            m_HeroScrollViewScrollRect.ScrollTo(cell.Transform).Forget();
    }

    void Refresh()
    {
        HeroConfig hero = Database.Get<HeroDatabase>()!.Find(Selected.Guid)!;
        HeroSkinConfig? skin = hero.FindSkin(Selected.SkinGuid);
        foreach (OverseasHeroItem cell in cells)
            cell.CheckState(Selected);
        m_HeroNameTextRichText.Text = Text(skin?.Name ?? hero.Name);
        m_HeroTitleTextRichText.Text = Text(hero.TitleName);
        m_LevelTextRichText.Text = Ls("Hero.Level", Selected.HeroLevel);
        m_FeatureRichText.Text = Text(hero.AttributeText);
        m_HeroPictureFigure.Show(skin?.Figure ?? default);
        Pips.Show(m_Stars, Selected.HeroInfluenceLevel);
        Pips.Show(m_Pips, Selected.HeroProficiencyLevel, hero.OverseasHeroProficiencyConfigList.Count);
        m_Item.Show(Database.Get<WeaponDatabase>()!.Find(hero.WeaponParam.Guid));
        Bind.Sprite(this, m_OrnamentImage, Account.Instance.OrnamentData.GetHeroEquipedOrnament(Selected.Guid)?.IconReference ?? "ui/icons/plus");
        bool goes = Account.Instance.CurrentHeroGuidWithUnlock == Selected.Guid;
        m_HeroStateImageActiveRectTransform.Object.Active = goes;
        m_EnableHeroButton.Object.Active = !goes;
    }

    void EnableHero()
    {
        Sounds.Play("event:/UI/Button/Button-Enable-Hero");
        Account.Instance.CurrentHeroGuid = Selected.Guid;
        GameHost.Current.SaveAccount();
        GameHost.Current.ShowHero();
        Refresh();
    }
}

/// <summary>One hero of the list. Those who aren't here yet are only a shape.</summary>
public sealed class OverseasHeroItem : UIGroupBase
{
    [At("")] Button m_SelectButton;
    RectTransform m_HeroChoosedBgRectTransform;
    Image m_HeroIconImage;
    RectTransform m_LockIconRectTransform;
    RectTransform m_NewRectTransform;
    RichText m_HeroNameRichText;
    RectTransform m_StarsRectTransform;
    [At("Stars/Star_{0}")] Image[] m_Stars;

    OverseasHeroManageUIForm Form => (OverseasHeroManageUIForm)Parent;

    /// <summary>Null for a hero whom the player doesn't have.</summary>
    public HeroItemData? Hero { get; private set; }

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        Hero = userData as HeroItemData;
        m_SelectButton.Click += Press;
        m_StarsRectTransform.Object.Active = Hero != null;
        m_LockIconRectTransform.Object.Active = Hero == null;
        if (userData is HeroConfig stranger)
        {
            ShowFace(stranger, stranger.HeroSkinConfigs.FirstOrDefault());
            m_HeroIconImage.Color = SkiaSharp.SKColors.Black;
            m_SelectButton.Click += () => UIComponent.Current.Open<HeroPreviewUIForm>(userData: stranger);
        }
    }

    void Press()
    {
        if (Hero != null)
            Form.Select(Hero);
    }

    void ShowFace(HeroConfig hero, HeroSkinConfig? skin)
    {
        m_HeroNameRichText.Text = Text(hero.Name);
        Bind.Sprite(this, m_HeroIconImage, skin?.Portrait ?? default, fadeSeconds: 0);
    }

    public void CheckState(HeroItemData selected)
    {
        if (Hero == null)
            return;
        HeroConfig hero = Database.Get<HeroDatabase>()!.Find(Hero.Guid)!;
        ShowFace(hero, hero.FindSkin(Hero.SkinGuid));
        m_HeroChoosedBgRectTransform.Object.Active = Hero == selected;
        m_NewRectTransform.Object.Active = Hero != selected && (Hero.IsNew || Hero.LevelNew.Contains(true));
        Pips.Show(m_Stars, Hero.HeroInfluenceLevel);
    }
}

/// <summary>The way to those who come in crates.</summary>
public sealed class SupplyBoxItem : UIGroupBase
{
    [At("")] Button m_OpenButton;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_OpenButton.Click += static () => UIComponent.Current.Open(UIForms.Find("SupplyBoxUIForm")!);
    }
}
