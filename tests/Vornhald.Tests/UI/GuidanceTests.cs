using Vornhald.PlayerData;

namespace Tests.UI;

public class GuidanceTests
{
    [Fact]
    public void The_next_set_comes_when_all_of_this_one_is_paid()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        NoviceGuidanceTaskData tasks = account.NoviceGuidanceTaskData;
        account.AddTaskProgress(tasks.NoviceGuidanceTasks[0].Key, 1000);
        game.Open<NoviceGuidanceTaskUIForm>();
        game.Pass(0.5);
        game.Photograph("guidance");
        Assert.Equal(1, tasks.CurrentMapNum);

        for (int set = 2; set < 4; set++)
        {
            foreach (NoviceGuidanceTaskItemData task in tasks.NoviceGuidanceTasks)
                account.AddTaskProgress(task.Key, 1000);
            game.Pass(1);
            if (game.Forms.Has<RewardUIForm>())
                game.Forms.Close<RewardUIForm>(); // a deed has brought somebody
            game.Press("Return");
            game.WaitFor("the hall", () => !game.Forms.Has<NoviceGuidanceTaskUIForm>());
            game.Open<NoviceGuidanceTaskUIForm>();
            Assert.Equal(set, tasks.CurrentMapNum);
        }
        Assert.Contains(tasks.NoviceGuidanceTasks, static task => task.Key == "HeroInfluenceUpTo1");
        game.Forms.CloseAll();
        game.Finish(game.Game.LoadHall());
        Assert.True(game.Find("HeroManager") is { ActiveInTree: true }); // where that is done, however early it is
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData(0, false)] // he hasn't heard of them yet
    [InlineData(2, true)]
    public void Whoever_has_done_one_gets_his_reward_on_the_way_out(int nights, bool pays)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        foreach (Type screen in (Type[])[typeof(OverseasHeroManageUIForm), typeof(GlobalEnhancementOverSeaUIForm)])
        {
            NoviceGuidanceTaskItemData task =
                account.NoviceGuidanceTaskData.NoviceGuidanceTasks.First(static task => task.TaskStatus == Vornhald.PlayerData.TaskStatus.UnComplete);
            account.AddTaskProgress(task.Key, 1000);
            game.Forms.Open(screen);
            game.Pass(0.8);
            game.Strike(Key.Escape);
            game.Pass(1);
            Assert.Equal(pays, task.TaskStatus == Vornhald.PlayerData.TaskStatus.Claim);
            game.Forms.CloseAll();
        }
    }

    [Fact]
    public void Whoever_is_to_reach_a_level_sees_how_far_he_has_come()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        foreach (NoviceGuidanceTaskItemData task in account.NoviceGuidanceTaskData.NoviceGuidanceTasks)
            account.AddTaskProgress(task.Key, 1000);
        account.HeroData.HeroItemList[0].AddHeroExp(60 + 90 + 130);
        game.Open<NoviceGuidanceTaskUIForm>();
        Assert.Contains(game.Find("TaskScrollView")!.GetAll<RichText>(), static text => text.Text == "4/5");
    }

    /// <summary>The way leads to the map, or to the sign of a place, and back to the tavern then, not to the list.</summary>
    [Theory, InlineData(false), InlineData(true)]
    public void A_task_leads_to_where_it_is_done(bool byKeys)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 1);
        game.Finish(game.Game.LoadHall());
        Follow("Defeat 50 creatures");
        game.WaitFor<MapOverseaUIForm>();
        game.Press("Return");
        game.WaitFor("the hall", () => game.Forms.Top is HallUIForm);
        foreach (NoviceGuidanceTaskItemData task in account.NoviceGuidanceTaskData.NoviceGuidanceTasks)
            account.AddTaskProgress(task.Key, 1000);
        game.Open<NoviceGuidanceTaskUIForm>();
        game.Finish(game.WaitFor<RewardUIForm>().Close()); // a weapon is among what that has brought
        Follow("Improve a house rule");
        game.WaitFor<GlobalEnhancementOverSeaUIForm>();
        Assert.False(game.Forms.Has<NoviceGuidanceTaskUIForm>());
        Assert.True(game.Game.Hall!.Walker.Place.X < 400); // he has walked there
        game.ExpectNoErrors();

        void Follow(string words)
        {
            game.Open<NoviceGuidanceTaskUIForm>();
            Selectable way = game.Pressable().First(one => one.Object.Name == "Way"
                && one.Object.Parent!.GetAll<RichText>().Any(text => text.PlainText == words));
            if (!byKeys)
            {
                game.Click(way.Rect.Center);
                return;
            }
            for (int presses = 0; presses < 10 && game.Ui.Keys.Widget != way; presses++)
                game.Strike(Key.Down);
            game.Strike(Key.Enter);
        }
    }

    [Fact]
    public void A_lesson_reports_its_step_when_it_is_shown()
    {
        using var game = new GameDriver();
        SceneObject page = game.Ui.Object.AddChild("Page");
        game.Forms.Layouts.Extras["guide"](page, "英雄管理:3");
        game.Forms.Layouts.Extras["guide"](page, "nothing known:1");
        game.Frames(2);
        string step = Assert.Single(File.ReadAllLines(Path.Combine(game.PrivateFolder, "analytics.log")), static line => line.Contains("guide_complete"));
        Assert.Contains("\"guide_id\":\"3\"", step);
    }
}
