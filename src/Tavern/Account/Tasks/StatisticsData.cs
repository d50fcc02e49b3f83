namespace Vornhald.PlayerData;

[SavedAs("Vornhald.AchievementDataType")]
public enum AchievementDataType { Fight, Explore, Collect, Hide }

/// <summary>Counters of all that a player has done, under the keys of <see cref="Account.AddTaskProgress"/>.</summary>
[SavedAs("Vornhald.PlayerData.StatisticsData")]
public sealed class StatisticsData
{
    // A key is looked for in this order.
    static readonly AchievementDataType[] search =
        [AchievementDataType.Fight, AchievementDataType.Collect, AchievementDataType.Explore, AchievementDataType.Hide];

    static readonly Dictionary<AchievementDataType, string[]> counters = new()
    {
        [AchievementDataType.Fight] = ["Kill", "KillElite", "KillBoss", "Damage", "Live", "Fanatical"],
        [AchievementDataType.Explore] = ["Times", "Victory", "NightmareVictory", "Map0", "Map1", "Map2", "Map3", "Map4", "Map5",
            "ParkourVictory", "DailyTask", "Standard", "Wild"],
        [AchievementDataType.Collect] = ["Treasure", "Coin", "SuperWeapon", "Part", "Bless", "MaxLevel", "MaxSuperWeapon", "MaxBless", "MaxPart"],
        [AchievementDataType.Hide] = ["Death", "Hit", "StopTime"],
    };

    readonly Dictionary<AchievementDataType, Dictionary<string, int>> m_StatisticsDic = [];

    readonly Dictionary<string, int> m_BlessDic = [], m_SuperWeaponDic = [], m_PartDic = [];
    double m_Damage;
    decimal m_PayCashAmount;

    /// <summary>The three colours that every player has from the start are counted.</summary>
    public StatisticsData()
    {
        LoginAddStatistics();
        m_StatisticsDic[AchievementDataType.Collect]["Bless"] = 3;
    }

    public IReadOnlyDictionary<AchievementDataType, Dictionary<string, int>> StatisticsDic => m_StatisticsDic;
    /// <summary>All damage: the counter of the same name ends at two thousand million.</summary>
    public double Damage { get => m_Damage; set => m_Damage = value; }
    public decimal PayCashAmount { get => m_PayCashAmount; set => m_PayCashAmount = value; }
    /// <summary>How often each evolved weapon was made.</summary>
    public IReadOnlyDictionary<string, int> SuperWeaponDic => m_SuperWeaponDic;

    /// <summary>Older saves lack those that were added since.</summary>
    public void LoginAddStatistics()
    {
        foreach ((AchievementDataType type, string[] keys) in counters)
        {
            m_StatisticsDic.TryAdd(type, []);
            foreach (string key in keys)
                m_StatisticsDic[type].TryAdd(key, 0);
        }
    }

    /// <summary>Battles under the effect of a drink don't count. A counter that would run over stays at its end.</summary>
    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (!Account.Instance.IsCompleteBeginnerTutorial || liquorOrNot)
            return;
        foreach (AchievementDataType type in search)
        {
            if (!m_StatisticsDic[type].TryGetValue(key, out int count))
                continue;
            m_StatisticsDic[type][key] = (int)Math.Clamp((long)count + progress, int.MinValue, int.MaxValue);
            if (key == "Damage")
                m_Damage += progress;
            return;
        }
    }

    public void SetProgress(string key, int value)
    {
        if (Account.Instance.IsCompleteBeginnerTutorial)
            m_StatisticsDic[search.FirstOrDefault(type => m_StatisticsDic[type].ContainsKey(key), AchievementDataType.Hide)][key] = value;
    }

    /// <summary>Every battle, also those under the effect of a drink. Each place counts its own, with its mode and how many were won.</summary>
    public int Nights => Math.Max(GetStatisticsCount(AchievementDataType.Explore, "Times"),
        m_StatisticsDic[AchievementDataType.Explore].Where(static counter => counter.Key.Contains('-')
            && !counter.Key.EndsWith("-Win", StringComparison.Ordinal))
            .Sum(static counter => counter.Value));

    public int GetStatisticsCount(AchievementDataType type, string key) =>
        m_StatisticsDic.TryGetValue(type, out Dictionary<string, int>? counters) ? counters.GetValueOrDefault(key) : 0;

    public void SetStatisticsCount(AchievementDataType type, string key, int value)
    {
        m_StatisticsDic.TryAdd(type, []);
        m_StatisticsDic[type][key] = value;
    }

    public void AddBless(string key) => m_BlessDic.Append(key, 1);
    public void AddPart(string key) => m_PartDic.Append(key, 1);

    /// <summary>Whether it is the first time.</summary>
    public bool AddSuperWeapon(string key)
    {
        m_SuperWeaponDic.Append(key, 1);
        return m_SuperWeaponDic[key] == 1;
    }

    public string GetMaxBless() => Most(m_BlessDic);
    public string GetMaxPart() => Most(m_PartDic);
    public string GetMaxSuperWeapon() => Most(m_SuperWeaponDic);
    static string Most(Dictionary<string, int> counts) =>
        counts.Where(static entry => entry.Value > 0).OrderByDescending(static entry => entry.Value).FirstOrDefault().Key ?? "";

    internal void ResetDicKey()
    {
        m_BlessDic.Clear();
        m_PartDic.Clear();
    }

    internal void ResetTotalDamage()
    {
        int counted = GetStatisticsCount(AchievementDataType.Fight, "Damage");
        if (m_Damage == 0)
            m_Damage = counted < 1 ? int.MaxValue : counted; // below 1 the counter has run over
    }
}
