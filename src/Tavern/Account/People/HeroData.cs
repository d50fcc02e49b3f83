namespace Vornhald.PlayerData;

/// <summary>The heroes that the player has.</summary>
[SavedAs("Vornhald.PlayerData.HeroData")]
public sealed class HeroData
{
    const int MostExpPerDay = 8000;

    int m_HeroExpGained;
    readonly List<HeroItemData> m_HeroItemList = [];
    readonly Dictionary<Guid, List<HeroSkinData>> m_HeroSkinDic = [];

    /// <summary>Adds the heroes whom everybody has.</summary>
    internal void AddFree()
    {
        foreach (HeroConfig hero in Content.Heroes.Values)
        {
            if (hero.LockStateConfig is NoNeedUnlockConfig)
                AddHero(hero.Guid);
        }
    }

    /// <summary>The experience that battles have given since the last daily reset.</summary>
    public int HeroExpGained => m_HeroExpGained;
    /// <summary>His heroes. One whom only a newer game knows is kept for it, but isn't among them.</summary>
    public IReadOnlyList<HeroItemData> HeroItemList => m_HeroItemList.TrueForAll(IsKnown) ? m_HeroItemList : m_HeroItemList.FindAll(IsKnown);
    static bool IsKnown(HeroItemData hero) => Content.Heroes.Find(hero.Guid) != null;
    public IReadOnlyDictionary<Guid, List<HeroSkinData>> HeroSkinDic => m_HeroSkinDic;

    public HeroItemData? GetHeroItemData(Guid guid) => m_HeroItemList.Find(hero => hero.Guid == guid);

    /// <summary>For deeds that ask how many he has: also those with whom he began.</summary>
    internal void CountHeroes() => Account.Instance.AchievementData.SetProgress("Hero", m_HeroItemList.Count);

    public HeroItemData AddHero(Guid guid)
    {
        if (GetHeroItemData(guid) is { } owned)
            return owned;
        var hero = new HeroItemData(guid);
        m_HeroItemList.Add(hero);
        CountHeroes();
        if (Content.Heroes.Find(guid) is { } config)
        {
            if (config.UnlockWeapon)
                Account.Instance.WeaponData.AddWeapon(config.WeaponParam.Guid);
            if (config.HeroSkinConfigs is [HeroSkinConfig first, ..])
                UnlockSkin(guid, first.Guid);
        }
        return hero;
    }

    /// <summary>
    /// Gives the levels that are reached already: since an update, one may take less than somebody has learned towards it.
    /// </summary>
    internal void Climb()
    {
        foreach (HeroItemData hero in HeroItemList.Where(static hero => hero.HeroExp > hero.Row?.NeedExp))
            hero.AddHeroExp(0);
    }

    /// <summary>Battles teach only so much on one day.</summary>
    public int CalculateLimitedExp(int exp) => Math.Clamp(exp, 0, Math.Max(0, MostExpPerDay - m_HeroExpGained));
    public void RecordHeroExpGained(int exp) => m_HeroExpGained += exp;
    public void ResetHeroExpGained() => m_HeroExpGained = 0;

    public void UnlockSkin(Guid hero, Guid skin)
    {
        if (!m_HeroSkinDic.TryGetValue(hero, out List<HeroSkinData>? skins))
            m_HeroSkinDic[hero] = skins = [];
        if (!skins.Exists(owned => owned.SkinGuid == skin))
            skins.Add(new HeroSkinData(skin));
    }

    /// <summary>The looks that each hero kept for himself in older saves.</summary>
    internal void ResetSkins()
    {
        m_HeroSkinDic.Clear();
        foreach (HeroItemData hero in m_HeroItemList)
        {
            hero.UnlockSkinGuid?.ForEach(skin => UnlockSkin(hero.Guid, skin));
            hero.UnlockSkinGuid?.Clear();
        }
    }

    public bool HasSkin(Guid hero, Guid skin) =>
        m_HeroSkinDic.TryGetValue(hero, out List<HeroSkinData>? skins) && skins.Exists(owned => owned.SkinGuid == skin);
}

[SavedAs("Vornhald.PlayerData.HeroSkinData")]
public sealed class HeroSkinData
{
    readonly Guid m_SkinGuid;

    HeroSkinData() { }
    public HeroSkinData(Guid skin) => m_SkinGuid = skin;

    public Guid SkinGuid => m_SkinGuid;
}

/// <summary>How far a hero has come.</summary>
[SavedAs("Vornhald.PlayerData.HeroItemData")]
public sealed class HeroItemData
{
    static readonly int[] rankTargets = [600, 1500, 3000];

    int m_HeroInfluenceLevel, m_HeroLevel = 1, m_HeroProficiencyLevel, m_HeroExp;
    readonly Guid m_Guid;
    Guid m_SkinGuid;
    int m_Level, m_LevelProgress;
    bool m_IsNew = true;
    /// <summary>Which ranks nobody has looked at. Saves have it, but nobody asks any more.</summary>
    readonly List<bool> m_LevelNew = [false, false, false];
    /// <summary>With what he last went out. Below zero nobody has asked yet.</summary>
    int m_KnownBreakthroughs = -1, m_KnownTalents;
    int m_LevelTarget = rankTargets[0];
    List<Guid>? m_UnlockSkinGuid;

    HeroItemData() { }

    internal HeroItemData(Guid guid)
    {
        m_Guid = guid;
        m_SkinGuid = Content.Heroes.Find(guid)?.HeroSkinConfigs.FirstOrDefault()?.Guid ?? Guid.Empty;
    }

    public Guid Guid => m_Guid;
    public Guid SkinGuid => m_SkinGuid;
    public bool IsNew => m_IsNew;
    public int Breakthroughs => m_HeroInfluenceLevel;
    /// <summary>Begins anew after each breakthrough.</summary>
    public int HeroLevel => m_HeroLevel;
    /// <summary>All levels that he has climbed, as players count them.</summary>
    public int FullLevel => Content.Heroes.RowOf(m_HeroInfluenceLevel, m_HeroLevel) + 1;
    /// <summary>His row of the table by which all heroes grow, and the next one: none at the top.</summary>
    public OverseasHeroLevelConfig? Row => Content.Heroes.GetLevelConfig(m_HeroInfluenceLevel, m_HeroLevel);
    public OverseasHeroLevelConfig? NextRow => Content.Heroes.GetNextLevelConfig(m_HeroInfluenceLevel, m_HeroLevel);
    public int HeroExp => m_HeroExp;
    /// <summary>As many as he has learned.</summary>
    public int Talents => m_HeroProficiencyLevel;
    /// <summary>How famous he is, from 0 to 3, and the fame that he has won since then.</summary>
    public int Rank => m_Level;
    public int Fame => m_LevelProgress;
    /// <summary>How much of the way to his next rank lies behind him, in percent.</summary>
    public float RankProgress => m_Level == rankTargets.Length ? 100 : 100f * m_LevelProgress / m_LevelTarget;
    /// <summary>Where older saves have the looks.</summary>
    internal List<Guid>? UnlockSkinGuid { get => m_UnlockSkinGuid; set => m_UnlockSkinGuid = value; }

    static void Count(string key) => Account.Instance.AddTaskProgress(key, 1);

    /// <summary>Climbs until the next breakthrough, where experience waits as far as there is room for it. Tells how much there was.</summary>
    public int AddHeroExp(int exp)
    {
        m_HeroExp += exp;
        HeroDatabase heroes = Content.Heroes;
        if (heroes.OverseasHeroLevelConfigList is not { Count: > 0 } rows)
            return exp;
        int row = heroes.RowOf(m_HeroInfluenceLevel, m_HeroLevel);
        bool CanClimb() => row + 1 < rows.Count && rows[row + 1].InfluenceLevel == m_HeroInfluenceLevel;
        for (; CanClimb() && m_HeroExp >= rows[row].NeedExp; row++)
        {
            m_HeroExp -= rows[row].NeedExp;
            m_HeroLevel = rows[row + 1].Level;
            Count("HeroLevelUp");
            if (FullLevel is (5 or 10) and var reached)
                Count($"UpToLevel{reached}");
        }
        if (CanClimb())
            return exp;
        int tooMuch = row == rows.Count - 1 ? Math.Min(exp, m_HeroExp) // nothing comes after the last level
            : Math.Max(0, m_HeroExp - rows[row].NeedExp);
        m_HeroExp -= tooMuch;
        Count("AnyHeroMaxLevel");
        return exp - tooMuch;
    }

    /// <summary>All that can be learned before the next one, which there is.</summary>
    public bool IsAtBreakthrough => NextRow?.InfluenceLevel > m_HeroInfluenceLevel && m_HeroExp >= Row?.NeedExp;

    /// <summary>He has learned all he can for now, and the price of more lies ready.</summary>
    public bool CanBreakThrough => Content.Heroes.OverseasHeroBreakThoughNeeds.ElementAtOrDefault(m_HeroInfluenceLevel) is { } price
        && IsAtBreakthrough && Account.Instance.CanAfford(price.Coin) && Account.Instance.MaterialPackData.CanConsume(price.MaterialList);

    /// <summary>What his next talent takes lies ready, and it works at once: most wait for a breakthrough.</summary>
    public bool CanLearnTalent => Content.Heroes.Find(m_Guid) is { } hero
        && hero.OverseasHeroProficiencyConfigList.ElementAtOrDefault(m_HeroProficiencyLevel)?.ActiveNeedInfluenceLevel <= m_HeroInfluenceLevel
        && Account.Instance.MaterialPackData.GetMaterialCount(hero.HeroProficiencyUpgradeMaterial) > 0;

    /// <summary>One press makes him able to do something new.</summary>
    public bool IsReady => CanBreakThrough || CanLearnTalent;

    /// <summary>There is enough to read for his next level.</summary>
    public bool CanReadOn => Content.Heroes.ExpToLeave(Row) is var needed
        && m_HeroExp < needed && m_HeroExp + Account.Instance.MaterialPackData.ExpIn<CharacterExpMaterial>() >= needed;

    /// <summary>Whoever calls it has taken the price.</summary>
    public void BreakThrough()
    {
        if (NextRow is not { } next)
            return;
        (m_HeroInfluenceLevel, m_HeroLevel, m_HeroExp) = (next.InfluenceLevel, next.Level, 0);
        Count("HeroLevelUp");
        Count("HeroInfluenceUp");
        if (m_HeroInfluenceLevel is 1 or 2)
            Count($"HeroInfluenceUpTo{m_HeroInfluenceLevel}");
    }

    public void LearnTalent()
    {
        if (m_HeroProficiencyLevel < Content.Heroes.Find(m_Guid)?.OverseasHeroProficiencyConfigList.Count)
            m_HeroProficiencyLevel++;
    }

    /// <summary>What he can do besides all that he could when somebody last asked. A breakthrough comes before the talents.</summary>
    public List<LocalizedString> TakeLearned()
    {
        if (Content.Heroes.Find(m_Guid) is not { } hero)
            return [];
        HeroBonuses[] known = [.. hero.Learned(Math.Max(0, m_KnownBreakthroughs), m_KnownTalents)];
        bool isFirst = m_KnownBreakthroughs < 0;
        (m_KnownBreakthroughs, m_KnownTalents) = (m_HeroInfluenceLevel, m_HeroProficiencyLevel);
        return isFirst ? [] : [.. hero.Learned(m_HeroInfluenceLevel, m_HeroProficiencyLevel).Except(known)
            .Select(static bonus => bonus is LevelDetailDesc step ? step.FeaturesDesc : ((OverseasHeroProficiencyConfig)bonus).ProficiencyDesc)];
    }

    public void AddFame(int fame)
    {
        if (m_Level == rankTargets.Length)
            return;
        m_LevelProgress += fame;
        while (m_Level < rankTargets.Length && m_LevelProgress >= m_LevelTarget)
        {
            m_LevelProgress -= m_LevelTarget;
            m_LevelTarget = rankTargets[Math.Min(++m_Level, rankTargets.Length - 1)];
        }
    }

    public void IsNewOff() => m_IsNew = false;
    /// <summary>Puts on a coat that the player has.</summary>
    public void SetSkin(Guid skin) => m_SkinGuid = skin;
}
