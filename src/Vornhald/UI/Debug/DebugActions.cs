namespace Vornhald.UI;

/// <summary>A wish of a tester.</summary>
/// <param name="IsChosen">It is what is set now, among others of its group.</param>
/// <param name="IsPossible">Otherwise it isn't shown.</param>
public sealed record DebugAction(string Group, string Label, Func<Task> Run, Func<bool>? IsChosen = null, Func<bool>? IsPossible = null)
{
    public DebugAction(string group, string label, Action run, Func<bool>? isChosen = null, Func<bool>? isPossible = null)
        : this(group, label, () => Done(run), isChosen, isPossible) { }

    static Task Done(Action run)
    {
        run();
        return Task.CompletedTask;
    }
}

/// <summary>All that the debug window can do. One line more is one button more.</summary>
static partial class DebugActions
{
    static Account Account => Account.Instance;
    static GameHost Game => GameHost.Current;
    static HeroGains? Gains => BattleContext.Current?.Gains;

    /// <summary>Without an account there is nothing to change but the installation.</summary>
    public static IEnumerable<DebugAction> All => !Account.HasInstance ? Installation
        : [.. BattleContext.Current is { } battle ? InBattle(battle) : [], .. Wishes.Select(static wish => new DebugAction(wish.Group, wish.Label, wish.Run)),
        .. Lacking, .. Drinks, .. Screens, .. Installation, .. Pictures, .. ClosedMaps, .. Maps];

    static readonly (string Group, string Label, Action Run)[] Wishes =
    [
        ("Money", "Coins and violet eyes", static () =>
        {
            Account.AddCoin(10_000_000);
            Account.AddBinddiamond(10_000);
        }),
        ("Money", "1000 clear eyes", static () => Account.AddCurrency(1000, CurrencyType.Diamond)),
        ("Money", "10 refresh tickets", static () => Account.ModifyRefreshTick(10)),
        ("Money", "10 second winds", static () => Account.ModifyRebornTick(10)),
        ("Money", "5 double tickets", static () => Account.ModifyDoubleCoinTicket(5)),
        ("Money", "10 of every box ticket", static () => Each<BlindBoxDataBase, BlindBoxBaseConfig>(
            static box => Account.StoreData.AddBlindBoxTicket(box.Guid, 10), static box => box is BlindBoxConfig)),

        ("Battle", "Battle coins", static () =>
        {
            Gains?.ModifyCoinWithOutAddition(100_000);
            foreach (Guid prop in Account.PropData.CarryPropList.ToArray())
                Account.PropData.RemoveCarryProp(prop);
        }),
        ("Battle", "A level", static () => Gains?.GainExp(Gains.LevelUpNeed(Gains.Level + 1))),
        ("Battle", "A chest", static () => Battle(static _ => BattleContext.Current!.Events.Raise(new OnClaimTreasureChestEvent(Rarity.Epic)))),
        ("Battle", "A record", static () => Battle(static director => director.PutRecord())),
        ("Battle", "Victory", static () => Battle(static _ => BattleContext.Current!.Events.Raise(new OnBattleFinish(BattleResult.Victory)))),
        ("Battle", "Defeat", static () => Battle(static _ => BattleContext.Current!.Events.Raise(new OnBattleFinish(BattleResult.Defeat)))),

        ("Things", "999 of every prop", static () => Each<PropsDatabase, PropBaseConfig>(static prop => Account.PropData.AddProp(prop.Guid, 999),
            static prop => !prop.NoRandomGet)),
        ("Things", "999 of every material", static () => Materials(999, static _ => true)),
        ("Things", "999 of every ingredient", static () => Materials(999, static material => material is BartendingRawMaterial)),
        ("Things", "3 of every ingredient", static () => Materials(3, static material => material is BartendingRawMaterial)),
        ("Things", "99 drinks from under the counter", static () => Account.BartendingData.FreeBartendingCount = 99),
        ("Things", "Every record", static () => Account.CdData.AddAllCd()),
        ("Things", "Perhaps a piece of one", static () => Account.CdData.VictoryAddCd(Content.Maps.Values.PickOne().Guid)),
        ("Things", "Every card", static () => Each<PlayerCardDatabase, PlayerCardConfig>(
            static card => new PlayerCardRewardConfig { CardGuid = card.Guid }.GetReward())),
        ("Things", "Every curiosity", static () =>
            Each<CollectionDatabase, CollectionConfig>(static item => Account.CollectionData.AddCollectionData(item.Guid))),
        ("Things", "Every ornament", static () => Each<OrnamentDatabase, OrnamentConfig>(static item => Account.OrnamentData.AddOrnament(item.Guid))),
        ("Things", "Every weapon", static () => Each<WeaponDatabase, WeaponConfig>(static weapon => Account.WeaponData.AddWeapon(weapon.Guid))),
        ("Things", "Every recipe", static () =>
            Each<BartendingFormulaDatabase, BartendingFormula>(static recipe => Account.BartendingData.BartendingFormulaItemDatas.Add(recipe.Guid))),
        ("Things", "Every part", static () => Each<WeaponDatabase, WeaponConfig>(static weapon =>
        {
            foreach (PartConfig part in weapon.GetPartConfigList())
                Account.WeaponData.GetWeaponItemData(weapon.Guid)?.GainPart(part.Guid);
        })),

        ("People", "Every hero", static () => Each<HeroDatabase, HeroConfig>(static hero => Account.HeroData.AddHero(hero.Guid), static hero => !hero.Ignore)),
        ("People", "Every look", static () => Each<HeroDatabase, HeroConfig>(static hero =>
            hero.HeroSkinConfigs.ForEach(skin => Account.HeroData.UnlockSkin(hero.Guid, skin.Guid)), static hero => !hero.Ignore)),
        ("People", "Every pet", static () => Each<PetsDatabase, PetBaseConfig>(static pet =>
        {
            if (Account.PetData.GetPetItemData(pet.Guid) == null)
                Account.PetData.AddPet(pet.Guid);
        })),
        ("People", "1000 XP for every pet", static () => Account.PetData.PetItemList.ToList().ForEach(static pet => pet.AddExp(1000))),
        ("People", "500 fame for every hero", static () => Account.HeroData.HeroItemList.ToList().ForEach(static hero => hero.AddFame(500))),
        ("People", "All blessings", static () =>
        {
            Account.WeaponData.AddBless(PartType.Purple);
            Account.WeaponData.AddBless(PartType.Gold);
        }),
        ("People", "Every evolution seen", static () => Each<WeaponDatabase, WeaponConfig>(static weapon =>
        {
            foreach (WeaponEvoType form in Enum.GetValues<WeaponEvoType>().Where(static form => form != WeaponEvoType.Basic))
                Account.StatisticsData.AddSuperWeapon($"{weapon.Guid}+{(int)form}");
        })),
        ("People", "House rules, five levels", static () =>
        {
            foreach (GlobalEnhancementConfig rule in Database.All.OfType<GlobalEnhancementOverSeaDatabase>().SelectMany(static rules => rules.Values))
            {
                for (int level = 0; level < 5; level++)
                    Account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
            }
        }),
        ("People", "House rules, none", static () => Account.GlobalEnhancementData.BeginnerSetEnhancementLevel()),
        ("People", "New stories", static () => Account.StoryData.CheckNewStory()),
        ("People", "Guests talk again", static () => Game.Hall?.Guests.RestartDialog()),

        ("Days", "1000 coins of every festival", static () => Account.ActivityData.ActivityItemDatas.OfType<StoreActivityItemData>().ToList()
            .ForEach(static shop => shop.CoinCount += 1000)),
        ("Days", "A festival's day begins anew", static () => Account.ActivityData.ResetAllActivityData(TrustedClock.Now)),
        ("Days", "Calendars are due", static () =>
        {
            Account.SignInData.CanSignIn = Account.SignInData.CanMonthlySignIn = true;
            Game.SaveAccount();
        }),
        ("Days", "Calendars begin anew", static () => (Account.SignInData, Account.NoviceSupportReward) = (new SignInData(), false)),
        ("Days", "First tasks begin anew", static () =>
        {
            Account.NoviceTaskData = new NoviceTaskData();
            Account.NoviceTaskData.CreateNoviceTask();
        }),
        ("Days", "New daily tasks", static () => Account.DailyTaskOverSeaData.RefreshDilyTaskOverSeaTask()),
        ("Days", "New weekly tasks", static () => Account.WeeklyTaskOverSeaData.RefreshWeeklyTask()),
        ("Days", "999 task changes", static () => Account.DailyTaskData.AddRefreshCount()),
        ("Days", "40 minutes in battle", static () => Account.AddTaskProgress("Survival", 2400)),
        ("Days", "The weekly chest", static () => Account.DailyTaskData.ResetWeekEnergy()),
        ("Days", "30 for the weekly chest", static () => Account.DailyTaskData.AddTaskEnergy(30)),
        ("Days", "10 levels of the season", static () => Account.ActivityData.OpenPasses.ToList().ForEach(static pass => pass.AddLevel(10))),
        ("Days", "The store is full again", static () => Account.StoreOverSeaData = new StoreOverSeaData()),
        ("Days", "The first box begins anew", static () => Each<SupplyBoxDataBase, SupplyBoxBaseConfig>(
            static box => Account.SupplyBoxData.BeginnerBoxDic.Remove(box.Guid), static box => box is BeginnerSupplyBoxConfig)),
        ("Days", "All achievements", static () => Each<AchievementDatabase, AchievementConfig>(
            static deed => Account.AchievementData.SetProgress(deed.AchievementKey, deed.AchievementTarget))),
        ("Days", "An achievement tip", static () => AchievementTips(1)),
        ("Days", "Three achievement tips", static () => AchievementTips(3)),
    ];

    /// <summary>Gives what the player lacks, one by one.</summary>
    static IEnumerable<DebugAction> Lacking =>
    [
        .. from hero in Content.Heroes.Values
           where !hero.Ignore
           select new DebugAction("A hero", Name(hero.Name), () => Account.HeroData.AddHero(hero.Guid),
           isPossible: () => Account.HeroData.GetHeroItemData(hero.Guid) == null),
        .. from hero in Content.Heroes.Values
           from look in hero.HeroSkinConfigs
           select new DebugAction("A look", $"{Name(hero.Name)}: {Name(look.SkinName)}", () => Account.HeroData.UnlockSkin(hero.Guid, look.Guid),
               isPossible: () => Account.HeroData.GetHeroItemData(hero.Guid) != null && !Account.HeroData.HasSkin(hero.Guid, look.Guid)),
        .. from weapon in Content.Weapons.Values
           select new DebugAction("A weapon", Name(weapon.Name), () => Account.WeaponData.AddWeapon(weapon.Guid),
           isPossible: () => Account.WeaponData.GetWeaponItemData(weapon.Guid) == null),
        .. from pet in Content.Pets.Values
           select new DebugAction("A pet", Name(pet.Name), () => Account.PetData.AddPet(pet.Guid),
           isPossible: () => Account.PetData.GetPetItemData(pet.Guid) == null),
    ];

    static IEnumerable<DebugAction> Drinks =>
    [
        .. Bartender.Recipes.Select(static recipe => new DebugAction("Drinks for tonight", Name(recipe.Name), () => Bartender.Serve(recipe))),
        .. from library in Database.Get<BartendingEffectLibraryDatabase>().Values
           from effect in library.BartendingEffectItemDatas
           where effect.LiquorStatEntries.Count > 0
           select new DebugAction("Into tonight's mixture", TextMarks.RemoveHighlight(Name(effect.LiquorStatEntries[0].Desc)),
               () => Bartender.Stir(effect, library.EffectLibraryType is not (EffectLibraryType.Negative or EffectLibraryType.LeaderBoardNegative))),
    ];

    static void AchievementTips(int count)
    {
        for (int i = 0; i < count; i++)
            TopTips.AddAchievement(Database.Get<AchievementDatabase>().Values.PickOne().Guid);
    }

    static void Materials(int count, Func<MaterialBase, bool> which) =>
        Each<MaterialBaseDatabase, MaterialBase>(material => Account.MaterialPackData.AddMaterial(material.Guid, count), which);

    static void Battle(Action<EnemySpawnComponent> wish)
    {
        if (Game.Stage.Director is { Start: true } director)
            wish(director);
    }

    static void Each<TDatabase, T>(Action<T> wish, Func<T, bool>? which = null) where TDatabase : SerializedDatabase<T> where T : BaseSerializedConfig
    {
        foreach (T thing in Database.Get<TDatabase>().Values.Where(which ?? (static _ => true)))
            wish(thing);
    }
}
