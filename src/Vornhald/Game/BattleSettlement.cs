using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.Game;

/// <summary>
/// What a battle was worth, and what it leaves in the account. Everything is booked and saved before the result is shown.
/// </summary>
public sealed partial class BattleSettlement
{
    const float VictoryTalk = 0.2f, DefeatTalk = 0.05f;

    readonly BattleContext battle = BattleContext.Current!;
    readonly EnemySpawnComponent director = GameHost.Current.Stage.Director;
    readonly HashSet<RewardBaseConfig> once = [];

    BattleSettlement(BattleResult result)
    {
        Result = result;
        PlayerControllerSystem gains = battle.Gains;
        OuterSystem.LevelStatisticsSystem statistics = battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
        (Seconds, Kills, Deaths) = (director.Time, statistics.KillEnemyCount, statistics.DeadCount);
        (Level, Rounds) = (gains.Level, director.IsEndless ? director.TotalEndlessRound : 0);
        Coins = CountCoins(battle, director, IsVictory).All;
        LostStake = battle.Get<EndlessDeals>().Stake;
        Honor = CountHonor(battle, director, IsVictory);
        HasDrunk = director.MapMode != MapMode.Wild && director.BartendPossessEffectDatas.Count > 0;
        HeroStats = (IsVictory && battle.World.TryGet(Hero, out HPData hp) ? hp.Hp.CurrentValue : 0,
            battle.World.Get<HPData>(Hero).HpRecovery, battle.World.Get<DefenseData>(Hero).Defense);
        Weapons = [.. gains.WeaponDictionary.OrderBy(static weapon => weapon.Index).Take(Map is ParkourMapConfig ? 1 : int.MaxValue).Select(Work)];
    }

    MapConfig Map { get; } = GameHost.Current.Stage.MapConfig!;
    Entity Hero => battle.Hero;

    public BattleResult Result { get; }
    public bool IsVictory => Result == BattleResult.Victory;
    public float Seconds { get; }
    public int Kills { get; }
    public int Deaths { get; }
    public int Level { get; }
    /// <summary>Of an endless run.</summary>
    public int Rounds { get; }
    public int Coins { get; }
    public int Honor { get; }
    public bool HasDrunk { get; }
    /// <summary>Not everything counts that was done under the effect of a drink, or on a run.</summary>
    bool CountsLess => HasDrunk || Map is ParkourMapConfig;
    /// <summary>What is left of the hero: nothing, unless he has won.</summary>
    public (float Hp, float Recovery, float Defence) HeroStats { get; }
    /// <summary>None for a hero who was only on trial.</summary>
    public HeroLesson? Lesson { get; private set; }
    public IReadOnlyList<WeaponWork> Weapons { get; }
    public List<RewardBaseConfig> Rewards { get; } = [];
    public bool IsFirstVictory { get; private set; }

    WeaponWork Work(WeaponDetail weapon)
    {
        int kills = battle.World.TryGet(weapon.WeaponEntity, out KillData found) ? found.KillCount : 0;
        float seconds = battle.World.TryGet(weapon.WeaponEntity, out WeaponTime time) ? time.Timer : 0;
        return new(weapon, Math.Min(kills, Kills), seconds > 0 ? kills / seconds : 0);
    }

    /// <summary>A second of fame for each second of frenzy, and twice as much for a victory.</summary>
    public static int CountHonor(BattleContext battle, EnemySpawnComponent director, bool isVictory)
    {
        battle.World.TryGet(battle.Hero, out Player player);
        battle.World.TryGet(battle.Hero, out FanaticismData frenzy);
        return director.LiquorData.FanaticismForever ? 0 : (int)(frenzy.FanaticismTotalTimer * (player.PrestigeAddition.Value + (isVictory ? 2 : 1)));
    }

    public static BattleSettlement Book(BattleResult result)
    {
        var settlement = new BattleSettlement(result);
        bool wasAlone = Account.Instance.IsCompletePlayIndependently;
        settlement.Book(Account.Instance);
        settlement.director.BattleFinish(); // what has been paid for must not go on after the next start
        GameHost.Current.AutoCheckSaveAndUpload();
        settlement.Report(Account.Instance, wasAlone);
        settlement.Scores?.Send().Forget();
        return settlement;
    }

    void Book(Account account)
    {
        MapMode mode = director.MapMode;
        OuterSystem.LevelStatisticsSystem statistics = battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
        PlayerControllerSystem gains = battle.Gains;
        var report = new BattleReport(Map, mode, IsVictory, Seconds, statistics.KillEnemyTypeDic);
        string mapKey = $"{Map.MapIndex}-{mode}";
        Count(account.StatisticsData, mapKey);
        Lesson = HeroLesson.Give(report, battle.World.Get<Player>(Hero).PrestigeAddition.Value);
        Rewards.AddRange(Payout.Gather([.. BattleIncome.GiveFirstBox(), .. BattleIncome.GiveBoxes(report)]));
        if (IsVictory)
        {
            Count(account.StatisticsData, mapKey + "-Win");
            statistics.VictoryStatistics(Map, mode, CountsLess);
            WinMap(account.FindPlace(Map.Guid), mode);
            account.CdData.VictoryAddCd(Map.Guid);
        }
        account.DialogData.AddDialog(IsVictory ? DialogType.Victory : DialogType.Defeat, IsVictory ? VictoryTalk : DefeatTalk);
        BookDeeds(account);
        BookProps(account);
        if (gains.HasCd)
            account.CdData.AddPickUpCd(Map.Guid);
        foreach (Guid item in battle.Frame.Find<OuterSystem.PropsSystem>()!.CollectionList)
            Give(new CollectionRewardConfig { CollectionGuid = item });
        if (Coins > 0)
            Give(new CoinRewardConfig(Coins));
        // Materials belong to the player since he picked them up.
        Rewards.AddRange(director.MaterialDictionary.Select(static found => new LiquorMaterialRewardConfig { MaterialGuid = found.Key, Count = found.Value })
            .OrderBy(static found => found.GetRarity()));
        if (IsVictory && mode is MapMode.Standard or MapMode.Wild)
            WinRanked(account, mode);
        account.LastBattleResult = Result;
        account.LastFoe = !IsVictory && battle.World.TryGet(Hero, out Dead fall) && battle.World.TryGet(fall.Killer, out Enemy foe)
            ? Database.Get<EnemyDatabase>()!.Values[foe.Index].Guid : Guid.Empty;
        if (director.Snapshot is { } snapshot)
            account.Settle(snapshot.m_StartDateTime);
        account.IsCompletePlayIndependently = account.CommentData.isFromBattleEnd = true;
        if (!director.MapModeIsStandardOrWildOrEndless)
            account.BartendingData.PossessBartendPossessEffectiveDataList.Clear(); // they last for one battle
        statistics.GameOverStatistics(Map, Coins, Seconds, CountsLess);
        if (account.IsCompleteBeginnerTutorial)
            Rewards.AddRange(BattleIncome.GiveFestivalCoins(report, gains.ActivityCoin));
    }

    void Give(RewardBaseConfig reward)
    {
        reward.GetReward();
        Rewards.Add(reward);
    }

    /// <summary>Comes once, and so never twice as much of it.</summary>
    void GiveOnce(RewardBaseConfig reward)
    {
        Give(reward);
        once.Add(reward);
    }

    /// <summary>What was carried into the battle and taken there is used up.</summary>
    void BookProps(Account account)
    {
        foreach (AirDropData prop in battle.Frame.Find<OuterSystem.AirDropSystem>()!.UsedPropList)
        {
            account.AddTaskProgress("PickProps", 1, CountsLess);
            if (prop.From != AirDropFrom.Default)
                continue;
            account.PropData.UseProp(prop.Guid, 1);
            account.AddTaskProgress("AirDrop", 1, CountsLess);
        }
    }

    static void Count(StatisticsData statistics, string key) => statistics.SetStatisticsCount(
        AchievementDataType.Explore, key, statistics.GetStatisticsCount(AchievementDataType.Explore, key) + 1);

    /// <summary>The first victory in each mode pays once.</summary>
    void WinMap(MapItemData? record, MapMode mode)
    {
        if (record == null)
            return;
        record.Win(mode, (int)Seconds);
        Account.Instance.MapData.AddEarned();
        if (record.FirstRewards.GetValueOrDefault(mode) != TaskStatus.Complete || !Map.CompletionReward.TryGetValue(mode, out RewardBaseConfig? reward))
            return;
        record.FirstRewards[mode] = TaskStatus.Claim;
        GiveOnce(reward);
        IsFirstVictory = true;
    }

    /// <summary>For the first ranked victory of a day.</summary>
    public const int EyesOfTheDay = 50;

    void WinRanked(Account account, MapMode mode)
    {
        account.AddTaskProgress("ChaosSpaceVictory", 1, CountsLess);
        account.AddTaskProgress($"{mode}", 1, CountsLess);
        if (account.LeaderBoardData.ClaimTodayReward)
            return;
        account.LeaderBoardData.ClaimTodayReward = true;
        account.AddTaskProgress("ChaosSpaceVictoryFirst", 1, CountsLess);
        GiveOnce(new BindDiamondRewardConfig { BindDiamondNum = EyesOfTheDay });
    }
}

/// <summary>What a weapon did, all in all and in a second.</summary>
public sealed record WeaponWork(WeaponDetail Weapon, int Kills, float KillsPerSecond);

/// <summary>What the hero has learned, and where that has brought him. The day may have had no room for all of it.</summary>
public sealed record HeroLesson(int Experience, bool IsCut, float ShareBefore, int Level, bool IsLevelUp, int Exp, int NeedExp)
{
    public static HeroLesson? Give(BattleReport battle, float addition)
    {
        if (Account.Instance.HeroData.GetHeroItemData(Account.Instance.CurrentHeroGuid) is not { } hero)
            return null;
        int Need() => Math.Max(1, Database.Get<HeroDatabase>()!.GetLevelConfig(hero.HeroInfluenceLevel, hero.HeroLevel)?.NeedExp ?? 0);
        (int level, float share) = (hero.HeroLevel, hero.HeroExp / (float)Need());
        (int learned, bool isCut) = BattleIncome.TeachHero(battle, addition);
        return new(learned, isCut, share, hero.HeroLevel, hero.HeroLevel != level, hero.HeroExp, Need());
    }
}
