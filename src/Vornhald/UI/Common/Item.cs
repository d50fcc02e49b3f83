namespace Vornhald.UI;

/// <summary>Something that a hero carries: its picture and its name.</summary>
public sealed class Item : UIGroupBase, ITakes<ItemConfig>
{
    [At("")] Image m_ItemImage;
    RichText m_NameRichText;

    public override void OnInit()
    {
        base.OnInit();
        if (UserData is ItemConfig item)
            Show(item);
    }

    public void Show(ItemConfig? item)
    {
        Bind.Sprite(this, m_ItemImage, item?.IconReference ?? default);
        m_NameRichText.Text = Text(item?.Name ?? default);
    }
}
