namespace Vornhald.PlayerData;

/// <summary>Props, which of them the crates bring, and how good the crates are.</summary>
[SavedAs("Vornhald.PlayerData.PropData")]
public sealed class PropData
{
    readonly Dictionary<Guid, int> m_PropDic = [];
    readonly List<Guid> m_CarryPropList = [];
    Dictionary<Guid, Guid> m_ImitationPropDic = [];
    int m_AirDropMaxNum = 1, m_AirDropColdLevel = 1, m_AirDropDistanceLevel = 1;

    public IReadOnlyDictionary<Guid, int> PropDic => m_PropDic;
    /// <summary>What is in the crate. A thing that only a newer game knows is kept for it, and takes no place.</summary>
    public IReadOnlyList<Guid> CarryPropList => m_CarryPropList.TrueForAll(IsKnown) ? m_CarryPropList : m_CarryPropList.FindAll(IsKnown);
    static bool IsKnown(Guid prop) => Content.Props.Find(prop) != null;
    /// <summary>What each imitation stands for.</summary>
    public Dictionary<Guid, Guid> ImitationPropDic { get => m_ImitationPropDic; set => m_ImitationPropDic = value; }
    public int AirDropMaxNum => m_AirDropMaxNum;
    /// <summary>How good the crates are. A newer game may have made them better than this one can.</summary>
    public int AirDropColdLevel => Math.Min(m_AirDropColdLevel, Content.Props.AirDropCdLevelList.Count);
    public int AirDropDistanceLevel => Math.Min(m_AirDropDistanceLevel, Content.Props.AirDropDistanceLevelList.Count);
    public List<Guid> RealCarryPropList => [.. CarryPropList.Select(Real)];

    /// <summary>What it stands for, or itself.</summary>
    public Guid Real(Guid prop) => !m_ImitationPropDic.TryGetValue(prop, out Guid target) ? prop : IsKnown(target) ? target : FirstImitated;

    /// <summary>What an imitation stands for until the player chooses, or when the game doesn't know what he chose.</summary>
    static Guid FirstImitated => Content.Props.Values.First(static other => other.Imitatable).Guid;

    /// <summary>Whether there is nothing of its kind in the crate, counting what imitations stand for.</summary>
    public bool IsMissing(Guid prop) => !RealCarryPropList.Contains(Real(prop));
    /// <summary>A place is free, and something at home would fit.</summary>
    public bool HasMoreToPack => CarryPropList.Count < m_AirDropMaxNum && m_PropDic.Keys.Any(prop => IsKnown(prop) && IsMissing(prop));

    public void AddProp(Guid prop, int count)
    {
        m_PropDic.Append(prop, count);
        if (Content.Props.Find(prop) is ImitationPropConfig && !m_ImitationPropDic.ContainsKey(prop))
            m_ImitationPropDic[prop] = FirstImitated;
    }

    /// <summary>Imitations are never used up.</summary>
    public void UseProp(Guid prop, int count)
    {
        if (!m_PropDic.ContainsKey(prop) || Content.Props.Find(prop) is null or ImitationPropConfig)
            return;
        m_PropDic.Append(prop, -count);
        if (m_PropDic[prop] >= 1)
            return;
        m_PropDic.Remove(prop);
        m_CarryPropList.Remove(prop);
    }

    public void AddCarryProp(Guid prop)
    {
        if (!m_CarryPropList.Contains(prop) && CarryPropList.Count < m_AirDropMaxNum)
            m_CarryPropList.Add(prop);
    }

    public void RemoveCarryProp(Guid prop) => m_CarryPropList.Remove(prop);
    public void UnLockAirDropField() => m_AirDropMaxNum++;

    public void CdLevelUp()
    {
        if (m_AirDropColdLevel < Content.Props.AirDropCdLevelList.Count)
            m_AirDropColdLevel++;
    }

    public void DistanceLevelUp()
    {
        if (m_AirDropDistanceLevel < Content.Props.AirDropDistanceLevelList.Count)
            m_AirDropDistanceLevel++;
    }
}
