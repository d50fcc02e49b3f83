using Vornhald.PlayerData;

namespace Tests.Accounts;

public sealed class ResetTests
{
    readonly Account account;

    public ResetTests()
    {
        Content.Load<HeroDatabase>();
        account = Account.CreateNew(new Version(1, 0, 0));
    }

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
        account.ResetIfDue(DateTime.Parse(now, null));
        static string At4(DateTime time) => time.ToString("yyyy-MM-dd", null) + (time.TimeOfDay == TimeSpan.FromHours(4) ? "" : $" at {time.TimeOfDay}");
        Assert.Equal((day, week, month), (At4(account.NextResetTime), At4(account.NextWeekResetTime), At4(account.NextResetMonthTime)));
    }

    [Fact]
    public void Each_reset_happens_once_and_only_after_its_time()
    {
        var monday = new DateTime(2026, 12, 21, 4, 0, 0);
        account.ResetIfDue(monday.AddHours(-10));
        Assert.Equal((1, 5, 3, true), (account.SignInData.NoviceTaskDay, account.DoubleCoinCount, account.DailyTaskData.PlayerTaskList.Count, account.SignInData.CanSignIn));
        account.DailyTaskData.AddTaskEnergy(75);
        account.ResetIfDue(monday);
        Assert.Equal(1, account.SignInData.NoviceTaskDay);
        account.ResetIfDue(monday.AddTicks(1));
        account.ResetIfDue(monday.AddSeconds(1));
        Assert.Equal(2, account.SignInData.NoviceTaskDay);
        Assert.Equal((0, 2), (account.DailyTaskData.TaskEnergy, account.DailyTaskData.WeekPair!.Value.Tier));
        account.ResetIfDue(monday.AddDays(40)); // a long journey is one new day
        Assert.Equal(3, account.SignInData.NoviceTaskDay);
    }

    /// <summary>Whoever played once with a clock of 2099 has new days all the same.</summary>
    [Fact]
    public void A_clock_that_was_ahead_puts_nothing_off_for_long()
    {
        account.ResetIfDue(new DateTime(2099, 5, 5));
        var now = new DateTime(2026, 12, 23, 12, 0, 0);
        account.ResetIfDue(now);
        Assert.Equal((1, new(2026, 12, 24, 4, 0, 0), new(2026, 12, 28, 4, 0, 0), new(2027, 1, 1, 4, 0, 0)),
            (account.SignInData.NoviceTaskDay, account.NextResetTime, account.NextWeekResetTime, account.NextResetMonthTime));
    }

    /// <summary>The clock that counts goes by the hour on the player's wall, also on days of 23 and 25 hours.</summary>
    [Fact]
    public void The_trusted_clock_follows_the_wall()
    {
        var utc = new DateTimeOffset(2026, 3, 29, 0, 59, 59, TimeSpan.Zero);
        TrustedClock.Synchronise(utc);
        Assert.InRange(TrustedClock.Now, utc.LocalDateTime, utc.LocalDateTime.AddSeconds(5));
        TrustedClock.Synchronise(null);
        Assert.InRange(TrustedClock.Now, DateTime.Now.AddSeconds(-5), DateTime.Now.AddSeconds(5));
    }

    [Fact]
    public void Goods_can_be_bought_again_after_their_own_cycle()
    {
        StoreItemOverSeaCommonPropConfig Of(RefreshCycle cycle) => Database.Get<StoreItemOverSeaCommonPropDataBase>()!.Values.First(goods => goods.PropRefreshCycle == cycle);
        var now = new DateTime(2026, 12, 23, 12, 0, 0);
        account.ResetIfDue(now);
        RefreshCycle[] cycles = [RefreshCycle.Day, RefreshCycle.Week, RefreshCycle.Month];
        foreach (RefreshCycle cycle in cycles)
            account.StoreOverSeaData.BuyProp(Of(cycle).Guid, Of(cycle).MaxBuyTimes);
        bool[] Free() => [.. cycles.Select(cycle => account.StoreOverSeaData.CanBuy(Of(cycle), 1))];
        Assert.Equal([false, false, false], Free());
        account.ResetIfDue(now.AddDays(1));
        Assert.Equal([true, false, false], Free());
        account.ResetIfDue(now.AddDays(6));
        Assert.Equal([true, true, false], Free());
        account.ResetIfDue(now.AddDays(12));
        Assert.Equal([true, true, true], Free());
    }
}
