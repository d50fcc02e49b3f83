using Vornhald.PlayerData;

namespace Tests.UI;

public class SeasonTests
{
    static PassOverSeaData Begin(GameDriver game)
    {
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 14);
        var season = (PassOverSeaData)Database.Get<ActivityDatabase>().Values.OfType<PassOverSeaActivity>().First()
            .CreateAccountData("season", TrustedClock.Now, TrustedClock.Now.AddDays(20));
        account.ActivityData.AddNewActivity(season);
        return season;
    }

    [Theory]
    [InlineData("en")]
    [InlineData("zh-Hans")]
    public void Light_burns_lamps_and_lamps_give(string locale)
    {
        using var game = new GameDriver(locale: locale);
        PassOverSeaData season = Begin(game);
        Account account = Account.Instance;
        foreach (PassOverSeaTaskData task in season.WeekTaskDatas)
            account.AddTaskProgress(task.Key, task.Target);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.NotNull(game.Find("PassArea/New"));
        game.Press("Pass");
        game.WaitFor<PassOverSeaUIForm>();
        Assert.Equal((true, false), (season.NowLevel >= 2, season.HasTask)); // all that was done has paid at once
        game.Press("Pages/Row/Tasks");
        game.Pass(0.5);
        game.Photograph($"season-tasks-{locale}");
        game.Press("Pages/Row/Rewards");
        game.Pass(1);
        game.Photograph($"season-{locale}");
        Assert.False(season.HasReward);

        // Levels for eyes, and the ticket with its lamps.
        account.AddCurrency(1000, CurrencyType.Diamond);
        account.AddCoin(20_000);
        int level = season.NowLevel;
        game.Press("BuyLevel");
        game.Pass(0.5);
        game.Press("BuyLevelPage/Window/Plus");
        game.Photograph($"season-levels-{locale}");
        game.Press("BuyLevelPage/Window/Confirm");
        Assert.Equal((level + 2, 900), (season.NowLevel, account.Diamond.Value));
        game.Pass(0.5);
        game.Press("BuyPass");
        game.Pass(0.5);
        game.Photograph($"season-ticket-{locale}");
        game.Press("CrystalBuy");
        game.Press("ButtonGroup/Button");
        game.WaitFor("the ticket", () => season.GetCrystalHighLevelPass);
        game.Forms.Close<RewardUIForm>();
        game.Pass(0.5);
        Assert.Equal((level + 12, PassRewardStatus.Received), (season.NowLevel, season.PaidPassReward[1]));
        season.AddLevel(30);
        game.Forms.Get<PassOverSeaUIForm>()!.Refresh();
        game.Pass(1);
        game.Photograph($"season-lit-{locale}");
        Assert.Equal(0, season.StoragePassTokens);
        game.ExpectNoErrors();
    }

    /// <summary>Somebody earned levels and never came to take what they give.</summary>
    [Fact]
    public void What_a_season_owes_is_paid_when_it_is_over()
    {
        using var game = new GameDriver();
        PassOverSeaData season = Begin(game);
        PassOverSeaTaskData task = season.SeasonTaskDatas[0];
        Account.Instance.AddTaskProgress(task.Key, task.Target);
        season.UpdateDateTime(TrustedClock.Now.AddDays(-29), TrustedClock.Now.AddDays(-1));
        season.ResetData(TrustedClock.Now);
        long coins = Account.Instance.Coin.Value;
        game.Finish(game.Game.LoadHall());
        game.Pass(3);
        Assert.True(Account.Instance.Coin.Value >= coins + 500);
        Assert.Empty(Account.Instance.ActivityData.SettleEnded(TrustedClock.Now));
    }
}
