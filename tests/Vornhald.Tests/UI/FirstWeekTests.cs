using Vornhald.PlayerData;

namespace Tests.UI;

public class FirstWeekTests
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh-Hans")]
    public void Days_open_one_by_one_and_the_seventh_brings_the_best(string locale)
    {
        using var game = new GameDriver(locale: locale);
        Account account = game.NewPlayer();
        account.SignInData.NoviceTaskDay = 1;
        account.AddTaskProgress("Times", 1);
        account.AddTaskProgress("Kill", 100);
        account.AddTaskProgress("Victory", 3); // for the third day
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 7);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        Assert.NotNull(game.Find("FirstWeekArea/New"));
        game.Press("FirstWeek");
        game.WaitFor<NoviceTaskUIForm>();
        game.Pass(0.5);
        game.Photograph($"first-days-{locale}"); // the last of its three tasks is the day itself
        Assert.Equal((500, 2, false), (account.Coin.Value, account.RefreshTicket.Value, NoviceTaskUIForm.HasReward));
        game.Click(game.Find("DayButtonContent")!.Children[2].Rect().Center);
        game.Pass(0.3);
        game.Photograph($"first-days-locked-{locale}");
        Assert.NotNull(game.Find("MaskLock"));
        account.SignInData.NoviceTaskDay = 3;
        Assert.True(NoviceTaskUIForm.HasReward);

        // Whoever does it all has a basket to choose a pet from, and the entry goes.
        account.SignInData.NoviceTaskDay = 7;
        foreach (NoviceTaskItemData task in account.NoviceTaskData.TaskItemDatas)
            task.NoviceStatus = task.Key == "NoviceTaskDay7Fin" ? NoviceTaskItemStatus.Complete : NoviceTaskItemStatus.Claim;
        game.Press("Return");
        game.WaitFor("the hall", () => !game.Forms.Has<NoviceTaskUIForm>());
        game.Open<NoviceTaskUIForm>();
        Assert.Contains(account.MaterialPackData.Materials.Keys, static guid => Database.Get<MaterialBaseDatabase>().Find(guid) is OptionalHeroPetMaterial);
        Assert.True(NoviceTaskUIForm.IsOver);
        game.ExpectNoErrors();
    }
}
