using System.Globalization;
using Vornhald.PlayerData;
using Vornhald.Services;
using Vornhald.Services.Local;

namespace Tests.Accounts;

public sealed class ResetTests : IDisposable
{
    readonly Account account;

    public ResetTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

    public void Dispose() => TrustedClock.Synchronise(null);

    [Theory]
    // now, and the next day, week and month (2026-12-21 is a Monday)
    [InlineData("2026-12-21 03:59:59", "2026-12-21", "2026-12-28", "2027-01-01")]
    [InlineData("2026-12-21 04:00:00", "2026-12-22", "2026-12-28", "2027-01-01")]
    [InlineData("2026-12-20 23:30:00", "2026-12-21", "2026-12-21", "2027-01-01")]
    [InlineData("2026-12-31 12:00:00", "2027-01-01", "2027-01-04", "2027-01-01")]
    [InlineData("2027-03-01 02:00:00", "2027-03-01", "2027-03-08", "2027-04-01")]
    [InlineData("2028-02-29 05:00:00", "2028-03-01", "2028-03-06", "2028-03-01")]
    public void Days_weeks_and_months_begin_at_four(string now, string day, string week, string month)
    {
        account.ResetIfDue(DateTime.Parse(now, CultureInfo.InvariantCulture));
        static string At4(DateTime time) => time.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture) + (time.TimeOfDay == TimeSpan.FromHours(4)
            ? "" : $" at {time.TimeOfDay}");
        Assert.Equal((day, week, month), (At4(account.NextResetTime), At4(account.NextWeekResetTime), At4(account.NextResetMonthTime)));
    }

    [Fact]
    public void Each_reset_happens_once_and_only_after_its_time()
    {
        var monday = new DateTime(2026, 12, 21, 4, 0, 0);
        account.ResetIfDue(monday.AddHours(-10));
        Assert.Equal((1, 5, 3, true), (account.SignInData.NoviceTaskDay, account.DoubleCoinCount, account.DailyTaskData.PlayerTaskList.Count,
            account.SignInData.CanSignIn));
        account.DailyTaskData.AddTaskEnergy(45);
        account.ResetIfDue(monday);
        Assert.Equal(1, account.SignInData.NoviceTaskDay);
        account.ResetIfDue(monday.AddTicks(1));
        account.ResetIfDue(monday.AddSeconds(1));
        Assert.Equal(2, account.SignInData.NoviceTaskDay);
        Assert.Equal((0, 1), (account.DailyTaskData.TaskEnergy, account.DailyTaskData.WeekPair!.Value.Tier));
        Assert.False(account.TellOfLeftovers());
        account.ResetIfDue(monday.AddDays(40)); // a long journey is one new day
        Assert.Equal((3, true), (account.SignInData.NoviceTaskDay, account.TellOfLeftovers())); // the chest that nobody has opened
    }

    [Theory]
    [InlineData(LotteryType.Lucky)]
    [InlineData(LotteryType.ADS)]
    public void Only_a_card_that_cost_something_pays_after_its_day(LotteryType card)
    {
        var now = new DateTime(2026, 12, 23, 23, 0, 0);
        account.ResetIfDue(now);
        if (card == LotteryType.ADS)
        {
            account.LotteryData.Draw(LotteryType.Lucky);
            account.LotteryData.Finish(LotteryType.Lucky);
        }
        account.LotteryData.Draw(card);
        long owed = account.Coin.Value + (card == LotteryType.ADS ? account.LotteryData.lastRandomProbBackUp!.awardNumber : 0);
        account.ResetIfDue(now.AddHours(8));
        Assert.Equal(owed, account.Coin.Value);
    }

    /// <summary>Every shelf of the shop, also those where things are exchanged.</summary>
    [Fact]
    public void What_was_sold_out_comes_back_after_its_own_cycle()
    {
        var things = Database.Get<StoreItemOverSeaCommonPropDataBase>();
        StoreItemOverSeaBaseConfig[] goods = [.. things.Values.Concat(things.PropExchangeLists.SelectMany(static shelf => shelf.PropList))
            .Concat<StoreItemOverSeaBaseConfig>(Database.Get<StoreItemOverSeaGiftPackDataBase>().Values).Where(static one => one.MaxBuyTimes > 0)];
        var now = new DateTime(2026, 12, 23, 12, 0, 0);
        account.ResetIfDue(now);
        foreach (StoreItemOverSeaBaseConfig one in goods)
            account.StoreOverSeaData.BuyProp(one.Guid, one.MaxBuyTimes);
        HashSet<RefreshCycle> back = [];
        void Check() => Assert.All(goods, one => Assert.Equal(back.Contains(one.PropRefreshCycle), account.StoreOverSeaData.CanBuy(one, 1)));
        Check();
        foreach ((RefreshCycle cycle, int days) in new[] { (RefreshCycle.Day, 1), (RefreshCycle.Week, 6), (RefreshCycle.Month, 12) })
        {
            account.ResetIfDue(now.AddDays(days));
            back.Add(cycle);
            Check();
        }
    }

    /// <summary>
    /// What a clock shows for a while, one time after the other: no day is paid twice, and neither the month's calendar nor the
    /// week's chest is thrown away before another month or week has come. No letter that came meanwhile is burnt with its gift.
    /// </summary>
    [Theory]
    [InlineData("2026-12-24 20:00, 2015-01-01 00:05, 2026-12-24 21:00", 1, 5, 30)] // an empty battery
    [InlineData("2026-12-24 20:00, 2015-01-01 05:00, 2015-01-01 23:00, 2026-12-25 20:00", 2, 6, 30)]
    [InlineData("2026-12-24 20:00, 2099-05-05 12:00, 2026-12-24 21:00", 2, 5, 30)]
    [InlineData("2026-12-24 20:00, 9999-12-31 12:00, 2026-12-24 21:00", 2, 5, 30)]
    [InlineData("2026-12-23 20:00, 2099-05-05 12:00, 2026-12-24 21:00", 2, 6, 30)]
    [InlineData("2026-12-24 20:00, 2099-05-05 12:00, 2026-12-24 21:00, 2026-12-28 05:00", 3, 6, 0)]
    [InlineData("2026-12-24 20:00, 2030-05-05 12:00, 2031-02-03 12:00, 2026-12-24 21:00", 3, 5, 30)]
    [InlineData("2026-12-24 20:00, 2020-05-05 12:00, 2021-02-03 12:00, 2026-12-24 21:00", 3, 6, 30)] // a day that began anew
    [InlineData("2026-12-24 04:10, 2026-12-24 03:50, 2026-12-24 04:05", 1, 5, 30)]
    [InlineData("2026-12-24 20:00, 2026-12-23 20:00, 2026-12-24 04:30, 2026-12-24 21:00", 1, 5, 30)]
    [InlineData("2026-12-31 20:00, 2027-01-01 04:30, 2026-12-31 23:00, 2027-01-01 05:00", 2, 1, 30)]
    [InlineData("2026-12-27 20:00, 2026-12-28 04:30, 2026-12-28 03:30, 2026-12-28 04:10", 2, 6, 0)]
    public void What_a_wrong_clock_shows_costs_and_pays_nothing(string clock, int days, int signed, int energy)
    {
        DateTime[] times = [.. clock.Split(", ").Select(static time => DateTime.Parse(time, CultureInfo.InvariantCulture))];
        SignInData calendar = account.SignInData;
        var letters = new ClientMailData();
        Play(times[0]);
        calendar.MonthlySignInNum = 5;
        account.DailyTaskData.AddTaskEnergy(30);
        foreach (DateTime time in times[1..])
        {
            Play(time);
            Assert.False(account.ResetIfDue(time));
        }
        Assert.Equal((days, signed, energy), (calendar.NoviceTaskDay, calendar.MonthlySignInNum, account.DailyTaskData.TaskEnergy));
        MailInfo[] paying = [.. letters.ReceivedMails.Where(letters.HasGift)];
        Assert.Equal(times.Length, paying.Length);
        Assert.All(paying, letter => Assert.True(letters.GotReward(letter.Id) && !letter.IsOver(TrustedClock.UtcNow)));

        void Play(DateTime time)
        {
            TrustedClock.Synchronise(new DateTimeOffset(time, TimeSpan.Zero));
            letters.UpdateReceiveMails(new PostOffice().Bring(new(letters.LastReceivedId, "me", "google", null)));
            letters.CheckMailState(TrustedClock.UtcNow, new Version(1, 0));
            account.ResetIfDue(time);
            if (calendar.CanMonthlySignIn)
                (calendar.CanMonthlySignIn, calendar.MonthlySignInNum) = (false, calendar.MonthlySignInNum + 1);
        }
    }

    [Fact]
    public void A_task_that_was_done_in_a_wrong_week_is_paid_when_the_right_one_goes_on()
    {
        DateTime evening = new(2026, 12, 24, 20, 0, 0);
        account.ResetIfDue(evening);
        account.ResetIfDue(evening.AddYears(10));
        account.AddTaskProgress("SuperWeapon", 3);
        long tickets = account.RefreshTicket.Value;
        account.ResetIfDue(evening.AddHours(1));
        Assert.Equal(tickets + 3, account.RefreshTicket.Value);
    }

    /// <summary>Whoever played once with a clock of 2099 has new days all the same.</summary>
    [Fact]
    public void A_clock_that_was_ahead_puts_nothing_off_for_long()
    {
        account.ResetIfDue(new DateTime(2099, 5, 5));
        account.m_LastResetDateTime = account.m_LastResetWeekDateTime = account.m_LastResetMonthDateTime = DateTime.MaxValue; // as a damaged save has it
        var now = new DateTime(2026, 12, 23, 12, 0, 0);
        account.ResetIfDue(now);
        Assert.Equal((1, new(2026, 12, 24, 4, 0, 0), new(2026, 12, 28, 4, 0, 0), new(2027, 1, 1, 4, 0, 0)),
            (account.SignInData.NoviceTaskDay, account.NextResetTime, account.NextWeekResetTime, account.NextResetMonthTime));
    }

    /// <summary>
    /// A year of half hours, wherever the player lives. When his clocks change, a day is longer or shorter; it still has
    /// one reset, at four by his clock.
    /// </summary>
    [Theory]
    [InlineData(-5, 60, 2)]
    [InlineData(1, 60, 2)]
    [InlineData(2, 60, 0)] // at midnight
    [InlineData(10.5, 30, 2)] // by half an hour
    public void Resets_keep_to_the_clock_of_the_player(double hours, int change, int at)
    {
        var hour = new DateTime(1, 1, 1, at, 0, 0);
        TimeZoneInfo zone = TimeZoneInfo.CreateCustomTimeZone("the player's", TimeSpan.FromHours(hours), null, null, null,
        [
            TimeZoneInfo.AdjustmentRule.CreateAdjustmentRule(DateTime.MinValue.Date, DateTime.MaxValue.Date, TimeSpan.FromMinutes(change),
                TimeZoneInfo.TransitionTime.CreateFloatingDateRule(hour, 3, 5, DayOfWeek.Sunday),
                TimeZoneInfo.TransitionTime.CreateFloatingDateRule(hour.AddHours(1), 10, 5, DayOfWeek.Sunday)),
        ]);
        TimeSpan step = TimeSpan.FromMinutes(30), four = TimeSpan.FromHours(4);
        List<DateTime> days = [], weeks = [], months = [];
        List<DateTimeOffset> resets = [];
        DateTime now = default;
        DateTimeOffset promised = default;
        for (DateTimeOffset utc = new(2026, 1, 1, 12, 1, 0, TimeSpan.Zero); now < new DateTime(2026, 12, 31, 12, 0, 0); utc += step)
        {
            TrustedClock.Synchronise(utc, zone);
            now = TrustedClock.Now;
            (DateTime day, DateTime week, DateTime month) = (account.NextResetTime, account.NextWeekResetTime, account.NextResetMonthTime);
            account.ResetIfDue(now);
            if (account.NextResetTime != day)
            {
                if (days.Count > 0)
                    Assert.InRange(utc, promised, promised + step); // as countdowns said
                promised = utc + TrustedClock.Until(account.NextResetTime);
                days.Add(now);
                resets.Add(utc);
            }
            if (account.NextWeekResetTime != week)
                weeks.Add(now);
            if (account.NextResetMonthTime != month)
                months.Add(now);
        }
        // The first of each is that of the new account.
        Assert.Equal((365, 365, 53, 12), (days.Count, days.DistinctBy(static time => time.Date).Count(), weeks.Count, months.Count));
        Assert.All([.. days.Skip(1), .. weeks.Skip(1), .. months.Skip(1)], time => Assert.InRange(time.TimeOfDay, four, four + step));
        Assert.All(weeks.Skip(1), static time => Assert.Equal(DayOfWeek.Monday, time.DayOfWeek));
        Assert.All(months.Skip(1), static time => Assert.Equal(1, time.Day));
        int[] lengths = [.. resets.Skip(1).Zip(resets.Skip(2), static (one, next) => (int)(next - one).TotalMinutes).Distinct().Order()];
        Assert.Equal([24 * 60 - change, 24 * 60, 24 * 60 + change], lengths);
    }
}
