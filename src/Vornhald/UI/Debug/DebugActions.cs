using PlayerController = Vornhald.OuterSystem.PlayerControllerSystem;

namespace Vornhald.UI;

/// <summary>A wish of a tester.</summary>
public sealed record DebugAction(string Group, string Label, Action Run);

/// <summary>All that the debug window can do. One line more is one button more.</summary>
static class DebugActions
{
    static Account Account => Account.Instance;
    static PlayerController? Gains => BattleContext.Current?.Frame.Find<PlayerController>();

    public static IEnumerable<DebugAction> All => Wishes.Select(static wish => new DebugAction(wish.Group, wish.Label, wish.Run)).Concat(Maps);

    static readonly (string Group, string Label, Action Run)[] Wishes =
    [
        ("Money", "Coins and violet eyes", static () =>
        {
            Account.AddCurrency(10_000_000, CurrencyType.Coin);
            Account.AddCurrency(10_000, CurrencyType.BindDiamond);
        }),
        ("Money", "1000 clear eyes", static () => Account.AddCurrency(1000, CurrencyType.Diamond)),
        ("Money", "10 refresh tickets", static () => Account.RefreshTicket.Modify(10)),
        ("Money", "10 second winds", static () => Account.RebornTicket.Modify(10)),
        ("Money", "5 double tickets", static () => Account.DoubleCoinTicket.Modify(5)),

        ("Battle", "Battle coins", static () => Gains?.ModifyCoinWithOutAddition(100_000)),
        ("Battle", "A level", static () => Battle(static director => director.EnqueModifyExp(Gains!.LevelUpNeed(Gains.Level + 1)))),
        ("Battle", "A chest", static () => Battle(static director => director.OpenTreasureChest(Rarity.Epic).Forget())),
        ("Battle", "Nothing hurts", static () => Battle(static _ =>
            BattleContext.Current!.World.Put(BattleContext.Current.Services.CenterControlComponent.GetPlayerEntity, new LockHp { Time = MathUtility.Infinity }))),
        ("Battle", "Victory", static () => Battle(static _ => BattleContext.Current!.Events.Raise(new OnBattleFinish(BattleResult.Victory)))),
        ("Battle", "Defeat", static () => Battle(static _ => BattleContext.Current!.Events.Raise(new OnBattleFinish(BattleResult.Defeat)))),

        ("Things", "999 of every prop", static () => Each<PropsDatabase, PropBaseConfig>(static prop => Account.PropData.AddProp(prop.Guid, 999), static prop => !prop.NoRandomGet)),
        ("Things", "999 of every material", static () => Each<MaterialBaseDatabase, MaterialBase>(static material => Account.MaterialPackData.AddMaterial(material.Guid, 999))),
        ("Things", "3 of every ingredient", static () =>
            Each<MaterialBaseDatabase, MaterialBase>(static material => Account.MaterialPackData.AddMaterial(material.Guid, 3), static material => material is BartendingRawMaterial)),
        ("Things", "Every record", static () => Account.CdData.AddAllCd()),
        ("Things", "Every card", static () => Each<PlayerCardDatabase, PlayerCardConfig>(
            static card => Account.LeaderBoardData.PlayerCardDataList.Add(new PlayerCardData { Guid = card.Guid, IsNew = true }))),

        ("People", "500 fame for every hero", static () => Account.HeroData.HeroItemList.ToList().ForEach(static hero => hero.AddExp(500))),
        ("People", "All blessings", static () =>
        {
            Account.WeaponData.AddBless(PartType.Purple);
            Account.WeaponData.AddBless(PartType.Gold);
        }),
        ("People", "House rules, five levels", static () =>
        {
            foreach (string list in (string[])["PlayerGlobalEnhancementOverSeaDatabase", "EquipmentGlobalEnhancementOverSeaDatabase", "FunctionEnhancementOverSeaDatabase"])
            {
                foreach (BaseSerializedConfig rule in Database.Get<IDatabase>(list)?.All ?? [])
                {
                    for (int level = 0; level < 5; level++)
                        Account.GlobalEnhancementData.UpgradeLevel(rule.Guid);
                }
            }
        }),
        ("People", "House rules, none", static () => Account.GlobalEnhancementData.BeginnerSetEnhancementLevel()),

        ("Days", "Calendars are due", static () => Calendars(due: true)),
        ("Days", "New daily tasks", static () => Account.DailyTaskOverSeaData.RefreshDilyTaskOverSeaTask()),
        ("Days", "New weekly tasks", static () => Account.WeeklyTaskOverSeaData.RefreshWeeklyTask()),
        ("Days", "All achievements", static () => Each<AchievementDatabase, AchievementConfig>(
            static deed => Account.AchievementData.SetProgress(deed.AchievementKey, deed.AchievementTarget))),
        ("Days", "An achievement tip", static () => TopTips.AddAchievement(Database.Get<AchievementDatabase>()!.Values.PickOne().Guid)),
        ("Days", "New stories", static () => Account.StoryData.CheckNewStory()),
    ];

    static IEnumerable<DebugAction> Maps =>
        from map in Database.Get<MapDatabase>()!.Values
        from mode in Enum.GetValues<MapMode>()
        where map.GetEnemyGroupConfigAsset(mode) != null
        select new DebugAction(UIComponent.Current.Texts.Get(map.Name.Table, map.Name.Key), mode.ToString(), () => Enter(map, mode).Forget());

    static async Task Enter(MapConfig map, MapMode mode)
    {
        await Transition.Show();
        if (BattleContext.Current != null)
            await GameHost.Current.Stage.Leave();
        await GameHost.Current.EnterBattle(map, mode);
        await Transition.Hide();
    }

    static void Battle(Action<EnemySpawnComponent> wish)
    {
        if (GameHost.Current.Stage.Director is { Start: true } director)
            wish(director);
    }

    static void Each<TDatabase, T>(Action<T> wish, Func<T, bool>? which = null) where TDatabase : SerializedDatabase<T> where T : BaseSerializedConfig
    {
        foreach (T thing in Database.Get<TDatabase>()!.Values.Where(which ?? (static _ => true)))
            wish(thing);
    }

    static void Calendars(bool due)
    {
        Account.SignInData.CanSignIn = Account.SignInData.CanMonthlySignIn = due;
        GameHost.Current.SaveAccount();
    }
}
