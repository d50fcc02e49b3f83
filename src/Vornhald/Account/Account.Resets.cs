namespace Vornhald.PlayerData;

// Days begin at four in the morning, weeks on Monday, months on the first.
public sealed partial class Account
{
    internal const int ResetHour = 4;
    const int DoubleCoinsPerDay = 5;
    static readonly TimeSpan putBack = TimeSpan.FromDays(2);

    DateTime m_LastResetWeekDateTime;
    /// <summary>When the month began that gave way to this one, and how often he had signed its calendar.</summary>
    DateTime m_MonthBefore;
    int m_SignedInMonthBefore;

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

    /// <summary>
    /// Does what is due. However many days were missed, it is done once; and a day, week or month in which it was done already
    /// isn't another one, whatever the clock has shown meanwhile. True when something was due.
    /// </summary>
    public bool ResetIfDue(DateTime now)
    {
        (DateTime day, DateTime month) = (m_NextResetTime, m_NextResetMonthTime);
        m_NextResetTime = NotFarFrom(NextDay(now), m_NextResetTime);
        m_NextWeekResetTime = NotFarFrom(NextWeek(now), m_NextWeekResetTime);
        m_NextResetMonthTime = NotFarFrom(NextMonth(now), m_NextResetMonthTime);
        if (now > m_NextResetTime && NextDay(m_LastResetDateTime) == NextDay(now))
            m_NextResetTime = NextDay(now);
        if (now > m_NextWeekResetTime && NextWeek(m_LastResetWeekDateTime) == NextWeek(now))
            m_NextWeekResetTime = NextWeek(now);
        if (now > m_NextResetMonthTime && NextMonth(m_LastResetMonthDateTime) == NextMonth(now))
            m_NextResetMonthTime = NextMonth(now);
        if (now > m_NextResetTime)
            OnResetTimerData(now);
        if (now > m_NextResetMonthTime || IsBackIn(now))
            OnResetMonthTimerData(now);
        return m_NextResetTime != day || m_NextResetMonthTime != month;
    }

    /// <summary>A clock that was ahead for a while may have put it off for years. One that goes back a little only waits.</summary>
    static DateTime NotFarFrom(DateTime next, DateTime due) => due - next > putBack ? next : due;

    /// <summary>The clock was wrong for a while, and the month before the last new one goes on.</summary>
    bool IsBackIn(DateTime now) => m_MonthBefore != default && NextMonth(m_MonthBefore) == NextMonth(now) && NextMonth(m_LastResetMonthDateTime) != NextMonth(now);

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
        (m_LastResetWeekDateTime, m_NextWeekResetTime) = (now, NextWeek(now));
    }

    public void OnResetMonthTimerData(DateTime now)
    {
        int signed = IsBackIn(now) ? m_SignedInMonthBefore : 0;
        (m_MonthBefore, m_SignedInMonthBefore) = (m_LastResetMonthDateTime, m_SignInData.MonthlySignInNum);
        m_LastResetMonthDateTime = now;
        m_NextResetMonthTime = NextMonth(now);
        m_SignInData.MonthlySignInNum = signed;
        m_StoreOverSeaData.Refresh(RefreshCycle.Month);
    }
}
