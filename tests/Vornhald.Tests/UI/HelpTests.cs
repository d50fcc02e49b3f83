using Vornhald.Config;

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
        game.Strike(Key.Escape);
        Assert.True(game.Forms.Has<HelpUIForm>());
        game.Strike(Key.Escape);
        game.WaitFor("end", () => !game.Forms.Has<HelpUIForm>());
        game.ExpectNoErrors();
    }
}
