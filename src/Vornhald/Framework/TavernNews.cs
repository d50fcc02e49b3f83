namespace Vornhald.Framework;

/// <summary>What the tavern's rules tell whoever shows it. Where nobody listens they go on all the same.</summary>
public static class TavernNews
{
    /// <summary>All that is counted by the day, the week or the month has begun anew.</summary>
    public static readonly UIMessage DayBegan = new();
    /// <summary>By its Guid.</summary>
    public static readonly UIMessage<Guid> AchievementReached = new();
    /// <summary>Other drinks are at hand for the next night.</summary>
    public static readonly UIMessage DrinksChanged = new();
    /// <summary>The last of the first tasks is done.</summary>
    public static readonly UIMessage GuidanceEnded = new();
}
