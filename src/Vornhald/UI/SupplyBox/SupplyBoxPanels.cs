namespace Vornhald.UI;

/// <summary>The last question before a crate is opened.</summary>
public sealed class SupplyBoxOpenPanelUIGroup : WindowUIGroup<(SupplyBoxBaseConfig, int, Price)>
{
    [At("Window/Crate")] Image m_CrateImage;
    [At("Window/BoxNameAndCount")] RichText m_BoxNameAndCountRichText;
    [At("Window/Price")] RichText m_PriceRichText;
    [At("Window/OpenComfirm")] Button m_OpenComfirmButton;

    SupplyBoxBaseConfig box = null!;
    int count;

    public override void OnInit()
    {
        base.OnInit();
        m_OpenComfirmButton.Click += () =>
        {
            Close();
            ((SupplyBoxUIForm)Parent).Open(box, count);
        };
    }

    protected override void OnOpen()
    {
        (box, count, Price price) = Given;
        Bind.Sprite(this, m_CrateImage, new AssetRef(box.IconReference + "@5"));
        m_BoxNameAndCountRichText.Text = $"{Text(box.Name)} x{count}";
        int tickets = price.Materials.Sum(static ticket => ticket.Count);
        m_PriceRichText.Text = price.Amount == 0 ? Ls("Boxes.Tickets", $"<sprite name=ticket> {tickets}")
            : tickets > 0 ? Ls("Boxes.TicketsMissing", count - tickets, price.Text)
            : Ls("Boxes.Costs", price.Text, Account.Instance.GetValueByCurrency(price.Currency).InDigits());
    }
}

/// <summary>How much lacks, and what of another money would bring it, in the steps of the shop: exchanged and opened at once.</summary>
public sealed class InsufficientPanelUIGroup : WindowUIGroup<(Price, Action)>
{
    const float Height = 900, HeightWithoutSwap = 480;

    [At("Window")] RectTransform m_WindowRectTransform;
    [At("Window/Title")] RichText m_TitleRichText;
    [At("Window/NeedMoneyCount")] RichText m_NeedMoneyCountRichText;
    [At("Window/ExchangeTips")] RichText m_ExchangeTipsRichText;
    [At("Window/Swap")] RectTransform m_SwapRectTransform;
    [At("Window/Swap/From/ExchangeMoneyCount")] RichText m_ExchangeMoneyCountRichText;
    [At("Window/Swap/To/TargetMoneyCount")] RichText m_TargetMoneyCountRichText;
    [At("Window/ExchangeMoneyInsufficientTip")] RichText m_ExchangeMoneyInsufficientTipRichText;
    [At("Window/Recharge")] Button m_RechargeButton;
    [At("Window/ExchangeComfirm")] Button m_ExchangeComfirmButton;

    Price exchange, gain;
    Action goOn = null!;

    public override void OnInit()
    {
        base.OnInit();
        m_RechargeButton.Click += () =>
        {
            Close();
            StoreOverSeaUIForm.Open(CurrencyType.Diamond);
        };
        m_ExchangeComfirmButton.Click += () =>
        {
            if (Deal.Buy(exchange, [], () => Account.Instance.AddCurrency(gain.Amount, gain.Currency)) == null)
                return;
            Close();
            goOn();
        };
    }

    protected override void OnOpen()
    {
        (Price price, goOn) = Given;
        Price missing = price with { Amount = price.Amount - Account.Instance.GetValueByCurrency(price.Currency) };
        StoreItemOverSeaCurrencyExchangConfig? rule = Database.Get<StoreItemOverSeaCurrencyExchangeDataBase>().Values.FirstOrDefault(rule =>
            rule.TargetCurrency == price.Currency);
        exchange = rule == null ? default : new Price((long)MathF.Ceiling(missing.Amount / (rule.Rate * rule.MinExchangeNum)) * rule.MinExchangeNum,
            rule.OriginCurrency);
        gain = price with { Amount = (long)(exchange.Amount * (rule?.Rate ?? 0)) };
        bool canExchange = rule != null && Account.Instance.CanAfford(exchange.Amount, exchange.Currency);
        m_TitleRichText.Text = Ls("Boxes.TooFew", Currencies.GetCurrencyName(price.Currency));
        m_NeedMoneyCountRichText.Text = Ls("Boxes.Needed", missing.Text);
        m_ExchangeMoneyCountRichText.Text = exchange.Text;
        m_TargetMoneyCountRichText.Text = gain.Text;
        m_ExchangeTipsRichText.Object.Active = m_SwapRectTransform.Object.Active = rule != null;
        m_WindowRectTransform.SizeDelta = m_WindowRectTransform.SizeDelta with { Y = rule != null ? Height : HeightWithoutSwap };
        m_ExchangeMoneyInsufficientTipRichText.Object.Active = rule != null && !canExchange;
        m_ExchangeComfirmButton.Object.Active = canExchange;
        m_RechargeButton.Object.Active = !canExchange;
    }
}

/// <summary>One ticket a day for a few eyes.</summary>
public sealed class BuyDailySaleUIGroup : WindowUIGroup<SupplyBoxBaseConfig>
{
    [At("Window/Confirm")] Button m_ConfirmButton;

    public override void OnInit()
    {
        base.OnInit();
        m_ConfirmButton.ShowPrice(SupplyBoxUIForm.SaleCost);
        m_ConfirmButton.Click += () =>
        {
            SupplyBoxData today = Account.Instance.SupplyBoxData;
            if (!today.CanBuySale || !Deal.Run(SupplyBoxUIForm.SaleCost, [new MaterialRewardConfig(Given.TicketGuid, 1)], () => today.CanBuySale = false))
                return;
            ((SupplyBoxUIForm)Parent).Refresh();
            Close();
        };
    }
}

/// <summary>What is in a crate, and how likely.</summary>
public sealed class SupplyBoxProbabilityPanelUIGroup : WindowUIGroup<SupplyBoxBaseConfig>
{
    [At("Window/BoxNameArea/SupplyBoxName")] RichText m_SupplyBoxNameRichText;
    [At("Window/BoxNameArea/TipButton")] Button m_TipButton;
    [At("Window/ProbabilityItemScrollView")] ScrollRect m_ProbabilityItemScrollViewScrollRect;
    Image m_BoxTipPanelImage;
    RichText m_BoxTipTextRichText;

    public override void OnInit()
    {
        base.OnInit();
        m_TipButton.Click += () => m_BoxTipPanelImage.Object.Active ^= true;
    }

    protected override void OnOpen()
    {
        SupplyBoxBaseConfig box = Given;
        m_SupplyBoxNameRichText.Text = Text(box.Name);
        m_BoxTipTextRichText.Text = Text(box.ProbabilityQuestion);
        m_BoxTipPanelImage.Object.Active = false;
        ProbabilityBatchItem.Fill(this, m_ProbabilityItemScrollViewScrollRect.Content!, SupplyBoxes.Chances(box)).Forget();
    }
}

/// <summary>A group of things and its chance; pressed, it shows each of them.</summary>
public sealed class ProbabilityBatchItem : Cell<ChanceGroup>
{
    [At("Bg/RewardTypeName")] RichText m_RewardTypeNameRichText;
    [At("Bg/ProbabilityCount")] RichText m_ProbabilityCountRichText;
    Button m_DetailButton;
    Image m_DetailTextImage;
    Image m_CloseDetailTextImage;

    readonly List<ProbabilityItem> rows = [];

    public override void OnInit()
    {
        base.OnInit();
        ChanceGroup chances = Given;
        m_RewardTypeNameRichText.Text = Text(chances.Name);
        m_ProbabilityCountRichText.Text = ((float)chances.Share).Written("0.00%");
        m_DetailButton.Do(() => Unfold(chances));
        Unfold(chances).Forget();
    }

    async Task Unfold(ChanceGroup chances)
    {
        bool isOpen = rows.Count > 0;
        (m_DetailTextImage.Object.Active, m_CloseDetailTextImage.Object.Active) = (isOpen, !isOpen);
        rows.ForEach(static row => UIGroups.ReleaseInstance(row.SceneObject));
        rows.Clear();
        foreach (Chance chance in isOpen ? [] : chances.Chances)
            rows.Add(await ProbabilityItem.Add(this, SceneObject.Rect(), chance));
    }
}

/// <summary>One thing and how likely it is.</summary>
public sealed class ProbabilityItem : Cell<Chance>
{
    Image m_RarityImage;
    RichText m_ItemNameRichText;
    Image m_UpIconImage;
    RichText m_TipRichText;

    public override void OnInit()
    {
        base.OnInit();
        Chance chance = Given;
        m_RarityImage.Color = Rarities.Colour(chance.Reward.GetRarity());
        m_ItemNameRichText.Text = chance.Reward.GetFullName(UIComponent.Current.Texts)
            + (chance.Reward.CanAccumulate() ? $" x{chance.Reward.GetCount().InDigits()}" : "");
        m_UpIconImage.Object.Active = chance.IsUp;
        m_TipRichText.Text = ((float)chance.Share).Written("0.00%");
    }
}

/// <summary>The first crate is on the house: somebody says whose it is, then ten things come at once.</summary>
public sealed class BeginnerSupplyBoxPanelUIGroup : Cell<SupplyBoxBaseConfig>
{
    const double Read = 3;

    Button m_BeginnerFreeOpenOneButton;

    public override void OnInit()
    {
        base.OnInit();
        m_BeginnerFreeOpenOneButton.Click += () =>
        {
            Close();
            ((SupplyBoxUIForm)Parent).Open(Given, 10);
        };
    }

    protected override void OnOpen() => m_BeginnerFreeOpenOneButton.PressAfter(Read, Released).Forget();
}
