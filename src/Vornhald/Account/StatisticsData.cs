namespace Vornhald.PlayerData;

[SavedAs("Vornhald.AchievementDataType")]
public enum AchievementDataType { Fight, Explore, Collect, Hide }

/// <summary>Counters of all that a player has done, under the keys of <see cref="Account.AddTaskProgress"/>.</summary>
[SavedAs("Vornhald.PlayerData.StatisticsData")]
public sealed class StatisticsData
{
    readonly Dictionary<AchievementDataType, Dictionary<string, int>> m_StatisticsDic = new()
    {
        [AchievementDataType.Fight] = Counters("Kill", "KillElite", "KillBoss", "Damage", "Live", "Fanatical"),
        [AchievementDataType.Explore] = Counters("Times", "Victory", "NightmareVictory", "Map0", "Map1", "Map2", "Map3", "Map4", "Map5",
            "ParkourVictory", "DailyTask", "Standard", "Wild"),
        [AchievementDataType.Collect] = Counters("Treasure", "Coin", "SuperWeapon", "Part", "Bless", "MaxLevel", "MaxSuperWeapon",
            "MaxBless", "MaxPart"),
        [AchievementDataType.Hide] = Counters("Death", "Hit", "StopTime"),
    };

    readonly Dictionary<string, int> m_BlessDic = [], m_SuperWeaponDic = [], m_PartDic = [];
    double m_Damage;

    public StatisticsData() => m_StatisticsDic[AchievementDataType.Collect]["Bless"] = 3;

    static Dictionary<string, int> Counters(params string[] keys) => keys.ToDictionary(static key => key, static _ => 0);

    public double Damage { get => m_Damage; set => m_Damage = value; }
    /// <summary>How often each blessing, part and evolved weapon was taken.</summary>
    public Dictionary<string, int> BlessDic => m_BlessDic;
    public Dictionary<string, int> PartDic => m_PartDic;
    public Dictionary<string, int> SuperWeaponDic => m_SuperWeaponDic;

    public int Get(string key) => m_StatisticsDic.Values.Select(counters => counters.GetValueOrDefault(key)).Max();

    /// <summary>A counter that would run over stays at its end.</summary>
    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (liquorOrNot)
            return;
        foreach (Dictionary<string, int> counters in m_StatisticsDic.Values)
        {
            if (counters.TryGetValue(key, out int count))
                counters[key] = (int)Math.Min(int.MaxValue, (long)count + progress);
        }
    }

    /// <summary>For records: only a better one counts.</summary>
    public void SetBest(string key, int value)
    {
        foreach (Dictionary<string, int> counters in m_StatisticsDic.Values)
        {
            if (counters.TryGetValue(key, out int best))
                counters[key] = Math.Max(best, value);
        }
    }
}
