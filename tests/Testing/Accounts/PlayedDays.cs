using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.Services;
using Vornhald.Services.Local;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Tests.Accounts;

/// <summary>
/// A player who comes on most evenings, does all tasks and never takes what they bring. The game has to see to it that he gets
/// it all the same, and this keeps the books: of what opens and closes, of what was earned, and of what was paid. He starts the
/// game anew each evening, sometimes twice, as it was killed; and now and then his computer has forgotten what year it is.
/// </summary>
sealed class PlayedDays
{
    /// <summary>A festival or a season, as it went for him.</summary>
    public sealed record Run(string Key, DateTime Opened)
    {
        public BaseActivityItemData Record => Account.Instance.ActivityData.FindActivityItemData(Key)!;
        /// <summary>The days of a festival on which the player was there, from 1.</summary>
        public HashSet<int> Days { get; } = [];
        /// <summary>None while it is on.</summary>
        public DateTime? Closed { get; set; }
        public int Rewards { get; set; }
    }

    static readonly DateTime emptyBattery = new(2015, 1, 1, 0, 5, 0);
    readonly Random luck = new(7);
    Account account = AccountAfter.New.Create();
    (int Month, int Times) signed;
    readonly FestivalCalendar calendar = Database.Get<FestivalCalendar>();
    DateTime lastDay;
    int chest = -1;

    public List<Run> Runs { get; } = [];
    public List<string> Mistakes { get; } = [];
    public int Days { get; private set; }
    public int Weeks { get; private set; }
    public int Chests { get; private set; }

    /// <param name="isThere">By the number of the day.</param>
    public void Play(DateTime first, int days, Func<int, bool> isThere)
    {
        for (int day = 0; day < days; day++)
        {
            if (isThere(day))
                Play(first.Date.AddDays(day).AddHours(20));
        }
        TrustedClock.Synchronise(null);
    }

    void Play(DateTime now)
    {
        Days++;
        if (luck.Next(9) == 0)
            StartWithout(emptyBattery);
        SetClock(now);
        Restart();
        OpenAndClose(now);
        BeginDay(now);
        Settle(now);
        Sign(now);
        Account saved = account.Copy();
        DoAllTasks();
        if (luck.Next(3) == 0)
        {
            Account.LoadSave(account = saved); // killed before anything was saved
            OpenAndClose(now);
            Expect(!account.ResetIfDue(now) && account.ActivityData.SettleEnded(now).Count == 0, now, "The day begins a second time.");
            DoAllTasks();
        }
        foreach (Run run in Runs.Where(run => run.Opened == now))
            Expect(HasBroughtSomething(run.Record, now), now, $"{run.Record.Key} has nothing for him on the day it opens.");
        lastDay = now.Date;
    }

    /// <summary>A Wednesday: boards close on Mondays, days begin at four, and nobody goes out on watch shortly before.</summary>
    public static readonly DateTime Evening = new(2026, 12, 23, 20, 0, 0);

    public static void SetClock(DateTime now) => TrustedClock.Synchronise(new DateTimeOffset(now, TimeZoneInfo.Local.GetUtcOffset(now)));

    /// <summary>Starts the game again from what was saved, which may come from another computer.</summary>
    void Restart()
    {
        Account.LoadSave(account = account.Copy());
        account.AddFromContent();
    }

    /// <summary>Starts the game with a clock that is wrong by years. Nothing may come of it, and nothing be lost.</summary>
    void StartWithout(DateTime clock)
    {
        SetClock(clock);
        Restart();
        long before = Purse;
        account.ResetIfDue(clock);
        account.ActivityData.Announce(calendar.On(clock));
        Expect(Purse == before && account.ActivityData.SettleEnded(clock).Count == 0, clock, "A wrong clock pays something.");
    }

    /// <summary>The calendar of the month knows every evening of it.</summary>
    void Sign(DateTime now)
    {
        signed = (now.Month, signed.Month == now.Month ? signed.Times + 1 : 1);
        Vornhald.UI.MonthlySignInUIForm.Sign();
        Expect(account.SignInData.MonthlySignInNum == signed.Times, now,
            $"The calendar was signed {signed.Times} times, and shows {account.SignInData.MonthlySignInNum}.");
    }

    void Expect(bool isSo, DateTime now, string what)
    {
        if (!isSo)
            Mistakes.Add($"{now:yyyy-MM-dd}: {what}");
    }

    /// <summary>Today has new tasks, and this week if it is one. What was earned before is paid, no less and no more.</summary>
    void BeginDay(DateTime now)
    {
        static DateTime Monday(DateTime day) => day.AddDays(-(((int)day.DayOfWeek + 6) % 7));
        bool isNewWeek = Monday(now.Date) != Monday(lastDay);
        Weeks += isNewWeek ? 1 : 0;
        var tasks = (Today: account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas, Week: account.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas);
        long owed = Worth(Earned(isNewWeek)), before = Purse;
        int energy = account.DailyTaskData.TaskEnergy + account.DailyTaskData.PlayerTaskList
            .Where(static task => task.DailyTaskStatus == DailyTaskStatus.Complete)
            .Sum(static task => Database.Get<DailyTaskDatabase>().Find(task.Guid)!.RewardEnergy);
        account.ResetIfDue(now);
        Expect(Purse == before + owed, now, $"Tasks had earned {owed}, and {Purse - before} came.");
        Expect(account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas != tasks.Today, now, "The day's tasks are those of the last one.");
        Expect(account.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas != tasks.Week == isNewWeek, now,
            "The week's tasks change with the week, and only then.");
        Expect(account.SignInData is { CanSignIn: true, CanMonthlySignIn: true }, now, "Nothing waits in the calendars.");
        if (!isNewWeek)
            return;
        int step = DailyTaskData.WeekTiers.Count(tier => energy >= tier);
        Expect((account.DailyTaskData.WeekPair ?? (chest, 0)) == (chest, step), now, $"The week's chest was filled to step {step}.");
        if (account.DailyTaskData.WeekPair != null)
        {
            account.DailyTaskData.ReceiveChest();
            Chests++;
        }
        chest = account.DailyTaskData.WeekRewardIndex;
    }

    IEnumerable<RewardBaseConfig> Earned(bool isNewWeek)
    {
        DailyTaskOverSeaDataBase today = Database.Get<DailyTaskOverSeaDataBase>();
        int energy = account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas
            .Where(static task => task.DailyTaskStatus == DailyTaskOverSeaStatus.Complete).Sum(task => today.Find(task.Guid)!.RewardEnergy);
        return today.DailyTaskOverSeaEnergyRewards.Where(tier => energy >= tier.NeedEnergy).Select(static tier => tier.Reward)
            .Concat(account.DailyTaskData.PlayerTaskList.Where(static task => task.DailyTaskStatus == DailyTaskStatus.Complete)
                .SelectMany(static task => Database.Get<DailyTaskDatabase>().Find(task.Guid)!.RewardList))
            .Concat(account.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas
                .Where(task => isNewWeek && task.WeeklyTaskOverSeaStatus == WeeklyTaskOverSeaStatus.Complete)
                .Select(static task => Database.Get<WeeklyTaskOverseaDataBase>().Find(task.Guid)!.Reward));
    }

    /// <summary>Adds up money and materials, which is nearly all that tasks give.</summary>
    static long Worth(IEnumerable<RewardBaseConfig> rewards) => rewards
        .Where(static reward => reward is CoinRewardConfig or DiamondRewardConfig or BindDiamondRewardConfig or MaterialRewardConfig or PetExpItemRewardConfig)
        .Sum(static reward => (long)reward.GetCount());

    long Purse => account.Coin.Value + account.Diamond.Value + account.BindDiamond.Value
        + account.MaterialPackData.Materials.Values.Sum(static material => (long)material.Count);

    void OpenAndClose(DateTime now)
    {
        long before = Purse;
        List<ActiveActivity> announced = calendar.On(now);
        account.ActivityData.Announce(announced);
        Expect(Purse == before, now, "A festival that opened or closed changed the purse.");
        foreach (BaseActivityItemData record in account.ActivityData.OpenActivityItemList.Where(record => !Runs.Exists(run => run.Key == record.Key)))
        {
            Runs.Add(new(record.Key, now));
            Expect(record.HasNews, now, $"{record.Key} opens, and no mark says so.");
        }
        Expect(announced.Select(static activity => activity.Key).Order()
            .SequenceEqual(account.ActivityData.OpenActivityItemList.Select(static record => record.Key).Order()),
            now, "Not the same festivals are on as announced.");
        foreach (Run run in Runs.Where(static run => run.Record.Enable))
        {
            Expect(run.Closed == null, now, $"{run.Record.Key} opens a second time.");
            run.Days.Add((now.Date - run.Record.StartTime.Date).Days + 1);
        }
    }

    /// <summary>What is over pays what it owes, and only once.</summary>
    void Settle(DateTime now)
    {
        Run[] over = [.. Runs.Where(static run => run.Closed == null && !run.Record.Enable)];
        List<RewardBaseConfig> paid = account.ActivityData.SettleEnded(now);
        List<RewardBaseConfig> owed = [.. over.SelectMany(Owed)];
        Expect(paid.Count == owed.Count && Worth(paid) == Worth(owed), now, $"{owed.Count} rewards were owed, {paid.Count} came.");
        Expect(account.ActivityData.SettleEnded(now).Count == 0, now, "It pays twice.");
        Payout.Give(paid);
        foreach (Run run in over)
            (run.Closed, run.Rewards) = (now, Owed(run).Count());
    }

    static IEnumerable<RewardBaseConfig> Owed(Run run) => run.Record switch
    {
        PassOverSeaData season => season.Rows.Where(row => row.Level <= season.NowLevel).Select(static row => row.FreeReward).OfType<RewardBaseConfig>()
            .Concat(season.GetPassOverSeaActivity() is { } config && season.NowLevel > config.MaxLevel
                ? [new MaterialRewardConfig(config.Token, (season.NowLevel - config.MaxLevel) * config.PassTokensPerLevel)] : []),
        SignUpActivityItemData envelopes => ((SpringRedPacket)envelopes.GetActivityConfig()!).SpringSignInConfigs
            .Where((_, day) => run.Days.Contains(day + 1)).SelectMany(static day => day.RewardList),
        StoreActivityItemData shop when shop.Goods.OfType<SellExchangeItemConfig>().First() is var change =>
            [new CoinRewardConfig(shop.GetCoinCountInBattle / change.Price * change.Lot)],
        _ => [],
    };

    static bool HasBroughtSomething(BaseActivityItemData record, DateTime now)
    {
        switch (record)
        {
            case PassOverSeaData season:
                return season.HasTask;
            case SignUpActivityItemData envelopes:
                return envelopes.JudgeSingleDayComplete(now);
            case StoreActivityItemData shop:
                shop.AddActivityCoin(isUseAds: false, shop.RemainGetCoinLimit);
                return shop.Goods.Any(goods => shop.GetCanPurchaseNum(goods.Itemguid) > 0);
            default:
                return record.GetActivityConfig()?.IsOver == false;
        }
    }

    void DoAllTasks()
    {
        IEnumerable<(string Key, int Target)> tasks = account.DailyTaskOverSeaData.DailyTaskOverSeaItemDatas.Select(static task => (task.Key, task.Target))
            .Concat(account.DailyTaskData.PlayerTaskList.Select(static task => (task.Key, task.Target)))
            .Concat(account.WeeklyTaskOverSeaData.WeeklyTaskOverSeaItemDatas.Select(static task => (task.Key, task.Target)))
            .Concat(account.ActivityData.OpenActivityItemList.OfType<PassOverSeaData>()
            .SelectMany(static season => season.DayTaskDatas.Concat(season.WeekTaskDatas))
                .Where(static task => task.TaskStatus == TaskStatus.UnComplete).Select(static task => (task.Key, task.Target)));
        foreach ((string key, int target) in tasks.GroupBy(static task => task.Key).Select(static same => (same.Key, same.Max(static task => task.Target)))
            .ToArray())
            account.AddTaskProgress(key, target);
    }
}
