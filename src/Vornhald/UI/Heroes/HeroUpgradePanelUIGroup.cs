namespace Vornhald.UI;

/// <summary>Gives a hero things to learn from. What they bring shows before they are gone.</summary>
public sealed class HeroUpgradePanelUIGroup : WindowUIGroup<HeroItemData>, ITakesExp
{
    [At("Window/HeroName")] RichText m_HeroNameRichText;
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

    static HeroDatabase Heroes => Content.Heroes;

    /// <summary>Whether the hero would learn anything from one more.</summary>
    public bool HasRoom { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.Click += Confirm;
        m_ConfirmButton.DimUnless(() => ExpItem.Sum(cells) > 0);
    }

    protected override async void OnOpen()
    {
        hero = Given;
        cells = [];
        m_HeroNameRichText.Text = Text(Heroes.Find(hero.Guid)!.Name);
        RefreshUpgradePreview();
        CharacterExpMaterial[] owned = [.. ExpItem.Owned<CharacterExpMaterial>()];
        m_TipNoMaterialRectTransform.Object.Active = owned.Length == 0;
        m_ConfirmButton.Interactable = owned.Length > 0;
        cells = await HeroExpMaterialItem.Fill(this, m_ExpItemScrollViewScrollRect.Content!, owned);
        RefreshUpgradePreview();
    }

    /// <summary>Where so much more experience would lead; never beyond the next breakthrough.</summary>
    (int Level, int Exp, OverseasHeroLevelConfig? Row) Climb(int added)
    {
        int exp = hero.HeroExp + added;
        OverseasHeroLevelConfig? row = hero.Row;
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
        (int level, int exp, OverseasHeroLevelConfig? row) = Climb(ExpItem.Sum(cells));
        int needed = Heroes.ExpToLeave(row);
        if (exp > needed && ExpItem.PutBack(cells, exp - needed))
            (level, exp, row) = Climb(ExpItem.Sum(cells));
        OverseasHeroProperty now = Heroes.GetOverseasHeroProperty(hero.Guid, hero.Breakthroughs, hero.HeroLevel);
        OverseasHeroProperty then = Heroes.GetOverseasHeroProperty(hero.Guid, hero.Breakthroughs, level);
        m_Hp.Show(now.Hp, then.Hp - now.Hp);
        m_Attack.Show(now.Attack, then.Attack - now.Attack);
        m_Defence.Show(now.Defense, then.Defense - now.Defense);
        m_Speed.Show(now.Speed, then.Speed - now.Speed);
        string gain = level > hero.HeroLevel ? " " + TextMarks.Highlighted($"+{level - hero.HeroLevel}") : "";
        m_LevelTextRichText.Text = Ls("Hero.Level", hero.FullLevel) + gain;
        m_ExpTextRichText.Text = (needed < 1 ? Ls("Hero.Max") : $"{Math.Min(exp, needed).InDigits()}/{needed.InDigits()}")
            + (exp > needed ? $" <color=#FF9F8C>{Ls("Hero.TooMuch", (exp - needed).InDigits())}</color>" : "");
        m_ProgressImage.Fill(needed < 1 ? 1 : Math.Min(1, (float)exp / needed), 0.1f).Forget();
        // On the last row before a breakthrough there is room only until it is full.
        HasRoom = exp < needed;
        foreach (HeroExpMaterialItem cell in cells)
            cell.Refresh();
    }

    void Confirm()
    {
        if (ExpItem.Sum(cells) == 0)
        {
            RightTips.ShowTips(Ls("NoneMaterialSelect"));
            return;
        }
        if (!ExpItem.Use(cells, exp => hero.AddHeroExp(exp)))
            return;
        Sounds.Play("event:/UI/Button/Button-Hold");
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Close();
    }
}

/// <summary>Something to learn from.</summary>
public sealed class HeroExpMaterialItem : ExpItem;
