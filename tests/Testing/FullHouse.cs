using Engine;
using Engine.Data;
using Engine.Ui;
using Tests.Accounts;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.UI;
using static Vornhald.Framework.Words;

namespace Tests;

/// <summary>Every screen of the game, as somebody with everything and somebody with nothing finds it.</summary>
static class FullHouse
{
    public static Account Prepare(GameDriver game, bool isRich)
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
        DateTime now = TrustedClock.Now;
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

    static readonly Type[] boards =
        [typeof(ChaoticSpaceUIForm), typeof(LeaderBoardUIForm), typeof(LeaderBoardDetailUIForm), typeof(LeaderBoardHonorShowroomUIForm)];
    /// <summary>The pages that only testers and other editions have.</summary>
    static readonly Type[] hidden = [typeof(DataDebugWindow), typeof(RecommendUIForm)];

    /// <summary>All pages but those of the boards, which have to answer first.</summary>
    public static IEnumerable<(Type Page, object? Data)> Pages(Account account)
    {
        foreach (Type page in typeof(PageUIForm).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(PageUIForm)) && !type.IsAbstract
            && !boards.Contains(type) && !hidden.Contains(type)))
        {
            yield return (page, page.Name switch
            {
                nameof(HeroPreviewUIForm) => Database.Get<HeroDatabase>().Values[0],
                nameof(OrnamentManageUIForm) => account.HeroData.HeroItemList[0],
                _ => account.ActivityData.OpenActivityItemList.FirstOrDefault(record => Festivals.Screen(record) == page),
            });
        }
    }

    /// <summary>The pages of the boards that are open now.</summary>
    public static IEnumerable<(Type Page, object? Data)> Boards(GameDriver game, Account account)
    {
        account.LeaderBoardData.PlayerName = "Nilo";
        game.Finish(account.LeaderBoardData.QueryLeaderBoardData());
        object first = account.LeaderBoardData.CurrentLeaderBoardTypeDataList[0];
        return boards.Select(page => (page, page == typeof(LeaderBoardDetailUIForm) ? first : null));
    }

    /// <summary>The forms of a night and of the start, and those of boards and servers, which have to answer first.</summary>
    static readonly Type[] elsewhere =
    [
        typeof(BattleInfoUIForm), typeof(PauseUIForm), typeof(LevelUpChooseUIForm), typeof(TreasureChestUIForm), typeof(EndlessBossStoreUIForm),
        typeof(CurseStartUIForm), typeof(CurseEndUIForm), typeof(MagnetAdRewardUIForm), typeof(BattleFinishUIForm), typeof(ResultUIForm),
        typeof(TitleUIForm), typeof(LoadingUIForm), typeof(BeginnerTutorialLoadingUIForm), typeof(BeginnerUIForm), typeof(ComeBackUIForm),
        typeof(UpdateTipUIForm), typeof(CertificationUIForm), typeof(RightAdTipUIForm), typeof(UniversalDialogUIForm), typeof(HallUIForm),
        typeof(EnterChaoticSpaceUIForm), typeof(LeaderBoardPlayerDetailUIForm), typeof(LeaderBoardRewardDetailUIForm), typeof(MedalDetailUIForm),
    ];

    /// <summary>What opens over pages, with as much in it as there can be.</summary>
    public static IEnumerable<(Type Page, object? Data)> Windows()
    {
        List<MaterialBase> things = Database.Get<MaterialBaseDatabase>().Values;
        HeroConfig hero = Database.Get<HeroDatabase>().Values[0];
        var given = new Dictionary<Type, object>
        {
            [typeof(OptionalHeroPetUIForm)] = things.OfType<OptionalHeroPetMaterial>().MaxBy(static chest => chest.OptionalRewards.Count)!,
            [typeof(ServantTraitUIForm)] = things.OfType<FragmentsExpendableMaterial>().First(),
            [typeof(SkinPreviewUIFrom)] = hero.HeroSkinConfigs[^1],
            [typeof(MapDropUIForm)] = Database.Get<MapDatabase>().Values.MaxBy(static map => MapDropUIForm.Materials(map).Count())!,
            [typeof(BartendingLiquorUIForm)] = Bartender.Lucky(),
            [typeof(TimeLimitedReinforcementUIForm)] = (Func<Task>)(static () => Task.CompletedTask),
            [typeof(SkipToStoreCurrencyUIForm)] = new Price(99_999, CurrencyType.BindDiamond),
            [typeof(HeroUnLockUIForm)] = hero,
            [typeof(WeaponUnlockUIForm)] = Database.Get<WeaponDatabase>().Values[^1],
            [typeof(StoryUIForm)] = Database.Find<Flowchart>("balena-first")!,
            [typeof(RewardDetailPage)] = new MaterialRewardConfig(things[0].Guid, 999),
            [typeof(LoadingMapUIForm)] = (Database.Get<MapDatabase>().Values[^1], hero),
            [typeof(RewardUIForm)] = things.ConvertAll(static RewardBaseConfig (thing) => new MaterialRewardConfig(thing.Guid, 999)),
            [typeof(ShowPetDetailUIForm)] = new PetRewardConfig { PetGuid = Content.Pets.Values[0].Guid },
        };
        foreach (Type window in typeof(BaseUIForm).Assembly.GetTypes().Where(static type => type.IsSubclassOf(typeof(BaseUIForm)) && !type.IsAbstract
            && !type.IsSubclassOf(typeof(PageUIForm)) && !elsewhere.Contains(type)))
        {
            if (window.IsDefined(typeof(FirstEditionAttribute), false) && !given.ContainsKey(window))
                continue; // it has no door
            if (!given.TryGetValue(window, out object? data) && window.BaseType!.IsGenericType)
                throw new InvalidOperationException($"{window.Name} is new. Say here what it is opened with, or that it belongs elsewhere.");
            yield return (window, data);
        }
    }

    public static UIFormBase? Open(GameDriver game, Type page, object? data)
    {
        int errors = game.Errors.Count();
        game.Forms.Open(page, userData: data);
        game.WaitFor(page.Name, () => game.Forms.GetAll().Any(form => form.GetType() == page) || game.Errors.Count() > errors);
        game.Pass(0.8);
        do
        {
            Uncover(game, page);
            game.Pass(0.5); // until he has seen it
        }
        while (game.Forms.Top?.GetType() != page && Find(game, page) != null);
        return Find(game, page);
    }

    public static UIFormBase? Find(GameDriver game, Type page) => game.Forms.GetAll().FirstOrDefault(form => form.GetType() == page);

    /// <summary>Gifts and news come by themselves.</summary>
    public static void Uncover(GameDriver game, Type page)
    {
        while (game.Forms.Top is { } top && top.GetType() != page && Find(game, page) != null)
        {
            game.Forms.Close(top);
            game.Pass(0.1);
        }
    }

    public static Toggle[] Tabs(UIFormBase page) => [.. page.SceneObject.GetAll<Toggle>().Where(static tab => tab is { Group: not null, CanPress: true })];

    public static void Leave(GameDriver game)
    {
        game.Forms.CloseAll();
        game.Forms.ReleaseAll();
        game.Frames(2);
    }

    /// <param name="isCrowded">A long endless run, in a frenzy, with all hands full and every pet about.</param>
    public static void SetOut(GameDriver game, Account account, bool isCrowded = true)
    {
        if (isCrowded)
            account.HeroData.GetHeroItemData(account.CurrentHeroGuidWithUnlock)!.AddFame(100_000);
        game.Game.UnloadHall();
        game.Haste = 8;
        game.Finish(game.Game.EnterBattle(Database.Get<MapDatabase>().Values[0], isCrowded ? MapMode.Endless : MapMode.Easy));
        game.WaitFor<BattleInfoUIForm>();
        game.Haste = 1;
        BattleContext battle = BattleContext.Current!;
        if (isCrowded)
            Crowd(game, battle);
        battle.Gains.ModifyCoinWithOutAddition(100_000);
    }

    static void Crowd(GameDriver game, BattleContext battle)
    {
        battle.Gains.MaxWeaponCount = 4;
        foreach (WeaponConfig weapon in battle.Gains.GetNewWeaponList(3))
            battle.Gains.GetWeapon(weapon);
        foreach ((WeaponDetail held, WeaponEvoType form) in battle.Gains.WeaponDictionary.Zip([WeaponEvoType.Red, WeaponEvoType.Mixed]).ToArray())
            battle.Gains.EvoWeapon(held, form);
        PetFactory.CreateRandom(battle, 12, Vector2.Zero);
        foreach (LastingPropConfig prop in Database.Get<PropsDatabase>().Values.OfType<LastingPropConfig>().Take(6))
            SendUIMessage(UIMessageKey.UseProp, (prop, prop.Seconds));
        for (int drink = 0; drink < 9; drink++)
            game.Game.Stage.Director.Drink(Bartender.Lucky());
        battle.World.Put(battle.Hero, new FanaticismStatus(999));
    }

    /// <summary>What opens in a night and at its end.</summary>
    public static IEnumerable<(Type Page, object? Data)> OfNight()
    {
        EnemySpawnComponent director = GameHost.Current.Stage.Director;
        director.WriteEnd(BattleResult.EndlessTaskOver);
        return
        [
            (typeof(BattleInfoUIForm), null), (typeof(PauseUIForm), null), (typeof(LevelUpChooseUIForm), LevelUpType.Default),
            (typeof(TreasureChestUIForm), Rarity.Normal),
            (typeof(EndlessBossStoreUIForm), (false, default(AssetRef))),
            (typeof(CurseStartUIForm), new CurseNews(default, Database.Get<CurseDataBase>().Values[..3], [])),
            (typeof(BattleFinishUIForm), BattleResult.Defeat), (typeof(ResultUIForm), BattleSettlement.Book(director.Snapshot!, BattleResult.EndlessTaskOver)),
        ];
    }

    /// <summary>Whether the pointer finds it where it is.</summary>
    public static bool Reaches(GameDriver game, Selectable button)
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
