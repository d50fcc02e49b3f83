namespace Vornhald.UI;

public static class RewardList
{
    /// <summary>What all of these come to: the same things are one cell with their sum. Nothing is given.</summary>
    public static Task Show(UIBase owner, RectTransform content, IEnumerable<RewardBaseConfig> rewards)
    {
        var counts = Payout.Combine([.. rewards]).ToDictionary(static entry => entry.Reward, static entry => entry.Count);
        return Cells.Fill<RewardItem>(owner, content, counts.Keys, cell =>
        {
            if (counts[cell.Reward!] > 1)
                cell.ShowRewardCount(counts[cell.Reward!]);
        });
    }
}
