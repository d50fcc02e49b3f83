namespace Vornhald.Game;

// The coins of a night, and the second helping.
public sealed partial class BattleSettlement
{
    const float CoinsPerSecond = 750 / 900f, LongestBattle = 900;
    /// <summary>For a loop, and for what somebody takes home from an ordinary night unless he has found more than that.</summary>
    const int MostCoins = 50_000, FullPurse = 8000;
    /// <summary>Nobody gets so far, but a damaged save may say so.</summary>
    const int MostLoops = 1000;

    static float RateOf(MapMode mode) => mode == MapMode.Easy ? CoinsPerSecond / 2 : CoinsPerSecond;

    /// <summary>The coins for the time that the hero held out.</summary>
    public static float TimeCoins(MapMode mode, float seconds) => Math.Clamp(seconds, 0, LongestBattle) * RateOf(mode);

    /// <summary>A victory brings as much as a whole night on top.</summary>
    public static float VictoryCoins(MapMode mode) => LongestBattle * RateOf(mode);

    const float HalfNight = 300;

    /// <summary>Whoever held out for half a night has earned a third of what a victory pays.</summary>
    static float DefeatCoins(MapMode mode, float seconds, float halfNight) =>
        Math.Max(TimeCoins(mode, seconds), Math.Clamp(seconds / halfNight, 0, 1) * (VictoryCoins(mode) + TimeCoins(mode, 2 * halfNight)) / 3);

    /// <summary>Each loop of an endless run that is done pays in full, the last one for its time.</summary>
    static int EndlessCoins(int loops, float seconds)
    {
        const int CoinsPerMinute = 50, MinutesPerLoop = 15, CoinsPerLoop = 750;
        return (int)(Math.Clamp(seconds / 60, 0, loops * MinutesPerLoop) * CoinsPerMinute) + (loops - 1) * CoinsPerLoop;
    }

    /// <summary>What the night would pay if it ended so now, and how much of it was found on the ground.</summary>
    public static (int All, int Found) CountCoins(BattleSnapshot night, bool isVictory)
    {
        bool isEndless = night.m_MapMode == MapMode.Endless;
        int loops = isEndless ? Math.Clamp(night.m_EndlessLoopRound, 0, MostLoops) + 1 : 1, found = (int)night.m_Coin;
        MapConfig? map = Content.Maps.Find(night.m_MapGuid);
        int earned = isEndless ? EndlessCoins(loops, night.m_Time)
            : (int)(isVictory ? TimeCoins(night.m_MapMode, night.m_Time) + VictoryCoins(night.m_MapMode)
                : DefeatCoins(night.m_MapMode, night.m_Time, map is ParkourMapConfig run ? run.VictoryTime / 2 : HalfNight));
        int welcome = map is { IsBeginnerMap: true } ? Database.Get<LessonDatabase>().FirstNightCoins : 0;
        int all = (int)((1 + night.m_Deeds.CoinAddition) * earned) + found;
        return (Math.Min(isEndless ? loops * MostCoins : Math.Clamp(found, FullPurse, MostCoins), all) + welcome, found);
    }

    /// <summary>The night has paid twice.</summary>
    public bool IsDoubled { get; private set; }
    /// <summary>And as one of those of the day that do.</summary>
    public bool IsOneOfToday { get; private set; }

    /// <summary>Things that there can be more of. A full purse takes no more coins.</summary>
    IEnumerable<RewardBaseConfig> Countable => Rewards.Where(reward => !once.Contains(reward)
        && reward is CoinRewardConfig or MaterialRewardConfig or ActivityLimitMaterialRewardConfig && Payout.HasRoom(reward));

    /// <summary>Endless runs have paid enough.</summary>
    public bool CanDouble => !IsDoubled && !IsEndless && Countable.Any();

    /// <summary>What went into the purse.</summary>
    public int Pay => Rewards.OfType<CoinRewardConfig>().Where(coins => !once.Contains(coins)).Sum(static coins => coins.RewardCoin);

    /// <summary>What was bet on a loop that he didn't survive.</summary>
    public int LostStake { get; private set; }
    public void ForgetStake() => LostStake = 0;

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
            reward.GetReward();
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
