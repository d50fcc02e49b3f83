namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.AchievementStatus")]
public enum AchievementStatus { UnComplete, Complete, Claim }

/// <summary>How far the player is with each achievement. What it asks for stands in its configuration.</summary>
[SavedAs("Vornhald.PlayerData.AchievementData")]
public sealed class AchievementData
{
    const float RemarkProbability = 0.05f;

    readonly Dictionary<AchievementDataType, List<AchievementItemData>> m_PlayerAchievementDic =
        Enum.GetValues<AchievementDataType>().ToDictionary(static type => type, static _ => new List<AchievementItemData>());
    bool m_NewItem;
    readonly Dictionary<AchievementDataType, bool> m_NewAchDic = Enum.GetValues<AchievementDataType>().ToDictionary(static type => type, static _ => false);

    public IReadOnlyDictionary<AchievementDataType, List<AchievementItemData>> PlayerAchievementDic => m_PlayerAchievementDic;
    public bool NewItem => m_NewItem;

    static AchievementConfig? ConfigOf(AchievementItemData entry) => Database.Get<AchievementDatabase>().Find(entry.Guid);
    IEnumerable<AchievementItemData> All => m_PlayerAchievementDic.Values.SelectMany(static entries => entries);

    /// <summary>Content may have brought new ones since the last time.</summary>
    public void LoginAddAchievement()
    {
        foreach (AchievementConfig achievement in Database.Get<AchievementDatabase>().Values)
        {
            List<AchievementItemData> entries = m_PlayerAchievementDic[achievement.Type];
            if (!achievement.IsNoStatistics && !entries.Exists(entry => entry.Guid == achievement.Guid))
                entries.Add(achievement.CreateAchievementItemData());
        }
    }

    public void AddProgress(string key, int progress, bool liquorOrNot)
    {
        if (Account.Instance.IsCompleteBeginnerTutorial)
            Advance(key, liquorOrNot, entry => entry.Progress + progress);
    }

    /// <summary>Sets the progress of what is a state instead of a sum.</summary>
    public void SetProgress(string key, int progress) => Advance(key, liquorOrNot: false, _ => progress);

    void Advance(string key, bool liquorOrNot, Func<AchievementItemData, int> progress)
    {
        foreach ((AchievementDataType type, List<AchievementItemData> entries) in m_PlayerAchievementDic)
        {
            foreach (AchievementItemData entry in entries)
            {
                if (entry.AchievementStatus != AchievementStatus.UnComplete || ConfigOf(entry) is not { } config
                    || config.AchievementKey != key || liquorOrNot && !config.CanEffectWhenLiquor)
                {
                    continue;
                }
                entry.Progress = progress(entry);
                if (entry.Progress >= config.AchievementTarget)
                    CompleteAchievement(type, config, entry);
            }
        }
    }

    public void CompleteAchievement(AchievementDataType type, AchievementConfig config, AchievementItemData entry)
    {
        entry.AchievementStatus = AchievementStatus.Complete;
        if (config.IsClose)
            return;
        m_NewItem = m_NewAchDic[type] = true;
        Account.Instance.DialogData.AddDialog(DialogType.GetAchievement, RemarkProbability);
        SendUIMessage(TavernNews.AchievementReached, entry.Guid);
        // Ends by itself: what is reached doesn't advance any more.
        SetProgress("GetAchievement", Finished.Count(static achievement => !achievement.IsNoStatistics));
    }

    IEnumerable<AchievementConfig> Finished => All.Where(static entry => entry.AchievementStatus != AchievementStatus.UnComplete)
        .Select(ConfigOf).OfType<AchievementConfig>().Where(static achievement => !achievement.IsClose);

    public void SetTaskStatus(Guid guid, AchievementStatus status)
    {
        foreach ((AchievementDataType type, List<AchievementItemData> entries) in m_PlayerAchievementDic)
        {
            foreach (AchievementItemData entry in entries.Where(entry => entry.Guid == guid))
            {
                entry.AchievementStatus = status;
                Mark(type);
            }
        }
        m_NewItem = m_NewAchDic.ContainsValue(true);
    }

    public void ResetNewStatus()
    {
        foreach (AchievementDataType type in m_PlayerAchievementDic.Keys)
            Mark(type);
        m_NewItem = m_NewAchDic.ContainsValue(true);
    }

    void Mark(AchievementDataType type) => m_NewAchDic[type] = m_PlayerAchievementDic[type].Exists(static entry =>
        entry.AchievementStatus == AchievementStatus.Complete && ConfigOf(entry)?.IsClose == false);

    /// <summary>0 for one that nobody has heard of.</summary>
    public int ProgressOf(Guid guid) => All.FirstOrDefault(entry => entry.Guid == guid)?.Progress ?? 0;
    public AchievementStatus GetAchievementProgress(Guid guid) =>
        All.FirstOrDefault(entry => entry.Guid == guid)?.AchievementStatus ?? AchievementStatus.UnComplete;
    public AchievementDataType GetAchievementType(Guid guid) =>
        m_PlayerAchievementDic.FirstOrDefault(type => type.Value.Exists(entry => entry.Guid == guid)).Key;

    /// <summary>The name that the player has made for himself with one kind of achievements, from 1 to 4.</summary>
    public int Rank(AchievementDataType kind)
    {
        int done = m_PlayerAchievementDic[kind].Count(static entry =>
            entry.AchievementStatus != AchievementStatus.UnComplete && ConfigOf(entry) is { IsClose: false });
        int Count(string key) => Account.Instance.StatisticsData.GetStatisticsCount(kind, key);
        bool[] steps = kind switch
        {
            AchievementDataType.Fight => [Count("Kill") > 1_000_000 && done >= 10, Count("Kill") > 500_000 && done >= 5, Count("Kill") > 50_000 && done >= 2],
            AchievementDataType.Explore => [Count("Times") > 100 && done >= 10, Count("Times") > 20 && done >= 3, Count("Times") > 5 && done >= 2],
            AchievementDataType.Collect => [Count("Coin") > 1_000_000 && Count("Treasure") > 200, Count("Coin") > 100_000 && Count("Treasure") > 50,
                Count("Coin") > 5_000 && Count("Treasure") > 10],
            _ => [done >= 5, done >= 3, done >= 1],
        };
        int first = Array.IndexOf(steps, true);
        return first < 0 ? 1 : 4 - first;
    }

    /// <summary>Easy ones, middling, hard, hidden, all of these, and how many there are.</summary>
    public List<int> GetAchievementNum()
    {
        AchievementConfig[] finished = [.. Finished];
        bool IsHidden(AchievementConfig achievement) => GetAchievementType(achievement.Guid) == AchievementDataType.Hide;
        int Of(AchievementLevel level) => finished.Count(achievement => achievement.Level == level && !IsHidden(achievement));
        return
        [
            Of(AchievementLevel.Easy), Of(AchievementLevel.Medium), Of(AchievementLevel.Hard), finished.Count(IsHidden), finished.Length,
            Database.Get<AchievementDatabase>().Values.Count(static achievement => !achievement.IsClose && !achievement.IsNoStatistics),
        ];
    }
}

[SavedAs("Vornhald.PlayerData.AchievementItemData")]
public sealed class AchievementItemData
{
    readonly Guid m_Guid;
#pragma warning disable CS0169, CS0414 // only the configuration's values count, but older saves have these
    readonly string? m_Key;
    int m_Progress;
    readonly AchievementLevel m_AchievementLevel;
    readonly int m_Target;
#pragma warning restore
    AchievementStatus m_AchievementStatus;

    AchievementItemData() { }
    public AchievementItemData(Guid guid) => m_Guid = guid;

    public Guid Guid => m_Guid;
    public int Progress { get => m_Progress; set => m_Progress = value; }
    public AchievementStatus AchievementStatus { get => m_AchievementStatus; set => m_AchievementStatus = value; }
}
