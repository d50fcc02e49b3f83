using Engine.Data;
using Tests.Accounts;
using Vornhald.Framework;
using Vornhald.PlayerData;

namespace Tests.UI;

/// <summary>
/// Every page of the tavern, as somebody with everything and somebody with nothing finds it: nothing lies on anything else or off
/// the screen, and whatever can be pressed does no harm.
/// </summary>
public class FullHouseTests
{
    public static TheoryData<bool> Purses => [true, false];

    static Account Prepare(GameDriver game, bool isRich)
    {
        Account account = game.NewPlayer();
        game.Game.Ads.Init(new BuiltInAds());
        if (isRich)
        {
            account = AccountAfter.Month.Create();
            foreach (DebugAction wish in DebugActions.All.Where(static wish => wish.Group is "Money" or "Things" or "People"
                && !wish.Label.Contains("none", StringComparison.Ordinal)))
                wish.Run();
        }
        foreach (BeginnerSupplyBoxConfig box in Database.Get<SupplyBoxDataBase>().Values.OfType<BeginnerSupplyBoxConfig>())
            account.SupplyBoxData.BeginnerBoxDic[box.Guid] = new BeginnerBoxData { Count = 10 }; // whoever has the first ones ahead is spoken to
        DateTime now = DateTime.Now;
        foreach (BaseActivityConfig festival in Database.Get<ActivityDatabase>().Values)
        {
            if (festival.CreateAccountData(festival.Guid.ToString(), now.AddDays(-2), now.AddDays(9)) is { } record)
                account.ActivityData.AddNewActivity(record);
        }
        account.ResetIfDue(now);
        (account.SignInData.CanSignIn, account.SignInData.CanMonthlySignIn) = (false, false);
        game.Finish(game.Game.LoadHall());
        return account;
    }

    /// <summary>Without those of the boards, which have to answer first.</summary>
    static IEnumerable<(Type Page, object? Data)> Pages(Account account)
    {
        string[] others = ["DataDebugWindow", "LeaderBoardDetailUIForm", "LeaderBoardUIForm", "ChaoticSpaceUIForm", "LeaderBoardHonorShowroomUIForm",
            "RecommendUIForm"];
        foreach (Type page in typeof(PageUIForm).Assembly.GetTypes().Where(type => type.IsSubclassOf(typeof(PageUIForm)) && !type.IsAbstract
            && !others.Contains(type.Name)))
        {
            yield return (page, page.Name switch
            {
                nameof(HeroPreviewUIForm) => Database.Get<HeroDatabase>().Values[0],
                nameof(OrnamentManageUIForm) => account.HeroData.HeroItemList[0],
                _ => account.ActivityData.OpenActivityItemList.FirstOrDefault(record => Festivals.Screen(record) == page),
            });
        }
    }

    /// <summary>What opens over pages, with as much in it as there can be.</summary>
    static IEnumerable<(Type Page, object? Data)> Windows()
    {
        List<MaterialBase> things = Database.Get<MaterialBaseDatabase>().Values;
        HeroConfig hero = Database.Get<HeroDatabase>().Values[0];
        return
        [
            (typeof(SettingUIForm), null), (typeof(ExchangeTicketUIForm), null), (typeof(ProductRecommendOverseaUIForm), null),
            (typeof(SummerDrinkUIForm), null),
            (typeof(PlayerInfoSettingUIForm), null), (typeof(HelpUIForm), null), (typeof(CdkeyUIForm), null), (typeof(MapOverseaUIForm), null),
            (typeof(OptionalHeroPetUIForm), things.OfType<OptionalHeroPetMaterial>().MaxBy(static chest => chest.OptionalRewards.Count)),
            (typeof(ServantTraitUIForm), things.OfType<FragmentsExpendableMaterial>().First()), (typeof(SkinPreviewUIFrom), hero.HeroSkinConfigs[^1]),
            (typeof(MapDropUIForm), Database.Get<MapDatabase>().Values.MaxBy(static map => MapDropUIForm.Materials(map).Count())),
            (typeof(BartendingLiquorUIForm), Bartender.Lucky()), (typeof(TimeLimitedReinforcementUIForm), (Func<Task>)(static () => Task.CompletedTask)),
            (typeof(SkipToStoreCurrencyUIForm), new Price(99_999, CurrencyType.BindDiamond)),
            (typeof(HeroUnLockUIForm), hero), (typeof(WeaponUnlockUIForm), Database.Get<WeaponDatabase>().Values[^1]), (typeof(CloudSaveUIForm), null),
            (typeof(NoticeBoardUIForm), null), (typeof(CommentUIForm), null), (typeof(StoryUIForm), Database.Find<Flowchart>("balena-first")),
            (typeof(RewardDetailPage), new MaterialRewardConfig(things[0].Guid, 999)),
            (typeof(LoadingMapUIForm), (Database.Get<MapDatabase>().Values[^1], hero)),
            (typeof(RewardUIForm), things.ConvertAll(static RewardBaseConfig (thing) => new MaterialRewardConfig(thing.Guid, 999))),
        ];
    }

    static UIFormBase? Open(GameDriver game, Type page, object? data)
    {
        int errors = game.Errors.Count();
        game.Forms.Open(page, userData: data);
        game.WaitFor(page.Name, () => game.Forms.GetAll().Any(form => form.GetType() == page) || game.Errors.Count() > errors);
        game.Pass(0.8);
        Uncover(game, page);
        return Find(game, page);
    }

    static UIFormBase? Find(GameDriver game, Type page) => game.Forms.GetAll().FirstOrDefault(form => form.GetType() == page);

    /// <summary>Gifts and news come by themselves.</summary>
    static void Uncover(GameDriver game, Type page)
    {
        while (game.Forms.Top is { } top && top.GetType() != page && Find(game, page) != null)
        {
            game.Forms.Close(top);
            game.Pass(0.1);
        }
    }

    static Toggle[] Tabs(UIFormBase page) => [.. page.SceneObject.GetAll<Toggle>().Where(static tab => tab is { Group: not null, CanPress: true })];

    static void Leave(GameDriver game)
    {
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Frames(2);
    }

    [Theory]
    [MemberData(nameof(Purses))]
    public void Nothing_lies_on_anything_else_or_off_the_screen(bool isRich)
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich);
        var faults = new List<string>();
        var kin = new KinOfTexts(game);
        foreach ((Type page, object? data) in Pages(account).Concat(Windows()))
        {
            foreach (string locale in TextTables.Locales)
            {
                game.Game.Texts.Locale = locale;
                if (Open(game, page, data) is not { } opened)
                {
                    faults.Add($"{page.Name} doesn't stay.");
                    continue;
                }
                Look("");
                foreach (Toggle tab in Tabs(opened).Where(static tab => tab.IsAlive() && !tab.IsOn))
                {
                    tab.IsOn = true;
                    game.Pass(0.4);
                    Uncover(game, page);
                    Look(tab.Object.Name);
                }
                Leave(game);

                void Look(string tab)
                {
                    if (isRich && locale == "en")
                        game.Photograph($"full/{page.Name}{tab}");
                    faults.AddRange(ScreenFaults.Find(opened.SceneObject).Select(fault => $"{tab} {fault}"));
                    if (isRich && locale == "en")
                        faults.AddRange(kin.Crammed(opened.SceneObject));
                }
            }
        }
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    [Fact]
    public void A_new_day_makes_every_page_anew()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        foreach ((Type page, object? data) in Pages(account))
        {
            UIFormBase? before = Open(game, page, data);
            SendUIMessage(UIMessageKey.DayBegan);
            game.WaitFor($"new {page.Name}", () => Find(game, page) != before || game.Errors.Any());
            game.Pass(0.5);
            Assert.NotNull(Find(game, page));
            game.ExpectNoErrors();
            Leave(game);
        }
    }

    /// <summary>One button of each kind on each page; from wherever it has led Escape leads back, and a press into the night.</summary>
    [Theory]
    [MemberData(nameof(Purses))]
    public void Whatever_can_be_pressed_answers_and_leads_back(bool isRich)
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich);
        var (kin, faults) = (new KinOfTexts(game), new List<string>());
        foreach ((Type page, object? data) in Pages(account))
        {
            var pressed = new HashSet<string>();
            for (int left = 60; left > 0; left--)
            {
                UIFormBase? opened = game.Forms.Top?.GetType() == page ? game.Forms.Top : Open(game, page, data);
                if (opened?.SceneObject.GetAll<Selectable>().FirstOrDefault(button => button.CanPress && !pressed.Contains(button.Object.Path)
                    && button.Object.Name != "Return" && Reaches(game, button)) is not { } button)
                {
                    break;
                }
                string path = button.Object.Path;
                pressed.Add(path);
                int errors = game.Errors.Count();
                game.Click(button.Rect.Center);
                game.Pass(0.3);
                faults.AddRange(kin.Crammed(game.Forms.Top!.SceneObject));
                for (int tries = 0; tries < 8 && WayOut(game) == null; tries++)
                    game.Pass(0.2); // one screen makes room for another
                if (WayOut(game) == null)
                    faults.Add($"{path}: no way into the night from {game.Forms.Top!.GetType().Name}.");
                for (int tries = 0; tries < 8 && game.Forms.Top?.GetType() != page && Find(game, page) != null; tries++)
                {
                    game.Strike(Key.Escape);
                    game.Pass(0.4);
                }
                if (game.Forms.Top?.GetType() != page)
                {
                    if (Find(game, page) != null)
                        faults.Add($"{path}: nothing leads back from {game.Forms.Top?.GetType().Name}.");
                    Leave(game);
                }
                if (game.Errors.Count() > errors)
                    faults.Add($"{path}: {string.Join('\n', game.Errors.Skip(errors))}");
            }
            Leave(game);
        }
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>The end of a long endless run, in a frenzy, with all hands full and every pet about.</summary>
    [Fact]
    public void A_crowded_night_leaves_its_screens_readable()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        account.HeroData.GetHeroItemData(account.CurrentHeroGuidWithUnlock)!.AddExp(100_000);
        game.Game.UnloadHall();
        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], MapMode.Endless));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        BattleContext battle = BattleContext.Current!;
        battle.Gains.MaxWeaponCount = 4;
        foreach (WeaponConfig weapon in battle.Gains.GetNewWeaponList(3))
            battle.Gains.GetWeapon(weapon);
        foreach ((WeaponDetail held, WeaponEvoType form) in battle.Gains.WeaponDictionary.Zip([WeaponEvoType.Red, WeaponEvoType.Mixed]).ToArray())
            battle.Gains.EvoWeapon(held, form);
        PetFactory.CreateRandom(battle, 12, Vector2.Zero);
        foreach (PropBaseConfig prop in Database.Get<PropsDatabase>().Values.Where(static prop => prop.Seconds > 0).Take(6))
            SendUIMessage(UIMessageKey.UseProp, prop);
        for (int drink = 0; drink < 9; drink++)
            game.Game.Stage.Director.Drink(Bartender.Lucky());
        battle.World.Put(battle.Hero, new FanaticismStatus(999));
        var (kin, faults) = (new KinOfTexts(game), new List<string>());
        battle.Gains.ModifyCoinWithOutAddition(100_000);
        EnemySpawnComponent director = game.Game.Stage.Director;
        director.WriteEnd(BattleResult.EndlessTaskOver);
        (Type Screen, object? Data)[] screens =
        [
            (typeof(BattleInfoUIForm), null), (typeof(PauseUIForm), null), (typeof(LevelUpChooseUIForm), LevelUpType.Default),
            (typeof(TreasureChestUIForm), Rarity.Normal),
            (typeof(EndlessBossStoreUIForm), (false, default(AssetRef))),
            (typeof(CurseStartUIForm), new CurseNews(default, Database.Get<CurseDataBase>().Values[..3], [])),
            (typeof(BattleFinishUIForm), BattleResult.Defeat), (typeof(ResultUIForm), BattleSettlement.Book(director.Snapshot!, BattleResult.EndlessTaskOver)),
        ];
        foreach ((Type screen, object? data) in screens)
        {
            foreach (string locale in TextTables.Locales)
            {
                game.Game.Texts.Locale = locale;
                UIFormBase opened = Open(game, screen, data)!;
                game.Pass(1);
                if (locale == "en")
                    game.Photograph($"full/{screen.Name}");
                faults.AddRange(ScreenFaults.Find(opened.SceneObject)
                    .Where(static fault => !fault.Contains("MagnetAdReward lies off", StringComparison.Ordinal)));
                if (screen == typeof(EndlessBossStoreUIForm)) // a mixed drink lies there now and then
                {
                    BartendPossessEffectData drink = new() { Guid = Bartender.Recipes[0].Guid, isFormula = true };
                    game.Find("ItemEffect")!.Get<RichText>()!.Text = BartendingLiquorUIForm.Describe(drink);
                }
                if (locale == "en")
                    faults.AddRange(kin.Crammed(opened.SceneObject));
                if (screen == typeof(LevelUpChooseUIForm))
                    Assert.Equal(6, game.Find("UpgradeInfo")!.Children.Count);
                if (screen != typeof(BattleInfoUIForm))
                {
                    game.Forms.Close(opened);
                    game.Forms.ReleaseAll();
                }
                TimeSystem.Pause();
            }
        }
        game.ExpectNoErrors();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    /// <summary>One press leads out of whatever is open, and the second one into the night.</summary>
    [Fact]
    public void Two_presses_lead_into_the_night_from_anywhere()
    {
        using var game = new GameDriver();
        Account account = Prepare(game, isRich: true);
        var faults = new List<string>();
        foreach ((Type page, object? data) in Pages(account).Concat(Windows()).Where(static screen => screen.Page != typeof(LoadingMapUIForm)))
        {
            Open(game, page, data);
            game.Photograph($"out/{page.Name}");
            if (WayOut(game) is { } way)
                game.Click(way.Rect.Center);
            game.Pass(2);
            if (game.Forms.Top is not MapOverseaUIForm || game.Find("btnChoose")!.Get<Button>()!.CanPress != true)
                faults.Add($"{page.Name} leads to {game.Forms.Top?.GetType().Name}.");
            for (int i = 0; i < 9 && game.Forms.Top is not HallUIForm; i++)
            {
                game.Strike(Key.Escape);
                game.Pass(1);
            }
        }
        faults.AddRange(game.Errors);
        Assert.True(faults.Count == 0, string.Join('\n', faults));
    }

    static Button? WayOut(GameDriver game) => game.Find(nameof(WayOut) + "/Canvas/Door/GoOut")?.Get<Button>() is { CanPress: true } way && Reaches(game, way)
        ? way : null;

    static bool Reaches(GameDriver game, Selectable button)
    {
        Vector2 middle = button.Rect.Center;
        for (SceneObject? hit = game.Ui.Pointer.Hit(middle); hit != null; hit = hit.Parent)
        {
            if (hit == button.Object)
                return true;
        }
        return false;
    }
}
