namespace Vornhald.UI;

/// <summary>Curiosities that the hero brought home, in the order in which he found them.</summary>
public sealed class CollectionUIForm : BaseUIForm
{
    [At("TopBar/Return")] Button m_ReturnButton;
    RichText m_CountRichText;
    RectTransform m_TipsRectTransform;
    ScrollRect m_CollectionScrollViewScrollRect;
    RectTransform m_BotGroupRectTransform;
    [At("BotGroup/Icon")] Image m_IconImage;
    RichText m_TargetNameRichText;
    RichText m_TimeRichText;
    [At("BotGroup/Desc")] RichText m_DescRichText;

    List<CollectionItem> cells = [];

    protected override bool EnableBlurBackground => false;
    protected override FormMotion Motion => FormMotion.Default with { Release = true };

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        m_ReturnButton.Do(Close);
        RefreshContent().Forget();
    }

    async Task RefreshContent()
    {
        CollectionData found = Account.Instance.CollectionData;
        CollectionDatabase all = Database.Get<CollectionDatabase>()!;
        m_CountRichText.Text = Ls("Collection.Count", found.GetCollectionsCount(), all.Values.Count(static item => !item.Ignore));
        m_TipsRectTransform.Object.Active = found.GetCollectionsCount() == 0;
        cells = await Cells.Fill<CollectionItem>(this, m_CollectionScrollViewScrollRect.Content!,
            found.CollectionItemList.Select(entry => all.Find(entry.Item)).OfType<CollectionConfig>());
        cells.FirstOrDefault()?.Press();
    }

    public void Show(CollectionConfig item)
    {
        cells.ForEach(cell => cell.Choose(item));
        m_BotGroupRectTransform.Object.Active = true;
        m_TargetNameRichText.Text = Text(item.Name);
        m_DescRichText.Text = Text(item.Desc);
        m_TimeRichText.Text = Ls("Collection.Time", Account.Instance.CollectionData.GetConfig(item.Guid).Time.ToString("yyyy-MM-dd", UIComponent.Current.Texts.Culture));
        Bind.Sprite(this, m_IconImage, item.Icon);
    }
}

public sealed class CollectionItem : UIGroupBase
{
    [At("")] Button m_CollectionItemButton;
    RectTransform m_HighLightRectTransform;
    Image m_IconImage;
    RichText m_NameRichText;

    CollectionConfig item = null!;
    CollectionUIForm form = null!;

    public override void BindParent(UIBase parent) => form = (CollectionUIForm)parent;

    public override void OnInit(object? userData)
    {
        base.OnInit(userData);
        if (userData is not CollectionConfig shown)
            return;
        item = shown;
        m_NameRichText.Text = Text(item.Name);
        Bind.Sprite(this, m_IconImage, item.Icon);
        m_CollectionItemButton.Click += Press;
    }

    public void Press() => form.Show(item);

    public void Choose(CollectionConfig chosen) => m_HighLightRectTransform.Object.Active = item == chosen;
}
