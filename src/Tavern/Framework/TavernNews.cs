namespace Vornhald.Framework;

/// <summary>What the tavern's rules tell whoever shows it. Where nobody listens they go on all the same.</summary>
public static class TavernNews
{
    /// <summary>All that is counted by the day, the week or the month has begun anew.</summary>
    public static readonly UIMessage DayBegan = new();
    /// <summary>Why something can't be done that the player has asked for.</summary>
    public static readonly UIMessage<string> Refused = new();
    /// <summary>What he lacks to pay for it.</summary>
    public static readonly UIMessage<Price> Lacking = new();
    /// <summary>What he has got, to be seen in a window of its own.</summary>
    public static readonly UIMessage<List<RewardBaseConfig>> Given = new();
    /// <summary>What was his anyway and needs only a line, and the key of its words.</summary>
    public static readonly UIMessage<(IReadOnlyList<RewardBaseConfig> Rewards, string Words)> Claimed = new();
    /// <summary>The Guid of an achievement that has just been reached.</summary>
    public static readonly UIMessage<Guid> AchievementReached = new();
    /// <summary>Other drinks are at hand for the next night.</summary>
    public static readonly UIMessage DrinksChanged = new();
    /// <summary>The last of the first tasks is done.</summary>
    public static readonly UIMessage GuidanceEnded = new();
}
