using Vornhald.PlayerData;

namespace Tests.UI;

public class PlaceTests
{
    [Fact]
    public void Where_air_is_short_the_hero_sees_how_much_he_has()
    {
        using var game = new GameDriver(1080, 1920);
        game.NewPlayer();
        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values.First(static map => map.IsPlayerLimit), MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        game.Steer(new(1, 0), 1);
        game.Pass(3);
        BattleContext battle = BattleContext.Current!;
        string calm = game.Text("OxygenSlider/Label");
        battle.World.Get<LimitData>(battle.Hero).Value = 30;
        game.Pass(1.5);
        game.Photograph("air");
        Assert.NotEqual(calm, game.Text("OxygenSlider/Label"));
        Assert.InRange(game.Find("OxygenSlider/Fill")!.Get<Image>()!.FillAmount, 0.2f, 0.35f);
        game.ExpectNoErrors();
    }
}
