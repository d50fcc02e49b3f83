namespace Vornhald.Config;

/// <summary>So many, as likely as the weight.</summary>
public struct CountAndWeight
{
    public int Count, Weight;
}

/// <summary>A reward, as likely as the weight.</summary>
public sealed class RewardAndWeight
{
    public required RewardBaseConfig Reward;
    public int Weight;
}

public static class WeightedExtensions
{
    /// <summary>0 when nothing has a chance.</summary>
    public static int Draw(this IReadOnlyList<CountAndWeight> counts) =>
        Weighted.Pick(counts, static entry => entry.Weight).Count;
}
