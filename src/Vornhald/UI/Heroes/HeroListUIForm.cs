namespace Vornhald.UI;

/// <summary>
/// All heroes in a row, and the chosen one in full with his weapon, his looks and his ornament. Each edition adds what it
/// tells about him.
/// </summary>
public abstract class HeroListUIForm : PageUIForm
{
    ScrollRect m_HeroScrollViewScrollRect;
    Figure m_HeroPictureFigure;
    [At("HeroOverviewPanel/HeroNameText")] RichText m_HeroNameTextRichText;
    Item m_Item;
    RectTransform m_HeroStateImageActiveRectTransform;
    Button m_EnableHeroButton;
    Button m_HeroChangeSkinButtonButton;
    Button m_OrnamentButton;
    [At("HeroPreview/OrnamentButton/Icon")] Image m_OrnamentImage;
    [At("HeroPreview/OrnamentButton/Label")] RichText m_OrnamentRichText;
    [At("HeroPreview/OrnamentButton/New")] SceneObject m_OrnamentNew;
    HeroSkinChangePanelUIGroup m_HeroSkinChangePanel;

    List<OverseasHeroItem> cells = [];

    /// <summary>Always one that the player has.</summary>
    public HeroItemData Selected { get; private set; } = null!;

    protected static HeroConfig ConfigOf(HeroItemData hero) => Content.Heroes.Find(hero.Guid)!;

    protected override string ChosenMark => "HeroChoosedBg";
    protected internal override void GoOnFrom(PageUIForm before) => Select(((HeroListUIForm)before).Selected);

    /// <summary>Who stands before the player as he comes in.</summary>
    protected virtual HeroItemData? First => Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuidWithUnlock);

    public override void OnInit()
    {
        Selected = First ?? Account.Instance.HeroData.HeroItemList[0];
        base.OnInit();
        m_EnableHeroButton.Click += () => TakeAlong(Selected.Guid);
        m_HeroChangeSkinButtonButton.Click += () => m_HeroSkinChangePanel.Open(Selected);
        m_OrnamentButton.Do(() => GoOnAfter(OrnamentManageUIForm.Visit(Selected, Released)));
        RegisterUIMessageReceiver(UIMessageKey.RefreshHeroManageUIForm, Refresh);
        Selected.IsNewOff();
        RefreshHeroItem().Forget();
        Refresh();
    }

    /// <summary>The player's heroes come first, then those whom he has yet to meet.</summary>
    internal static IEnumerable<HeroConfig> Everybody
    {
        get
        {
            IReadOnlyList<HeroItemData> owned = Account.Instance.HeroData.HeroItemList;
            HeroDatabase heroes = Content.Heroes;
            return [.. owned.Select(mine => heroes.Find(mine.Guid)!),
                .. heroes.Values.Where(hero => !hero.Ignore && !owned.Any(mine => mine.Guid == hero.Guid))];
        }
    }

    protected async Task RefreshHeroItem()
    {
        cells = await OverseasHeroItem.Fill(this, m_HeroScrollViewScrollRect.Content!, Everybody);
        foreach (OverseasHeroItem cell in cells)
            cell.CheckState(Selected);
        await AfterHeroes(m_HeroScrollViewScrollRect.Content!);
        await Wait.Frame();
        ScrollToHero();
    }

    /// <summary>Elsewhere the player may find what helps one of his heroes on, or meet somebody, who is the chosen one then.</summary>
    protected async Task GoOnAfter(Task visit)
    {
        HeroItemData[] before = [.. Account.Instance.HeroData.HeroItemList];
        await visit;
        Refresh();
        if (Account.Instance.HeroData.HeroItemList.Except(before).LastOrDefault() is not { } met)
            return;
        await RefreshHeroItem();
        Select(met);
    }

    /// <summary>Adds what else stands in the row, behind the heroes.</summary>
    protected virtual Task AfterHeroes(RectTransform row) => Task.CompletedTask;

    public void Select(HeroItemData hero)
    {
        if (hero == Selected)
            return;
        Sounds.Play(Sounds.Tab);
        hero.IsNewOff();
        Selected = hero;
        Refresh();
        ScrollToHero();
    }

    /// <summary>Somebody who isn't here yet was pressed.</summary>
    public abstract void Meet(HeroConfig stranger);

    void ScrollToHero()
    {
        if (cells.Find(cell => cell.Hero == Selected) is { } cell)
            m_HeroScrollViewScrollRect.ScrollTo(cell.Transform).Forget();
    }

    protected virtual void Refresh()
    {
        HeroConfig hero = ConfigOf(Selected);
        HeroSkinConfig? skin = hero.FindSkin(Selected.SkinGuid);
        foreach (OverseasHeroItem cell in cells)
            cell.CheckState(Selected);
        m_HeroNameTextRichText.Text = Text(skin?.Name ?? hero.Name);
        m_HeroPictureFigure.Show(skin?.Figure ?? default);
        m_Item.Show(Content.Weapons.Find(hero.WeaponParam.Guid));
        OrnamentConfig? worn = Account.Instance.OrnamentData.GetHeroEquippedOrnament(Selected.Guid);
        Bind.Sprite(this, m_OrnamentImage, worn?.IconReference ?? "ui/icons/plus");
        m_OrnamentRichText.Text = Text(worn?.Name ?? "Forms/Ornaments.One");
        m_OrnamentNew.Active = Account.Instance.OrnamentData.HasOneFor(Selected.Guid);
        bool goes = Account.Instance.CurrentHero == hero; // nobody of these, while somebody is here for one night
        m_HeroStateImageActiveRectTransform.Object.Active = goes;
        m_EnableHeroButton.Object.Active = !goes;
    }

    /// <summary>Chooses the hero who goes out tonight.</summary>
    internal void TakeAlong(Guid hero)
    {
        Sounds.Play("event:/UI/Button/Button-Enable-Hero");
        Account.Instance.CurrentHeroGuid = hero;
        GameHost.Current.SaveAccount();
        GameHost.Current.ShowHero();
        Refresh();
    }
}

/// <summary>One hero of the list. Those who aren't here yet are only a shape, until they have been earned and wait to be let in.</summary>
public sealed class OverseasHeroItem : Cell<HeroConfig>
{
    [At("")] Button m_SelectButton;
    RectTransform m_HeroChoosedBgRectTransform;
    Image m_HeroIconImage;
    RectTransform m_LockIconRectTransform;
    RectTransform m_NewRectTransform;
    RichText m_HeroNameRichText;
    RectTransform m_WaitingRectTransform;
    RectTransform m_StarsRectTransform;
    [At("Stars/Star_{0}")] Image[] m_Stars;

    HeroListUIForm Form => (HeroListUIForm)Parent;

    /// <summary>Null for a hero whom the player doesn't have.</summary>
    public HeroItemData? Hero { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        Hero = Account.Instance.HeroData.GetHeroItemData(Given.Guid);
        m_SelectButton.Click += Press;
        m_StarsRectTransform.Object.Active = Hero != null;
        bool waits = HeroPreviewUIForm.Waits(Given);
        m_WaitingRectTransform.Object.Active = m_NewRectTransform.Object.Active = waits;
        m_LockIconRectTransform.Object.Active = Hero == null && !waits;
        if (Hero == null)
        {
            ShowFace(Given, Given.HeroSkinConfigs.FirstOrDefault());
            if (!waits)
                m_HeroIconImage.Color = SkiaSharp.SKColors.Black;
            m_SelectButton.Click += () => Form.Meet(Given);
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
        HeroConfig hero = Content.Heroes.Find(Hero.Guid)!;
        ShowFace(hero, hero.FindSkin(Hero.SkinGuid));
        m_HeroChoosedBgRectTransform.Object.Active = Hero == selected;
        m_NewRectTransform.Object.Active = Hero != selected && Hero.IsReady;
        Pips.Show(m_Stars, Hero.Breakthroughs);
    }
}
