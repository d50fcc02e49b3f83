using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public class FestivalTests
{
    [Fact]
    public void A_festival_decorates_the_hall_and_the_boxes_take_their_turn()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        BaseActivityConfig festival = Database.Get<ActivityDatabase>()!.Values.First(static config => config.ContentConfigs.OfType<SpecialHallEntryConfig>().Any());
        account.ActivityData.AddNewActivity(festival.CreateAccountData("lanterns", DateTime.Now, DateTime.Now.AddDays(1))!);
        account.AccumulatedRechargeData.CurrentPoint = 5;
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Photograph("festival");
        Assert.NotNull(game.Find("Festival/Lanterns"));
        Assert.Equal((Database.Get<SupplyBoxDataBase>()!.GetRotateBoxRound(), 0), (account.SupplyBoxData.RotateBoxRound, account.AccumulatedRechargeData.CurrentPoint));
        game.ExpectNoErrors();
    }
}
