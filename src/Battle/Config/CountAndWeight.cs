namespace Vornhald.Config;

/// <summary>A count, and how likely it is.</summary>
public struct CountAndWeight
{
    public int Count, Weight;
}

/// <summary>A reward, and how likely it is.</summary>
public sealed class RewardAndWeight
{
    public required RewardBaseConfig Reward;
    public int Weight;
}

public static class WeightedExtensions
{
    /// <summary>Draws one of the counts; 0 when none has a chance.</summary>
    public static int Draw(this IReadOnlyList<CountAndWeight> counts) =>
        Weighted.Pick(counts, static entry => entry.Weight).Count;
}
