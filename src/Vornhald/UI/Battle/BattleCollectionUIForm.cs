namespace Vornhald.UI;

/// <summary>A curiosity that the hero has just found. It stands on the shelf from now on.</summary>
public sealed class BattleCollectionUIForm : BaseUIForm<Guid>
{
    RichText m_NameRichText;
    RichText m_DescRichText;
    Image m_CollectionIconImage;
    Button m_ConfirmButton;

    protected override bool EnableVolume => true;
    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        Guid found = Given;
        if (Database.Get<CollectionDatabase>()?.Find(found) is not { } item)
        {
            m_ConfirmButton.Do(Close);
            return;
        }
        m_NameRichText.Text = Text(item.Name);
        m_DescRichText.Text = Text(item.Desc);
        Bind.Sprite(this, m_CollectionIconImage, item.Icon);
        m_ConfirmButton.Do(() =>
        {
            Account.Instance.CollectionData.AddCollectionData(found);
            return Close();
        });
    }
}
