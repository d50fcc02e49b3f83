using Vornhald.PlayerData;

namespace Tests.UI;

public class RepositoryTests
{
    [Fact]
    public void The_storeroom_unpacks_crates_and_cans_become_drinks()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        List<MaterialBase> all = Database.Get<MaterialBaseDatabase>().Values;
        foreach (MaterialBase material in all)
            account.MaterialPackData.AddMaterial(material.Guid, 12);
        CrateMaterial flood = all.OfType<CrateMaterial>().First(); // out of a letter
        account.MaterialPackData.AddMaterial(flood.Guid, int.MaxValue);
        game.Open<RepositoryUIForm>();
        game.Pass(0.5);
        game.Photograph("repository");
        Assert.All(all.OfType<CrateMaterial>(), crate => Assert.Equal(crate == flood ? int.MaxValue - ExpendableMaterial.MostAtOnce : 0,
            account.MaterialPackData.GetMaterialCount(crate.Guid)));
        Assert.All(game.Find("RepoScrollView/Content")!.Children, cell => // a dot means that something can be used, and he has no pet
            Assert.Equal(all.OfType<ExpendableMaterial>().Any(thing => thing is not FragmentsExpendableMaterial
            && thing.Name.Of(game.Game.Texts) == cell.Find("Name")!.Get<RichText>()!.Text), cell.Find("NewTip")!.Active));
        game.Press("Expendables");
        game.Pass(0.5);

        void Open(MaterialBase material)
        {
            SceneObject[] cells = [.. game.Find("RepoScrollView/Content")!.Children];
            game.Click(cells.First(cell => cell.Find("Name")!.Get<RichText>()!.Text == material.Name.Of(game.Game.Texts)).Rect().Center);
            game.Pass(0.5);
        }

        bool Calls() => game.Find("Use")!.Get<Breath>()!.Enabled;
        Open(all.OfType<FragmentsExpendableMaterial>().First());
        Assert.False(Calls());
        game.Press("RepoItemDetailPanel/Window/Exit");
        game.Pass(0.5);
        CannedCocktailExpendableMaterial can = all.OfType<CannedCocktailExpendableMaterial>().First();
        Open(can);
        Assert.True(Calls());
        game.Press("Use");
        game.WaitFor<BartendingLiquorUIForm>();
        Assert.Equal((11, 1), (account.MaterialPackData.GetMaterialCount(can.Guid), account.BartendingData.PossessBartendPossessEffectiveDataList.Count));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Out_of_a_basket_comes_whom_the_player_chooses()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        OptionalHeroPetMaterial basket = Database.Get<MaterialBaseDatabase>().GetMaterials<OptionalHeroPetMaterial>()[0];
        Guid[] pets = [.. basket.OptionalRewards.Cast<PetRewardConfig>().Select(static pet => pet.PetGuid)];
        account.MaterialPackData.AddMaterial(basket.Guid, 2);
        game.Open<RepositoryUIForm>();

        void Use()
        {
            game.Pass(0.5);
            SceneObject cell = game.Find("RepoScrollView/Content")!.Children.First(static cell => cell.Active);
            // Where the hall points to there is something to see, each time.
            Assert.Equal(RepositoryUIForm.HasNews, cell.Find("NewTip")!.Active);
            game.Click(cell.Rect().Center);
            game.Pass(0.5);
            game.Press("Use");
            game.WaitFor<OptionalHeroPetUIForm>();
            game.Pass(0.8);
        }

        Use();
        SceneObject second = game.Find("Window/Choices/Content")!.Children[1].Find("Owned")!;
        Assert.False(second.Active);
        account.PetData.AddPet(pets[1]);
        game.Frames(2);
        Assert.True(second.Active);
        game.Press("Cancel");
        game.WaitFor("the storeroom", () => !game.Forms.Has<OptionalHeroPetUIForm>());
        Assert.Equal((2, 1), (account.MaterialPackData.GetMaterialCount(basket.Guid), account.PetData.PetItemList.Count));

        Use();
        SceneObject[] choices = [.. game.Find("Window/Choices/Content")!.Children];
        Assert.Equal([false, true, false, false, false, false], choices.Select(static choice => choice.Find("Owned")!.Active));
        Assert.False(game.Find("Window/Confirm")!.Get<Button>()!.CanPress); // nobody is chosen yet
        game.Strike(Key.Down);
        Assert.Equal(choices[0], game.Ui.Keys.Widget?.Object); // not the picture that tells about him
        game.Click(choices[2].Rect().Center - new Vector2(0, 130));
        game.Pass(0.3);
        game.Photograph("basket");
        game.Press("Confirm");
        game.WaitFor<RewardUIForm>();
        Assert.Equal([pets[1], pets[2]], account.PetData.PetItemList.Select(static pet => pet.Guid));
        Assert.Equal(1, account.MaterialPackData.GetMaterialCount(basket.Guid));
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Fragments_change_a_trait_of_a_pet()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        PetItemData pet = account.PetData.AddPet(Database.Get<PetsDatabase>().Values[0].Guid);
        PetAttributeBaseConfig Trait() => PetAttributeBaseConfig.Of(pet.AttributesList).Single();
        Assert.Equal(AttributeRarity.White, Trait().Rarity);
        game.Open<RepositoryUIForm>();
        foreach (FragmentsExpendableMaterial fragments in Database.Get<MaterialBaseDatabase>().GetMaterials<FragmentsExpendableMaterial>())
        {
            void Choose(int place)
            {
                game.Pass(0.5);
                game.Click(game.Find("Window/Choices/Content")!.Children[place].Rect().Center);
            }

            Task<bool> used = RepositoryUIForm.Use(fragments, 1);
            game.WaitFor<ServantTraitUIForm>();
            Choose(0); // the pet
            Choose(0); // its only trait
            if (fragments.Custom)
                Choose(1);
            game.WaitFor<UniversalDialogUIForm>();
            game.Pass(0.5);
            game.Photograph(fragments.Custom ? "fragments-custom" : "fragments");
            game.Press("ButtonGroup/Button");
            Assert.True(game.Finish(used));
            Assert.Equal(fragments.Custom ? AttributeRarity.Gold : fragments.AttributeRarity, Trait().Rarity);
            game.Pass(1);
            game.Photograph("fragments-result");
            game.Press("Cancel");
            game.WaitFor("the storeroom", () => !game.Forms.Has<ServantTraitUIForm>());
        }
        Assert.Empty(game.Errors);
    }
}
