namespace Vornhald.UI;

/// <summary>How many of it, and what that costs.</summary>
public sealed class StoreOverSeaPurchasePanelUIGroup : WindowUIGroup<ShopOffer>
{
    const float Height = 1060, HeightOfOne = 840;

    [At("Window")] RectTransform m_WindowRectTransform;
    [At("Window/Icon")] Image m_IconImage;
    [At("Window/PropName")] RichText m_PropNameRichText;
    [At("Window/Desc")] RichText m_DescRichText;
    /// <summary>Stands where other goods have their count: what has details is sold one at a time.</summary>
    [At("Window/Details")] RichText m_DetailsRichText;
    [At("Window/Count")] RichText m_CountRichText;
    [At("Window/Minus")] Button m_MinusButton;
    [At("Window/Add")] Button m_AddButton;
    [At("Window/Max")] Button m_MaxButton;
    [At("Window/Buy")] Button m_BuyButton;

    ShopOffer offer = null!;
    int count;

    /// <summary>The most that can be bought: what can be paid and is left, but at least one to look at.</summary>
    int Most => (int)Math.Clamp(Account.Instance.GetValueByCurrency(offer.Price.Currency) / offer.Price.Amount, 1, Math.Max(1, offer.Left() ?? 999));

    public override void OnInit()
    {
        base.OnInit();
        m_MinusButton.Repeat(() => Show(count - 1));
        m_AddButton.Repeat(() => Show(count + 1));
        m_MaxButton.Click += () => Show(Most);
        m_BuyButton.Click += () =>
        {
            if (!offer.Buy(count))
                return;
            ((ShopUIForm)Parent).Refresh();
            Close();
        };
    }

    protected override void OnOpen()
    {
        offer = Given;
        Bind.Sprite(this, m_IconImage, offer.Picture);
        m_PropNameRichText.Text = offer.Name;
        m_DescRichText.Text = offer.Desc;
        m_DetailsRichText.Text = offer.Details;
        Show(1);
        foreach (Widget choice in (Widget[])[m_MinusButton, m_CountRichText, m_AddButton, m_MaxButton])
            choice.Object.Active = Most > 1;
        m_WindowRectTransform.SizeDelta = m_WindowRectTransform.SizeDelta with { Y = Most > 1 || offer.Details != "" ? Height : HeightOfOne };
    }

    void Show(int chosen)
    {
        count = Math.Clamp(chosen, 1, Most);
        m_CountRichText.Text = count.InDigits();
        m_MinusButton.Interactable = count > 1;
        m_AddButton.Interactable = m_MaxButton.Interactable = count < Most;
        m_BuyButton.ShowPrice(offer.Price with { Amount = offer.Price.Amount * count });
    }
}

/// <summary>One currency for another.</summary>
public sealed class ExchangeCurrencyPanelUIGroup : WindowUIGroup<StoreItemOverSeaCurrencyExchangConfig>
{
    [At("Window/Origin")] RichText m_OriginRichText;
    [At("Window/Target")] RichText m_TargetRichText;
    [At("Window/Minus")] Button m_MinusButton;
    [At("Window/Add")] Button m_AddButton;
    [At("Window/Max")] Button m_MaxButton;
    [At("Window/Confirm")] Button m_ConfirmButton;

    StoreOverSeaUIForm Form => (StoreOverSeaUIForm)Parent;
    StoreItemOverSeaCurrencyExchangConfig rule = null!;
    int target;

    int Step => Math.Max(1, (int)(rule.Rate * rule.MinExchangeNum));
    long Cost(int amount) => (long)MathF.Ceiling(amount / rule.Rate);
    /// <summary>The most that can be exchanged in whole steps, as far as it can be paid and held.</summary>
    int Most
    {
        get
        {
            long paid = (long)(Account.Instance.GetValueByCurrency(rule.OriginCurrency) * (double)rule.Rate);
            long room = Account.Instance.GetLongVariableByCurrency(rule.TargetCurrency) is { } purse ? purse.MaxValue - purse.Value : long.MaxValue;
            return (int)(Math.Min(paid, Math.Min(room, int.MaxValue)) / Step) * Step;
        }
    }
    /// <summary>What a full purse can't hold isn't taken.</summary>
    bool Fits(int amount) => Account.Instance.GetLongVariableByCurrency(rule.TargetCurrency) is not { } purse || purse.Value + amount <= purse.MaxValue;

    public override void OnInit()
    {
        base.OnInit();
        m_MinusButton.Repeat(() => Show(target - Step));
        m_AddButton.Repeat(() => Show(target + Step));
        m_MaxButton.Click += () => Show(Most);
        m_ConfirmButton.Click += Swap;
    }

    /// <summary>Whoever sells eyes for coins and has too few isn't led on to swap others for them, or he would lose those.</summary>
    void Swap()
    {
        Price price = new(Cost(target), rule.OriginCurrency);
        if (!Fits(target))
            RightTips.ShowTips(Ls("Store.PurseFull"));
        else if (rule.TargetCurrency == CurrencyType.Coin && !Deal.IsAffordable(price))
            RightTips.ShowCurrencyNotEnough(price with { Amount = price.Amount - Account.Instance.GetValueByCurrency(price.Currency) });
        else if (Deal.Run(price, [], () => Account.Instance.AddCurrency(target, rule.TargetCurrency)))
        {
            Form.Refresh();
            Close();
        }
    }

    protected override void OnOpen()
    {
        rule = Given;
        Show(Step);
    }

    void Show(int amount)
    {
        target = Math.Max(Step, amount);
        m_ConfirmButton.ShowPrice(new Price(Cost(target), rule.OriginCurrency), m_OriginRichText);
        m_TargetRichText.Text = Currencies.GetCurrencyText(target, rule.TargetCurrency);
        m_MinusButton.Interactable = target > Step;
        m_AddButton.Interactable = m_MaxButton.Interactable = Fits(target + Step) && Account.Instance.CanAfford(Cost(target + Step), rule.OriginCurrency);
    }
}
