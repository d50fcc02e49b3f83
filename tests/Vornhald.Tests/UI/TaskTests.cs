using Vornhald.PlayerData;

namespace Tests.UI;

public class TaskTests
{
    [Fact]
    public void Tasks_and_deeds_pay_once_when_they_are_seen()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.OnResetTimerData(TrustedClock.Now);
        account.WeeklyTaskOverSeaData.RefreshWeeklyTask();
        account.AchievementData.LoginAddAchievement();
        account.AddTaskProgress("LoginGame", 1);
        account.AddTaskProgress("Victory", 1);
        account.AddTaskProgress("Kill", 1200);
        DailyTaskOverSeaData today = account.DailyTaskOverSeaData;
        today.AddDailyTaskOverSeaEnergy(40);
        Assert.True(DailyTaskOverSeaPanel.HasReward);
        long coins = account.Coin.Value;
        game.Open<DailyWeeklyOverSeaTaskUIForm>(); // with the rewards that the tasks open
        game.Pass(0.6);
        game.Photograph("tasks-daily");
        game.Forms.Close<RewardUIForm>(); // a deed has brought somebody
        Assert.Equal((false, false), (today.DailyTaskOverSeaRewardCanReceive[40], today.DailyTaskOverSeaRewardCanReceive[60]));
        Assert.False(DailyWeeklyOverSeaTaskUIForm.HasNews);
        Assert.True(account.Coin.Value >= coins + 500);
        coins = account.Coin.Value;
        foreach (string tab in new[] { "Weekly", "Statistics", "Achievement" })
        {
            game.Press(tab);
            game.Pass(0.6);
            game.Photograph("tasks-" + tab);
        }
        Assert.Equal(coins, account.Coin.Value);
        Assert.Empty(game.Errors);
    }

    /// <summary>A deed may ask for more today than on the day when he did it.</summary>
    [Fact]
    public void Who_has_done_a_deed_is_paid_for_it_whatever_it_asks_for_now()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.AchievementData.LoginAddAchievement();
        AchievementConfig deed = Database.Get<AchievementDatabase>().Values.First(static deed => deed.AchievementKey == "KillElite");
        AchievementItemData done = account.AchievementData.PlayerAchievementDic[deed.Type].First(entry => entry.Guid == deed.Guid);
        (done.Progress, done.AchievementStatus) = (1, AchievementStatus.Complete);
        long coins = account.Coin.Value;
        game.Open<DailyWeeklyOverSeaTaskUIForm>();
        game.Press("Achievement");
        game.Pass(0.6);
        Assert.Equal(coins + deed.OverseaRewardList.Sum(static reward => reward.GetCount()), account.Coin.Value);
        Assert.Contains(game.Forms.Top!.SceneObject.GetAll<RichText>(), text => text.PlainText == $"{deed.AchievementTarget}/{deed.AchievementTarget}");
        game.ExpectNoErrors();
    }

    [Fact]
    public void Orders_fill_the_chest_of_the_week()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        DailyTaskData orders = account.DailyTaskData;
        account.OnResetTimerData(TrustedClock.Now);
        Assert.Equal([TaskLevel.Easy, TaskLevel.Medium, TaskLevel.Hard], orders.PlayerTaskList.Select(static task => task.TaskLevel));
        DailyTaskItemData easy = orders.PlayerTaskList[0];
        account.AddTaskProgress(easy.Key, easy.Target);

        game.Open<DailyWeeklyOverSeaTaskUIForm>();
        game.Press("Orders");
        game.Pass(0.6);
        game.Photograph("tasks-Orders");
        Assert.Equal(DailyTaskStatus.Claim, easy.DailyTaskStatus);
        Assert.True(orders.TaskEnergy > 0);
        DailyTaskItemData[] before = [.. orders.PlayerTaskList];
        Vector2 exchange = game.Find("Exchange")!.Rect().Center;
        game.Click(exchange);
        game.Click(exchange); // in a hurry
        game.Pass(0.5);
        Assert.Equal(2, orders.RefreshCount);
        Assert.Equal([TaskLevel.Easy, TaskLevel.Medium, TaskLevel.Hard], orders.PlayerTaskList.Select(static task => task.TaskLevel).Order());
        Assert.Single(orders.PlayerTaskList.Except(before));

        // A chest that isn't full waits for the end of the week; then both are his as soon as he looks in.
        orders.AddTaskEnergy(70);
        Assert.Null(orders.Chest);
        (int, int) week = (orders.WeekRewardIndex, orders.WeekRewardLevel);
        orders.ResetWeekEnergy();
        Assert.Equal(week, orders.Chest);
        orders.AddTaskEnergy(100);
        game.Forms.Close<DailyWeeklyOverSeaTaskUIForm>();
        game.Open<DailyWeeklyOverSeaTaskUIForm>();
        game.Press("Orders");
        Assert.Null(orders.Chest);
        Assert.True(orders.AdvanceReceive);
        game.Pass(0.5);
        game.Photograph("tasks-Orders-done");
        orders.ResetWeekEnergy();
        Assert.Null(orders.Chest);
        Assert.Empty(game.Errors);
    }

    /// <summary>Unhurt in the end, though with next to no health.</summary>
    [Fact]
    public void An_odd_victory_is_a_deed_of_its_own()
    {
        using var game = new GameDriver();
        Account account = game.OldPlayer();
        game.Finish(game.Game.Stage.Enter(Database.Get<MapDatabase>().Values[0], MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        BattleContext battle = BattleContext.Current!;
        battle.World.Get<HPData>(battle.Hero).Hp.CurrentValue = 5;
        ResultUIForm.Show(BattleResult.Victory);
        game.WaitFor<ResultUIForm>();
        Assert.Equal(("Health", "5"), (game.Text("HeroPanel/Hp/Name"), game.Text("HeroPanel/Hp/Value")));
        Assert.Null(game.Find("HeroPanel/Defence")); // he has none
        Assert.Equal(["Challenger", "DesperateSurvival", "Dominator"], Database.Get<AchievementDatabase>().Values
            .Where(deed => deed.AchievementKey is "Challenger" or "DesperateSurvival" or "Dominator" or "HaveRest" or "DangerousDrive"
                && account.AchievementData.GetAchievementProgress(deed.Guid) == AchievementStatus.Complete).Select(static deed => deed.AchievementKey).Order());
        game.ExpectNoErrors();
    }
}
