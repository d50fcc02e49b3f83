using Vornhald.PlayerData;

namespace Tests.UI;

public class HeroTests
{
    static readonly Guid napkin = new("dd25b193-60d8-57f3-83cf-fa2bde835044");

    [Fact]
    public void A_hero_reads_breaks_through_and_tells_more()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        HeroItemData hero = account.HeroData.HeroItemList[0];
        bool Calls(string button) => game.Find(button)!.Get<Breath>()!.Enabled;
        game.Open<OverseasHeroManageUIForm>();
        for (int frame = 0; frame < 30; frame++, game.Frames(1))
            Assert.DoesNotContain(game.Forms.Top!.SceneObject.GetAll<Image>(), static star => star is { Object.Name: "Star_0", Alpha: > 0.2f });
        game.Photograph("heroes");
        game.Press("AllHeroes");
        game.Pass(0.6);
        game.Photograph("heroes-all");
        game.Click(game.Find("HeroGrid/Content")!.Children[0].Rect().Center);
        game.WaitFor("the hero", () => game.Find("AllHeroesPanel") == null);
        game.Press("HeroDetailButton");
        game.Pass(0.5);
        game.Photograph("hero-detail");
        Assert.False(Calls("LevelUpButton"));
        account.MaterialPackData.AddMaterial(napkin, 30);
        game.Pass(0.5);
        Assert.True(Calls("LevelUpButton"));
        game.Press("LevelUpButton");
        game.WaitFor("something to read", () => game.Find("HeroExpMaterialItem") != null);
        game.Pass(0.3);
        game.Press("HeroExpMaterialItem");
        game.Press("HeroExpMaterialItem");
        game.Press("HeroExpMaterialItem");
        game.Pass(0.3);
        game.Photograph("hero-upgrade");
        game.Press("HeroUpgradePanel/Window/ConfirmButton");
        game.Pass(0.5);
        Assert.Equal((true, 27), (hero.HeroLevel > 1, account.MaterialPackData.GetMaterialCount(napkin)));

        // One large book leads to the breakthrough, so he keeps the napkins that he has picked with it.
        account.MaterialPackData.AddMaterial(Database.Get<MaterialBaseDatabase>().GetMaterials<CharacterExpMaterial>().MaxBy(static book => book.Exp)!.Guid, 1);
        game.Press("LevelUpButton");
        game.WaitFor("both", () => game.Find("ExpItemScrollView/Content")!.Children.Count == 2);
        game.Pass(0.3);
        foreach (SceneObject book in game.Find("ExpItemScrollView/Content")!.Children)
            game.Click(book.Rect().Center);
        game.Pass(0.3);
        game.Photograph("hero-upgrade-large");
        game.Press("HeroUpgradePanel/Window/ConfirmButton");
        game.Pass(0.5);
        Assert.Equal(27, account.MaterialPackData.GetMaterialCount(napkin));

        // Full before the breakthrough: what more he is given is lost, so the button offers the breakthrough instead.
        ItemNeeds needs = Database.Get<HeroDatabase>().OverseasHeroBreakThoughNeeds[0];
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Assert.False(Calls("BreakThoughButton"));
        game.Press("BreakThoughButton");
        game.Pass(0.5);
        game.Photograph("hero-breakthrough");
        game.Press("AttributeBreakThoughPanel/Window/ConfirmButton");
        Assert.Equal(0, hero.Breakthroughs);
        needs.MaterialList.ForEach(need => account.MaterialPackData.AddMaterial(need.Material.Value!.Guid, need.Count));
        account.AddCurrency(needs.Coin, CurrencyType.Coin);
        game.Press("AttributeBreakThoughPanel/Window/ConfirmButton");
        Assert.Equal((1, 0), (hero.Breakthroughs, hero.HeroExp));
        Assert.False(account.MaterialPackData.CanConsume(needs.MaterialList));

        for (int left = 2; left > 0; left--)
        {
            hero.AddHeroExp(1_000_000);
            hero.BreakThrough();
        }
        hero.AddHeroExp(Database.Get<HeroDatabase>().OverseasHeroLevelConfigList.Where(static row => row.InfluenceLevel == 3).SkipLast(1)
            .Sum(static row => row.NeedExp)); // to the last level, and not a page further
        SendUIMessage(UIMessageKey.RefreshHeroManageUIForm);
        Assert.Equal((false, true), (game.Find("LevelUpButton") != null, game.Find("MaxText") != null)); // nothing is left to learn
    }

    [Fact]
    public void Somebody_new_is_taken_along_by_one_press()
    {
        using var game = new GameDriver();
        Account account = game.OldPlayer();
        Guid guest = Database.Get<HeroDatabase>().Values[1].Guid;
        Payout.Give([new HeroRewardConfig { HeroGuid = guest }]);
        game.Open<OverseasHeroManageUIForm>();
        game.Press("EnableHero");
        Assert.Equal(guest, account.CurrentHeroGuid);
    }

    [Fact]
    public void Whoever_leaves_before_a_list_is_there_leaves_no_error_behind()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.MaterialPackData.AddMaterial(napkin, 1);
        OverseasHeroManageUIForm form = game.Open<OverseasHeroManageUIForm>();
        game.Press("HeroDetailButton");
        game.Pass(0.5);
        Assert.True(game.Find("LevelUpButton")!.Get<Button>()!.Press());
        game.Forms.Close(form);
        game.Forms.Release(form);
        game.Pass(0.5);
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void The_other_rooms_of_a_hero(string locale)
    {
        using var game = new GameDriver(locale: locale);
        game.NewPlayer();
        game.Open<OverseasHeroManageUIForm>();
        foreach (string room in new[] { "Proficiency", "HeroStory", "HeroChangeSkin" })
        {
            game.Press(room + "Button");
            game.Pass(0.6);
            game.Photograph($"hero-{room}-{locale}");
            if (room == "HeroChangeSkin")
            {
                game.Press("ChangePreview");
                game.Pass(0.4);
                game.Photograph($"hero-{room}-running-{locale}");
            }
            game.Strike(Key.Escape);
            game.Pass(0.4);
        }
        game.Strike(Key.Escape);
        game.WaitFor("the end", () => !game.Forms.Has<OverseasHeroManageUIForm>());
        Assert.Empty(game.Errors);
    }

    [Theory]
    [InlineData("en"), InlineData("zh-Hans")]
    public void Heroes_and_looks_can_be_seen_before_they_are_won(string locale)
    {
        using var game = new GameDriver(locale: locale);
        Account account = game.NewPlayer();
        account.AddCurrency(12_480, CurrencyType.Coin);
        foreach (HeroConfig hero in Database.Get<HeroDatabase>().Values)
        {
            HeroPreviewUIForm form = game.Open(HeroPreviewUIForm.OpenAsync(hero));
            game.Pass(0.8);
            game.Photograph($"hero-preview-{hero.HeroSkinConfigs[0].SpriteReference.Address.Split('/')[^1]}-{locale}");
            if (hero.LockStateConfig is CoinUnlockStateConfig { UnlockCoin: 25_000 })
            {
                Assert.Equal(0.5f, game.Find("Way/Bar/Fill")!.Get<Image>()!.FillAmount, 0.01f);
                string before = game.Text("WeaponName");
                game.Press("Weapon_3");
                Assert.NotEqual(before, game.Text("WeaponName"));
            }
            game.Finish(form.Close());
        }
        game.Open(SkinPreviewUIFrom.OpenAsync(Database.Get<HeroDatabase>().Values[0].HeroSkinConfigs[1]));
        game.Pass(0.8);
        game.Photograph($"look-preview-{locale}");
        Assert.Empty(game.Errors);
    }

    [Fact]
    public void Who_can_pay_for_somebody_hires_him_where_he_is_shown()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.Learn(LessonKind.Heroes);
        (HeroConfig captain, int price) = Database.Get<HeroDatabase>().Values
            .Select(static hero => (hero, Price: (hero.LockStateConfig as CoinUnlockStateConfig)?.UnlockCoin ?? 0)).Where(static one => one.Price > 0)
            .MinBy(static one => one.Price);
        account.Coin.Modify(price - 1 - account.Coin.Value);
        HeroPreviewUIForm tooDear = game.Open(HeroPreviewUIForm.OpenAsync(captain));
        Assert.Null(game.Find("Way/Hire"));
        game.Finish(tooDear.Close());
        account.Coin.Modify(1);
        OverseasHeroManageUIForm heroes = game.Open<OverseasHeroManageUIForm>();
        game.Press("AllHeroes");
        heroes.Meet(captain);
        game.Press("Way/Hire");
        game.Press("Window/Exit");
        account.Coin.Modify(-account.Coin.Value); // for something else
        game.Press("StoreOverSeaUIForm/TopBar/Return");
        game.WaitFor("his picture", () => game.Forms.Top is HeroPreviewUIForm);
        game.Pass(0.5);
        Assert.Null(game.Find("Way/Hire"));
        account.Coin.Modify(price);
        game.Strike(Key.Escape);
        game.WaitFor("the heroes", () => game.Forms.Top == heroes);
        game.Pass(0.5);
        heroes.Meet(captain);
        game.Press("Way/Hire");
        game.Press("Window/Buy");
        game.WaitFor<RewardUIForm>();
        game.Pass(1);
        game.Strike(Key.Escape);
        game.WaitFor("the shop", () => game.Forms.Top is StoreOverSeaUIForm);
        game.Pass(1);
        game.Strike(Key.Escape);
        game.WaitFor("the heroes", () => game.Forms.Top == heroes);
        game.Pass(1);
        Assert.Equal((captain.Guid, null), (heroes.Selected.Guid, game.Find("AllHeroesPanel")));
        game.ExpectNoErrors();
    }

    [Theory]
    [InlineData(true), InlineData(false)]
    public void Whoever_comes_out_of_a_crate_is_the_chosen_one(bool isForOrnaments)
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.StatisticsData.SetStatisticsCount(AchievementDataType.Explore, "Times", 7); // he knows crates
        account.Learn(LessonKind.Heroes);
        OverseasHeroManageUIForm heroes = game.Open<OverseasHeroManageUIForm>();
        if (isForOrnaments)
        {
            game.Press("OrnamentButton");
            game.Press("GotoGetButton");
        }
        else
        {
            heroes.LookForCrates().Forget();
        }
        game.WaitFor<SupplyBoxUIForm>();
        HeroItemData guest = account.HeroData.AddHero(Database.Get<HeroDatabase>().Values[^1].Guid)!;
        game.Forms.Close<SupplyBoxUIForm>();
        game.Pass(0.5);
        if (isForOrnaments)
            game.Strike(Key.Escape);
        game.WaitFor("the guest", () => heroes.Selected == guest, 5);
        game.Pass(0.5);
        Assert.Single(game.Find("HeroScrollView/Content")!.Children, static cell => cell.Find("HeroChoosedBg") is { Active: true });
        game.ExpectNoErrors();
    }

    /// <summary>The list that pays for deeds opens some nights later.</summary>
    [Fact]
    public void Who_has_earned_somebody_lets_him_in_where_he_is_shown()
    {
        using var game = new GameDriver();
        Account account = game.NewPlayer();
        account.Learn(LessonKind.Heroes);
        HeroConfig diver = Database.Get<HeroDatabase>().Values.First(static hero => hero.LockStateConfig is AchievementUnlockStateConfig);
        HeroPreviewUIForm tooEarly = game.Open(HeroPreviewUIForm.OpenAsync(diver));
        Assert.Null(game.Find("Way/Hire"));
        game.Finish(tooEarly.Close());
        account.AddTaskProgress("Victory", 1);
        OverseasHeroManageUIForm heroes = game.Open<OverseasHeroManageUIForm>();
        game.Pass(0.5);
        game.Photograph("heroes-waiting");
        SceneObject row = game.Find("HeroScrollView/Content")!;
        SceneObject waiting = Assert.Single(row.Children, static cell => cell.Find("Waiting") is { Active: true });
        Assert.Equal("Pim", waiting.Find("HeroName")!.Get<RichText>()!.Text);
        heroes.Meet(diver);
        game.Press("Way/Hire");
        game.WaitFor("the diver", () => account.HeroData.GetHeroItemData(diver.Guid) != null && !game.Forms.Has<HeroPreviewUIForm>());
        Guid deed = ((AchievementUnlockStateConfig)diver.LockStateConfig!).Guid;
        Assert.Equal(AchievementStatus.Claim, account.AchievementData.GetAchievementProgress(deed));
        game.ExpectNoErrors();
    }

    [Fact]
    public void A_press_beside_a_window_closes_it_but_not_the_second_of_two_that_opened_it()
    {
        using var game = new GameDriver();
        game.NewPlayer().Learn(LessonKind.Heroes);
        game.Open<OverseasHeroManageUIForm>();
        Vector2 button = game.Find("HeroDetailButton")!.Rect().Center;
        game.Click(button);
        game.Frames(5); // at once, whatever still loads
        game.Click(button);
        game.Pass(0.5);
        SceneObject window = game.Find("OverseasHeroDetailPanel/Window")!;
        game.Click(window.Rect().Center);
        game.Pass(0.5);
        Assert.True(window.ActiveInTree);
        game.Click(button with { Y = 20 });
        game.Pass(0.5);
        Assert.False(window.ActiveInTree);
    }
}
