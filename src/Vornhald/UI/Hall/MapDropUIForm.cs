namespace Vornhald.UI;

/// <summary>What can be found on a map: what its creatures drop for the bar, and records. Touching a thing tells about it.</summary>
public sealed class MapDropUIForm : BaseUIForm<MapConfig>
{
    Button m_MaskBaseButton;
    Button m_ExitButton;
    RectTransform m_MaterialContentRectTransform;
    RectTransform m_CDRectTransform;
    RectTransform m_CdContentRectTransform;
    MapDropShowUIGroup m_MapDropShow;

    protected override FormMotion Motion => new() { Release = true };

    public override void OnInit()
    {
        base.OnInit();
        m_MaskBaseButton.Do(Close);
        m_ExitButton.Do(Close);
        RegisterUIMessageReceiver(UIMessageKey.ShowDropGroup, drop => m_MapDropShow.Open(drop!));
        MapConfig map = Given;
        MapDropItem.Fill(this, m_MaterialContentRectTransform, Materials(map)).Forget();
        CdBaseConfig[] records = [.. Records(map)];
        m_CDRectTransform.Object.Active = records.Length > 0;
        MapDropItem.Fill(this, m_CdContentRectTransform, records).Forget();
    }

    /// <summary>The first thing that each kind of creature drops, each once.</summary>
    public static IEnumerable<BartendingRawMaterial> Materials(MapConfig map) => Content.Enemies.Values
        .Where(kind => map.Creatures.Contains(kind.Guid))
        .Select(static kind => kind.MaterialDropBaseConfigs.OfType<NormalMaterialDropConfig>().FirstOrDefault()?.Guid).Distinct()
        .Select(static guid => guid is { } known ? Content.Materials.Find(known) : null).OfType<BartendingRawMaterial>();

    public static bool HasAny(MapConfig map) => Materials(map).Any() || Records(map).Any();

    static IEnumerable<CdBaseConfig> Records(MapConfig map) => Database.Get<CDDatabase>().Values.Where(record => !record.Ignore && record switch
    {
        FragmentCdConfig fragment => fragment.MapList.Contains(map.Guid),
        PickUpCdConfig lying => lying.MapGuid == map.Guid,
        _ => false,
    });
}

/// <summary>Something to be found. The one that was touched last is marked.</summary>
public sealed class MapDropItem : UIGroupBase, ITakes<BartendingRawMaterial>, ITakes<CdBaseConfig>
{
    [At("")] Button m_MapDropItemButton;
    Image m_BgImage;
    Image m_RewardIconImage;
    Image m_SelectImage;

    public override void OnInit()
    {
        base.OnInit();
        var material = UserData as BartendingRawMaterial;
        Bind.Sprite(this, m_RewardIconImage, material?.IconReference ?? (UserData as CdBaseConfig)?.IconReference ?? default);
        Bind.Sprite(this, m_BgImage, Content.Props.GetSprite(material?.PropRarity ?? PropRarity.White));
        m_MapDropItemButton.Click += () => SendUIMessage(UIMessageKey.ShowDropGroup, UserData);
        RegisterUIMessageReceiver(UIMessageKey.ShowDropGroup, touched => m_SelectImage.Object.Active = touched == UserData);
    }
}

/// <summary>The name of a find, how many the player has, and where it comes from.</summary>
public sealed class MapDropShowUIGroup : Cell<object>
{
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_NumDescRichText;
    ScrollRect m_WaysScrollRect;

    protected override void OnOpen()
    {
        (LocalizedString name, LocalizedString desc, int count, IEnumerable<LocalizedString> ways) = Given switch
        {
            BartendingRawMaterial material => (material.Name, material.Desc, Account.Instance.MaterialPackData.GetMaterialCount(material.Guid), material.LocalList.Concat(material.GetWay)),
            PickUpCdConfig record => (record.Name, default, Owned(record), record.LocalList),
            FragmentCdConfig record => (record.Name, default, Owned(record), record.LocalList),
            _ => (default, default, 0, []),
        };
        m_WaysScrollRect.Offset = Vector2.Zero;
        m_NameRichText.Text = Text(name);
        m_NumDescRichText.Text = Ls("MapDropUI.Obtain", count);
        m_DescRichText.Text = string.Join('\n', ways.Select(static way => "- " + TextMarks.ReplaceHighlight(Text(way))).Prepend(Text(desc)));
    }

    static int Owned(CdBaseConfig record) => Account.Instance.CdData.OwnedList.Contains(record.Guid) ? 1 : 0;
}
