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
    /// <summary>A story brings somebody to the hall.</summary>
    public static readonly UIMessage<CreateNpcInBar> GuestCame = new();
    /// <summary>A story sends away the guest of this key.</summary>
    public static readonly UIMessage<string> GuestLeft = new();
    /// <summary>Other heroes may have a seat now.</summary>
    public static readonly UIMessage SeatsChanged = new();
    /// <summary>Guests may have something new to say. True when it is only about stories.</summary>
    public static readonly UIMessage<bool> TalksChanged = new();
    /// <summary>What guests still wanted to say doesn't matter any more.</summary>
    public static readonly UIMessage TalksEnded = new();
}
