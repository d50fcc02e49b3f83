namespace Vornhald.Battle.Combat;

/// <summary>
/// What "N % more" means, for everything that says so: N % more than without it, whatever else has changed the same number.
/// Only what a weapon or the hero gains for good adds up, part by part: each of those is N % of the number as it was made,
/// see <see cref="FloatNumeric"/>. What comes for a moment, from a map or from who he is, counts for the whole.
/// </summary>
static class Percent
{
    /// <summary>What a gain becomes with a share more: 0.5 and 0.5 are 1.25. Negative shares are less.</summary>
    public static float More(float gain, float share) => (1 + gain) * (1 + share) - 1;

    /// <summary>The share that takes another one back.</summary>
    public static float Back(float share) => -share / (1 + share);
}
