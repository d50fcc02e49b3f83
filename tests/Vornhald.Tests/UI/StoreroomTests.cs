using Vornhald.PlayerData;

namespace Tests.UI;

public class StoreroomTests
{
    [Fact]
    public void What_is_used_is_gone_and_the_rest_stays()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        MaterialBoxMaterial box = Database.Get<MaterialBaseDatabase>()!.GetMaterials<MaterialBoxMaterial>().First(static box => box.CanUseComplex);
        foreach (MaterialBase material in Database.Get<MaterialBaseDatabase>()!.Values)
            account.MaterialPackData.AddMaterial(material.Guid, 3);
        game.Open<RepositoryUIForm>();
        game.Photograph("storeroom");
        game.Press("Tab_1");
        game.Pass(0.5);
        string name = UIComponent.Current.Texts.Get(box.Name.Table, box.Name.Key);
        game.Click(game.Find("RepoScrollView/Content")!.Children.First(cell => cell.Find("Name")!.Get<RichText>()!.Text == name)
            .Rect().Center);
        game.Pass(0.5);
        game.Press("CountArea/Add");
        game.Photograph("storeroom-box");
        game.Press("Use");
        game.WaitFor<RewardUIForm>();
        Assert.Equal(1, account.MaterialPackData.GetMaterialCount(box.Guid));
        Assert.Empty(game.Errors);
    }
}
