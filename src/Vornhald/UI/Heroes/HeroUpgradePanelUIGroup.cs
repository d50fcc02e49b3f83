namespace Vornhald.UI;

/// <summary>Gives a hero things to learn from. What they bring shows before they are gone.</summary>
public sealed class HeroUpgradePanelUIGroup : WindowUIGroup
{
    [At("Window/LevelText")] RichText m_LevelTextRichText;
    [At("Window/ExpText")] RichText m_ExpTextRichText;
    [At("Window/LevelProgress/Fill")] Image m_ProgressImage;
    [At("Window/PlayerFigure/Hp")] StatRow m_Hp;
    [At("Window/PlayerFigure/Attack")] StatRow m_Attack;
    [At("Window/PlayerFigure/Defence")] StatRow m_Defence;
    [At("Window/PlayerFigure/Speed")] StatRow m_Speed;
    [At("Window/ExpItemScrollView")] ScrollRect m_ExpItemScrollViewScrollRect;
    [At("Window/TipNoMaterial")] RectTransform m_TipNoMaterialRectTransform;
    [At("Window/ConfirmButton")] Button m_ConfirmButton;

    HeroItemData hero = null!;
    List<HeroExpMaterialItem> cells = [];

    static HeroDatabase Heroes => Database.Get<HeroDatabase>()!;

    /// <summary>Whether the hero would learn anything from one more.</summary>
    public bool HasRoom { get; private set; }

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ConfirmButton.Click += Confirm;
    }

    protected override async void OnOpen(object? userData)
    {
        hero = (HeroItemData)userData!;
        cells = [];
        RefreshUpgradePreview();
        CharacterExpMaterial[] owned = [.. Database.Get<MaterialBaseDatabase>()!.GetMaterials<CharacterExpMaterial>()
            .Where(static material => Account.Instance.MaterialPackData.GetMaterialCount(material.Guid) > 0)];
        m_TipNoMaterialRectTransform.Object.Active = owned.Length == 0;
        cells = await Cells.Fill<HeroExpMaterialItem>(this, m_ExpItemScrollViewScrollRect.Content!, owned);
        RefreshUpgradePreview();
    }

    /// <summary>Where so much more experience would lead; never beyond the next breakthrough.</summary>
    (int Level, int Exp, OverseasHeroLevelConfig? Row) Climb(int added)
    {
        int exp = hero.HeroExp + added;
        OverseasHeroLevelConfig? row = Heroes.GetLevelConfig(hero.HeroInfluenceLevel, hero.HeroLevel);
        while (row != null && exp >= row.NeedExp
            && Heroes.GetNextLevelConfig(row.InfluenceLevel, row.Level) is { } next && next.InfluenceLevel == row.InfluenceLevel)
        {
            exp -= row.NeedExp;
            row = next;
        }
        return (row?.Level ?? hero.HeroLevel, exp, row);
    }

    public void RefreshUpgradePreview()
    {
        int added = cells.Sum(static cell => cell.Count * cell.Material.Exp);
        (int level, int exp, OverseasHeroLevelConfig? row) = Climb(added);
        OverseasHeroProperty now = Heroes.GetOverseasHeroProperty(hero.Guid, hero.HeroInfluenceLevel, hero.HeroLevel);
        OverseasHeroProperty then = Heroes.GetOverseasHeroProperty(hero.Guid, hero.HeroInfluenceLevel, level);
        m_Hp.Show(now.Hp, then.Hp - now.Hp);
        m_Attack.Show(now.Attack, then.Attack - now.Attack);
        m_Defence.Show(now.Defense, then.Defense - now.Defense);
        m_Speed.Show(now.Speed, then.Speed - now.Speed);
        string gain = level > hero.HeroLevel ? $" <color=#FFC23D>+{level - hero.HeroLevel}</color>" : "";
        m_LevelTextRichText.Text = Ls("Hero.Level", hero.HeroLevel) + gain;
        int needed = row?.NeedExp ?? 0;
        m_ExpTextRichText.Text = needed < 1 ? Ls("Hero.Max") : $"{exp}/{needed}";
        m_ProgressImage.Fill(needed < 1 ? 1 : Math.Min(1, (float)exp / needed), 0.1f).Forget();
        // On the last row before a breakthrough there is room only until it is full.
        HasRoom = exp < needed;
        foreach (HeroExpMaterialItem cell in cells)
            cell.Refresh();
    }

    void Confirm()
    {
        int total = cells.Sum(static cell => cell.Count * cell.Material.Exp);
        if (total == 0)
        {
            RightTips.ShowTips(Ls("NoneMaterialSelect"));
            return;
        }
        if (!Deal.Run(new Price([.. cells.Select(static cell => (cell.Material.Guid, cell.Count))]), [], () => hero.AddHeroExp(total)))
            return;
        Sounds.Play("event:/UI/Button/Button-Hold");
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Close();
    }
}

/// <summary>Something to learn from. A press adds one, a long press many.</summary>
public sealed class HeroExpMaterialItem : UIGroupBase
{
    const float LongPress = 0.5f;

    Image m_IconImage;
    [At("")] Button m_SelectButton;
    Button m_RemoveButton;
    RichText m_CountRichText;
    RichText m_ExpRichText;
    RectTransform m_HighLightRectTransform;

    HeroUpgradePanelUIGroup Panel => (HeroUpgradePanelUIGroup)Parent;
    int owned;
    float held;

    public CharacterExpMaterial Material { get; private set; } = null!;
    public int Count { get; private set; }

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        Material = (CharacterExpMaterial)userData!;
        owned = Account.Instance.MaterialPackData.GetMaterialCount(Material.Guid);
        Bind.Sprite(this, m_IconImage, Material.IconReference);
        m_ExpRichText.Text = $"+{Material.Exp}";
        m_RemoveButton.Click += () => Change(-1);
        m_SelectButton.Click += () =>
        {
            if (held < LongPress)
                Change(1);
        };
        Refresh();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        held = m_SelectButton.IsPressed ? held + Time.UnscaledDelta : 0;
        if (held >= LongPress)
            Change(1);
    }

    void Change(int by)
    {
        if (by > 0 && (Count >= owned || !Panel.HasRoom))
            return;
        Count += by;
        Sounds.Play(by > 0 ? "event:/UI/Button/Button-Enable" : Sounds.Error);
        Panel.RefreshUpgradePreview();
    }

    public void Refresh()
    {
        m_CountRichText.Text = Count > 0 ? $"<color=#FFC23D>{Count}</color>/{owned}" : $"{owned}";
        m_HighLightRectTransform.Object.Active = m_RemoveButton.Object.Active = Count > 0;
    }
}
