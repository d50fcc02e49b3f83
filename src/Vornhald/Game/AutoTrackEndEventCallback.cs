namespace Vornhald.Game;

/// <summary>What goes with the events that mark the game's start and end: the purse, and at the end how far the player has come.</summary>
public sealed class AutoTrackEndEventCallback(IAnalytics analytics)
{
    public enum Moment { Start = 1, End = 2, Install = 32 }

    static readonly Dictionary<Moment, string> names = new() { [Moment.Start] = "app_start", [Moment.End] = "app_end", [Moment.Install] = "app_install" };

    public void Track(Moment moment)
    {
        if (!Account.HasInstance)
            return;
        (string, object?)[] purse = [.. Purse(Account.Instance)];
        if (moment == Moment.End)
        {
            foreach ((string key, object? value) in purse.Concat(Progress(Account.Instance)))
                analytics.SetUser(key, value);
        }
        analytics.Track(names[moment], purse);
    }

    static IEnumerable<(string, object?)> Purse(Account account) =>
    [
        ("coin", account.Coin.Value), ("refresh_ticket", account.RefreshTicket.Value), ("reborn_ticket", account.RebornTicket.Value),
        ("bind_diamond", account.BindDiamond.Value), ("diamond", account.Diamond.Value),
    ];

    static object Counted<TDatabase, T>(IReadOnlyDictionary<Guid, int> counts, Func<T, LocalizedString> name)
        where TDatabase : SerializedDatabase<T> where T : BaseSerializedConfig =>
        counts.Select(count => new { name = Database.Get<TDatabase>().Find(count.Key) is { } thing ? name(thing).Key : null, count = count.Value }).ToList();

    static IEnumerable<(string, object?)> Progress(Account account) =>
    [
        ("hero_count", account.HeroData.HeroItemList.Count),
        ("weapon_count", account.WeaponData.WeaponList.Count),
        ("equipmentEnhancement_level", account.GlobalEnhancementData.GetTotalLevel(GlobalEnhancementType.EquipmentEnhancementType)),
        ("functionEnhancement_level", account.GlobalEnhancementData.GetTotalLevel(GlobalEnhancementType.FunctionEnhancementType)),
        ("playerEnhancement_level", account.GlobalEnhancementData.GetTotalLevel(GlobalEnhancementType.PlayerEnhancementType)),
        ("enhancement_level", account.GlobalEnhancementLevel),
        ("lastSaveTime", account.LastSaveTime),
        ("playerName", account.LeaderBoardData.PlayerName ?? ""),
        ("isDevelopment", ChannelSetting.Current.BuildForTest),
        ("battle_count", account.StatisticsData.GetStatisticsCount(AchievementDataType.Explore, "Times")),
        ("pay_cash_amount", account.StatisticsData.PayCashAmount),
        ("inv_prop", Counted<MaterialBaseDatabase, MaterialBase>(account.MaterialPackData.Materials.ToDictionary(static owned => owned.Key,
            static owned => owned.Value.Count), static material => material.Name)),
        ("gacha", Counted<SupplyBoxDataBase, SupplyBoxBaseConfig>(account.SupplyBoxData.SupplyBoxDrawCountDic, static box => box.Name)),
        ("skin", (from looks in account.HeroData.HeroSkinDic
                  let hero = Content.Heroes.Find(looks.Key)
                  where hero != null
                  from look in looks.Value
                  where look.SkinGuid != hero.HeroSkinConfigs[0].Guid
                  select new { name = hero.FindSkin(look.SkinGuid)?.SkinName.Key, heroName = hero.Name.Key }).ToList()),
        ("hero", account.HeroData.HeroItemList.Select(static hero => new
        {
            name = Content.Heroes.Find(hero.Guid)?.Name.Key, level = hero.HeroLevel, influenceLevel = hero.Breakthroughs,
            proficiencyLevel = hero.Talents,
        }).ToList()),
    ];
}
