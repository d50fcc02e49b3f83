namespace Vornhald.UI;

/// <summary>The shop of the first edition: surprises and rarities, what the bar has today and always, and looks.</summary>
[FirstEdition]
public sealed class StoreUIForm : ShopUIForm
{
    RichText m_MoneyRichText;
    RichText m_BindDiamondRichText;
    RichText m_RefreshTicketRichText;
    RichText m_RebornTicketRichText;
    RichText m_DoubleCoinTicketRichText;
    Toggle m_LimitStoreToggle;
    Toggle m_CommonStoreToggle;
    Toggle m_SkinStoreToggle;
    ScrollRect m_ItemScrollViewScrollRect;
    ScrollRect m_SkinScrollViewScrollRect;

    public override void OnInit()
    {
        base.OnInit();
        foreach (Toggle page in (Toggle[])[m_LimitStoreToggle, m_CommonStoreToggle, m_SkinStoreToggle])
            page.WhenChosen(Refresh);
        Refresh();
    }

    /// <summary>Eyes and tickets for a video, or for coins.</summary>
    static IEnumerable<ShopOffer> ForVideos =>
        Database.Get<StoreItemOverSeaCommonPropDataBase>().Values.Where(static thing => thing.IsAdPay).Select(static thing => ShopOffer.Of(thing));

    public override void Refresh()
    {
        Account account = Account.Instance;
        m_MoneyRichText.Text = Currencies.GetCurrencyText(account.Coin.Value, CurrencyType.Coin);
        m_BindDiamondRichText.Text = Currencies.GetCurrencyText(account.BindDiamond.Value, CurrencyType.BindDiamond);
        m_RefreshTicketRichText.Text = $"<sprite name=reroll> {account.RefreshTicket.Value}";
        m_RebornTicketRichText.Text = $"<sprite name=heart> {account.RebornTicket.Value}";
        m_DoubleCoinTicketRichText.Text = $"<sprite name=ticket> {account.DoubleCoinTicket.Value}";
        m_SkinScrollViewScrollRect.Object.Active = m_SkinStoreToggle.IsOn;
        m_ItemScrollViewScrollRect.Object.Active = !m_SkinStoreToggle.IsOn;
        if (m_SkinStoreToggle.IsOn)
            StoreOverseaSkinPageItem.Fill(this, m_SkinScrollViewScrollRect.Content!, Database.Get<StoreItemOverSeaSkinDataBase>().Values).Forget();
        else
            StoreOverSeaPropItem.Fill(this, m_ItemScrollViewScrollRect.Content!, (IEnumerable<ShopOffer>)(m_CommonStoreToggle.IsOn
                ? [ShopOffer.OtherSpecials, .. Across(SpecialsOfToday.Concat(Bar(SellItemDatabase.Common)))]
                : [ShopOffer.Of(Database.Get<UnknownBoxDatabase>()), .. Videos.AreShown ? [ShopOffer.Of(Database.Get<UnknownBoxDatabase>(), isForVideo: true)]
                : Array.Empty<ShopOffer>(), .. ForVideos, .. Across(Bar(SellItemDatabase.Limited))])).Forget();
    }
}
