using Vornhald.Config;
using Vornhald.PlayerData;

namespace Tests.UI;

public class BarTests
{
    [Fact]
    public void Ingredients_become_a_drink_that_can_be_poured_away()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        BartendingFormula recipe = Mixing.Recipes.First();
        foreach (BartendingRawMaterial material in Database.Get<MaterialBaseDatabase>()!.GetMaterials<BartendingRawMaterial>())
            account.MaterialPackData.AddMaterial(material.Guid, 4);
        List<BartendPossessEffectData> held = account.BartendingData.PossessBartendPossessEffectiveDataList;

        game.Open<BartendingUIForm>();
        game.Pass(0.5);
        Button Bottle(Guid material) => game.Find("ItemScrollView/Content")!.Children
            .First(cell => cell.Find("Name")!.Get<RichText>()!.Text == Database.Get<MaterialBaseDatabase>()!.Find(material)!.Name.Of(game.Game.Texts)).Get<Button>()!;
        foreach (BartendingFormulaItem line in recipe.BartendingFormulaItems)
        {
            for (int i = 0; i < line.MaxCount; i++)
                game.Click(Bottle(line.RawMaterialGuid).Object.Rect().Center);
        }
        game.Photograph("bar");
        game.Press("Mix");
        game.WaitFor<BartendingLiquorUIForm>();
        game.Pass(0.6);
        game.Photograph("bar-drink");
        Assert.Equal(recipe.Guid, Assert.Single(held).Guid);
        game.Press("Drink");
        game.WaitFor("the bar", () => !game.Forms.Has<BartendingLiquorUIForm>());

        game.Press("Recipes");
        game.Pass(0.5);
        game.Photograph("bar-recipes");
        game.Press("Drink_0");
        game.WaitFor<BartendingLiquorUIForm>();
        game.Press("Cast");
        game.WaitFor<UniversalDialogUIForm>();
        game.Pass(0.4);
        game.Photograph("bar-cast");
        game.Press("Confirm");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void The_house_gives_one_drink_a_day()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        List<BartendPossessEffectData> held = account.BartendingData.PossessBartendPossessEffectiveDataList;
        game.Open<BartendingUIForm>();
        game.Press("Free");
        game.WaitFor<BartendingLiquorUIForm>();
        game.Pass(0.6);
        game.Photograph("bar-house");
        Assert.Equal((1, 0), (held.Count, account.BartendingData.FreeBartendingCount));
        game.Press("Drink");
        game.WaitFor("the bar", () => !game.Forms.Has<BartendingLiquorUIForm>());
        Assert.False(game.Find("Bench/Buttons/Free")!.Get<Button>()!.CanPress); // one is still waiting
        Assert.Empty(game.Errors);
    }
}
