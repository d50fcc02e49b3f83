namespace Vornhald.UI;

/// <summary>The shop of the first edition: surprises and rarities, what the bar has today and always, and looks.</summary>
[FirstEdition]
public sealed class StoreUIForm : ShopUIForm
{
    RichText m_MoneyRichText;
    RichText m_BindDiamondRichText;
    Toggle m_LimitStoreToggle;
    Toggle m_CommonStoreToggle;
    Toggle m_SkinStoreToggle;
    ScrollRect m_ItemScrollViewScrollRect;
    ScrollRect m_SkinScrollViewScrollRect;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        foreach (Toggle page in (Toggle[])[m_LimitStoreToggle, m_CommonStoreToggle, m_SkinStoreToggle])
            page.WhenChosen(Refresh);
        Refresh();
    }

    public override void Refresh()
    {
        m_MoneyRichText.Text = Currencies.GetCurrencyText(Account.Instance.Coin.Value, CurrencyType.Coin);
        m_BindDiamondRichText.Text = Currencies.GetCurrencyText(Account.Instance.BindDiamond.Value, CurrencyType.BindDiamond);
        m_SkinScrollViewScrollRect.Object.Active = m_SkinStoreToggle.IsOn;
        m_ItemScrollViewScrollRect.Object.Active = !m_SkinStoreToggle.IsOn;
        if (m_SkinStoreToggle.IsOn)
            Cells.Fill<StoreOverseaSkinPageItem>(this, m_SkinScrollViewScrollRect.Content!, Database.Get<StoreItemOverSeaSkinDataBase>()!.Values).Forget();
        else
            Cells.Fill<StoreOverSeaPropItem>(this, m_ItemScrollViewScrollRect.Content!, m_CommonStoreToggle.IsOn
                ? [ShopOffer.OtherSpecials, .. Across(SpecialsOfToday.Concat(Bar(SellItemDatabase.Common)))]
                : [ShopOffer.Of(Database.Get<UnknownBoxDatabase>()!), ShopOffer.Of(Database.Get<UnknownBoxDatabase>()!, isForVideo: true), .. Across(Bar(SellItemDatabase.Limited))]).Forget();
    }
}
