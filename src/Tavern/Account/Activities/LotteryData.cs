namespace Vornhald.PlayerData;

/// <summary>The scratch cards of the day.</summary>
[SavedAs("Vornhald.PlayerData.LotteryData")]
public sealed class LotteryData
{
    const int AdsOfFirstDay = 3, AdsPerDay = 8, CardsPerDay = 1, KindCards = 5;

    public DateTime lastLotteryTime;
    readonly int m_LuckyLotteryData = CardsPerDay;
    int m_curm_LuckyLotteryNum;
    public int m_curAdsLotteryNum = AdsOfFirstDay;
    /// <summary>The first five cards don't have the best prize, but for those that he buys.</summary>
    public int m_LotteryProtectNum;
    /// <summary>The last card; and one that was drawn but not scratched yet.</summary>
    public DailyLotteryBackUp? lastDailyLotteryBackUp, lastRandomProbBackUp;
    int m_ShowRedTipState;
    public bool isOpenedADS = true;

    public bool CanGetLuckyLottery => m_curm_LuckyLotteryNum < m_LuckyLotteryData;

    /// <summary>Settles what the next card hides, unless that is settled already.</summary>
    public void Draw(LotteryType type, bool isBought = false)
    {
        if (lastRandomProbBackUp != null)
            return;
        bool isKind = m_LotteryProtectNum < KindCards && !isBought;
        DialyLotteryConfigItem prize = Weighted.Pick(
            Database.Get<DailyLotteryDatabase>().Values.Find(card => card.LotteryType == type)!.DialyLotteryConfigItems,
            prize => isKind && prize.AwardTitleType == AwardTitleType.Best ? 0 : (int)(prize.AwardRate * 100));
        int coins = type == LotteryType.Lucky ? CoinRewardConfig.Grown(prize.AwardNumber) : prize.AwardNumber;
        lastRandomProbBackUp = new DailyLotteryBackUp { awardTitleType = prize.AwardTitleType, awardRate = prize.AwardRate, awardNumber = coins };
    }

    /// <summary>The card is scratched: pays what it hid.</summary>
    public int Finish(LotteryType type)
    {
        int coins = lastRandomProbBackUp?.awardNumber ?? 0;
        lastDailyLotteryBackUp = new DailyLotteryBackUp { m_LotteryType = type, awardNumber = coins };
        (lastRandomProbBackUp, isOpenedADS) = (null, false);
        if (type == LotteryType.ADS)
            m_curAdsLotteryNum--;
        else
            (m_curm_LuckyLotteryNum, lastLotteryTime) = (m_curm_LuckyLotteryNum + 1, TrustedClock.Now);
        m_LotteryProtectNum = Math.Min(m_LotteryProtectNum + 1, KindCards);
        Account.Instance.AddCoin(coins);
        return coins;
    }

    /// <summary>What a card hides that he has paid for and not scratched. That of the day is free, and goes with its day.</summary>
    public List<RewardBaseConfig> Settle() =>
        !CanGetLuckyLottery && lastRandomProbBackUp is { awardNumber: > 0 } card ? [new CoinRewardConfig(card.awardNumber)] : [];

    public void ResetLotteryData()
    {
        (m_curm_LuckyLotteryNum, m_curAdsLotteryNum, m_ShowRedTipState) = (0, AdsPerDay, 0);
        lastDailyLotteryBackUp = lastRandomProbBackUp = null;
        isOpenedADS = true;
    }
}

[SavedAs("Vornhald.PlayerData.DailyLotteryBackUp")]
public sealed class DailyLotteryBackUp
{
    public LotteryType m_LotteryType;
    public AwardTitleType awardTitleType;
    public float awardRate;
    /// <summary>Coins.</summary>
    public int awardNumber;
}
