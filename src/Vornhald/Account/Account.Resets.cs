namespace Vornhald.PlayerData;

// Days begin at four in the morning, weeks on Monday, months on the first.
public sealed partial class Account
{
    const int ResetHour = 4, DoubleCoinsPerDay = 5;

    [NotSaved] bool m_HasPaidLeftovers;

    /// <summary>What he had earned and not taken before its time was up.</summary>
    internal void PutBy(List<RewardBaseConfig> left) => m_HasPaidLeftovers |= Payout.Give(left).Count > 0;

    /// <summary>Whether something was put by since the last time. Whoever asks tells him.</summary>
    internal bool TellOfLeftovers()
    {
        bool news = m_HasPaidLeftovers;
        m_HasPaidLeftovers = false;
        return news;
    }

    internal DateTime NextResetTime => m_NextResetTime;
    internal DateTime NextWeekResetTime => m_NextWeekResetTime;
    internal DateTime NextResetMonthTime => m_NextResetMonthTime;

    /// <summary>Does what is due. However many days were missed, it is done once.</summary>
    public void ResetIfDue(DateTime now)
    {
        // A clock that was ahead for a while may have put them off for years.
        m_NextResetTime = Earlier(m_NextResetTime, NextDay(now));
        m_NextWeekResetTime = Earlier(m_NextWeekResetTime, NextWeek(now));
        m_NextResetMonthTime = Earlier(m_NextResetMonthTime, NextMonth(now));
        if (now > m_NextResetTime)
            OnResetTimerData(now);
        if (now > m_NextResetMonthTime)
            OnResetMonthTimerData(now);
    }

    static DateTime Earlier(DateTime one, DateTime other) => one < other ? one : other;
    static DateTime NextDay(DateTime now) => now.Date.AddDays(now.Hour < ResetHour ? 0 : 1).AddHours(ResetHour);
    static DateTime NextWeek(DateTime now) => now.Date.AddDays(7 - ((int)now.DayOfWeek + 6) % 7).AddHours(ResetHour);
    static DateTime NextMonth(DateTime now) => new DateTime(now.Year, now.Month, 1).AddMonths(1).AddHours(ResetHour);

    public void OnResetTimerData(DateTime now)
    {
        PutBy([.. m_DailyTaskData.Settle(), .. m_DailyTaskOverSeaData.Settle(), .. now > m_NextWeekResetTime ? m_WeeklyTaskOverSeaData.Settle() : []]);
        m_LastResetDateTime = now;
        m_NextResetTime = NextDay(now);

        m_DoubleCoinCount = DoubleCoinsPerDay;
        m_RefreshTicketGetCount = m_RebornTicketGetCount = m_DoubleCoinTicketGetCount = 0;
        m_DailyTaskData.ResetDailyTask();
        m_LotteryData.ResetLotteryData();
        m_StoreData.DailyReset();
        m_AdsData.ResetAdsCount();
        m_BartendingData.ResetDailyBartend();
        m_SignInData.CanSignIn = m_SignInData.CanMonthlySignIn = true;
        m_SignInData.NoviceTaskDay++;
        m_LeaderBoardData.ClaimTodayReward = false;
        m_SupplyBoxData.CanBuySale = true;
        m_StoreOverSeaData.ShowProductReCommend = true;
        m_DailyTaskOverSeaData.RefreshDilyTaskOverSeaTask();
        foreach (PassOverSeaData pass in m_ActivityData.OpenPasses)
            pass.LoadDayTaskDatas();
        m_StoreOverSeaData.Refresh(RefreshCycle.Day);
        m_MaterialPackData.ResetAllMaterialBoxGetCount();
        m_ActivityData.ResetAllActivityData(now);
        m_HeroData.ResetHeroExpGained();
        if (now > m_NextWeekResetTime)
            ResetWeek(now);
    }

    void ResetWeek(DateTime now)
    {
        PutBy(m_DailyTaskData.ResetWeekEnerge());
        m_WeeklyTaskOverSeaData.RefreshWeeklyTask();
        foreach (PassOverSeaData pass in m_ActivityData.OpenPasses)
            pass.LoadWeekLyTaskDatas();
        m_StoreOverSeaData.Refresh(RefreshCycle.Week);
        m_NextWeekResetTime = NextWeek(now);
    }

    public void OnResetMonthTimerData(DateTime now)
    {
        m_LastResetMonthDateTime = now;
        m_NextResetMonthTime = NextMonth(now);
        m_SignInData.MonthlySignInNum = 0;
        m_StoreOverSeaData.Refresh(RefreshCycle.Month);
    }
}
