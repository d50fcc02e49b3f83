namespace Vornhald.PlayerData;

/// <summary>Materials by the Guid of their kind.</summary>
[SavedAs("Vornhald.PlayerData.MaterialPackData")]
public sealed class MaterialPackData
{
    readonly List<MaterialBoxItemData> m_MaterialBoxItemDatas = [];
    readonly Dictionary<Guid, MaterialItemData> m_Materials = [];

    public List<MaterialBoxItemData> MaterialBoxItemDatas => m_MaterialBoxItemDatas;
    public IReadOnlyDictionary<Guid, MaterialItemData> Materials => m_Materials;

    public int GetMaterialCount(Guid guid) => m_Materials.GetValueOrDefault(guid)?.Count ?? 0;

    public void AddMaterial(Guid guid, int count)
    {
        if (m_Materials.TryGetValue(guid, out MaterialItemData? owned))
            owned.Count += count;
        else
            m_Materials[guid] = new MaterialItemData(count, isNew: true);
    }

    public void RemoveMaterial(Guid guid, int count)
    {
        if (m_Materials.TryGetValue(guid, out MaterialItemData? owned))
            owned.Count = Math.Max(0, owned.Count - count);
    }
}

[SavedAs("Vornhald.PlayerData.MaterialItemData")]
public sealed class MaterialItemData
{
    int m_Count;
    bool m_IsNew;

    MaterialItemData() { }
    public MaterialItemData(int count, bool isNew) => (m_Count, m_IsNew) = (count, isNew);

    public int Count { get => m_Count; set => m_Count = value; }
    public bool IsNew { get => m_IsNew; set => m_IsNew = value; }
}

/// <summary>A box that maps may give, and how many of it came today.</summary>
[SavedAs("Vornhald.PlayerData.MaterialBoxItemData")]
public sealed class MaterialBoxItemData
{
    readonly Guid m_MaterialBoxGuid;
    int m_Count;

    MaterialBoxItemData() { }
    public MaterialBoxItemData(Guid guid) => m_MaterialBoxGuid = guid;

    public Guid MaterialBoxGuid => m_MaterialBoxGuid;
    public int Count { get => m_Count; set => m_Count = value; }
}
