namespace Vornhald.UI;

/// <summary>Curiosities that the hero brought home, in the order in which he found them.</summary>
public sealed class CollectionUIForm : PageUIForm
{
    RichText m_CountRichText;
    RectTransform m_TipsRectTransform;
    ScrollRect m_CollectionScrollViewScrollRect;
    RectTransform m_BotGroupRectTransform;
    [At("BotGroup/Icon")] Image m_IconImage;
    RichText m_TargetNameRichText;
    RichText m_TimeRichText;
    [At("BotGroup/Desc")] RichText m_DescRichText;

    List<CollectionItem> cells = [];

    internal CollectionConfig? Selected { get; private set; }

    protected internal override void GoOnFrom(PageUIForm before) => Selected = ((CollectionUIForm)before).Selected;

    public override void OnInit()
    {
        base.OnInit();
        RefreshContent().Forget();
    }

    async Task RefreshContent()
    {
        CollectionDatabase all = Database.Get<CollectionDatabase>();
        CollectionConfig[] found = [.. Account.Instance.CollectionData.CollectionItemList.Select(entry => all.Find(entry.Item)).OfType<CollectionConfig>()];
        m_CountRichText.Text = Ls("Collection.Count", found.Length, all.Values.Count(static item => !item.Ignore));
        m_TipsRectTransform.Object.Active = found.Length == 0;
        cells = await CollectionItem.Fill(this, m_CollectionScrollViewScrollRect.Content!, found);
        if ((Selected ?? found.FirstOrDefault()) is { } first)
            Show(first);
    }

    public void Show(CollectionConfig item)
    {
        Selected = item;
        cells.ForEach(cell => cell.Choose(item));
        m_BotGroupRectTransform.Object.Active = true;
        m_TargetNameRichText.Text = Text(item.Name);
        m_DescRichText.Text = Text(item.Desc);
        m_TimeRichText.Text = Ls("Collection.Time", Account.Instance.CollectionData.GetConfig(item.Guid).Time.AsDate());
        Bind.Sprite(this, m_IconImage, item.Icon);
    }
}

public sealed class CollectionItem : Cell<CollectionConfig>
{
    [At("")] Button m_CollectionItemButton;
    RectTransform m_HighLightRectTransform;
    Image m_IconImage;
    RichText m_NameRichText;

    CollectionConfig item = null!;

    public override void OnInit()
    {
        base.OnInit();
        item = Given;
        m_NameRichText.Text = Text(item.Name);
        Bind.Sprite(this, m_IconImage, item.Icon);
        m_CollectionItemButton.Click += () => ((CollectionUIForm)Parent).Show(item);
    }

    public void Choose(CollectionConfig chosen) => m_HighLightRectTransform.Object.Active = item == chosen;
}
