namespace Vornhald.PlayerData;

/// <summary>Curiosities, and when they were found.</summary>
[SavedAs("Vornhald.PlayerData.CollectionData")]
public sealed class CollectionData
{
    public List<(Guid Item, DateTime Time)> CollectionItemList = [];

    public void AddCollectionData(Guid item)
    {
        if (GetConfig(item).Item == Guid.Empty)
            CollectionItemList.Add((item, DateTime.Now));
    }

    public int GetCollectionsCount() => CollectionItemList.Count;
    public (Guid Item, DateTime Time) GetConfig(Guid item) => CollectionItemList.Find(found => found.Item == item);
}
