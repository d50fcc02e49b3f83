using Vornhald.PlayerData;

namespace Tests.UI;

public class CollectionTests
{
    [Fact]
    public void The_hall_plays_the_record_that_was_put_on()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        PickUpCdConfig found = Database.Get<CDDatabase>().Values.OfType<PickUpCdConfig>().First();
        account.CdData.AddCdItem(found.Guid);
        game.Open<CdPlayerUIForm>();
        game.Pass(0.5);
        game.Photograph("records");
        game.Click(game.Find("CdScrollView/Content")!.Children[1].Rect().Center);
        game.Pass(0.5);
        Assert.Equal(found.Guid, account.CdData.NowPlayCd);
        Assert.DoesNotContain(found.Guid, account.CdData.NewList);
        Assert.Equal(found.Name.Of(game.Game.Texts), game.Text("NowPlayCd"));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void What_the_hero_found_stands_on_the_shelf()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        game.Open<CollectionUIForm>();
        game.Pass(0.5);
        Assert.NotNull(game.Find("Tips"));
        game.Press("Return");
        game.WaitFor("the shelf to go", () => !game.Forms.Has<CollectionUIForm>());
        Database.Get<CollectionDatabase>().Values.ForEach(item => account.CollectionData.AddCollectionData(item.Guid));
        game.Open<CollectionUIForm>();
        game.Pass(0.5);
        game.Click(game.Find("CollectionScrollView/Content")!.Children[1].Rect().Center);
        game.Pass(0.5);
        game.Photograph("collection");
        Assert.Equal(Database.Get<CollectionDatabase>().Values[1].Name.Of(game.Game.Texts), game.Text("TargetName"));
        Assert.Empty(game.Errors);
    }
}
