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
        RegisterUIMessageReceiver(UIMessageKey.ShowDropGroup, m_MapDropShow.Open);
        MapConfig map = Given;
        MapDropItem.Fill(this, m_MaterialContentRectTransform, Materials(map).Select(MapFind.Of)).Forget();
        CdBaseConfig[] records = [.. Records(map)];
        m_CDRectTransform.Object.Active = records.Length > 0;
        MapDropItem.Fill(this, m_CdContentRectTransform, records.Select(MapFind.Of)).Forget();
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

/// <summary>Something to be found, how many of it the player has, and the ways to it.</summary>
public sealed record MapFind(AssetRef Icon, PropRarity Rarity, LocalizedString Name, LocalizedString Desc, int Count, List<LocalizedString> Ways)
{
    public static MapFind Of(BartendingRawMaterial material) => new(material.IconReference, material.PropRarity, material.Name, material.Desc,
        Account.Instance.MaterialPackData.GetMaterialCount(material.Guid), [.. material.LocalList, .. material.GetWay]);

    public static MapFind Of(CdBaseConfig record) => new(record.IconReference, PropRarity.White, record.Name, default,
        Account.Instance.CdData.OwnedList.Contains(record.Guid) ? 1 : 0, record switch
        {
            PickUpCdConfig lying => lying.LocalList,
            FragmentCdConfig pieces => pieces.LocalList,
            _ => [],
        });
}

/// <summary>The one that was touched last is marked.</summary>
public sealed class MapDropItem : Cell<MapFind>
{
    [At("")] Button m_MapDropItemButton;
    Image m_BgImage;
    Image m_RewardIconImage;
    Image m_SelectImage;

    public override void OnInit()
    {
        base.OnInit();
        Bind.Sprite(this, m_RewardIconImage, Given.Icon);
        Bind.Sprite(this, m_BgImage, Content.Props.GetSprite(Given.Rarity));
        m_MapDropItemButton.Click += () => SendUIMessage(UIMessageKey.ShowDropGroup, Given);
        RegisterUIMessageReceiver(UIMessageKey.ShowDropGroup, touched => m_SelectImage.Object.Active = touched == Given);
    }
}

/// <summary>The name of a find, how many the player has, and where it comes from.</summary>
public sealed class MapDropShowUIGroup : Cell<MapFind>
{
    RichText m_NameRichText;
    RichText m_DescRichText;
    RichText m_NumDescRichText;
    ScrollRect m_WaysScrollRect;

    protected override void OnOpen()
    {
        m_WaysScrollRect.Offset = Vector2.Zero;
        m_NameRichText.Text = Text(Given.Name);
        m_NumDescRichText.Text = Ls("MapDropUI.Obtain", Given.Count);
        m_DescRichText.Text = string.Join('\n', Given.Ways.Select(static way => "- " + TextMarks.ReplaceHighlight(Text(way))).Prepend(Text(Given.Desc)));
    }
}
