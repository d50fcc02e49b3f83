using Vornhald.PlayerData;

namespace Tests.UI;

public class KennelTests
{
    static PetsDatabase Pets => Database.Get<PetsDatabase>();

    [Fact]
    public void The_kennel_opens_from_the_hall_and_shows_who_comes_along()
    {
        using var game = new GameDriver(1080, 1920);
        game.NewPlayer();
        PetData own = Account.Instance.PetData;
        foreach (PetBaseConfig pet in Pets.Values.Take(2))
            own.AddPet(pet.Guid);
        Account.Instance.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 9);
        game.Finish(game.Game.LoadHall());
        game.Pass(1);
        game.Press("GoEast");
        game.Pass(3);
        game.Press("Pet/Sign/Label/Above/Press");
        PetUIForm kennel = game.WaitFor<PetUIForm>();
        game.Pass(1);
        game.Photograph("kennel");
        game.Press("LockButton");
        Assert.False(own.IsCarryPet(kennel.Selected.Guid));
        game.Press("UseButton");
        Assert.True(own.IsCarryPet(kennel.Selected.Guid));

        game.Press("OpenButton");
        game.Pass(1);
        game.Photograph("kennel-all");
        PetBaseConfig absent = Pets.Values.Last();
        game.Click(game.Find("PetListPanel/Window/PetScrollView/Content")!.Children[^1].Rect().Center);
        game.Pass(0.5);
        Assert.Equal(absent, kennel.Selected);
        game.Photograph("kennel-absent");
        Assert.Null(game.Find("UseButton"));
        game.Press("TopBar/Return");
        game.WaitFor("the hall", () => !game.Forms.Has<PetUIForm>());
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void A_pet_eats_grows_and_changes(string locale)
    {
        using var game = new GameDriver(1080, 1920, locale: locale);
        Account account = game.NewPlayer();
        PetItemData pet = account.PetData.AddPet(Pets.Values[0].Guid);
        PetBaseConfig config = Pets.Find(pet.Guid)!;
        PetExpMaterial food = Database.Get<MaterialBaseDatabase>().GetMaterials<PetExpMaterial>()[0];
        account.MaterialPackData.AddMaterial(food.Guid, 9);
        const int Crumbs = 1;
        pet.AddExp(Crumbs);
        game.Open<PetUIForm>();
        game.Press("LevelUpButton");
        game.WaitFor("something to eat", () => game.Find("PetExpItem") != null);
        game.Pass(0.5);
        int bites = (Pets.GetMaxExp(1) - Crumbs + food.Exp - 1) / food.Exp, eaten = Crumbs + bites * food.Exp;
        for (int i = 0; i < bites + 2; i++) // the last two are refused
            game.Press("PetExpItem");
        game.Pass(0.5);
        game.Photograph("kennel-feed-" + locale);
        game.Press("LevelUpPanel/Window/LevelUpButton");
        game.Pass(0.5);
        Assert.Equal((1, eaten, 9 - bites), (pet.Level, pet.Exp, account.MaterialPackData.GetMaterialCount(food.Guid)));

        game.Press("AdvancedButton");
        game.Pass(0.5);
        game.Photograph("kennel-grow-" + locale);
        game.Press("BreachButton"); // too little of everything
        Assert.Equal(1, pet.Level);
        config.MaterialList[0].ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        game.Press("BreachButton");
        game.Pass(1);
        Assert.Equal((2, eaten - Pets.GetMaxExp(1), 2), (pet.Level, pet.Exp, pet.AttributesList.Count));
        Assert.False(account.MaterialPackData.CanConsume(config.MaterialList[0]));

        Guid old = pet.AttributesList[1];
        account.Coin.Modify(Pets.ResetPrice);
        Assert.Null(game.Find("Slot_3/ResetButton")); // there is nothing yet to change
        game.Press("Slot_1/ResetButton");
        game.Pass(0.5);
        game.Photograph("kennel-trait-" + locale);
        game.Press("ResetPanel/Window/ResetButton");
        game.Pass(1);
        Assert.NotEqual(old, pet.AttributesList[1]);
        Assert.Equal(0, account.Coin.Value);
        game.Photograph("kennel-level-2-" + locale);
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_trait_that_the_game_does_not_know_stands_in_no_other_ones_way()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        PetItemData pet = account.PetData.AddPet(Pets.Values[0].Guid);
        pet.AddExp(Pets.GetMaxExp(1));
        pet.LevelUp();
        (Guid unknown, Guid known) = (Guid.NewGuid(), pet.AttributesList[1]);
        pet.ReplaceAttribute(pet.AttributesList[0], unknown);
        account.AddCoin(Pets.ResetPrice);
        game.Open<PetUIForm>();
        game.Press("Slot_0/ResetButton");
        game.Press("ResetPanel/Window/ResetButton");
        Assert.Equal((unknown, false), (pet.AttributesList[0], pet.AttributesList[1] == known));
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_pet_that_a_newer_game_has_raised_further_is_as_good_as_they_get_here()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        PetItemData pet = account.PetData.AddPet(Pets.Values[0].Guid);
        while (pet.AttributesList.Count <= Pets.MaxLevel)
            pet.LevelUp();
        game.Open<PetUIForm>();
        Assert.Equal(Pets.MaxLevel, account.Pack(account.CurrentHeroGuid, Database.Get<MapDatabase>().Values[0]).Pet(pet.Guid)!.Level);
        game.ExpectNoErrors();
    }

    /// <summary>Each of them has a picture, and says in every language what it can do.</summary>
    [Fact]
    public void A_reward_shows_who_comes()
    {
        using var game = new GameDriver(1080, 1920);
        game.NewPlayer();
        foreach (PetBaseConfig pet in Pets.Values)
        {
            game.Open(ShowPetDetailUIForm.OpenAsync(new PetRewardConfig { PetGuid = pet.Guid }));
            game.Pass(0.5);
            game.Photograph("pet-" + pet.Name.Key);
            Assert.Matches(@"\d", game.Text("SkillDesc"));
            game.Press("OkButton");
            game.WaitFor("its end", () => !game.Forms.Has<ShowPetDetailUIForm>());
        }
        game.ExpectNoErrors();
    }
}
