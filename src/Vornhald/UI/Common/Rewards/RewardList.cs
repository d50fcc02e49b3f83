namespace Vornhald.UI;

public static class RewardList
{
    /// <summary>What all of these come to: the same things are one cell with their sum. Nothing is given.</summary>
    public static async Task Show(UIBase owner, RectTransform content, IEnumerable<RewardBaseConfig> rewards)
    {
        // What doesn't add up may be there twice, as the same object.
        var all = Payout.Combine([.. rewards]);
        List<RewardItem> cells = await RewardItem.Fill(owner, content, all.Select(static entry => entry.Reward));
        foreach ((RewardItem cell, (_, int count)) in cells.Zip(all))
        {
            if (count > 1)
                cell.ShowRewardCount(count);
        }
    }
}
