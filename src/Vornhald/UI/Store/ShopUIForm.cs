namespace Vornhald.UI;

/// <summary>Shelves with offers, and what happens when one is pressed.</summary>
public abstract class ShopUIForm : PageUIForm
{
    StoreOverSeaPurchasePanelUIGroup m_StoreOverSeaPurchasePanel;
    SkinPreviewPanelUIGroup m_SkinPreviewPanel;

    /// <summary>Shows the shelf anew after anything was bought.</summary>
    public abstract void Refresh();

    protected static List<SellItemBaseConfig> Bar(string name) => Database.Get<SellItemDatabase>(name)?.Values ?? [];

    /// <summary>Four of what the bar has now and then.</summary>
    protected static IEnumerable<SellItemBaseConfig> SpecialsOfToday =>
        Bar(SellItemDatabase.Special).Where(static goods => Account.Instance.StoreData.DailySpecial.Contains(goods.Itemguid));

    /// <summary>The same thing is offered once.</summary>
    protected static IEnumerable<ShopOffer> Across(IEnumerable<SellItemBaseConfig> goods) => goods.DistinctBy(static one => one.Itemguid).Select(ShopOffer.Of);

    /// <summary>A look needs somebody to wear it.</summary>
    internal void Open(StoreItemOverSeaSkinConfig look) => m_SkinPreviewPanel.Open(look);

    protected void CloseWindows()
    {
        foreach (UIGroupBase window in SubGroups.Where(static group => group is WindowUIGroup or SkinPreviewPanelUIGroup && group.SceneObject.Active))
            window.Close();
    }

    /// <summary>Gifts, videos and other shelves need no questions, the platform's store asks its own.</summary>
    public async Task Choose(ShopOffer offer)
    {
        if (offer.StoreId != "")
            await GameHost.Current.Purchases!.Buy(offer.StoreId);
        else if (offer.IsExplained)
            m_StoreOverSeaPurchasePanel.Open(offer);
        else if ((offer.Video is not { } place || offer.CanBeHeld() && await Videos.Watch(place)) && offer.Buy())
            Refresh();
    }
}
