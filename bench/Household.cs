using Tests;
using Tests.Accounts;
using Vornhald.Framework;
using Vornhald.Game;
using Vornhald.PlayerData;
using Vornhald.Services.Local;
using Vornhald.UI;

namespace Bench;

/// <summary>
/// A player with a real account: settlement, tasks, calendars, seasons, shops and prices. Only his nights are made up, as those go
/// that scripted players fight with accounts like his. He takes all that he has earned, and then goes shopping.
/// </summary>
sealed class Household : IDisposable
{
    const int NightsADay = 3, NightsForAStory = 20;

    /// <summary>What nights of a tide are like, as -- balance tells.</summary>
    /// <param name="Strength">So many levels of house rules and of the hero win three nights of five.</param>
    /// <param name="Coins">Found in a night that is won, in chests and elsewhere. Half a night brings a quarter of them.</param>
    /// <param name="Kills">In a minute.</param>
    internal sealed record Tide(MapMode Mode, string Name, int Strength, float Coins, int Kills, float Minutes);
    internal static readonly Tide[] Tides =
    [
        new(MapMode.Easy, "low", Strength: 0, Coins: 850, Kills: 700, Minutes: 10),
        new(MapMode.Normal, "high", Strength: 34, Coins: 1700, Kills: 700, Minutes: 11),
        new(MapMode.Nightmare, "spring", Strength: 89, Coins: 2400, Kills: 750, Minutes: 11),
    ];

    readonly GameDriver game = new(270, 480);
    readonly Random luck;
    readonly Account account;
    readonly Shopper shopper;
    DateTime now;
    int nights;

    public Household(int seed)
    {
        luck = new(seed);
        account = game.NewPlayer();
        shopper = new(account);
        account.AddCoin(Database.Get<LessonDatabase>().FirstNightCoins);
    }

    public void Dispose() => game.Dispose();

    public Evening Live(int day)
    {
        now = new DateTime(2026, 3, 2, 19, 0, 0).AddDays(day);
        PlayedDays.SetClock(now);
        (long coins, long eyes) = (account.Coin.Value, shopper.Eyes);
        shopper.BeginDay();
        Begin(isFirst: day == 0);
        var went = new List<string>();
        for (int i = 0; i < NightsADay; i++)
        {
            went.Add(GoOut(isRanked: i == 1 && account.UnlockChaoticSpace));
            Collect();
            shopper.Shop();
        }
        TrustedClock.Synchronise(null);
        return shopper.EndDay(new(day + 1, string.Join(", ", went), account.Coin.Value - coins, shopper.Eyes - eyes, account.Coin.Value, shopper.Eyes,
            account.HeroData.HeroItemList.Max(Climbed) + 1, [], [], []));
    }

    internal static int Climbed(HeroItemData hero) => hero.FullLevel - 1;

    /// <summary>The best of those who can still learn something: who waits for a star lets others go out.</summary>
    internal static HeroItemData Pupil => Account.Instance.HeroData.HeroItemList
        .Where(static hero => hero.NextRow != null && !hero.IsAtBreakthrough).MaxBy(Climbed)
        ?? Account.Instance.HeroData.HeroItemList.MaxBy(Climbed)!;

    // The nights that the player has had.

    double Chance(Tide tide) =>
        Math.Clamp(0.6 + (account.GlobalEnhancementLevel + Climbed(account.HeroData.GetHeroItemData(account.CurrentHeroGuid)!) - tide.Strength) * 0.006, 0.15,
        0.95);

    /// <summary>Where he hasn't won yet, at the highest tide that he may hope to win.</summary>
    (Tide Tide, MapConfig Map) Choose() =>
        (from place in account.MapData.MapItemList
         let map = Content.Maps.Find(place.Guid)
         where map is not (null or ParkourMapConfig)
         from tide in Tides
         where place.UnlockMode.HasFlag(tide.Mode) && map.GetEnemyGroupConfigAsset(tide.Mode) != null && Chance(tide) >= 0.45
         orderby place.HasWon(tide.Mode), tide.Strength descending, luck.Next()
         select (tide, map)).FirstOrDefault((Tides[0], Quay));

    static MapConfig Quay => Content.Maps.Values.First(static map => !map.IsBeginnerMap);

    /// <summary>Every fourth night somebody else may try.</summary>
    string GoOut(bool isRanked)
    {
        account.CurrentHeroGuid = (++nights % 4 == 0 ? account.HeroData.HeroItemList.MinBy(Climbed)! : Pupil).Guid;
        (Tide tide, MapConfig map) = isRanked ? (Tides[1], Quay) : Choose();
        bool isWon = luck.NextDouble() < Chance(tide);
        BattleSettlement.Book(Night(tide, map, isRanked, isWon), isWon ? BattleResult.Victory : BattleResult.Defeat);
        return $"{map.Scene} {(isRanked ? "ranked" : tide.Name)}{(isWon ? "" : " lost")}";
    }

    BattleSnapshot Night(Tide tide, MapConfig map, bool isRanked, bool isWon)
    {
        float minutes = isWon ? tide.Minutes : 4 + 6 * luck.NextSingle();
        float addition = Shopper.Rules.OfType<StatEntryGlobalEnhancementConfig>()
            .Sum(rule => (rule.LevelConfigList[account.GlobalEnhancementData.GetLevel(rule.Guid)].Value as CoinAdditionStatEntry)?.Value ?? 0)
            + (map.GetEnemyGroupConfigAsset(tide.Mode)?.GameLevelMechanicsEntry?.CoinAddtionRatio ?? 0);
        var night = new BattleSnapshot
        {
            m_IsValid = true, m_StartDateTime = now.AddMinutes(nights % NightsADay * 20), m_MapGuid = map.Guid, m_HeroGuid = account.CurrentHeroGuid,
            m_MapMode = isRanked ? MapMode.Standard : tide.Mode, m_IsLeaderBoard = isRanked, m_Time = minutes * 60,
            m_Coin = tide.Coins * MathF.Pow(minutes / tide.Minutes, 2) * (1 + addition),
            m_Hp = isWon ? 50 : 0, m_Level = 20 + (int)minutes, m_TreasureChestCount = 1 + (int)minutes / 2, m_FanaticismStatusTotalTime = 10, m_TotalHit = 20,
        };
        night.m_Deeds.Kills = (int)(tide.Kills * minutes * (isWon ? 1 : 0.6f));
        night.m_Deeds.CoinAddition = addition;
        int[] kinds = [.. map.GetEnemyGroupConfigAsset(night.m_MapMode)!.EnemyGroupConfigs.SelectMany(static wave => wave.EnemyParams)
            .Select(static param => Content.Enemies.Values.FindIndex(creature => creature.Guid == param.Guid)).Distinct()];
        foreach (int kind in kinds)
            night.m_Deeds.KilledKinds[kind] = night.m_Deeds.Kills / kinds.Length;
        night.m_Deeds.KilledKinds[LevelStatisticsSystem.EliteKey] = (int)(minutes * 0.5f);
        if (minutes > 8)
            night.m_Deeds.KilledKinds[LevelStatisticsSystem.BossKey] = isWon ? 2 : 1;
        Guid weapon = Content.Heroes.Find(account.CurrentHeroGuid)!.WeaponParam.Guid;
        night.AddWeapon(weapon, isDefault: true, 0);
        if (minutes > 6)
            night.EvoWeapon(0, weapon, WeaponEvoType.Red);
        return night;
    }

    // What comes by itself, or as soon as he looks.

    void Begin(bool isFirst)
    {
        account.ResetIfDue(now);
        account.ActivityData.Announce(Database.Get<FestivalCalendar>().On(now));
        Payout.Give(account.ActivityData.SettleEnded(now));
        if (!isFirst && DaysSignInOverSeaUIForm.IsDueToday)
            DaysSignInOverSeaUIForm.PayDay();
        else if (!isFirst)
        {
            Payout.Give(MonthlySignInUIForm.Due);
            MonthlySignInUIForm.Sign();
        }
        account.LotteryData.Draw(LotteryType.Lucky);
        account.LotteryData.Finish(LotteryType.Lucky);
    }

    void Collect()
    {
        Payout.Give(account.DailyTaskData.Settle());
        while (account.DailyTaskData.Chest is (int index, int step))
        {
            Payout.Give(Database.Get<DailyTaskRewardDatabase>().Values[index].RewardList[step - 1]);
            account.DailyTaskData.ReceiveChest();
        }
        shopper.Claim();
        foreach (PassOverSeaData season in account.ActivityData.OpenPasses.ToArray())
            Payout.Give(season.Settle());
        foreach (StoreActivityItemData festival in account.ActivityData.OpenActivityItemList.OfType<StoreActivityItemData>())
        {
            while (festival.Goods.Where(goods => festival.GetCanPurchaseNum(goods.Itemguid) > 0).MaxBy(static goods => goods.Price) is { } best
                && festival.PurchaseItem(best.Itemguid, 1))
                Give(best.ConvertRewardItem(1));
        }
        if (Weighted.Pick(Database.Get<RightAdTipsDatabase>().Values.FindAll(SideTips.CanTake), static tip => tip.Weight) is { } left)
        {
            account.AdsData.AddRightAdTipCount(left.Guid);
            Give(SideTips.OfferOf(left).Reward);
        }
        Welcome();
        shopper.Unpack();
    }

    static void Give(RewardBaseConfig? reward) => Payout.Give(reward == null ? [] : [reward]);

    /// <summary>Heroes and parts that come for a deed, and those who stay at the end of a story.</summary>
    void Welcome()
    {
        int stories = 0;
        foreach (HeroConfig hero in Content.Heroes.Values)
        {
            if (hero.LockStateConfig is OtherUnlockConfig && nights >= ++stories * NightsForAStory
                || hero.LockStateConfig is AchievementUnlockStateConfig deed
                && account.AchievementData.GetAchievementProgress(deed.Guid) != AchievementStatus.UnComplete)
                account.HeroData.AddHero(hero.Guid);
        }
        foreach (WeaponItemData weapon in account.WeaponData.WeaponList)
        {
            foreach (PartConfig part in weapon.WonParts.ToArray())
                weapon.GainPart(part.Guid);
        }
    }
}
