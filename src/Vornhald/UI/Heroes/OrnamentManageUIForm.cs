namespace Vornhald.UI;

/// <summary>All ornaments, and what one hero makes of them: put on, taken off, improved, taken apart.</summary>
public sealed class OrnamentManageUIForm : PageUIForm<HeroItemData>, IOrnamentList
{
    RichText m_CoinRichText;
    RectTransform m_MaterialAreaRectTransform;
    Figure m_HeroFigure;
    RectTransform m_WornRectTransform;
    [At("MainPanel/Worn/Icon")] Image m_WornIconImage;
    RichText m_EquipedHeroTextRichText;
    [At("MainPanel/Paper")] RectTransform m_PaperRectTransform;
    Image m_SelectedOrnamentBgImage;
    Image m_SelectedOrnamentIconImage;
    [At("MainPanel/Paper/OrnamentNameArea/OrnamentName")] RichText m_OrnamentNameRichText;
    RichText m_OrnamentTypeRichText;
    RichText m_OrnamentDescRichText;
    Button m_EquipButtonButton;
    Button m_RemoveButtonButton;
    RectTransform m_WorkRectTransform;
    Button m_UpgradeButtonButton;
    Button m_DecomposeButtonButton;
    RectTransform m_HeadRectTransform;
    RichText m_CountRichText;
    Button m_BatchDecomposeButtonButton;
    [At("GridView/Content")] VirtualGrid m_Cells;
    [At("GridView/Content/OrnamentItemCell")] Template m_CellTemplate;
    RectTransform m_EmptyTipRectTransform;
    Button m_GotoGetButtonButton;
    OrnamentUpgradePanelUIGroup m_OrnamentUpgradePanel;
    OrnamentDecomposePanelUIGroup m_OrnamentDecomposePanel;
    OrnamentBatchListUIGroup m_BatchDecomposeButtonList;
    BatchDecomposePanelUIGroup m_BatchDecomposePanel;

    HeroItemData hero = null!;

    static OrnamentData Data => Account.Instance.OrnamentData;
    static HeroDatabase Heroes => Content.Heroes;

    public IReadOnlyList<OrnamentItemData> Ornaments { get; private set; } = [];
    public OrnamentItemData? Selected { get; private set; }
    protected override string ChosenMark => "SelectedBg";
    protected internal override void GoOnFrom(PageUIForm before) => RefreshMainPanel(((OrnamentManageUIForm)before).Selected);

    public override void OnInit()
    {
        base.OnInit();
        hero = Given;
        m_HeroFigure.Show(Heroes.Find(hero.Guid)?.FindSkin(hero.SkinGuid)?.Figure ?? default);
        m_Cells.MakeCell = () => UIGroups.Add<OrnamentItemCell>(m_CellTemplate.Make(m_Cells.Object), parent: this);
        m_EquipButtonButton.Click += Equip;
        m_RemoveButtonButton.Click += Remove;
        m_UpgradeButtonButton.Click += () => Work(m_OrnamentUpgradePanel, Selected!.GetOrnamentConfig()?.GetUpgradeTarget() == null ? "Ornaments.IsBest"
            : null);
        m_DecomposeButtonButton.Click += () => Work(m_OrnamentDecomposePanel);
        m_BatchDecomposeButtonButton.Click += () => m_BatchDecomposeButtonList.Open();
        m_GotoGetButtonButton.Object.Active = Openings.IsOpen<SupplyBoxUIForm>();
        m_GotoGetButtonButton.Do(async () =>
        {
            await UIComponent.Current.Visit<SupplyBoxUIForm>(Released);
            RefreshMainPanel();
        });
        RefreshMainPanel();
    }

    /// <summary>
    /// What somebody wears comes first, then what is made for few, then the best. Among these, content has last what helps in one place only.
    /// </summary>
    /// <param name="chosen">Null for the first one.</param>
    public void RefreshMainPanel(OrnamentItemData? chosen = null)
    {
        Ornaments = [.. from item in Data.OrnamentItemList
                        let config = item.GetOrnamentConfig()
                        where config != null
                        orderby item.IsWorn descending, config.Exclusive descending, config.Rarity descending, Content.Ornaments.Values.IndexOf(config)
                        select item];
        Selected = chosen ?? Ornaments.FirstOrDefault();
        bool any = Selected != null;
        m_PaperRectTransform.Object.Active = m_WorkRectTransform.Object.Active = m_HeadRectTransform.Object.Active = any;
        m_BatchDecomposeButtonButton.Object.Active = any;
        m_EmptyTipRectTransform.Object.Active = !any;
        m_CountRichText.Text = $"{TextMarks.Highlighted($"{Ornaments.Count}")} / 999";
        m_CoinRichText.Text = Account.Instance.Coin.Value.InDigits();
        OrnamentMaterial.Fill(this, m_MaterialAreaRectTransform,
            Content.Materials.GetMaterials<CommonMaterial>().Where(static material => material.IsOrnamentMaterial)).Forget();
        m_Cells.Count = Ornaments.Count;
        Refresh();
    }

    void IOrnamentList.Press(OrnamentItemData ornament)
    {
        Selected = ornament;
        Refresh();
    }

    void Refresh()
    {
        m_Cells.Rebind();
        OrnamentConfig? worn = Data.GetHeroEquippedOrnament(hero.Guid);
        m_WornRectTransform.Object.Active = worn != null;
        Bind.Sprite(this, m_WornIconImage, worn?.IconReference ?? default);
        m_EquipedHeroTextRichText.Text = Ls("Ornaments.Wears", Text(worn?.Name ?? default));
        if (Selected?.GetOrnamentConfig() is not { } ornament)
            return;
        Bind.Sprite(this, m_SelectedOrnamentBgImage, Content.Ornaments.GetSprite(ornament.Rarity), fadeSeconds: 0);
        Bind.Sprite(this, m_SelectedOrnamentIconImage, ornament.IconReference);
        m_OrnamentNameRichText.Text = Text(ornament.Name);
        m_OrnamentTypeRichText.Text = ornament.CanEquipHero.Count == 0 ? OrnamentBar.RarityOf(ornament)
            : Ls("Ornaments.OnlyFor", string.Join(Ls("Ornaments.And"), ornament.CanEquipHero.Select(static guid => Text(Heroes.Find(guid)?.Name ?? default))));
        m_OrnamentDescRichText.Text = TextMarks.ReplaceHighlight(Text(ornament.Desc));
        bool isMine = Selected.HeroGuid == hero.Guid;
        m_EquipButtonButton.Object.Active = !isMine;
        m_RemoveButtonButton.Object.Active = isMine;
    }

    void Equip()
    {
        OrnamentConfig ornament = Selected!.GetOrnamentConfig()!;
        if (ornament.CanEquipHero.Count > 0 && !ornament.CanEquipHero.Contains(hero.Guid))
            RightTips.ShowTips(Ls("Ornaments.DoesNotFit"));
        else if (Heroes.Find(Selected.HeroGuid) is { } other)
            UniversalDialogData.Create(Ls("Ornaments.Taken"), Ls("Ornaments.TakenText", Text(ornament.Name), Text(other.Name)))
                .AddBtn(Ls("Ornaments.TakeIt"), PutOn).AddCancelBtn();
        else
        {
            Account.Instance.AddTaskProgress("EquipOrnament", 1);
            PutOn();
        }
    }

    /// <summary>Puts the ornament on this hero, also if another one wears it.</summary>
    void PutOn()
    {
        Data.RemoveEquippedOrnament(hero.Guid);
        OrnamentData.EquipOrnament(hero.Guid, Selected!);
        Changed();
    }

    void Remove()
    {
        Data.RemoveEquippedOrnament(hero.Guid);
        Changed();
    }

    void Changed()
    {
        GameHost.Current.SaveAccount();
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Refresh();
    }

    /// <summary>Nobody works on what somebody wears.</summary>
    void Work(WindowUIGroup<OrnamentItemData> panel, string? obstacle = null)
    {
        if (obstacle == null && Selected!.IsWorn)
            obstacle = "Ornaments.IsWorn";
        if (obstacle != null)
            RightTips.ShowTips(Ls(obstacle));
        else
            panel.Open(Selected!);
    }

    internal void OpenBatch(List<OrnamentItemData> ornaments) => m_BatchDecomposePanel.Open(ornaments);
}

/// <summary>Shows ornaments in a grid.</summary>
interface IOrnamentList
{
    IReadOnlyList<OrnamentItemData> Ornaments { get; }
    OrnamentItemData? Selected { get; }
    void Press(OrnamentItemData ornament);
}

/// <summary>An ornament of a grid, with the head of whoever wears it.</summary>
public sealed class OrnamentItemCell : UIGroupBase, IScrollCell
{
    [At("")] Button m_SelectButton;
    RectTransform m_SelectedBgRectTransform;
    Image m_OrnamentBgImage;
    Image m_OrnamentIconImage;
    RichText m_OrnamentNameRichText;
    RectTransform m_HeroIconRectTransform;
    [At("HeroIcon/Inside/Head")] Image m_HeadImage;

    IOrnamentList List => (IOrnamentList)Parent;
    OrnamentItemData ornament = null!;

    SceneObject IScrollCell.Object => SceneObject;

    public override void OnInit()
    {
        base.OnInit();
        m_SelectButton.Click += () => List.Press(ornament);
    }

    public void UpdateContent(int index)
    {
        ornament = List.Ornaments[index];
        OrnamentConfig config = ornament.GetOrnamentConfig()!;
        Bind.Sprite(this, m_OrnamentBgImage, Content.Ornaments.GetSprite(config.Rarity), fadeSeconds: 0);
        Bind.Sprite(this, m_OrnamentIconImage, config.IconReference);
        m_OrnamentNameRichText.Text = Text(config.Name);
        m_SelectedBgRectTransform.Object.Active = ornament == List.Selected;
        HeroSkinConfig? wearer = Account.Instance.HeroData.GetHeroItemData(ornament.HeroGuid) is { } hero
            ? Content.Heroes.Find(hero.Guid)?.FindSkin(hero.SkinGuid) : null;
        m_HeroIconRectTransform.Object.Active = wearer != null;
        Bind.Sprite(this, m_HeadImage, wearer?.Portrait ?? default, fadeSeconds: 0);
    }

    public void UpdatePosition(float position) { }
}

/// <summary>How much the player has of something that improving takes.</summary>
public sealed class OrnamentMaterial : Cell<MaterialBase>
{
    Image m_IconImage;
    Image m_RarityImage;
    RichText m_CountRichText;
    [At("")] SpriteList m_Frames;

    public override void OnInit()
    {
        base.OnInit();
        MaterialBase material = Given;
        Bind.Sprite(this, m_IconImage, material.IconReference, fadeSeconds: 0);
        m_RarityImage.Sprite = m_Frames.Sprites[(int)material.PropRarity % m_Frames.Sprites.Count];
        m_CountRichText.Text = Account.Instance.MaterialPackData.GetMaterialCount(material.Guid).InDigits();
    }
}

/// <summary>An ornament with its words.</summary>
public sealed class OrnamentBar : UIGroupBase
{
    Image m_BgImage;
    [At("Bg/Icon")] Image m_IconImage;
    RichText m_RarityRichText;
    RichText m_NameRichText;
    RichText m_DescRichText;

    internal static string RarityOf(OrnamentConfig ornament) => Ls($"Ornaments.{ornament.Rarity}");

    public void Show(OrnamentConfig ornament)
    {
        Bind.Sprite(this, m_BgImage, Content.Ornaments.GetSprite(ornament.Rarity), fadeSeconds: 0);
        Bind.Sprite(this, m_IconImage, ornament.IconReference, fadeSeconds: 0);
        m_RarityRichText.Text = RarityOf(ornament);
        m_NameRichText.Text = Text(ornament.Name);
        m_DescRichText.Text = TextMarks.ReplaceHighlight(Text(ornament.Desc));
    }
}
