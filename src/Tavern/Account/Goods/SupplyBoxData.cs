namespace Vornhald.PlayerData;

/// <summary>How often the player drew from each box.</summary>
[SavedAs("Vornhald.PlayerData.SupplyBoxData")]
public sealed class SupplyBoxData
{
    readonly Dictionary<Guid, int> m_SupplyBoxDic = [];
    Dictionary<Guid, int> m_SupplyBoxDrawCountDic = [];
    readonly Dictionary<Guid, BeginnerBoxData> m_BeginnerBoxDic = [];
    int m_RotateBoxCount, m_RotateBoxGuaranteeCount, m_RotateBoxRound;
    bool m_GuaranteeRewardObtained, m_CanBuySale;
    // What belonged to the turn before is kept: the computer may have had a wrong date for a while.
    int m_FormerGuaranteeCount, m_FormerRound = -1;
    bool m_FormerRewardObtained;

    public IReadOnlyDictionary<Guid, int> SupplyBoxDic => m_SupplyBoxDic;
    /// <summary>Every draw ever.</summary>
    public Dictionary<Guid, int> SupplyBoxDrawCountDic { get => m_SupplyBoxDrawCountDic; set => m_SupplyBoxDrawCountDic = value; }
    public Dictionary<Guid, BeginnerBoxData> BeginnerBoxDic => m_BeginnerBoxDic;
    public int RotateBoxRound => m_RotateBoxRound;
    /// <summary>Draws since the boxes took their last turn.</summary>
    public int RotateBoxGuaranteeCount { get => m_RotateBoxGuaranteeCount; set => m_RotateBoxGuaranteeCount = value; }
    public bool GuaranteeRewardObtained { get => m_GuaranteeRewardObtained; set => m_GuaranteeRewardObtained = value; }
    /// <summary>Today's bargain is still there.</summary>
    public bool CanBuySale { get => m_CanBuySale; set => m_CanBuySale = value; }

    /// <summary>Counts a draw, and tells whether it is the one that is certain to be a best one.</summary>
    public bool IsMaxTime(Guid box)
    {
        m_SupplyBoxDrawCountDic.Append(box, 1);
        SupplyBoxBaseConfig? config = Database.Get<SupplyBoxDataBase>().Find(box);
        switch (config)
        {
            case RotateSupplyBoxConfig:
                m_RotateBoxGuaranteeCount++;
                return ++m_RotateBoxCount >= config.GetMaxTime();
            case BeginnerSupplyBoxConfig:
                bool isFirst = m_BeginnerBoxDic.TryAdd(box, new BeginnerBoxData());
                BeginnerBoxData counts = m_BeginnerBoxDic[box];
                counts.Count++;
                return ++counts.GuaranteesCount >= config.GetMaxTime() && !isFirst;
            case OverseasBlindBoxConfig:
                return !m_SupplyBoxDic.TryAdd(box, 1) && config.GetMaxTime() != 0 && ++m_SupplyBoxDic.Of(box) >= config.GetMaxTime();
            default:
                return false;
        }
    }

    public void ResetSupplyBoxTimes(Guid box)
    {
        switch (Database.Get<SupplyBoxDataBase>().Find(box))
        {
            case RotateSupplyBoxConfig:
                m_RotateBoxCount = 0;
                break;
            case BeginnerSupplyBoxConfig when m_BeginnerBoxDic.TryGetValue(box, out BeginnerBoxData? counts):
                counts.GuaranteesCount = 0;
                break;
            case OverseasBlindBoxConfig when m_SupplyBoxDic.ContainsKey(box):
                m_SupplyBoxDic[box] = 0;
                break;
        }
    }

    /// <summary>Who comes back to the turn before finds it as he left it.</summary>
    public void ResetGuaranteeCount(int newRound)
    {
        bool isBack = newRound == m_FormerRound;
        (int count, bool isObtained) = isBack ? (m_FormerGuaranteeCount, m_FormerRewardObtained) : (0, false);
        if (isBack || m_RotateBoxGuaranteeCount > 0 || m_GuaranteeRewardObtained) // or it was one wrong date after another
            (m_FormerRound, m_FormerGuaranteeCount, m_FormerRewardObtained) = (m_RotateBoxRound, m_RotateBoxGuaranteeCount, m_GuaranteeRewardObtained);
        (m_RotateBoxRound, m_RotateBoxGuaranteeCount, m_GuaranteeRewardObtained) = (newRound, count, isObtained);
    }
}

[SavedAs("Vornhald.PlayerData.BeginnerBoxData")]
public sealed class BeginnerBoxData
{
    int m_Count, m_GuaranteesCount;
    bool m_BeginnerBoxBestRewardGained;

    public int Count { get => m_Count; set => m_Count = value; }
    /// <summary>The draws since the last one that was certain to be a best one.</summary>
    public int GuaranteesCount { get => m_GuaranteesCount; set => m_GuaranteesCount = value; }
    public bool BeginnerBoxBestRewardGained { get => m_BeginnerBoxBestRewardGained; set => m_BeginnerBoxBestRewardGained = value; }
}
