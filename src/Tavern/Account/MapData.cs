namespace Vornhald.PlayerData;

[SavedAs("Vornhald.TaskStatus")]
public enum TaskStatus { UnComplete, Complete, Claim }

/// <summary>The maps that the player may go to.</summary>
[SavedAs("Vornhald.PlayerData.MapData")]
public sealed class MapData
{
    readonly List<MapItemData> m_MapItemList = [];

    public List<MapItemData> MapItemList => m_MapItemList;

    public MapItemData? GetMapItemData(Guid guid) => m_MapItemList.Find(map => map.Guid == guid);

    /// <summary>Everybody begins on the first one. What victories open is open to all who have won them before it was.</summary>
    internal void AddOpen()
    {
        if (Content.Maps.Values is [MapConfig first, ..])
            AddMap(first.Guid);
        foreach (MapItemData map in m_MapItemList.ToArray())
        {
            foreach ((MapMode mode, RewardBaseConfig reward) in Content.Maps.Find(map.Guid)?.CompletionReward ?? [])
            {
                if (reward is MapRewardConfig && map.FirstRewards.GetValueOrDefault(mode) == TaskStatus.Claim)
                    reward.GetReward();
            }
        }
        AddEarned();
    }

    /// <summary>The places to which victories have shown the way.</summary>
    public void AddEarned()
    {
        foreach (MapConfig map in Content.Maps.Values)
        {
            if (map.LockStateConfig is VictoryUnlockStateConfig { Map.Value: { } before } way && GetMapItemData(before.Guid)?.HasWon(way.MapMode) == true)
                AddMap(map.Guid);
        }
    }

    public void AddMap(Guid guid)
    {
        if (GetMapItemData(guid) == null)
            m_MapItemList.Add(new MapItemData(guid));
    }
}

/// <summary>What is open on a map, and which first victories have been paid.</summary>
[SavedAs("Vornhald.PlayerData.MapItemData")]
public sealed class MapItemData
{
    readonly Guid m_Guid;
    MapMode m_UnlockMode = MapMode.Easy;
    bool m_IsNew = true, m_IsCompleteNightmare;
    readonly Dictionary<MapMode, TaskStatus> m_FirstRewards = new()
    {
        [MapMode.Easy] = TaskStatus.UnComplete, [MapMode.Normal] = TaskStatus.UnComplete, [MapMode.Nightmare] = TaskStatus.UnComplete,
    };

    readonly Dictionary<MapMode, int> m_BestSeconds = [];

    MapItemData() { }
    internal MapItemData(Guid guid) => m_Guid = guid;

    public Guid Guid => m_Guid;
    public MapMode UnlockMode => m_UnlockMode;
    /// <summary>Whether the map has yet to show that it is open. Who has won there knows.</summary>
    public bool IsNew { get => m_IsNew && !HasWon(MapMode.Easy); set => m_IsNew = value; }
    public bool IsCompleteNightmare => m_IsCompleteNightmare;
    public Dictionary<MapMode, TaskStatus> FirstRewards => m_FirstRewards;

    public bool HasWon(MapMode mode) => m_FirstRewards.GetValueOrDefault(mode) != TaskStatus.UnComplete;
    /// <summary>0 before the first victory.</summary>
    public int BestSeconds(MapMode mode) => m_BestSeconds.GetValueOrDefault(mode);
    public void UnlockMapMode(MapMode mode) => m_UnlockMode |= mode;

    /// <summary>Each victory opens the next mode.</summary>
    public void Win(MapMode mode, int seconds = 0)
    {
        if (seconds > 0)
            m_BestSeconds[mode] = Math.Min(seconds, m_BestSeconds.GetValueOrDefault(mode, int.MaxValue));
        if (m_FirstRewards.TryGetValue(mode, out TaskStatus reward) && reward == TaskStatus.UnComplete)
            m_FirstRewards[mode] = TaskStatus.Complete;
        if (mode == MapMode.Easy)
            UnlockMapMode(MapMode.Normal);
        if (mode is MapMode.Normal or MapMode.Nightmare)
            UnlockMapMode(MapMode.Nightmare | MapMode.Endless);
        m_IsCompleteNightmare |= mode == MapMode.Nightmare;
    }
}

/// <summary>A level of a chapter, and whether it was won.</summary>
[SavedAs("Vornhald.PlayerData.OverseasMapItemData")]
public sealed class OverseasMapItemData
{
    readonly Guid m_LevelGuid;
    readonly bool m_Cleared;

    OverseasMapItemData() { }
    public OverseasMapItemData(Guid levelGuid, bool clear) => (m_LevelGuid, m_Cleared) = (levelGuid, clear);
}

/// <summary>How hard the maps are that pay materials.</summary>
[SavedAs("Vornhald.PlayerData.ResourceMapItemData")]
public sealed class ResourceMapItemData
{
    readonly MapMode m_MapMode;
    readonly int m_Difficulty;

    ResourceMapItemData() { }
    public ResourceMapItemData(MapMode mode, int diff) => (m_MapMode, m_Difficulty) = (mode, diff);

    public MapMode MapMode => m_MapMode;
    public int Difficulty => m_Difficulty;
}
