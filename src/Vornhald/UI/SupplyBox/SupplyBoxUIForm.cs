namespace Vornhald.UI;

/// <summary>Crates that came in with the tide: which there are, what may be in them, and one button for ten.</summary>
public class SupplyBoxUIForm : PageUIForm
{
    const int SalePrice = 5;

    SupplyBoxAdvert m_SupplyBoxAdvert;
    Image m_RemainTimeBgImage;
    RichText m_RemainTimeRichText;
    Image m_BeginnerRemainCountBgImage;
    RichText m_BeginnerRemainTextRichText;
    Button m_ProbabilityButton;
    [At("LeftArea/MinimumGuaranteePanel")] MinimumGuaranteePanelUIGroup m_Guarantee;
    Image m_DailySpecialOfferImage;
    [At("LeftArea/DailySpecialOffer/Buybutton")] Button m_SaleButton;
    ScrollRect m_SupplyBoxScrollViewScrollRect;
    RectTransform m_GachaListTipPanelRectTransform;
    Button m_OpenOneButton;
    Button m_OpenTenButton;
    RichText m_OpenOnePriceRichText;
    RichText m_OpenTenPriceRichText;
    RichText m_CoinCountRichText;
    RichText m_BindDiamondCountRichText;
    RichText m_PureDiamondCountRichText;
    SupplyBoxOpenPanelUIGroup m_SupplyBoxOpenPanel;
    SupplyBoxProbabilityPanelUIGroup m_SupplyBoxProbabilityPanel;
    InsufficientPanelUIGroup m_InsufficientPanel;
    SupplyBoxShowAllItemPanelUIGroup m_SupplyBoxShowAllItemPanel;
    SupplyBoxShowItemPanelUIGroup m_SupplyBoxShowItemPanel;
    BuyDailySaleUIGroup m_BuyDailySale;
    BeginnerSupplyBoxPanelUIGroup m_BeginnerSupplyBoxPanel;
    SupplyBoxDrawUIGroup m_SupplyBoxDraw;

    List<SupplyBoxBaseConfig> boxes = [];

    public SupplyBoxBaseConfig Selected { get; private set; } = null!;
    /// <summary>Whoever opens a crate sees to the end what is in it.</summary>
    protected internal override bool IsIdle =>
        base.IsIdle && !Array.Exists<UIGroupBase>([m_SupplyBoxDraw, m_SupplyBoxShowItemPanel, m_SupplyBoxShowAllItemPanel],
        static panel => panel.SceneObject.Active);
    protected virtual List<SupplyBoxBaseConfig> OnOffer => SupplyBoxes.OnOffer;

    protected override string ChosenMark => "EnableImage";
    protected internal override void GoOnFrom(PageUIForm before)
    {
        if (boxes.Contains(((SupplyBoxUIForm)before).Selected)) // else it has drifted on
            Select(((SupplyBoxUIForm)before).Selected);
    }

    public override void OnInit()
    {
        base.OnInit();
        m_OpenOneButton.Click += () => Ask(1);
        m_OpenTenButton.Click += () => Ask(10);
        m_ProbabilityButton.Click += () => m_SupplyBoxProbabilityPanel.Open(Selected);
        m_SaleButton.ShowPrice(SaleCost);
        m_SaleButton.Click += () => m_BuyDailySale.Open(Selected);
        RegisterUIMessageReceiver(UIMessageKey.SupplyBoxUIFormRefreshMoneyArea, Refresh);
        Refresh();
        if (SupplyBoxes.IsFree(Selected) && Account.Instance.HasLearnt(LessonKind.Crates)) // not two speakers at once
            m_BeginnerSupplyBoxPanel.Open(Selected);
    }

    internal static Price SaleCost => new(SalePrice, CurrencyType.Diamond);

    /// <summary>The crates may have taken their turn while the player looked at them.</summary>
    public override void OnUpdate()
    {
        base.OnUpdate();
        if (Selected is RotateSupplyBoxConfig)
            m_RemainTimeRichText.Text = Festivals.TimeLeft(TrustedClock.Now + Database.Get<SupplyBoxDataBase>().GetRotateBoxRemainTime());
        if (IsIdle && SupplyBoxes.TakeCertainOne())
            Refresh();
        if (m_SupplyBoxDraw.SceneObject.Active || SupplyBoxes.Left(Selected) != 0 || Selected is not RotateSupplyBoxConfig)
            return;
        RightTips.Tell(Ls("Boxes.DriftedOn"));
        Refresh();
    }

    /// <summary>Shows everything anew after anything was paid or opened, and when the player comes back from the shop.</summary>
    public void Refresh()
    {
        SupplyBoxes.TakeTurns();
        Account account = Account.Instance;
        boxes = OnOffer;
        m_CoinCountRichText.Text = account.Coin.Value.InDigits();
        m_BindDiamondCountRichText.Text = account.BindDiamond.Value.InDigits();
        m_PureDiamondCountRichText.Text = account.Diamond.Value.InDigits();
        Select(boxes.Contains(Selected) ? Selected : boxes[0]);
    }

    public void Select(SupplyBoxBaseConfig box)
    {
        Selected = box;
        m_SupplyBoxAdvert.Show(box);
        m_RemainTimeBgImage.Object.Active = box is RotateSupplyBoxConfig;
        m_BeginnerRemainCountBgImage.Object.Active = box is BeginnerSupplyBoxConfig;
        int? left = SupplyBoxes.Left(box);
        if (box is BeginnerSupplyBoxConfig first)
            m_BeginnerRemainTextRichText.Text = Ls("Boxes.Still", left, first.TotalTimes);
        m_Guarantee.Show(box);
        m_DailySpecialOfferImage.Object.Active = box.BoxTicketSupported && Account.Instance.SupplyBoxData.CanBuySale;
        m_OpenOnePriceRichText.Text = Cost(1);
        m_OpenTenPriceRichText.Text = Cost(10);
        m_OpenOneButton.Object.Active = !box.TenOnly;
        m_OpenOneButton.Interactable = left is null or >= 1 && !SupplyBoxes.IsFree(box); // nobody pays for one before the ten that are free
        m_OpenTenButton.Interactable = left is null or >= 10;
        m_OpenOneButton.DimUnlessAffordable(SupplyBoxes.PriceOf(box, 1));
        m_OpenTenButton.DimUnlessAffordable(SupplyBoxes.PriceOf(box, 10));
        SupplyBoxPageItemCell.Fill(this, m_SupplyBoxScrollViewScrollRect.Content!, boxes).Forget();
        GachaListTipItem.Fill(this, m_GachaListTipPanelRectTransform, boxes.Select(other => other == box)).Forget();
    }

    protected virtual string Cost(int count)
    {
        Price price = SupplyBoxes.PriceOf(Selected, count);
        if (count == 10 && SupplyBoxes.IsFree(Selected))
            return Ls("Ads.Free");
        string icon = (Content.Materials.Find(Selected.TicketGuid) as SupplyBoxTicketMaterial)?.TicketIcon ?? "ticket";
        string tickets = Selected.Tickets > 0 ? $"<sprite name={icon}> {Math.Min(count, Selected.Tickets)}" : "";
        return price.Amount == 0 ? tickets : $"{tickets} {price.Text}".Trim();
    }

    /// <summary>Whoever has too little is led to more, but not if the crate would stay shut all the same.</summary>
    protected virtual void Ask(int count)
    {
        SupplyBoxBaseConfig box = Selected; // another may take its turn before he has decided
        if (!SupplyBoxes.CanOpen(box, count))
            return;
        Price price = SupplyBoxes.PriceOf(box, count);
        if (price == default)
            Open(box, count); // nothing to think over
        else if (Account.Instance.CanAfford(price.Amount, price.Currency))
            m_SupplyBoxOpenPanel.Open((box, count, price));
        else
            m_InsufficientPanel.Open((price, (Action)(() => Open(box, count))));
    }

    /// <summary>All is the player's before the crate can be seen.</summary>
    public void Open(SupplyBoxBaseConfig box, int count)
    {
        if (SupplyBoxes.Open(box, count) is not { } drawn)
            return;
        Refresh();
        m_SupplyBoxDraw.Open((box, drawn));
    }

    internal void Reveal(SupplyBoxBaseConfig box, IReadOnlyList<DrawnReward> drawn) => m_SupplyBoxShowItemPanel.Open((box, drawn));
    internal void ShowAll(SupplyBoxBaseConfig box, IReadOnlyList<DrawnReward> drawn) => m_SupplyBoxShowAllItemPanel.Open((box, drawn));
}

/// <summary>A crate to choose from.</summary>
public sealed class SupplyBoxPageItemCell : Cell<SupplyBoxBaseConfig>
{
    [At("")] Button m_SelectButton;
    Image m_EnableImage;
    Image m_GachaSmallImage;
    RichText m_BoxNameRichText;

    public override void OnInit()
    {
        base.OnInit();
        SupplyBoxBaseConfig box = Given;
        var form = (SupplyBoxUIForm)Parent;
        m_EnableImage.Object.Active = form.Selected == box;
        m_BoxNameRichText.Text = Text(box.Name);
        Bind.Sprite(this, m_GachaSmallImage, box.IconReference);
        m_SelectButton.Click += () => form.Select(box);
    }
}

/// <summary>One dot for each crate.</summary>
public sealed class GachaListTipItem : Cell<bool>
{
    Image m_OnImage;

    public override void OnInit()
    {
        base.OnInit();
        m_OnImage.Object.Active = Given;
    }
}

/// <summary>The crate itself, and whoever may be in it.</summary>
public sealed class SupplyBoxAdvert : UIGroupBase
{
    Image m_CrateImage;
    Figure m_HeroFigure;
    Button m_Button;
    RichText m_MainDescRichText;
    RichText m_SecondDescRichText;
    RichText m_ThirdDescRichText;

    HeroConfig? hero;

    public override void OnInit()
    {
        base.OnInit();
        m_Button.Click += () =>
        {
            if (hero != null)
                HeroPreviewUIForm.Open(hero);
        };
    }

    public void Show(SupplyBoxBaseConfig box)
    {
        hero = box.GetBestRewardList().OfType<HeroRewardConfig>().Select(static best => Content.Heroes.Find(best.HeroGuid)).FirstOrDefault();
        m_Button.Object.Active = hero != null;
        m_HeroFigure.Show(hero?.HeroSkinConfigs[0].Figure ?? default);
        Bind.Sprite(this, m_CrateImage, new AssetRef(box.IconReference + "@7"));
        m_MainDescRichText.Text = Text(box.Name);
        m_SecondDescRichText.Text = box.GetMaxTime() == 0 ? "" : Ls("Boxes.Within", box.GetMaxTime());
        m_ThirdDescRichText.Text = Text(box.MainDesc);
    }
}

/// <summary>Tells after how many draws in one turn the thing that the crate is about is certain.</summary>
public sealed class MinimumGuaranteePanelUIGroup : UIGroupBase
{
    Image m_HeroIconImage;
    RichText m_TitleRichText;
    RichText m_CountRichText;
    [At("Bar/Fill")] Image m_FillImage;
    [At("CantGetImage/Label")] RichText m_MissingRichText;

    static SupplyBoxDataBase All => Database.Get<SupplyBoxDataBase>();
    static SupplyBoxData Counts => Account.Instance.SupplyBoxData;

    public void Show(SupplyBoxBaseConfig box)
    {
        RewardBaseConfig? prize = SupplyBoxes.CertainOne(box);
        SceneObject.Active = prize != null;
        if (prize == null)
            return;
        int count = Math.Min(Counts.RotateBoxGuaranteeCount, All.RotateBoxGuarantee), missing = All.RotateBoxGuarantee - count;
        Bind.Sprite(this, m_HeroIconImage, prize.GetItemIcon());
        m_TitleRichText.Text = Text(prize.GetItemName());
        m_CountRichText.Text = $"{TextMarks.Highlighted($"{count}")}/{All.RotateBoxGuarantee}";
        m_FillImage.FillAmount = (float)count / All.RotateBoxGuarantee;
        m_MissingRichText.Text = missing > 0 ? Ls("Boxes.More", missing) : Ls("Boxes.Had");
    }
}
