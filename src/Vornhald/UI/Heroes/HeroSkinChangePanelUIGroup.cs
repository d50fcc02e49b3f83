namespace Vornhald.UI;

/// <summary>The wardrobe of a hero.</summary>
public sealed class HeroSkinChangePanelUIGroup : WindowUIGroup<HeroItemData>
{
    [At("Window/Picture")] Figure m_PictureFigure;
    [At("Window/SkinName")] RichText m_SkinNameRichText;
    [At("Window/SkinDesc")] RichText m_SkinDescRichText;
    [At("Window/SkinScrollView")] ScrollRect m_SkinScrollViewScrollRect;
    [At("Window/ChangePreview")] Button m_ChangePreviewButton;
    [At("Window/ComfirmButton")] Button m_ComfirmButton;
    [At("Window/UsingImage")] RectTransform m_UsingImageRectTransform;
    [At("Window/LockImage")] RichText m_LockImageRichText;

    HeroItemData hero = null!;
    HeroSkinConfig chosen = null!;
    List<OverseasHeroSkinItem> cells = [];
    bool movesAsInBattle;

    public override void OnInit()
    {
        base.OnInit();
        m_ComfirmButton.Click += Wear;
        m_ChangePreviewButton.Click += () =>
        {
            Sounds.Play(Sounds.Tab);
            Move(asInBattle: !movesAsInBattle);
        };
    }

    protected override async void OnOpen()
    {
        hero = Given;
        HeroConfig config = Content.Heroes.Find(hero.Guid)!;
        cells = [];
        SelectSkin(config.FindSkin(hero.SkinGuid) ?? config.HeroSkinConfigs[0]);
        cells = await OverseasHeroSkinItem.Fill(this, m_SkinScrollViewScrollRect.Content!,
            config.HeroSkinConfigs.Select(skin => (hero, skin)));
        SelectSkin(chosen);
    }

    public void SelectSkin(HeroSkinConfig skin)
    {
        chosen = skin;
        m_PictureFigure.Show(skin.Figure);
        Move(asInBattle: false);
        m_SkinNameRichText.Text = Text(skin.SkinName);
        m_SkinDescRichText.Text = Text(skin.Desc);
        bool owned = Account.Instance.HeroData.HasSkin(hero.Guid, skin.Guid), worn = hero.SkinGuid == skin.Guid;
        m_ComfirmButton.Object.Active = owned && !worn;
        m_UsingImageRectTransform.Object.Active = owned && worn;
        m_LockImageRichText.Object.Active = !owned;
        m_LockImageRichText.Text = Unlocking.Condition(skin.LockStateConfig) ?? Text("Forms/Hero.LookLocked");
        foreach (OverseasHeroSkinItem cell in cells)
            cell.HighLight(cell.Skin == skin);
    }

    /// <summary>Lets the hero stand for his portrait, or run as he will at night.</summary>
    void Move(bool asInBattle)
    {
        movesAsInBattle = asInBattle;
        m_PictureFigure.Loop(asInBattle ? "walk" : "idle", asInBattle ? 0.6f : 1.7f);
    }

    void Wear()
    {
        if (!Account.Instance.HeroData.HasSkin(hero.Guid, chosen.Guid))
            return;
        Sounds.Play("event:/UI/Button/Button-Enable-Hero");
        hero.SetSkin(chosen.Guid);
        GameHost.Current.SaveAccount();
        SelectSkin(chosen);
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        GameHost.Current.ShowHero();
    }
}

public sealed class OverseasHeroSkinItem : Cell<(HeroItemData, HeroSkinConfig)>
{
    [At("")] Button m_SelectButton;
    Image m_HeroIconImage;
    RectTransform m_MaskRectTransform;
    RectTransform m_HighLightRectTransform;

    HeroSkinChangePanelUIGroup Panel => (HeroSkinChangePanelUIGroup)Parent;

    public HeroSkinConfig Skin { get; private set; } = null!;

    public override void OnInit()
    {
        base.OnInit();
        (HeroItemData hero, HeroSkinConfig skin) = Given;
        Skin = skin;
        Bind.Sprite(this, m_HeroIconImage, skin.Portrait);
        m_MaskRectTransform.Object.Active = !Account.Instance.HeroData.HasSkin(hero.Guid, skin.Guid);
        m_SelectButton.Click += () =>
        {
            Sounds.Play("event:/UI/Button/Button-MenuItem");
            Panel.SelectSkin(skin);
        };
    }

    public void HighLight(bool on) => m_HighLightRectTransform.Object.Active = on;
}
