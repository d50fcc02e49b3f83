using Vornhald.PlayerData;

namespace Tests.UI;

public class DrinkTests
{
    [Theory]
    [InlineData(EffectLibraryType.Positive, 0, 0, 0), InlineData(EffectLibraryType.Positive, -2, 0, 0), InlineData(EffectLibraryType.Positive, 0.5f, 1, 1)]
    [InlineData(EffectLibraryType.Positive, 1, 2, 1), InlineData(EffectLibraryType.Positive, 4, 3, 1), InlineData(EffectLibraryType.Survive, 99, 4, 1)]
    [InlineData(EffectLibraryType.Negative, 5, 3, 1), InlineData(EffectLibraryType.Negative, 8, 3, 2)]
    public void Points_become_levels(EffectLibraryType type, float points, int level, int count) =>
        Assert.Equal((level, count), Bartender.CalcLevel(type, points, 1, 4, 8, 14));

    [Fact]
    public void A_recipe_is_found_by_shaking_and_its_drink_is_held()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        BartendingFormula recipe = Bartender.Recipes[0];
        foreach (BartendingFormulaItem line in recipe.BartendingFormulaItems)
            account.MaterialPackData.AddMaterial(line.RawMaterialGuid, 3);
        game.Open<BartendingUIForm>();
        SceneObject shelf = game.Find("MaterialScrollView/Content")!;
        string[] names = [.. recipe.BartendingFormulaItems.SelectMany(static line =>
            Enumerable.Repeat(NameOf(line.RawMaterialGuid), line.MaxCount))];
        foreach (string name in names)
            game.Click(shelf.Children.First(cell => cell.Find("Name")!.Get<RichText>()!.Text == name).Rect().Center);
        game.Photograph("bar");
        game.Press("BlendedClick");
        game.WaitFor<BartendingLiquorUIForm>();
        game.Pass(0.8);
        game.Photograph("bar-drink");
        Assert.Equal(recipe, Assert.Single(Bartender.Held).BartendingFormula);
        Assert.Contains(recipe.Guid, account.BartendingData.BartendingFormulaItemDatas);
        Assert.Equal(3 - recipe.BartendingFormulaItems[0].MaxCount, account.MaterialPackData.GetMaterialCount(recipe.BartendingFormulaItems[0].RawMaterialGuid));
        game.Press("Drink");
        game.WaitFor("the counter", () => !game.Forms.Has<BartendingLiquorUIForm>());
        game.Press("ForfumaClick");
        game.Pass(0.5);
        game.Photograph("bar-book");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void A_drink_belongs_to_whoever_leaves_before_it_is_shaken()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.BartendingData.FreeBartendingCount = 1;
        game.Open<BartendingUIForm>();
        game.Press("FreeBartendClick");
        Assert.Single(game.Game.Save.BinaryLoad<Account>(GameHost.AccountFile).Value!.BartendingData.PossessBartendPossessEffectiveDataList);
        game.Press("Return");
        game.Pass(2);
        Assert.Equal(0, game.Forms.GetOpeningFormCount());
        game.ExpectNoErrors();
    }

    static string NameOf(Guid material) => Database.Get<MaterialBaseDatabase>()!.Find(material)!.Name.Of(UIComponent.Current.Texts);
}
