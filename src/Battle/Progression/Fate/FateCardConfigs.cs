namespace Vornhald.Battle.Progression;

/// <summary>One line of the hand that fate deals: good or bad for the hero while it lasts.</summary>
public sealed class FateCardEntryConfig : BaseSerializedConfig
{
    [Needed] public LocalizedString Desc;
    /// <summary>How good it is; bad ones are below 0.</summary>
    public int PointNum;
    public List<FateCardEntry> FateCardEntries = [];

    public bool IsPositive => PointNum > 0;
}

public enum FateCardGroupType
{
    /// <summary>Brings one of the good entries, or one of the bad ones.</summary>
    Opposite,
    /// <summary>All entries of the card work at once.</summary>
    Paired,
}

public sealed class FateCardGroupConfig : BaseSerializedConfig
{
    public string Comment = "";
    public FateCardGroupType FateCardGroupType;
    public List<FateCardEntryConfig> PositiveEntryList = [];
    public List<FateCardEntryConfig> NegativeEntryList = [];

    public IEnumerable<FateCardEntryConfig> All => NegativeEntryList.Concat(PositiveEntryList);
}

/// <summary>How good a hand should be in some loops of an endless run.</summary>
public sealed class LoopPointNum
{
    public Int2 LoopRange;
    public Int2 PointNumRange;
}

public sealed class FateCardDatabase : SerializedDatabase<FateCardGroupConfig>
{
    const int MostCards = 5, MostPicks = 31, MostRefusals = 21, FirstMixedSize = 3;
    const float MoreCards = 1, MoreBalance = 0.7f, PerCard = 0.3f;

    public List<LoopPointNum> LoopPointNumConfigs = [];

    /// <summary>Begins with something good. Its good cards should be worth as much as the loop allows.</summary>
    public List<FateCardEntryConfig> DrawHand(ref Rng random, int loop)
    {
        Int2 wanted = LoopPointNumConfigs.FindLast(range => loop >= range.LoopRange.X && loop <= range.LoopRange.Y)?.PointNumRange ?? default;
        List<FateCardEntryConfig> hand = [.. Pick(ref random, [], 1)];
        for (int picks = 0; hand.Count < MostCards && picks < MostPicks; picks++)
        {
            int points = hand.Sum(static card => Math.Max(0, card.PointNum)), good = hand.Count(static card => card.IsPositive);
            bool isWorthIt = points >= wanted.X && points <= wanted.Y;
            if (!random.Chance((isWorthIt ? MoreBalance : MoreCards) - PerCard * (hand.Count - 1)))
                break;
            float chance = points < wanted.X ? 1 : points > wanted.Y ? 0 : Math.Sign(hand.Count - 2 * good) * 0.5f + 0.5f;
            hand.AddRange(Pick(ref random, hand, chance));
        }
        return [.. hand.OrderByDescending(static card => card.PointNum)];
    }

    IEnumerable<FateCardEntryConfig> Pick(ref Rng random, List<FateCardEntryConfig> hand, float goodChance)
    {
        for (int refused = 0; refused < MostRefusals && Values.Count > 0; refused++)
        {
            FateCardGroupConfig group = Values[random.NextInt(Values.Count)];
            bool isPaired = group.FateCardGroupType == FateCardGroupType.Paired;
            if (group.All.Any(hand.Contains) || isPaired && hand.Count >= FirstMixedSize)
                continue;
            List<FateCardEntryConfig> side = random.Chance(goodChance) ? group.PositiveEntryList : group.NegativeEntryList;
            return isPaired ? group.All : side.Count == 0 ? [] : [side[random.NextInt(side.Count)]];
        }
        return [];
    }
}
