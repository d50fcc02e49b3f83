namespace Vornhald.PlayerData;

/// <summary>The records of the record player. Victories may give pieces of some: the longer none came, the likelier.</summary>
[SavedAs("Vornhald.PlayerData.CdData")]
public sealed class CdData
{
    const float FirstProbability = 0.1f, Growth = 0.05f;

    float m_GetCdProbability = FirstProbability;
    readonly List<Guid> m_OwnedList = [], m_NewList = [];
    readonly Dictionary<Guid, int> m_FragmentDic = [];
    Guid m_NowPlayCd;

    /// <summary>Adds the records that everybody has. Somebody's first one lies on the player, also in the place of one that is no more.</summary>
    internal void AddFree()
    {
        foreach (NoNeedUnlockCdConfig record in All.OfType<NoNeedUnlockCdConfig>())
            AddCdItem(record.Guid);
        if (!All.Exists(record => record.Guid == m_NowPlayCd))
            m_NowPlayCd = m_OwnedList.Find(owned => All.Exists(record => record.Guid == owned));
    }

    static List<CdBaseConfig> All => Database.Get<CDDatabase>().Values;

    public IReadOnlyList<Guid> OwnedList => m_OwnedList;
    public IReadOnlyList<Guid> NewList => m_NewList;
    public IReadOnlyDictionary<Guid, int> FragmentDic => m_FragmentDic;
    public Guid NowPlayCd => m_NowPlayCd;

    public void AddCdItem(Guid record)
    {
        if (m_OwnedList.Contains(record))
            return;
        m_OwnedList.Add(record);
        m_NewList.Add(record);
    }

    public void AddCdFragment(Guid record, int count)
    {
        if (m_OwnedList.Contains(record) || All.Find(config => config.Guid == record) is not FragmentCdConfig config)
            return;
        m_FragmentDic.Append(record, count);
        if (m_FragmentDic[record] < config.Target)
            return;
        m_FragmentDic.Remove(record);
        AddCdItem(record);
    }

    /// <summary>The record of which he has found a piece, if he has.</summary>
    public FragmentCdConfig? VictoryAddCd(Guid map)
    {
        if (m_GetCdProbability < 0)
            return null;
        if (Luck.Dice.NextDouble() >= m_GetCdProbability)
        {
            m_GetCdProbability += Growth;
            return null;
        }
        m_GetCdProbability = FirstProbability;
        FragmentCdConfig[] here = [.. All.OfType<FragmentCdConfig>()
            .Where(record => !record.Ignore && record.MapList.Contains(map) && !m_OwnedList.Contains(record.Guid))];
        if (here.Length == 0)
            return null;
        FragmentCdConfig found = here.PickOne();
        AddCdFragment(found.Guid, 1);
        return found;
    }

    /// <summary>A record lies on the map until the player has it.</summary>
    public bool NeedPickUp(Guid map) =>
        All.OfType<PickUpCdConfig>().FirstOrDefault(record => !record.Ignore && record.MapGuid == map) is { } here && !m_OwnedList.Contains(here.Guid);

    public void AddPickUpCd(Guid map)
    {
        if (All.OfType<PickUpCdConfig>().FirstOrDefault(record => record.MapGuid == map) is { } here)
            AddCdItem(here.Guid);
    }

    public void RemoveNewIcon(Guid record) => m_NewList.Remove(record);
    public void SetPlayCd(Guid record) => m_NowPlayCd = record;
    public void AddAllCd() => All.ForEach(record => AddCdItem(record.Guid));
}
