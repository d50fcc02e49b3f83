namespace Vornhald.PlayerData;

/// <summary>Ornaments, several of a kind if the player is lucky. A hero wears one at most.</summary>
[SavedAs("Vornhald.PlayerData.OrnamentData")]
public sealed class OrnamentData
{
    readonly List<OrnamentItemData> m_OrnamentItemList = [];
    readonly Dictionary<Guid, OrnamentItemData> m_HeroOrnamentEquipDic = []; // always empty; older saves have it

    public List<OrnamentItemData> OrnamentItemList => m_OrnamentItemList;
    public IReadOnlyDictionary<Guid, OrnamentItemData> HeroOrnamentEquipDic => m_HeroOrnamentEquipDic;

    public OrnamentItemData AddOrnament(Guid ornament)
    {
        var item = new OrnamentItemData(ornament);
        m_OrnamentItemList.Add(item);
        return item;
    }

    OrnamentItemData? WornBy(Guid hero) => m_OrnamentItemList.Find(item => item.HeroGuid == hero);

    /// <summary>Takes nothing off: that comes first.</summary>
    public static void EquipOrnament(Guid hero, OrnamentItemData item) => item.SetHero(hero);
    public void RemoveEquippedOrnament(Guid hero) => WornBy(hero)?.SetHero(Guid.Empty);

    IEnumerable<OrnamentItemData> Unworn => m_OrnamentItemList.Where(static item => !item.IsWorn);
    /// <summary>Whether he wears none and could.</summary>
    public bool HasOneFor(Guid hero) => WornBy(hero) == null && Unworn.Any();
    public List<OrnamentItemData> OfRarity(OrnamentConfig.OrnamentRarity rarity) =>
        [.. Unworn.Where(item => item.GetOrnamentConfig()?.Rarity == rarity)];

    /// <summary>What can go: of each kind one stays, and whatever somebody wears.</summary>
    public List<OrnamentItemData> Doubles()
    {
        var kept = m_OrnamentItemList.Where(static item => item.IsWorn).Select(static item => item.Guid).ToHashSet();
        return [.. Unworn.Where(item => !kept.Add(item.Guid))];
    }

    public OrnamentConfig? GetHeroEquippedOrnament(Guid hero) => hero == Guid.Empty ? null : WornBy(hero)?.GetOrnamentConfig();
}

[SavedAs("Vornhald.PlayerData.OrnamentItemData")]
public sealed class OrnamentItemData
{
    readonly Guid m_Guid;
    Guid m_HeroGuid;

    OrnamentItemData() { }
    public OrnamentItemData(Guid ornament) => m_Guid = ornament;

    public Guid Guid => m_Guid;
    /// <summary>Who wears it; empty for nobody.</summary>
    public Guid HeroGuid => m_HeroGuid;
    public bool IsWorn => m_HeroGuid != Guid.Empty;
    public void SetHero(Guid hero) => m_HeroGuid = hero;
    public OrnamentConfig? GetOrnamentConfig() => Content.Ornaments.Find(m_Guid);
}
