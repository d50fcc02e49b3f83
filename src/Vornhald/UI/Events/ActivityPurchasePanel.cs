namespace Vornhald.UI;

/// <summary>One piece of a festival's goods, and how many of it.</summary>
public sealed class ActivityPurchasePanel : WindowUIGroup<SellItemBaseConfig>
{
    [At("Window/ItemIcon")] Image m_ItemIconImage;
    [At("Window/ItemType")] RichText m_ItemTypeRichText;
    [At("Window/ItemName")] RichText m_ItemNameRichText;
    [At("Window/CanBuy")] RichText m_CanBuyRichText;
    [At("Window/ItemDesc")] RichText m_ItemDescRichText;
    [At("Window/ItemPrice")] RichText m_ItemPriceRichText;
    [At("Window/ItemCount")] RichText m_ItemCountRichText;
    [At("Window/After")] RichText m_AfterRichText;
    [At("Window/Min")] Button m_MinButton;
    [At("Window/Reduce")] Button m_ReduceButton;
    [At("Window/Add")] Button m_AddButton;
    [At("Window/Max")] Button m_MaxButton;
    [At("Window/Buy")] Button m_BuyButton;
    [At("Window/Buy/Total")] RichText m_TotalRichText;

    SellItemBaseConfig goods = null!;
    int count, most;

    ActivityUIForm Form => (ActivityUIForm)Parent;
    StoreActivityItemData Festival => Form.Festival;

    public override void OnInit()
    {
        base.OnInit();
        m_MinButton.Click += () => Choose(1);
        m_MaxButton.Click += () => Choose(most);
        m_ReduceButton.Repeat(() => Choose(count - 1));
        m_AddButton.Repeat(() => Choose(count + 1));
        m_BuyButton.Click += Buy;
    }

    protected override void OnOpen()
    {
        goods = Given;
        most = Festival.GetCanPurchaseNum(goods.Itemguid);
        Bind.Sprite(this, m_ItemIconImage, goods.GetItemIcon());
        m_ItemTypeRichText.Text = Text(goods.ConvertRewardItem(1)?.GetItemTypeName() ?? default);
        m_ItemNameRichText.Text = ActivityUIForm.NameOf(goods);
        m_ItemDescRichText.Text = TextMarks.ReplaceHighlight(Text(goods.GetItemDesc()));
        m_CanBuyRichText.Text = goods.PurchasesNum < 0 ? "" : Ls("Festival.CanBuy", Festival.GetPurchaseNum(goods.Itemguid));
        m_ItemPriceRichText.Text = Ls("Festival.Each", Form.Coins(goods.Price));
        Choose(1);
    }

    void Choose(int wanted)
    {
        count = Math.Clamp(wanted, 1, Math.Max(1, most));
        int total = count * goods.Price, left = Festival.CoinCount - total;
        m_ItemCountRichText.Text = count.InDigits();
        m_AfterRichText.Text = left >= 0 ? Ls("Festival.Leaves", Form.Coins(left)) : Ls("Festival.Missing", Form.Coins(-left));
        m_MinButton.Interactable = m_ReduceButton.Interactable = count > 1;
        m_MaxButton.Interactable = m_AddButton.Interactable = count < most;
        m_BuyButton.Interactable = count <= most;
        Form.ShowPrice(m_BuyButton, total, m_TotalRichText);
    }

    void Buy()
    {
        if (count > Festival.GetCanPurchaseNum(goods.Itemguid) || Bought is not { } reward)
            return;
        if (!Payout.HasRoom(reward))
        {
            RightTips.ShowTips(Ls("Store.PurseFull"));
            return;
        }
        Claim.Pay([reward], () => Festival.PurchaseItem(goods.Itemguid, count));
        Close();
        Form.Refresh();
    }

    RewardBaseConfig? Bought => goods.ConvertRewardItem(goods.Lot * count);
}
