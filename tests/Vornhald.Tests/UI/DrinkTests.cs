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
        using var game = new GameDriver(1080, 1920);
        Account account = game.NewPlayer();
        BartendingFormula recipe = Bartender.Recipes[0];
        foreach (BartendingFormulaItem line in recipe.BartendingFormulaItems)
            account.MaterialPackData.AddMaterial(line.RawMaterialGuid, 5);
        account.BartendingData.FreeBartendingCount = 0;
        game.Open<BartendingUIForm>();
        Assert.StartsWith("Surprise me ", game.Text("FreeBartendClick/Label"));
        int bottles = account.MaterialPackData.GetMaterialCount(recipe.BartendingFormulaItems[0].RawMaterialGuid);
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
        Assert.Equal(bottles - recipe.BartendingFormulaItems[0].MaxCount,
            account.MaterialPackData.GetMaterialCount(recipe.BartendingFormulaItems[0].RawMaterialGuid));
        game.Press("Drink");
        game.WaitFor("the counter", () => !game.Forms.Has<BartendingLiquorUIForm>());
        Assert.Equal("Surprise me", game.Text("FreeBartendClick/Label")); // no price for what can't be had now
        // The book mixes it again, and keeps favourites.
        account.BartendingData.BartendingFormulaItemDatas.UnionWith(Bartender.Recipes.Take(9).Select(static known => known.Guid));
        Bartender.Cast(Bartender.Held[0]);
        game.Press("ForfumaClick");
        game.WaitFor("the recipes", () => game.Find("BartendForfumaItem") != null);
        game.Pass(0.5);
        game.Photograph("bar-book");
        Assert.All(game.Find("Pocket/Held")!.Children, static hand => Assert.NotNull(hand.Find("Drink")));
        SceneObject cell = game.Find("FormulaScrollView/Content")!.Children[0];
        game.Click(cell.Find("CollectIcon")!.Rect().Center);
        Assert.Equal([recipe.Guid], account.BartendingData.BartendingCollectFormulaItemDatas);
        game.Press("CollectFormulas");
        game.WaitFor("one favourite", () => game.Find("FormulaScrollView/Content")!.Children.Count == 1);
        game.Press("BartendingFormula/ForfumaClick");
        game.WaitFor<BartendingLiquorUIForm>();
        Assert.Equal(recipe, Assert.Single(Bartender.Held).BartendingFormula);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_mixture_looks_like_what_it_does()
    {
        using var game = new GameDriver(1080, 1920);
        game.NewPlayer();
        foreach (BartendingEffectItemData effect in Database.Get<BartendingEffectLibraryDatabase>().Values.SelectMany(static library =>
            library.BartendingEffectItemDatas))
            Assert.True(effect.IconNounReference.IsValid && effect.IconAdjReference.IsValid);
        BartendPossessEffectData drink = new()
        {
            LevelDic = Database.Get<BartendingEffectLibraryDatabase>().Values
                .SelectMany(static library => library.BartendingEffectItemDatas.TakeLast(2)).Take(5).Index()
                .ToDictionary(static effect => effect.Item.Guid, static effect => KeyValuePair.Create(effect.Index < 4 ? 1 : 9, true)) // there is no such level
        };
        game.Open(BartendingLiquorUIForm.OpenAsync(drink));
        game.Pass(0.8);
        game.Photograph("bar-mixture");
        Assert.True(game.Find("Panel/Icon/Rim_2")!.Active);
        Assert.Equal(4, game.Text("DetailDesc").Split('\n').Length);
        game.ExpectNoErrors();
    }

    [Fact]
    public void The_truck_serves_one_drink_of_the_season()
    {
        using var game = new GameDriver(1080, 1920);
        game.NewPlayer();
        game.Game.Ads.Init(new BuiltInAds());
        game.Open<SummerDrinkUIForm>();
        game.WaitFor("the menu", () => game.Find("SummerDrinkItem") != null);
        game.Pass(0.5);
        Account.Instance.AddCoin(60);
        game.Press("SummerDrinkItem"); // the last one
        game.Pass(0.3);
        game.Photograph("truck");
        game.Press("SummerDrinkUIForm/Panel/Drink");
        game.WaitFor<BartendingLiquorUIForm>();
        Assert.Empty(Assert.Single(Bartender.Held).BartendingFormula!.BartendingFormulaItems);
        Assert.Equal(0, Account.Instance.Coin.Value);
        game.Press("Drink");
        game.Open<SummerDrinkUIForm>();
        Assert.Null(game.Find("SummerDrinkUIForm/Panel/Drink"));
        game.ExpectNoErrors();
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

    static string NameOf(Guid material) => Database.Get<MaterialBaseDatabase>().Find(material)!.Name.Of(UIComponent.Current.Texts);
}
