namespace Vornhald.PlayerData;

/// <summary>Materials by the Guid of their kind, and the boxes that maps may give.</summary>
[SavedAs("Vornhald.PlayerData.MaterialPackData")]
public sealed class MaterialPackData
{
    readonly List<MaterialBoxItemData> m_MaterialBoxItemDatas = [];
    readonly Dictionary<Guid, MaterialItemData> m_Materials = [];

    /// <summary>The simplest one, and those of maps that were won before these had any.</summary>
    internal void AddOpenBoxes(MapData maps)
    {
        List<MaterialBoxMaterial> boxes = Content.Materials.GetMaterials<MaterialBoxMaterial>();
        foreach (MaterialBoxMaterial box in boxes)
        {
            if (box == boxes.Find(static box => box.PropRarity == PropRarity.White) || maps.GetMapItemData(box.MapGuid)?.HasWon(box.MapMode) == true)
                UnlockBox(box.Guid);
        }
    }

    public IReadOnlyList<MaterialBoxItemData> MaterialBoxItemDatas => m_MaterialBoxItemDatas;
    public IReadOnlyDictionary<Guid, MaterialItemData> Materials => m_Materials;

    public MaterialItemData? GetMaterialItemData(Guid guid) => m_Materials.GetValueOrDefault(guid);
    public int GetMaterialCount(Guid guid) => GetMaterialItemData(guid)?.Count ?? 0;
    /// <summary>The experience that lies in all that he has to read, or to feed.</summary>
    public long ExpIn<T>() where T : ExpMaterial => Content.Materials.GetMaterials<T>().Sum(kind => (long)kind.Exp * GetMaterialCount(kind.Guid));

    public bool CanConsume(IEnumerable<MaterialParam> materials) =>
        materials.All(param => GetMaterialCount(param.Material.Value?.Guid ?? Guid.Empty) >= param.Count);

    public void AddMaterial(Guid guid, int count)
    {
        if (count <= 0)
            return;
        if (m_Materials.TryGetValue(guid, out MaterialItemData? owned))
            (owned.Count, owned.IsNew) = ((int)Math.Min(int.MaxValue, (long)owned.Count + count), true);
        else
            m_Materials[guid] = new MaterialItemData(count, isNew: true);
    }

    public void RemoveMaterial(Guid guid, int count)
    {
        if (m_Materials.TryGetValue(guid, out MaterialItemData? owned) && (owned.Count -= count) < 1)
            m_Materials.Remove(guid);
    }

    public void DisableMaterialIsNew(Guid guid)
    {
        if (GetMaterialItemData(guid) is { } owned)
            owned.IsNew = false;
    }

    MaterialBoxItemData? FindBox(Guid box) => m_MaterialBoxItemDatas.Find(owned => owned.MaterialBoxGuid == box);

    public void UnlockBox(Guid box)
    {
        if (FindBox(box) == null)
            m_MaterialBoxItemDatas.Add(new MaterialBoxItemData(box));
    }

    public void RecordBox(Guid box, int count)
    {
        if (FindBox(box) is { } owned)
            owned.Count += count;
    }

    /// <summary>How many more of these boxes may come today.</summary>
    public int CanGetBoxCount(Guid box) => FindBox(box) is { } owned && Content.Materials.Find(box) is MaterialBoxMaterial config
        ? Math.Max(config.MaxCount - owned.Count, 0) : 0;

    public void ResetAllMaterialBoxGetCount() => m_MaterialBoxItemDatas.ForEach(static box => box.Count = 0);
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
