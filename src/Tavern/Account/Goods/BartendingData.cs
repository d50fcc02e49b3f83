namespace Vornhald.PlayerData;

/// <summary>Known recipes, and the drinks for the next battle.</summary>
[SavedAs("Vornhald.PlayerData.BartendingData")]
public sealed class BartendingData
{
    readonly Dictionary<Guid, int> m_BartendingMaterialItemDatas = [];
    readonly HashSet<Guid> m_BartendingFormulaItemDatas = [], m_BartendingCollectFormulaItemDatas = [];
    int freeBartendingCount = 1;
#pragma warning disable CS0169 // nobody reads it, but older saves have it
    int maxCollectCount;
#pragma warning restore
    bool m_HasFirstShelf;
    /// <summary>The drinks for the next night: at most two, one mixed and one for a video.</summary>
    public readonly List<BartendPossessEffectData> PossessBartendPossessEffectiveDataList = [];

    /// <summary>Where older saves have the ingredients.</summary>
    public Dictionary<Guid, int> BartendingMaterialItemDatas => m_BartendingMaterialItemDatas;
    public HashSet<Guid> BartendingFormulaItemDatas => m_BartendingFormulaItemDatas;
    /// <summary>Marked by the player.</summary>
    public HashSet<Guid> BartendingCollectFormulaItemDatas => m_BartendingCollectFormulaItemDatas;
    public int FreeBartendingCount { get => freeBartendingCount; set => freeBartendingCount = value; }
    /// <summary>The player has had what the house puts there for him.</summary>
    public bool HasFirstShelf { get => m_HasFirstShelf; set => m_HasFirstShelf = value; }
    public int GetCollectFormulaCount() => m_BartendingCollectFormulaItemDatas.Count;

    public void ResetDailyBartend() => freeBartendingCount = 1;
}
