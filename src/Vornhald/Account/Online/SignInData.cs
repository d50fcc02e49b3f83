namespace Vornhald.PlayerData;

/// <summary>The calendars: the first seven days, and the month.</summary>
[SavedAs("Vornhald.PlayerData.SignInData")]
public sealed class SignInData
{
    const int Days = 7;

#pragma warning disable CS0414 // always empty; older saves have it
    readonly List<bool> m_PaidRewardReceived = [];
#pragma warning restore
    /// <summary>By day: the second row's reward still waits.</summary>
    public List<bool> PaidRewardReceived = [.. Enumerable.Repeat(true, Days)];
    internal bool m_CanSignIn;
    int m_NoviceTaskDay;
    /// <summary>Of the first seven.</summary>
    public int CurSignNum;
    int m_MonthlySignInNum;
    bool m_CanMonthlySignIn;

    public bool CanSignIn { get => m_CanSignIn && CurSignNum < Days; set => m_CanSignIn = value; }
    /// <summary>Days since the start: the tasks of earlier ones can be claimed.</summary>
    public int NoviceTaskDay { get => m_NoviceTaskDay; set => m_NoviceTaskDay = value; }
    public int MonthlySignInNum { get => m_MonthlySignInNum; set => m_MonthlySignInNum = value; }
    public bool CanMonthlySignIn { get => m_CanMonthlySignIn; set => m_CanMonthlySignIn = value; }
}

/// <summary>The scratch cards of the day.</summary>
[SavedAs("Vornhald.PlayerData.LotteryData")]
public sealed class LotteryData
{
    const int AdsOfFirstDay = 3, AdsPerDay = 8, CardsPerDay = 1, KindCards = 5;

    public DateTime lastLotteryTime;
    readonly int m_LuckyLotteryData = CardsPerDay;
    int m_curm_LuckyLotteryNum;
    public int m_curAdsLotteryNum = AdsOfFirstDay;
    /// <summary>The first five cards don't have the best prize.</summary>
    public int m_LotteryProtectNum;
    /// <summary>The last card; and one that was drawn but not scratched yet.</summary>
    public DailyLotteryBackUp? lastDailyLotteryBackUp, lastRandomProbBackUp;
    int m_ShowRedTipState;
    public bool isOpenedADS = true;

    public bool CanGetLuckyLottery => m_curm_LuckyLotteryNum < m_LuckyLotteryData;
    public int ShowRedTipState { get => m_ShowRedTipState; set => m_ShowRedTipState = value; }
    public bool ShowRedTips => m_ShowRedTipState == 1 || CanGetLuckyLottery;

    /// <summary>Settles what the next card hides, unless that is settled already.</summary>
    public void Draw(LotteryType type)
    {
        if (lastRandomProbBackUp != null)
            return;
        DialyLotteryConfigItem prize = GameUtility.WeightToProbability(
            Database.Get<DailyLotteryDatabase>()!.Values.Find(card => card.LotteryType == type)!.DialyLotteryConfigItems,
            prize => m_LotteryProtectNum < KindCards && prize.AwardTitleType == AwardTitleType.Best ? 0 : (int)(prize.AwardRate * 100));
        lastRandomProbBackUp = new DailyLotteryBackUp { awardTitleType = prize.AwardTitleType, awardRate = prize.AwardRate, awardNumber = prize.AwardNumber };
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

/// <summary>Which mails have paid their reward; the mails themselves are kept apart.</summary>
[SavedAs("Vornhald.PlayerData.MailData")]
public sealed class MailData : IMailUpdate
{
    readonly List<long> m_GotRewardIds = [];
#pragma warning disable CS0414 // always empty; older saves have it
    readonly List<long> m_RemoveMailIds = [];
#pragma warning restore
    [NotSaved] ClientMailData? m_ClientMailData;

    public List<long> GotRewardIds => m_GotRewardIds;
    /// <summary>As the last poll found it.</summary>
    public ClientMailData? ClientMailData => m_ClientMailData;

    public void OnMailUpdateSuccess(ClientMailData mailData) => m_ClientMailData = mailData;

    public void OnMailUpdateFailed(ClientMailData mailData, string errorMsg)
    {
        m_ClientMailData = mailData;
        Log.Warning($"New mail can't be asked for: {errorMsg}");
    }

    public void GotMailReward(long id)
    {
        m_ClientMailData?.GotReward(id);
        if (!m_GotRewardIds.Contains(id))
            m_GotRewardIds.Add(id);
    }
}

/// <summary>Curiosities, and when they were found.</summary>
[SavedAs("Vornhald.PlayerData.CollectionData")]
public sealed class CollectionData
{
    public List<(Guid Item, DateTime Time)> CollectionItemList = [];

    public void AddCollectionData(Guid item)
    {
        if (GetConfig(item).Item == Guid.Empty)
            CollectionItemList.Add((item, DateTime.Now));
    }

    public int GetCollectionsCount() => CollectionItemList.Count;
    public (Guid Item, DateTime Time) GetConfig(Guid item) => CollectionItemList.Find(found => found.Item == item);
}

[SavedAs("Vornhald.PlayerData.CdKeyData")]
public sealed class CdKeyData
{
    readonly HashSet<string> m_ClaimCode = [];

    public HashSet<string> ClaimCode => m_ClaimCode;
}

/// <summary>When to ask what the player thinks of the game.</summary>
[SavedAs("Vornhald.PlayerData.CommentData")]
public sealed class CommentData
{
    public bool isFromBattleEnd, isFirstClear, isFirstCompoundSuperWeapon, isFirst;
    public DateTime LastPopTime;
    /// <summary>0: never asked; -1: never again.</summary>
    public int NextToSureClickCount;

    public static int DateDiff(DateTime dateStart, DateTime dateEnd) => (dateStart - dateEnd).Days;
}
