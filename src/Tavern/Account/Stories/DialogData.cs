namespace Vornhald.PlayerData;

[SavedAs("Vornhald.PlayerData.DialogType")]
public enum DialogType { FirstMeet, Victory, Defeat, UnlockWeapon, UnlockPart, GetAchievement, LogIn, Chat, Story, Festival }

/// <summary>What the guests of the hall want to say. What was said becomes less likely, or is never said again.</summary>
[SavedAs("Vornhald.PlayerData.DialogData")]
public sealed class DialogData
{
    public Dictionary<string, List<DialogType>> NpcDialogDic = [];
    public Dictionary<string, DialogWeightData> WeightDic = [];

    /// <summary>Adds the guests who have come since, and all that they may say.</summary>
    internal void AddGuests()
    {
        foreach (DialogConfig guest in Database.Get<DialogDatabase>().Values)
        {
            if (guest.Key != "")
                AddNewNpcDialog(guest.Key);
        }
        RefreshDialogList();
    }

    public void AddNewNpcDialog(string key)
    {
        NpcDialogDic.TryAdd(key, [DialogType.FirstMeet]);
        if (!WeightDic.ContainsKey(key))
            WeightDic[key] = new DialogWeightData(key);
    }

    /// <summary>Each guest may have an opinion.</summary>
    public void AddDialog(DialogType type, float probability)
    {
        foreach (List<DialogType> waiting in NpcDialogDic.Values)
        {
            if (Luck.Dice.NextDouble() < probability)
                waiting.Add(type);
        }
    }

    public void ClearAllDialog()
    {
        foreach (List<DialogType> waiting in NpcDialogDic.Values.Where(static waiting => !waiting.Contains(DialogType.FirstMeet)))
            waiting.Clear();
    }

    public void ClearDialog(string key) => NpcDialogDic.GetValueOrDefault(key)?.Clear();

    /// <summary>-1 for nothing to say.</summary>
    public int GetRandomDialogIndex(string key, DialogType type) => WeightDic.GetValueOrDefault(key)?.RandomDialogIndex(type) ?? -1;

    public void ReduceWeight(string key, DialogType type, int index, bool once)
    {
        WeightDic.GetValueOrDefault(key)?.Remember(type, index);
        if (once)
            WeightDic.GetValueOrDefault(key)?.RemoveDialogWeight(type, index);
        else
            WeightDic.GetValueOrDefault(key)?.ReduceDialogWeight(type, index);
    }

    public void RefreshDialogList()
    {
        foreach (DialogWeightData guest in WeightDic.Values)
            guest.RefreshDialogList();
    }

    public void AddActivityDialog()
    {
        foreach (DialogWeightData guest in WeightDic.Values)
            guest.AddActivityDialog();
    }
}

/// <summary>How likely a guest says each of his lines.</summary>
[SavedAs("Vornhald.PlayerData.DialogWeightData")]
public sealed class DialogWeightData
{
    const int FirstWeight = 3;

    static readonly DialogType[] weighted =
    [
        DialogType.Victory, DialogType.Defeat, DialogType.GetAchievement, DialogType.LogIn, DialogType.UnlockWeapon, DialogType.UnlockPart, DialogType.Chat,
    ];

    public string Key = "";
    public List<ActivityDialogData> ActivityDataList = [];
    public Dictionary<DialogType, List<int>> WeightDic = weighted.ToDictionary(static type => type, static _ => new List<int>());
    /// <summary>What he has said, and after how many nights. Nobody wants to hear it again on the next evening.</summary>
    public List<(DialogType Type, int Index, int Night)> Recent = [];

    DialogWeightData() { }

    public DialogWeightData(string key)
    {
        Key = key;
        RefreshDialogList();
    }

    DialogConfig? Config => Database.Get<DialogDatabase>().FindByKey(Key);
    static int Evening => Account.Instance.StatisticsData.Nights;
    static List<BaseActivityItemData> Festivals => Account.Instance.ActivityData.OpenActivityItemList;

    /// <summary>Content may have brought new lines.</summary>
    public void RefreshDialogList()
    {
        foreach ((DialogType type, List<int> weights) in WeightDic)
            weights.AddRange(Enumerable.Repeat(FirstWeight, Math.Max(0, (Config?.GetDialogList(type).Count ?? 0) - weights.Count)));
    }

    public int RandomDialogIndex(DialogType type)
    {
        Recent.RemoveAll(static said => said.Night < Evening - 1);
        int[] fresh = [.. Enumerable.Range(0, WeightDic.GetValueOrDefault(type)?.Count ?? 0)
            .Where(place => WeightDic[type][place] > 0 && !Recent.Exists(said => said.Type == type && said.Index == place))];
        if (fresh.Length == 0)
            return -1;
        int drawn = Weighted.Pick(fresh, place => WeightDic[type][place]);
        return drawn < Config?.GetDialogList(type).Count ? drawn : -1;
    }

    public void Remember(DialogType type, int index) => Recent.Add((type, index, Evening));

    public void ReduceDialogWeight(DialogType type, int index)
    {
        if (WeightDic.TryGetValue(type, out List<int>? weights) && weights[index] > 1)
            weights[index]--;
    }

    public void RemoveDialogWeight(DialogType type, int index)
    {
        if (WeightDic.TryGetValue(type, out List<int>? weights))
            weights[index] = 0;
    }

    public void AddActivityDialog()
    {
        foreach (BaseActivityItemData festival in Festivals.Where(festival => GetActivityDialogData(festival.Guid) == null))
            ActivityDataList.Add(new ActivityDialogData(festival.Guid, Key));
    }

    public ActivityDialogData? GetActivityDialogData(Guid festival) => ActivityDataList.Find(entry => entry.ActivityGuid == festival);

    /// <summary>How likely the guest wants to talk about a festival.</summary>
    public float ActivityDialogWeight()
    {
        AddActivityDialog();
        return Festivals.Select(festival => GetActivityDialogData(festival.Guid)!.ActivityDialogWeight()).DefaultIfEmpty(0).Max();
    }

    /// <summary>A festival that the guest hasn't mentioned yet comes first.</summary>
    public (Guid Activity, int Index)? GetRandomActivityDialog()
    {
        AddActivityDialog();
        ActivityDialogData[] open = [.. Festivals.Where(festival => Config?.ActivityList.Exists(entry => entry.ActivityGuid == festival.Guid) == true)
            .Select(festival => GetActivityDialogData(festival.Guid)!)];
        if (Array.Find(open, static entry => !entry.FirstMeet) is { } first)
            return (first.ActivityGuid, 0);
        return open.Where(static entry => entry.ActivityDialogWeight() > 0).MaxBy(static entry => entry.ActivityDialogWeight()) is { } likely
            ? (likely.ActivityGuid, likely.GetRandomActivityDialog()) : null;
    }
}

/// <summary>What a guest has said about a festival.</summary>
[SavedAs("Vornhald.PlayerData.ActivityDialogData")]
public sealed class ActivityDialogData
{
    readonly Guid m_ActivityGuid;
    readonly string m_Key = "";
    bool m_FirstMeet;
    readonly List<int> m_DialogList = [];

    ActivityDialogData() { }
    public ActivityDialogData(Guid activityGuid, string key) => (m_ActivityGuid, m_Key) = (activityGuid, key);

    public Guid ActivityGuid => m_ActivityGuid;
    public string Key => m_Key;
    public bool FirstMeet => m_FirstMeet;
    public IReadOnlyList<int> DialogList => m_DialogList;

    int Lines => Database.Get<DialogDatabase>().FindByKey(m_Key)?.GetActivityDialogList(m_ActivityGuid)?.Count ?? 0;

    public float ActivityDialogWeight() => !m_FirstMeet ? 1 : Lines == 0 ? 0 : (Lines - m_DialogList.Count) * 0.1f + 0.2f;

    /// <summary>A new line while there is one; -1 when there is nothing to say.</summary>
    public int GetRandomActivityDialog()
    {
        if (Lines == 0 || Account.Instance.ActivityData.GetSingleActivityData(m_ActivityGuid) == null)
            return -1;
        int[] fresh = [.. Enumerable.Range(0, Lines).Except(m_DialogList)];
        return fresh.Length > 0 ? fresh.PickOne() : Luck.Dice.Next(Lines);
    }

    public void FinishFirstMeet() => m_FirstMeet = true;

    public void FinishDialog(int index)
    {
        if (!m_DialogList.Contains(index))
            m_DialogList.Add(index);
    }
}
