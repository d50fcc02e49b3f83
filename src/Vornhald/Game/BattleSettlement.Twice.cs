namespace Vornhald.Game;

// What a night pays twice.
public sealed partial class BattleSettlement
{
    /// <summary>The night has paid twice.</summary>
    public bool IsDoubled { get; private set; }
    /// <summary>And as one of those of the day that do.</summary>
    public bool IsOneOfToday { get; private set; }

    /// <summary>Things that there can be more of. A full purse takes no more coins.</summary>
    IEnumerable<RewardBaseConfig> Countable => Rewards.Where(reward => !once.Contains(reward)
        && reward is CoinRewardConfig or MaterialRewardConfig or ActivityLimitMaterialRewardConfig && Payout.HasRoom(reward));

    /// <summary>Endless runs have paid enough.</summary>
    public bool CanDouble => !IsDoubled && !IsEndless && Countable.Any();

    /// <summary>
    /// The first nights of a day pay twice, and a first victory whenever it comes: else a new place would pay less than the last one to
    /// whoever gets there late in the evening. Neither that nor a night that was lost as soon as it had begun takes one of the day's.
    /// </summary>
    void PayTwice(Account account)
    {
        const float JustBegun = 120;
        if (IsFirstVictory)
            GiveAgain(account);
        else if (account.DoubleCoinCount > 0 && (IsVictory || Seconds >= JustBegun))
        {
            UseOneOfToday(account);
            GiveAgain(account);
        }
    }

    internal void UseOneOfToday(Account account)
    {
        account.UseDoubleCoin();
        IsOneOfToday = true;
    }

    /// <summary>Gives it all once more and saves it.</summary>
    public List<RewardBaseConfig> Double()
    {
        List<RewardBaseConfig> again = GiveAgain(Account.Instance);
        GameHost.Current.SaveAccount();
        Unpack();
        return again;
    }

    /// <summary>Festivals give no more than they have left.</summary>
    List<RewardBaseConfig> GiveAgain(Account account)
    {
        IsDoubled = true;
        var again = new List<RewardBaseConfig>();
        foreach (RewardBaseConfig reward in Countable.ToArray())
        {
            if (reward is ActivityLimitMaterialRewardConfig coins)
            {
                if (account.ActivityData.FindActivityItemData(coins.Key) is not StoreActivityItemData festival)
                    continue;
                int more = Math.Min(coins.Count, festival.RemainGetCoinLimit);
                festival.AddActivityCoin(isUseAds: false, more);
                again.Add(new ActivityLimitMaterialRewardConfig(festival) { Count = more });
                coins.Count += more;
                continue;
            }
            Bring(reward);
            again.Add(Copy(reward));
            reward.Double();
        }
        return again;
    }

    static RewardBaseConfig Copy(RewardBaseConfig reward) => reward switch
    {
        CoinRewardConfig coins => new CoinRewardConfig(coins.GetCount()),
        MaterialRewardConfig material => new MaterialRewardConfig(material.MaterialGuid, material.GetCount()),
        _ => reward,
    };
}
