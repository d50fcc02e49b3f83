namespace Vornhald.UI;

/// <summary>What the season ticket brings, and its two kinds.</summary>
public sealed class PassPurchasePage : WindowUIGroup
{
    [At("Window/Well/ShownScrollView")] ScrollRect m_ShownScrollViewScrollRect;
    [At("Window/GoldBuy")] Button m_GoldBuyButton;
    [At("Window/GoldBuy/GoldPrice")] RichText m_GoldPriceRichText;
    [At("Window/CrystalBuy")] Button m_CrystalBuyButton;
    [At("Window/CrystalBuy/CrystalPrice")] RichText m_CrystalPriceRichText;

    PassOverSeaUIForm Form => (PassOverSeaUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        foreach ((PassType type, Button button, RichText price) in new[]
        {
            (PassType.Gold, m_GoldBuyButton, m_GoldPriceRichText), (PassType.Crystal, m_CrystalBuyButton, m_CrystalPriceRichText),
        })
        {
            StoreItemOverSeaPassConfig? ticket = Database.Get<StoreItemOverSeaGiftPackDataBase>().Values.OfType<StoreItemOverSeaPassConfig>()
                .FirstOrDefault(ticket => ticket.PassType == type);
            button.Object.Active = ticket != null;
            if (ticket == null)
                continue;
            button.ShowPrice(GameHost.Current.Purchases?.PriceOf(ticket.StoreId) ?? "", () => Purchases.CanAfford(ticket.StoreId), price);
            button.Do(() => GameHost.Current.Purchases!.Buy(ticket.StoreId));
        }
    }

    /// <summary>The best comes first.</summary>
    protected override void OnOpen() => RewardList.Show(this, m_ShownScrollViewScrollRect.Content!,
        Form.Season.Rows.Reverse().Where(static row => row.ShowInPurchasePage).Select(static row => row.PaidReward).OfType<RewardBaseConfig>()).Forget();
}

/// <summary>Levels for whoever has no time to earn them.</summary>
public sealed class PassBuyLevelPage : WindowUIGroup
{
    [At("Window/Levels/From/CurrentLevel")] RichText m_CurrentLevelRichText;
    [At("Window/Levels/To/TargetLevel")] RichText m_TargetLevelRichText;
    [At("Window/UpLevel")] RichText m_UpLevelRichText;
    [At("Window/Reduce")] Button m_ReduceButton;
    [At("Window/Plus")] Button m_PlusButton;
    [At("Window/Well/AfterScrollView")] ScrollRect m_AfterScrollViewScrollRect;
    [At("Window/Confirm")] Button m_ConfirmButton;
    [At("Window/Confirm/Spend")] RichText m_SpendRichText;

    int levels;

    PassOverSeaUIForm Form => (PassOverSeaUIForm)Parent;
    PassOverSeaData Season => Form.Season;

    public override void OnInit()
    {
        base.OnInit();
        m_ReduceButton.Repeat(() => Choose(levels - 1));
        m_PlusButton.Repeat(() => Choose(levels + 1));
        m_ConfirmButton.Click += () =>
        {
            if (!Form.SellsLevels || !Deal.Run(new Price(levels * Form.Config.BuyLevelPrice, Form.Config.CurrencyType), [], () => Season.AddLevel(levels)))
                return;
            Close();
            Form.Refresh();
        };
    }

    protected override void OnOpen() => Choose(1);

    void Choose(int wanted)
    {
        levels = Math.Clamp(wanted, 1, Math.Max(1, PassOverSeaData.HighestLevel - Season.NowLevel));
        m_CurrentLevelRichText.Text = Season.NowLevel.InDigits();
        m_TargetLevelRichText.Text = (Season.NowLevel + levels).InDigits();
        m_UpLevelRichText.Text = levels.InDigits();
        m_ReduceButton.Interactable = levels > 1;
        m_PlusButton.Interactable = Season.NowLevel + levels < PassOverSeaData.HighestLevel;
        m_ConfirmButton.ShowPrice(new Price(levels * Form.Config.BuyLevelPrice, Form.Config.CurrencyType), m_SpendRichText);
        RewardList.Show(this, m_AfterScrollViewScrollRect.Content!, Season.Preview(levels)).Forget();
    }
}
