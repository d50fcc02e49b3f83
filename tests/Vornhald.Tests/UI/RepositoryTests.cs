using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public class RepositoryTests
{
    [Fact]
    public void Boxes_are_opened_in_the_storeroom_and_cans_become_drinks()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        List<MaterialBase> all = Database.Get<MaterialBaseDatabase>()!.Values;
        foreach (MaterialBase material in all)
            account.MaterialPackData.AddMaterial(material.Guid, 12);
        game.Open<RepositoryUIForm>();
        game.Pass(0.5);
        game.Photograph("repository");
        game.Press("Expendables");
        game.Pass(0.5);

        void Open(MaterialBase material)
        {
            SceneObject[] cells = [.. game.Find("RepoScrollView/Content")!.Children];
            game.Click(cells.First(cell => cell.Find("Name")!.Get<RichText>()!.Text == material.Name.Of(game.Game.Texts)).Rect().Center);
            game.Pass(0.5);
        }

        MaterialBoxMaterial box = all.OfType<MaterialBoxMaterial>().First();
        Open(box);
        game.Press("AddMany");
        game.Photograph("repository-box");
        game.Press("Use");
        game.WaitFor<RewardUIForm>();
        Assert.Equal(1, account.MaterialPackData.GetMaterialCount(box.Guid));
        game.Forms.Close<RewardUIForm>();
        game.Pass(1);

        CannedCocktailExpendableMaterial can = all.OfType<CannedCocktailExpendableMaterial>().First();
        Open(can);
        game.Press("Use");
        game.WaitFor<BartendingLiquorUIForm>();
        Assert.Equal((11, 1), (account.MaterialPackData.GetMaterialCount(can.Guid), account.BartendingData.PossessBartendPossessEffectiveDataList.Count));
        Assert.Empty(game.Errors);
    }
}
