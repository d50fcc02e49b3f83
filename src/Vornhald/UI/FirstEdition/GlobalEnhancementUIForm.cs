namespace Vornhald.UI;

/// <summary>
/// Three patrons of the first edition, each with improvements of one kind. Whatever is raised makes the next level dearer, and
/// can be given back for half.
/// </summary>
[FirstEdition]
public sealed class GlobalEnhancementUIForm : PageUIForm, IImprovements
{
    /// <summary>The pages in the order of their kinds, with the place of such improvements in the later edition.</summary>
    static readonly (string Patron, string Successor)[] pages =
    [
        ("PlayerGlobalEnhancementDatabase", GlobalEnhancementOverSeaDatabase.Player),
        ("EquipmentGlobalEnhancementDatabase", GlobalEnhancementOverSeaDatabase.Equipment),
        ("FunctionEnhancementDatabase", GlobalEnhancementOverSeaDatabase.Function),
    ];

    Button m_LeftButton;
    Button m_RightButton;
    Button m_BackButton;
    Button m_UpGradeButton;
    Image m_GodImage;
    RichText m_GodNameRichText;
    RichText m_GodDescRichText;
    RichText m_CoinLabelRichText;
    [At("ButtonArea/Effect")] RichText m_EffectRichText;
    ScrollRect m_ScrollViewScrollRect;

    readonly GlobalEnhancementConfig?[] chosen = new GlobalEnhancementConfig?[pages.Length];
    int page;

    static GlobalEnhancementData Levels => Account.Instance.GlobalEnhancementData;
    GlobalEnhancementDatabase Patron => Database.Get<GlobalEnhancementDatabase>(pages[page].Patron)!;
    /// <summary>A patron without any of his own has those of his successor.</summary>
    List<GlobalEnhancementConfig> Improvements =>
        Patron.Values.Count > 0 ? Patron.Values : Database.Get<GlobalEnhancementOverSeaDatabase>(pages[page].Successor)!.Values;
    int Owned => Levels.GetTotalLevel((GlobalEnhancementType)page);
    int PriceAfter(int levels) => Patron.Cost + Patron.LevelAddCost * levels;

    public GlobalEnhancementConfig Selected => chosen[page] ??= Improvements[0];
    bool IImprovements.IsLocked(GlobalEnhancementConfig improvement) => false;

    public override void OnInit()
    {
        base.OnInit();
        m_LeftButton.Click += () => Turn(-1);
        m_RightButton.Click += () => Turn(1);
        m_UpGradeButton.Click += AskForMore;
        m_BackButton.Do(GiveBack);
        Show();
    }

    void Turn(int by)
    {
        Sounds.Play(Sounds.Tab);
        page = (page + by + pages.Length) % pages.Length;
        Show();
    }

    void Show()
    {
        Bind.Sprite(this, m_GodImage, Patron.GodImage);
        m_GodNameRichText.Text = Text(Patron.GodName);
        m_GodDescRichText.Text = Text(Patron.GodDesc);
        GlobalEnhancementItemOverSea.Fill(this, m_ScrollViewScrollRect.Content!, Improvements).Forget();
        Select(Selected);
    }

    public void Select(GlobalEnhancementConfig improvement)
    {
        chosen[page] = improvement;
        SendUIMessage(UIMessageKey.RefreshGlobalEnhancementSkill);
        int level = Levels.GetLevel(improvement.Guid);
        m_CoinLabelRichText.Text = Currencies.GetCurrencyText(Account.Instance.Coin.Value, CurrencyType.Coin);
        m_EffectRichText.Text = Ls("Named", Text(improvement.Name), Text(improvement.GetLevelDesc(level)));
        m_UpGradeButton.Interactable = level < improvement.MaxLevel - 1;
        m_UpGradeButton.ShowPrice(new Price(PriceAfter(Owned)));
        m_BackButton.Interactable = level > 0;
    }

    void AskForMore()
    {
        AdsData videos = Account.Instance.AdsData;
        int price = PriceAfter(Owned), free = Videos.AreShown ? videos.FreeUpgradeGlobalEnhancementCount : 0;
        UniversalDialogData question = UniversalDialogData.Create(Ls("GlobalUI.GetUpgrade"),
            Ls("GlobalUI.GetUpgradeText", price, Text(Patron.GodName), Text(Selected.Name)))
            .AddBtn($"{Ls("Confirm")} {new Price(price).Text}", () => IImprovements.Raise(this, new Price(price)), Account.Instance.CanAfford(price))
            .AddCancelBtn();
        if (free < 1 || !Account.Instance.IsCompletePlayIndependently)
            return;
        question.SetADButton(Ls("Ads.Left", Ls("FreeUpgradeGlobalEnhancement"), free), async () =>
        {
            if (await Videos.Watch(AdPlaceId.GlobalEnhancementUpgrade, new AssetGet("直接升级雕像", "3", 1)))
                IImprovements.Raise(this, default, () => videos.FreeUpgradeGlobalEnhancementCount--);
        });
        Reports.AdExposed(AdPlaceId.GlobalEnhancementUpgrade);
    }

    /// <summary>
    /// Gives back half of what the last level of this patron has cost, or of what it costs where improvements have prices of their own.
    /// </summary>
    Task GiveBack()
    {
        int paid = PriceAfter(Owned - 1);
        return IImprovements.Lower(this, (Selected.CoinCost > 0 ? Math.Min(paid, Selected.CoinCost) : paid) / 2);
    }
}
