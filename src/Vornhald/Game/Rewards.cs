namespace Vornhald.Game;

public static partial class GameUtility
{
    /// <summary>Gives the rewards to the account, and tells what was really given. It doesn't save.</summary>
    public static List<RewardBaseConfig> GetListReward(IEnumerable<RewardBaseConfig> rewards)
    {
        var granted = new List<RewardBaseConfig>();
        foreach (RewardBaseConfig reward in rewards)
        {
            reward.GetReward();
            granted.Add(reward);
        }
        return granted;
    }

    /// <summary>The same things become one entry with their sum, in the order in which they first came.</summary>
    public static List<(RewardBaseConfig Reward, int Count)> CombineRewards(IReadOnlyList<RewardBaseConfig> rewards)
    {
        var combined = new List<(RewardBaseConfig Reward, int Count)>();
        foreach (RewardBaseConfig reward in rewards)
        {
            int known = reward.CanAccumulate() ? combined.FindIndex(entry => entry.Reward.GetRewardKey() == reward.GetRewardKey()) : -1;
            if (known < 0)
                combined.Add((reward, reward.GetCount()));
            else
                combined[known] = (combined[known].Reward, combined[known].Count + reward.GetCount());
        }
        return combined;
    }
}
