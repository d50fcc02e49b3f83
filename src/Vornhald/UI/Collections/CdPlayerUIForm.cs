namespace Vornhald.UI;

/// <summary>The record player of the hall: what it plays, and what else it could play.</summary>
public sealed class CdPlayerUIForm : PageUIForm
{
    const float DegreesPerSecond = 200; // 33⅓ turns a minute

    [At("Player/Plate/CdImage")] Image m_CdImage;
    RichText m_NowPlayCdRichText;
    [At("Player/Desc")] RichText m_DescRichText;
    ScrollRect m_CdScrollViewScrollRect;

    static CdData Records => Account.Instance.CdData;

    public override void OnInit()
    {
        base.OnInit();
        ShowPlaying();
        LoadCdItems().Forget();
    }

    public override void OnUpdate()
    {
        base.OnUpdate();
        m_CdImage.Rect.Rotation -= DegreesPerSecond * Time.Delta;
    }

    void ShowPlaying()
    {
        CdBaseConfig? record = Database.Get<CDDatabase>().Find(Records.NowPlayCd);
        Bind.Sprite(this, m_CdImage, record?.IconReference ?? default);
        m_NowPlayCdRichText.Text = record == null ? "" : Text(record.Name);
        m_DescRichText.Text = record == null ? "" : Text(record.Desc);
    }

    /// <summary>The player's own first, then what can be bought, put together and found.</summary>
    async Task LoadCdItems()
    {
        List<CdBaseConfig> all = Database.Get<CDDatabase>().Values;
        CdBaseConfig[] others = [.. all.Where(static record => !record.Ignore && !Records.OwnedList.Contains(record.Guid))];
        await CdItem.Fill(this, m_CdScrollViewScrollRect.Content!,
        [
            .. Records.OwnedList.Select(guid => all.Find(record => record.Guid == guid)).OfType<CdBaseConfig>(),
            .. others.OfType<CoinUnlockCdConfig>(), .. others.OfType<FragmentCdConfig>(), .. others.OfType<PickUpCdConfig>(),
        ]);
    }

    public void PlayCdItem(CdBaseConfig record)
    {
        Records.RemoveNewIcon(record.Guid);
        if (record.Guid != Records.NowPlayCd)
        {
            Sounds.Play("event:/UI/Record/ChangeRecord-1");
            GameHost.Current.PutOn(record);
            ShowPlaying();
        }
        GameHost.Current.SaveAccount();
    }
}

/// <summary>One record. Those that the player doesn't have yet say how to get them.</summary>
public sealed class CdItem : Cell<CdBaseConfig>
{
    [At("")] Button m_CdItemButton;
    [At("CdImage")] Image m_CdImage;
    RectTransform m_DisableRectTransform;
    RichText m_CdNameRichText;
    RichText m_CdDetailRichText;

    CdBaseConfig record = null!;
    CdPlayerUIForm Form => (CdPlayerUIForm)Parent;

    public override void OnInit()
    {
        base.OnInit();
        record = Given;
        CdData records = Account.Instance.CdData;
        bool owned = records.OwnedList.Contains(record.Guid);
        bool told = owned || record is CoinUnlockCdConfig;
        m_CdNameRichText.Text = told ? Text(record.Name) : Ls("Cd.Unknown");
        Bind.Sprite(this, m_CdImage, record.IconReference);
        m_CdImage.Grey = told ? 0 : 1;
        m_DisableRectTransform.Object.Active = !owned;
        m_CdDetailRichText.Text = owned ? "" : record switch
        {
            FragmentCdConfig pieces => Ls("Cd.Pieces", records.FragmentDic.GetValueOrDefault(record.Guid), pieces.Target),
            PickUpCdConfig lost => Ls("Cd.OnMap", Text(Content.Maps.Find(lost.MapGuid)?.Name ?? default).WithinSentence()),
            _ => Ls("Cd.InStore"),
        };
        m_CdItemButton.Interactable = owned;
        m_CdItemButton.Click += () => Form.PlayCdItem(record);
    }
}
