namespace Tests.UI;

/// <summary>The way through the screens as a player goes it.</summary>
public class RoadTests
{
    [Theory]
    [InlineData("en")]
    [InlineData("zh-Hans")]
    public void From_the_title_through_the_hall_to_the_map(string locale)
    {
        using var game = new GameDriver(locale: locale);
        game.Game.Start();
        game.WaitFor<TitleUIForm>();
        game.Press("Agreement");
        game.Photograph($"{locale}/title");
        game.Press("StartGame");
        game.WaitFor<HallUIForm>();
        game.Pass(2);
        game.Photograph($"{locale}/hall");
        game.Press("Menu");
        game.Press("Setting");
        game.WaitFor<SettingUIForm>();
        game.Pass(1);
        game.Photograph($"{locale}/settings");
        game.Press("ReturnClose");
        game.Press("Function");
        game.WaitFor<MapOverseaUIForm>();
        game.Pass(1);
        game.Photograph($"{locale}/map");
        Assert.Empty(game.Errors);
    }
}
