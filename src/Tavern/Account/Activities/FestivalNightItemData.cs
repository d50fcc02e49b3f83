namespace Vornhald.PlayerData;

/// <summary>The night of one festival, and whether it was won. The next festival begins anew.</summary>
[SavedAs("Vornhald.PlayerData.FestivalNightItemData")]
public sealed class FestivalNightItemData : BaseActivityItemData
{
    readonly MapItemData m_Place = null!;

    FestivalNightItemData() { }
    public FestivalNightItemData(string key, Guid guid, Guid map, DateTime startTime, DateTime endTime) : base(key, guid, startTime, endTime) =>
        m_Place = new MapItemData(map);

    /// <summary>The festival's place, as the account keeps ordinary ones, among which it isn't.</summary>
    public MapItemData Place => m_Place;
    /// <summary>One can go there now. A clock that nobody vouches for could make any festival last.</summary>
    public bool IsOn => Enable && TrustedClock.IsSynchronised && TrustedClock.Now > StartTime && TrustedClock.Now < EndTime;
}
