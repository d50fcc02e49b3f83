namespace Vornhald.UI;

/// <summary>A screen that has improvements to choose from.</summary>
interface IImprovements
{
    GlobalEnhancementConfig Selected { get; }
    void Select(GlobalEnhancementConfig improvement);
    bool IsLocked(GlobalEnhancementConfig improvement);

    /// <summary>The chosen one gets a level, if the player has what it costs.</summary>
    static void Raise(IImprovements form, Price price, Action? mark = null)
    {
        GlobalEnhancementConfig chosen = form.Selected;
        if (!Deal.Run(price, [], () =>
            {
                mark?.Invoke();
                Account.Instance.GlobalEnhancementData.UpgradeLevel(chosen.Guid);
                Account.Instance.AddTaskProgress("Brand", 1);
            }))
            return;
        Sounds.Play("event:/UI/Button/Button-GetBrand");
        form.Select(chosen);
    }

    /// <summary>The chosen one loses a level, if the player is content with what he gets for it.</summary>
    static async Task Lower(IImprovements form, int refund)
    {
        GlobalEnhancementConfig chosen = form.Selected;
        if (!await Dialogs.Ask(Ls("GlobalUI.RemoveUpgrade"), Ls("GlobalUI.RemoveUpgradeText", refund), Ls("Confirm")))
            return;
        Deal.Run(default, [], () =>
        {
            Account.Instance.GlobalEnhancementData.BackLevel(chosen.Guid);
            Account.Instance.AddCoin(refund);
        });
        Sounds.Play("event:/UI/Button/Button-RemoveBrand");
        form.Select(chosen);
    }
}

/// <summary>What is bought once and works in every battle. Each row opens when the one below it is good enough.</summary>
public sealed class GlobalEnhancementOverSeaUIForm : PageUIForm, IImprovements
{
    ScrollRect m_ScrollViewScrollRect;
    Image m_SkillIconImage;
    RichText m_SkillNameRichText;
    RichText m_SkillEffectRichText;
    [At("SkillDetail/Pips/Pip_{0}")] Image[] m_Pips;
    RectTransform m_CostsRectTransform;
    Button m_UpGradeButton;
    Button m_LowerButton;
    RichText m_LockedRichText;
    RichText m_CoinRichText;
    Button m_PreviewButton;
    PreviewPageUIGroup m_PreviewPage;

    List<EnhancementGrade> rows = [];

    static GlobalEnhancementData Levels => Account.Instance.GlobalEnhancementData;
    static List<SkillGradeInfo> Grades => Content.HouseRules.LevelConfig;
    /// <summary>The last row that is open.</summary>
    static int Highest => Grades.FindLastIndex(static grade => !GlobalEnhancementData.IsLocked(grade.Skills[0].Value!));

    public GlobalEnhancementConfig Selected { get; private set; } = null!;
    protected override string ChosenMark => "beingElect";
    protected internal override void GoOnFrom(PageUIForm before) => Select(((GlobalEnhancementOverSeaUIForm)before).Selected);
    bool IImprovements.IsLocked(GlobalEnhancementConfig improvement) => GlobalEnhancementData.IsLocked(improvement);

    public override void OnInit()
    {
        base.OnInit();
        m_UpGradeButton.Do(async () =>
        {
            Price price = new(Needs(Selected));
            if (Selected.Guid == GlobalEnhancementConfig.Difficulty && !(Deal.CanAfford(price) && await AskForTide()))
                return;
            int before = Highest;
            IImprovements.Raise(this, price);
            if (Highest > before)
                ShowHighest().Forget();
            await Wait.Seconds(UiPointer.Glance, Released); // the next level has a price of its own
        });
        m_LowerButton.Do(() => IImprovements.Lower(this, Selected.CoinCost / 2));
        m_PreviewButton.Click += () => m_PreviewPage.Open();
        RegisterUIMessageReceiver(UIMessageKey.LessonGift, () => Select(Selected));
        ShowRows().Forget();
        GlobalEnhancementConfig[] open = [.. Grades.Take(Highest + 1).Reverse().SelectMany(static grade => grade.Skills).Select(static skill => skill.Value!)
            .Where(static skill => skill.Guid != GlobalEnhancementConfig.Difficulty)];
        Select(open.FirstOrDefault(static skill => Levels.GetLevel(skill.Guid) < skill.MaxLevel - 1) ?? open[0]);
    }

    /// <summary>Nobody makes all his nights harder by mistake.</summary>
    Task<bool> AskForTide() => Dialogs.Ask(Text(Selected.Name), Ls("Enhancement.HarderNights", Text(Selected.GetLevelDesc(Levels.GetLevel(Selected.Guid) + 1))),
        Ls("Enhancement.Harder"));

    /// <summary>Shows the rows of improvements, the lowest at the bottom, and scrolls to the player's own.</summary>
    async Task ShowRows()
    {
        rows = await EnhancementGrade.Fill(this, m_ScrollViewScrollRect.Content!, Grades.AsEnumerable().Reverse());
        await Wait.Frame();
        await ShowHighest();
    }

    Task ShowHighest() => rows.Count == 0 ? Task.CompletedTask : m_ScrollViewScrollRect.ScrollTo(rows[^(Highest + 1)].Transform);

    public void Select(GlobalEnhancementConfig skill)
    {
        Selected = skill;
        m_CoinRichText.Text = Account.Instance.Coin.Value.InDigits();
        SendUIMessage(UIMessageKey.RefreshGlobalEnhancementSkill);
        bool isLocked = GlobalEnhancementData.IsLocked(skill);
        int level = Levels.GetLevel(skill.Guid), highest = skill.MaxLevel - 1;
        Bind.Sprite(this, m_SkillIconImage, skill.IconReference);
        m_SkillNameRichText.Text = Text(skill.Name);
        bool isDone = !isLocked && level >= highest;
        m_SkillEffectRichText.Text = isDone ? "" : isLocked ? Text(skill.GetLevelDesc(1))
            : Ls("Enhancement.Next", Text(skill.GetLevelDesc(level)), Text(skill.GetLevelDesc(level + 1)));
        Pips.Show(m_Pips, level, highest);
        m_UpGradeButton.Object.Active = m_CostsRectTransform.Object.Active = !isLocked && !isDone;
        m_UpGradeButton.DimUnlessAffordable(new Price(Needs(skill)));
        m_LowerButton.Object.Active = skill.Guid == GlobalEnhancementConfig.Difficulty && level > 0; // the only one that somebody may regret
        m_LockedRichText.Object.Active = isLocked || isDone; // nothing else stands in the middle then
        m_LockedRichText.Text = isDone ? Ls("Enhancement.Done", Text(skill.GetLevelDesc(level)))
            : Ls("PleaseUpSkillToLevel", string.Join(" · ", GlobalEnhancementData.Missing(skill)
            .Select(missing => $"{Text(missing.Name)} {Levels.GetLevel(missing.Guid)}/{GlobalEnhancementData.Enough(missing)}")));
        CommonMaterialItem.Fill(this, m_CostsRectTransform, CommonMaterialItem.Costs(Needs(skill))).Forget();
    }

    protected override void OnClosed() => NoviceGuidanceTaskUIForm.TakeWhatIsDone();

    static ItemNeeds Needs(GlobalEnhancementConfig skill) => new() { Coin = skill.CoinCost, MaterialList = skill.MaterialNeedNum };
}

/// <summary>A row of improvements that open together.</summary>
public sealed class EnhancementGrade : Cell<SkillGradeInfo>
{
    RectTransform m_SkillsRectTransform;

    public override void OnInit()
    {
        base.OnInit();
        GlobalEnhancementItemOverSea.Fill(this, m_SkillsRectTransform, Given.Skills.Select(static entry => entry.Value!)).Forget();
    }
}

/// <summary>One improvement.</summary>
public sealed class GlobalEnhancementItemOverSea : Cell<GlobalEnhancementConfig>
{
    [At("")] Button m_SelectButton;
    [At("beingElect")] RectTransform m_beingElectRectTransform;
    [At("lock")] RectTransform m_lockRectTransform;
    [At("LevelImage/Pip_{0}")] Image[] m_Pips;
    Image m_IconImage;
    RichText m_NameRichText;

    IImprovements Form => Parent as IImprovements ?? (IImprovements)((EnhancementGrade)Parent).Parent;
    GlobalEnhancementConfig skill = null!;

    public override void OnInit()
    {
        base.OnInit();
        skill = Given;
        m_NameRichText.Text = Text(skill.Name);
        Bind.Sprite(this, m_IconImage, skill.IconReference);
        m_SelectButton.Click += () =>
        {
            Sounds.Play(Sounds.Tab);
            Form.Select(skill);
        };
        RegisterUIMessageReceiver(UIMessageKey.RefreshGlobalEnhancementSkill, Refresh);
        Refresh();
    }

    void Refresh()
    {
        bool isLocked = Form.IsLocked(skill);
        m_beingElectRectTransform.Object.Active = skill == Form.Selected;
        m_lockRectTransform.Object.Active = isLocked;
        m_IconImage.Alpha = isLocked ? 0.25f : 1;
        Pips.Show(m_Pips, Account.Instance.GlobalEnhancementData.GetLevel(skill.Guid), skill.MaxLevel - 1);
    }
}
