using Vornhald.PlayerData;

namespace Tests.UI;

public class TaskTests
{
    [Fact]
    public void Tasks_and_deeds_are_claimed_once()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.OnResetTimerData(DateTime.Now);
        account.WeeklyTaskOverSeaData.RefreshWeeklyTask();
        account.AchievementData.LoginAddAchievement();
        account.AddTaskProgress("LoginGame", 1);
        account.AddTaskProgress("Victory", 1);
        account.AddTaskProgress("Kill", 1200);
        game.Open<DailyWeeklyOverSeaTaskUIForm>();
        game.Press("DailyPanel/ReceiveAll");
        game.Pass(0.5);
        game.Photograph("tasks-daily");
        Assert.True(account.DailyTaskOverSeaData.DailyTaskOverSeaEnergy >= 40);

        long coins = account.Coin.Value;
        game.Press("Receive");
        game.WaitFor<RewardUIForm>();
        Assert.False(account.DailyTaskOverSeaData.DailyTaskOverSeaRewardCanReceive[40]);
        game.Forms.Close<RewardUIForm>();

        foreach (string tab in new[] { "Weekly", "Statistics", "Achievement" })
        {
            game.Press(tab);
            game.Pass(0.6);
            game.Photograph("tasks-" + tab);
        }
        game.Press("AchievementPanel/ReceiveAll");
        game.WaitFor<RewardUIForm>();
        Assert.Equal(coins + 500, account.Coin.Value);
        Assert.Empty(game.Errors);
    }
}
