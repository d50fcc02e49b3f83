using Vornhald.PlayerData;

namespace Tests.UI;

public sealed class HelpTests
{
    [Theory, InlineData("en"), InlineData("zh-Hans")]
    public void A_topic_is_read_and_the_way_back_leads_through_them_all(string locale)
    {
        using var game = new GameDriver(locale: locale);
        game.NewPlayer();
        game.Open<HelpUIForm>();
        game.Photograph($"{locale}/help");
        HelpTopicConfig night = Database.Get<LessonDatabase>().Help[0];
        game.Press("HelpTopic");
        game.WaitFor("entries", () => game.Find("Entries/Content")?.Children.Count > 0);
        game.Press("Return");
        game.WaitFor("topics", () => game.Find("Topics/Content")?.Children.Count > 0);
        game.Click(game.Find("Topics/Content")!.Children[0].Rect().Center);
        game.WaitFor("entries", () => game.Find("Entries/Content")?.Children.Count == night.Entries.Count);
        game.Pass(0.5);
        game.Photograph($"{locale}/help-night");
        Assert.Equal(night.Name.Of(game.Game.Texts), game.Text("TopBar/Label"));
        game.Strike(Key.Down);
        game.Strike(Key.Down);
        game.Pass(0.5);
        Assert.True(game.Find("Entries")!.Get<ScrollRect>()!.Offset.Y > 0, "The end can be read without a mouse");
        game.Strike(Key.Escape);
        Assert.True(game.Forms.Has<HelpUIForm>());
        game.Strike(Key.Escape);
        game.WaitFor("end", () => !game.Forms.Has<HelpUIForm>());
        game.ExpectNoErrors();
    }

    /// <summary>The workshop, the drinks and other heroes come later.</summary>
    [Theory, InlineData(0, false), InlineData(6, true)]
    public void Nobody_reads_of_what_is_not_there_yet(int nights, bool isTold)
    {
        using var game = new GameDriver();
        game.NewPlayer().StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", nights);
        game.Open<HelpUIForm>();
        game.Click(game.Find("Topics/Content")!.Children[1].Rect().Center);
        game.WaitFor("entries", () => game.Find("Entries/Content")?.Children.Count > 0);
        game.Pass(0.5);
        string workshop = Database.Get<LessonDatabase>().Help[1].Entries[^1].Name.Of(game.Game.Texts);
        Assert.Equal(isTold, game.Find("Entries/Content")!.GetAll<RichText>().Any(text => text.PlainText == workshop));
    }

    [Fact]
    public void A_lesson_keeps_its_light_on_a_thing_that_comes_and_moves()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        BeginnerUIForm.Open(new Lecture([new LessonStep { Target = "HelpUIForm/TopBar" }]));
        game.WaitFor<BeginnerUIForm>();
        RectTransform light = game.Find("BeginnerUIForm/Lesson/Focus")!.Rect();
        game.Open<HelpUIForm>();
        SceneObject bar = game.Find("HelpUIForm/TopBar")!;
        Assert.Equal(bar.Rect().Center, light.Center);
        bar.Rect().AnchoredPosition += new Vector2(0, -300);
        game.Frames(2);
        Assert.Equal(bar.Rect().Center, light.Center);
        Assert.True(light.Size.X > bar.Rect().Size.X);
    }
}
