namespace Vornhald.PlayerData;

/// <summary>The heroes that the player has.</summary>
[SavedAs("Vornhald.PlayerData.HeroData")]
public sealed class HeroData
{
    int m_HeroExpGained;
    readonly List<HeroItemData> m_HeroItemList = [];
    readonly Dictionary<Guid, List<HeroSkinData>> m_HeroSkinDic = [];

    /// <summary>With those who are free from the start.</summary>
    public HeroData()
    {
        foreach (HeroConfig hero in Database.Get<HeroDatabase>()?.Values ?? [])
        {
            if (hero.LockStateConfig is NoNeedUnlockConfig)
                AddHero(hero.Guid);
        }
    }

    /// <summary>By battles since the last daily reset.</summary>
    public int HeroExpGained { get => m_HeroExpGained; set => m_HeroExpGained = value; }
    public IReadOnlyList<HeroItemData> HeroItemList => m_HeroItemList;

    public HeroItemData? GetHeroItemData(Guid guid) => m_HeroItemList.Find(hero => hero.Guid == guid);

    public HeroItemData AddHero(Guid guid)
    {
        if (GetHeroItemData(guid) is { } owned)
            return owned;
        Guid skin = Database.Get<HeroDatabase>()?.Find(guid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty;
        var hero = new HeroItemData(guid, skin);
        m_HeroItemList.Add(hero);
        if (skin != Guid.Empty)
            UnlockSkin(guid, skin);
        return hero;
    }

    public void UnlockSkin(Guid hero, Guid skin)
    {
        if (!m_HeroSkinDic.TryGetValue(hero, out List<HeroSkinData>? skins))
            m_HeroSkinDic[hero] = skins = [];
        if (!skins.Exists(owned => owned.m_SkinGuid == skin))
            skins.Add(new HeroSkinData { m_SkinGuid = skin });
    }

    public bool HasSkin(Guid hero, Guid skin) =>
        m_HeroSkinDic.TryGetValue(hero, out List<HeroSkinData>? skins) && skins.Exists(owned => owned.m_SkinGuid == skin);
}

[SavedAs("Vornhald.PlayerData.HeroSkinData")]
public sealed class HeroSkinData
{
    internal Guid m_SkinGuid;
}

/// <summary>How far a hero has come.</summary>
[SavedAs("Vornhald.PlayerData.HeroItemData")]
public sealed class HeroItemData
{
    int m_HeroInfluenceLevel, m_HeroLevel = 1, m_HeroProficiencyLevel, m_HeroExp;
    readonly Guid m_Guid;
    Guid m_SkinGuid;
    int m_Level, m_LevelProgress;
    bool m_IsNew = true;
    readonly List<bool> m_LevelNew = [false, false, false];
    int m_LevelTarget = FirstTarget;

    const int FirstTarget = 600;

    HeroItemData() { }
    internal HeroItemData(Guid guid, Guid skin) => (m_Guid, m_SkinGuid) = (guid, skin);

    public Guid Guid => m_Guid;
    public Guid SkinGuid { get => m_SkinGuid; set => m_SkinGuid = value; }
    public int HeroInfluenceLevel { get => m_HeroInfluenceLevel; set => m_HeroInfluenceLevel = value; }
    public int HeroLevel { get => m_HeroLevel; set => m_HeroLevel = value; }
    public int HeroProficiencyLevel { get => m_HeroProficiencyLevel; set => m_HeroProficiencyLevel = value; }
    public int HeroExp { get => m_HeroExp; set => m_HeroExp = value; }
    /// <summary>The rank, from 0 to 3, and how far it is to the next.</summary>
    public int Level { get => m_Level; set => m_Level = value; }
    public int LevelProgress { get => m_LevelProgress; set => m_LevelProgress = value; }
    public int LevelTarget { get => m_LevelTarget; set => m_LevelTarget = value; }
    public List<bool> LevelNew => m_LevelNew;
    public bool IsNew { get => m_IsNew; set => m_IsNew = value; }
}
