namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.GlobalEnhancementData+GlobalEnhancementType")]
public enum GlobalEnhancementType { PlayerEnhancementType, EquipmentEnhancementType, FunctionEnhancementType }

/// <summary>Levels of the lasting improvements, by their kind and Guid.</summary>
[SavedAs("Vornhald.PlayerData.GlobalEnhancementData")]
public sealed class GlobalEnhancementData
{
    readonly Dictionary<GlobalEnhancementType, Dictionary<Guid, int>> m_GlobalEnhancementDic = Enum.GetValues<GlobalEnhancementType>()
        .ToDictionary(static type => type, static _ => new Dictionary<Guid, int>());
    readonly List<Guid> m_RaisedList = [];
    int m_ReviveCount;

    public IReadOnlyDictionary<GlobalEnhancementType, Dictionary<Guid, int>> GlobalEnhancementDic => m_GlobalEnhancementDic;
    /// <summary>Lives won for good.</summary>
    public int ReviveCount => m_ReviveCount;
    public void AddReviveCount(int count) => m_ReviveCount += count;

    /// <summary>What is found nowhere counts as a rule.</summary>
    public static (GlobalEnhancementType Type, GlobalEnhancementConfig? Config) GetGlobalEnhancementType(Guid guid)
    {
        static GlobalEnhancementConfig? Find(string database, Guid guid) => Database.Get<GlobalEnhancementOverSeaDatabase>(database)?.Find(guid);
        if (Find(GlobalEnhancementOverSeaDatabase.Player, guid) is { } hero)
            return (GlobalEnhancementType.PlayerEnhancementType, hero);
        if (Find(GlobalEnhancementOverSeaDatabase.Equipment, guid) is { } weapon)
            return (GlobalEnhancementType.EquipmentEnhancementType, weapon);
        return (GlobalEnhancementType.FunctionEnhancementType, Find(GlobalEnhancementOverSeaDatabase.Function, guid));
    }

    /// <summary>Whoever calls it has taken the price.</summary>
    public void UpgradeLevel(Guid guid)
    {
        (GlobalEnhancementType type, GlobalEnhancementConfig? config) = GetGlobalEnhancementType(guid);
        if (!m_GlobalEnhancementDic[type].TryAdd(guid, 1) && GetLevel(guid) < config?.MaxLevel - 1)
            m_GlobalEnhancementDic[type][guid]++;
        m_RaisedList.Remove(guid);
        m_RaisedList.Add(guid);
    }

    /// <summary>What has been raised since somebody last asked for it, as it works now. The latest comes first.</summary>
    public List<LocalizedString> TakeRaised()
    {
        List<LocalizedString> raised = [.. m_RaisedList.AsEnumerable().Reverse().Where(guid => GetLevel(guid) > 0)
            .Select(guid => GetGlobalEnhancementType(guid).Config?.GetLevelDesc(GetLevel(guid))).OfType<LocalizedString>()];
        m_RaisedList.Clear();
        return raised;
    }

    /// <summary>Some had more steps once, and smaller ones: whoever has climbed those stands at the top.</summary>
    public int GetLevel(Guid guid)
    {
        (GlobalEnhancementType type, GlobalEnhancementConfig? config) = GetGlobalEnhancementType(guid);
        int level = m_GlobalEnhancementDic.GetValueOrDefault(type)?.GetValueOrDefault(guid) ?? 0;
        return config == null ? level : Math.Min(level, config.MaxLevel - 1);
    }

    public int GetTotalLevel(GlobalEnhancementType type) => m_GlobalEnhancementDic.GetValueOrDefault(type)?.Keys.Sum(GetLevel) ?? 0;

    static IEnumerable<GlobalEnhancementConfig> Rules(IEnumerable<SkillGradeInfo> rows) =>
        rows.SelectMany(static row => row.Skills).Select(static entry => entry.Value!);

    /// <summary>
    /// What still has to be raised before the row of an improvement opens. The lowest row is always open. All levels count that somebody
    /// has, in whatever row: so what is open to him stays so when improvements change places.
    /// </summary>
    public static IEnumerable<GlobalEnhancementConfig> Missing(GlobalEnhancementConfig improvement)
    {
        GlobalEnhancementData levels = Account.Instance.GlobalEnhancementData;
        int Raised(GlobalEnhancementConfig rule) => Math.Min(levels.GetLevel(rule.Guid), Enough(rule));
        List<SkillGradeInfo> rows = Content.HouseRules.LevelConfig;
        SkillGradeInfo[] below = [.. rows.Take(rows.FindIndex(row => row.Skills.Exists(entry => entry.Value == improvement)))];
        return Rules(rows).Sum(Raised) >= Rules(below).Sum(Enough) ? []
            : below.Select(row => Rules([row]).Where(needed => Raised(needed) < Enough(needed))).Last(static missing => missing.Any());
    }

    /// <summary>How many levels of a rule open the row above it.</summary>
    public static int Enough(GlobalEnhancementConfig improvement) => Math.Min(improvement.MaxLevel - 1, 3);

    /// <summary>What the player can raise right now, and is better off with.</summary>
    public static IEnumerable<GlobalEnhancementConfig> Affordable => Rules(Content.HouseRules.LevelConfig)
        .Where(static skill => skill.Guid != GlobalEnhancementConfig.Difficulty
        && Account.Instance.GlobalEnhancementData.GetLevel(skill.Guid) < skill.MaxLevel - 1
            && Account.Instance.CanAfford(skill.CoinCost) && Account.Instance.MaterialPackData.CanConsume(skill.MaterialNeedNum) && !IsLocked(skill));

    public static bool IsLocked(GlobalEnhancementConfig improvement) => Missing(improvement).Any();

    public void BackLevel(Guid guid)
    {
        Dictionary<Guid, int> levels = m_GlobalEnhancementDic[GetGlobalEnhancementType(guid).Type];
        if (levels.ContainsKey(guid))
            levels[guid] = GetLevel(guid) - 1;
    }

    public void BeginnerSetEnhancementLevel()
    {
        foreach (Dictionary<Guid, int> levels in m_GlobalEnhancementDic.Values)
            levels.Clear();
    }
}
