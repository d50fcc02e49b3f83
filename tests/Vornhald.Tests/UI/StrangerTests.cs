namespace Tests.UI;

public class StrangerTests
{
    [Fact]
    public void Heroes_who_are_missing_tell_how_they_are_won()
    {
        using var game = new GameDriver();
        game.NewPlayer();
        game.Open<OverseasHeroManageUIForm>();
        game.Pass(1);
        foreach ((string hero, string way) in new[] { ("Odette", "In the shop for 3,000"), ("Pim", "Win a night") })
        {
            game.Click(game.Ui.Object.GetAll<RichText>().First(text => text.Text == hero).Object.Parent!.Rect().Center);
            game.WaitFor<HeroPreviewUIForm>();
            game.Pass(0.5);
            Assert.Equal(way, game.Text("Way/Label"));
            game.Strike(Key.Escape);
            game.Pass(0.5);
        }
        Assert.Empty(game.Errors);
    }
}
