namespace Vornhald.PlayerData;

/// <summary>Days begin at four in the morning, weeks on Monday, months on the first.</summary>
public static class Resets
{
    static readonly TimeSpan putBack = TimeSpan.FromDays(2);
    /// <summary>No month follows the last one that there is, and a clock or a damaged save may name it.</summary>
    static readonly DateTime end = new(9999, 1, 1);

    /// <summary>What he had earned and not taken before its time was up.</summary>
    internal static void PutBy(this Account account, List<RewardBaseConfig> left) => account.m_HasPaidLeftovers |= Payout.Give(left).Count > 0;

    /// <summary>Whether something was put by since the last time. Whoever asks tells him.</summary>
    public static bool TellOfLeftovers(this Account account)
    {
        bool news = account.m_HasPaidLeftovers;
        account.m_HasPaidLeftovers = false;
        return news;
    }

    /// <summary>
    /// Does what is due. However many days were missed, it is done once; and a day, week or month in which it was done already
    /// isn't another one, whatever the clock has shown meanwhile. True when something was due.
    /// </summary>
    public static bool ResetIfDue(this Account account, DateTime now)
    {
        now = Before(now);
        (DateTime day, DateTime month) = (account.NextResetTime, account.NextResetMonthTime);
        account.NextResetTime = NotFarFrom(NextDay(now), account.NextResetTime);
        account.NextWeekResetTime = NotFarFrom(NextWeek(now), account.NextWeekResetTime);
        account.NextResetMonthTime = NotFarFrom(NextMonth(now), account.NextResetMonthTime);
        if (now > account.NextResetTime && NextDay(account.m_LastResetDateTime) == NextDay(now))
            account.NextResetTime = NextDay(now);
        if (now > account.NextWeekResetTime && NextWeek(account.m_LastResetWeekDateTime) == NextWeek(now))
            account.NextWeekResetTime = NextWeek(now);
        if (now > account.NextResetMonthTime && NextMonth(account.m_LastResetMonthDateTime) == NextMonth(now))
            account.NextResetMonthTime = NextMonth(now);
        if (now > account.NextResetMonthTime || IsBackIn(account, now))
            account.OnResetMonthTimerData(now);
        if ((account.m_LastResetWeekDateTime - now > putBack || now > account.NextWeekResetTime) && NextWeek(account.m_WeekBefore) == NextWeek(now))
            GoOnWithWeek(account, now);
        if (now > account.NextResetTime)
            account.OnResetTimerData(now);
        return account.NextResetTime != day || account.NextResetMonthTime != month;
    }

    /// <summary>A clock that was ahead for a while may have put it off for years. One that goes back a little only waits.</summary>
    static DateTime NotFarFrom(DateTime next, DateTime due) => due - next > putBack ? next : due;

    /// <summary>The clock was wrong for a while, and the month before the last new one goes on.</summary>
    static bool IsBackIn(Account account, DateTime now) => account.m_MonthBefore != default
        && NextMonth(account.m_MonthBefore) == NextMonth(now) && NextMonth(account.m_LastResetMonthDateTime) != NextMonth(now);

    static DateTime Before(DateTime time) => time < end ? time : end;
    static DateTime NextDay(DateTime now) => Before(now).Date.AddDays(now.Hour < Account.ResetHour ? 0 : 1).AddHours(Account.ResetHour);
    static DateTime NextWeek(DateTime now) => Before(now).Date.AddDays(7 - ((int)now.DayOfWeek + 6) % 7).AddHours(Account.ResetHour);
    static DateTime NextMonth(DateTime now) => new DateTime(Before(now).Year, Before(now).Month, 1).AddMonths(1).AddHours(Account.ResetHour);

    public static void OnResetTimerData(this Account account, DateTime now)
    {
        account.PutBy([.. account.DailyTaskData.Settle(), .. account.DailyTaskOverSeaData.Settle(), .. account.LotteryData.Settle(),
            .. now > account.NextWeekResetTime ? account.WeeklyTaskOverSeaData.Settle() : []]);
        account.m_LastResetDateTime = now;
        account.NextResetTime = NextDay(now);

        account.DoubleCoinCount = Account.DoublesPerDay;
        account.RefreshTicketGetCount = account.RebornTicketGetCount = account.DoubleCoinTicketGetCount = 0;
        account.DailyTaskData.ResetDailyTask();
        account.LotteryData.ResetLotteryData();
        account.StoreData.DailyReset();
        account.AdsData.ResetAdsCount();
        account.BartendingData.ResetDailyBartend();
        account.SignInData.CanSignIn = account.SignInData.CanMonthlySignIn = true;
        account.SignInData.NoviceTaskDay++;
        account.LeaderBoardData.ClaimTodayReward = false;
        account.SupplyBoxData.CanBuySale = true;
        account.StoreOverSeaData.ShowProductReCommend = true;
        account.DailyTaskOverSeaData.RefreshDilyTaskOverSeaTask();
        foreach (PassOverSeaData pass in account.ActivityData.OpenPasses)
            pass.LoadDailyTasks();
        account.StoreOverSeaData.Refresh(RefreshCycle.Day);
        account.MaterialPackData.ResetAllMaterialBoxGetCount();
        account.ActivityData.ResetAllActivityData(now);
        account.HeroData.ResetHeroExpGained();
        if (now > account.NextWeekResetTime)
            ResetWeek(account, now);
    }

    static void ResetWeek(Account account, DateTime now)
    {
        // A week without a night may have been a wrong date, and the next one, too: he still comes back to the one before.
        bool isIdle = account.m_WeekBefore != default && account.WeeklyTaskOverSeaData.IsIdle;
        account.PutBy(account.DailyTaskData.ResetWeekEnergy(isIdle));
        account.WeeklyTaskOverSeaData.RefreshWeeklyTask(isIdle);
        foreach (PassOverSeaData pass in account.ActivityData.OpenPasses)
            pass.LoadWeeklyTasks();
        account.StoreOverSeaData.Refresh(RefreshCycle.Week);
        if (!isIdle)
            account.m_WeekBefore = account.m_LastResetWeekDateTime;
        (account.m_LastResetWeekDateTime, account.NextWeekResetTime) = (now, NextWeek(now));
    }

    /// <summary>The clock was wrong for a while, and the week from before that isn't over.</summary>
    static void GoOnWithWeek(Account account, DateTime now)
    {
        account.PutBy(account.WeeklyTaskOverSeaData.Settle());
        account.DailyTaskData.GoOnWithWeek();
        account.WeeklyTaskOverSeaData.GoOnWithWeek();
        (account.m_LastResetWeekDateTime, account.m_WeekBefore, account.NextWeekResetTime) = (account.m_WeekBefore, default, NextWeek(now));
    }

    public static void OnResetMonthTimerData(this Account account, DateTime now)
    {
        bool isBack = IsBackIn(account, now);
        int signed = account.SignInData.MonthlySignInNum, signedBefore = isBack ? account.m_SignedInMonthBefore : 0;
        if (isBack && NextDay(account.m_LastDayOfMonthBefore) != NextDay(now))
            signedBefore += Math.Min(signed, 1); // today began while the clock was wrong, and was signed there
        if (isBack || signed > 1 || account.m_MonthBefore == default) // or it was one wrong date after another
        {
            (account.m_MonthBefore, account.m_LastDayOfMonthBefore, account.m_SignedInMonthBefore) = (account.m_LastResetMonthDateTime,
                account.m_LastResetDateTime, signed);
        }
        account.m_LastResetMonthDateTime = now;
        account.NextResetMonthTime = NextMonth(now);
        account.SignInData.MonthlySignInNum = signedBefore;
        account.StoreOverSeaData.Refresh(RefreshCycle.Month);
    }
}
