using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>
/// What a battle was worth, and what it leaves in the account. Everything is booked and saved before the result is shown.
/// </summary>
public sealed partial class BattleSettlement
{
    const float VictoryTalk = 0.2f, DefeatTalk = 0.05f;

    readonly BattleContext battle = BattleContext.Current!;
    readonly EnemySpawnComponent director = GameHost.Current.Stage.Director;

    BattleSettlement(BattleResult result)
    {
        Result = result;
        Entity hero = battle.Services.CenterControlComponent.GetPlayerEntity;
        battle.World.TryGet(hero, out Player player);
        battle.World.TryGet(hero, out FanaticismData frenzy);
        PlayerControllerSystem gains = battle.Frame.Find<PlayerControllerSystem>()!;
        Seconds = director.Time;
        Kills = battle.Frame.Find<LevelStatisticsSystem>()!.KillEnemyCnt;
        Level = gains.Level;
        Coins = CountCoins(player.CoinAddition.Value, gains.Coin);
        LostStake = battle.Get<EndlessDeals>().Stake;
        Honor = director.LiquorData.FanaticismForever ? 0 : (int)(frenzy.FanaticismTotalTimer * (player.PrestigeAddition.Value + (IsVictory ? 2 : 1)));
        Weapons = [.. gains.WeaponDictionary.Select(weapon => (weapon,
            battle.World.TryGet(weapon.WeaponEntity, out KillData kills) ? kills.KillCount : 0))];
    }

    public BattleResult Result { get; }
    public bool IsVictory => Result == BattleResult.Victory;
    public float Seconds { get; }
    public int Kills { get; }
    public int Level { get; }
    public int Coins { get; }
    public int Honor { get; }
    /// <summary>Of the hero, and whether the day had no room for all of it.</summary>
    public int Experience { get; private set; }
    public bool IsExperienceCut { get; private set; }
    public IReadOnlyList<(WeaponDetail Weapon, int Kills)> Weapons { get; }
    public List<RewardBaseConfig> Rewards { get; } = [];
    public bool IsFirstVictory { get; private set; }

    public static BattleSettlement Book(BattleResult result)
    {
        var settlement = new BattleSettlement(result);
        settlement.Book(Account.Instance);
        GameHost.Current.SaveAccount();
        return settlement;
    }

    void Book(Account account)
    {
        MapConfig map = GameHost.Current.Stage.MapConfig!;
        MapMode mode = director.MapMode;
        OuterSystem.LevelStatisticsSystem statistics = battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
        PlayerControllerSystem gains = battle.Frame.Find<PlayerControllerSystem>()!;
        var report = new BattleReport(map, mode, IsVictory, Seconds, statistics.KillEnemyTypeDic);
        bool hasDrunk = map is ParkourMapConfig || mode != MapMode.Wild && director.BartendPossessEffectDatas.Count > 0;
        string mapKey = $"{map.MapIndex}-{mode}";
        Count(account.StatisticsData, mapKey);
        (Experience, IsExperienceCut) = BattleIncome.TeachHero(report, battle.World.Get<Player>(battle.Services.CenterControlComponent.GetPlayerEntity).PrestigeAddition.Value);
        Rewards.AddRange(BattleIncome.GiveBoxes(report));
        if (IsVictory)
        {
            Count(account.StatisticsData, mapKey + "-Win");
            statistics.VictoryStatistics(map, mode, hasDrunk);
            WinMap(account.MapData.GetMapItemData(map.Guid), map, mode);
            account.CdData.VictoryAddCd(map.Guid);
        }
        account.DialogData.AddDialog(IsVictory ? DialogType.Victory : DialogType.Defeat, IsVictory ? VictoryTalk : DefeatTalk);
        foreach ((WeaponDetail weapon, _) in Weapons)
            BookWeapon(account, weapon, hasDrunk);
        BookHero(account, hasDrunk);
        if (gains.HasCd)
            account.CdData.AddPickUpCd(map.Guid);
        foreach (Guid item in battle.Frame.Find<OuterSystem.PropsSystem>()!.CollectionList)
            Give(new CollectionRewardConfig { CollectionGuid = item });
        BookProps(account);
        if (Coins > 0)
            Give(new CoinRewardConfig(Coins));
        // Materials belong to the player since he picked them up.
        Rewards.AddRange(director.MaterialDictionary.Select(static found => new LiquorMaterialRewardConfig { MaterialGuid = found.Key, Count = found.Value })
            .OrderBy(static found => found.GetRarity()));
        account.LastBattleResult = Result;
        account.IsCompletePlayIndependently = account.CommentData.isFromBattleEnd = true;
        if (!director.MapModeIsStandardOrWildOrEndless)
            account.BartendingData.PossessBartendPossessEffectiveDataList.Clear(); // they last for one battle
        statistics.GameOverStatistics(map, Coins, Seconds, hasDrunk);
        Rewards.AddRange(BattleIncome.GiveFestivalCoins(report, gains.ActivityCoin));
    }

    void Give(RewardBaseConfig reward)
    {
        reward.GetReward();
        Rewards.Add(reward);
    }

    /// <summary>What was carried into the battle and taken there is used up.</summary>
    void BookProps(Account account)
    {
        foreach (AirDropData prop in battle.Frame.Find<OuterSystem.AirDropSystem>()!.UsedPropList)
        {
            account.AddTaskProgress("PickProps", 1);
            if (prop.From != AirDropFrom.Default)
                continue;
            account.PropData.UseProp(prop.Guid, 1);
            account.AddTaskProgress("AirDrop", 1);
        }
    }

    static void Count(StatisticsData statistics, string key) => statistics.SetStatisticsCount(
        AchievementDataType.Explore, key, statistics.GetStatisticsCount(AchievementDataType.Explore, key) + 1);

    /// <summary>The first victory in each mode pays once.</summary>
    void WinMap(MapItemData? record, MapConfig map, MapMode mode)
    {
        if (record == null)
            return;
        record.Win(mode);
        if (mode == MapMode.Normal && map.GetEnemyGroupConfigAsset(MapMode.Nightmare) == null)
            record.UnlockMapMode(MapMode.Endless); // or nobody could ever get there
        if (record.FirstRewards.GetValueOrDefault(mode) != TaskStatus.Complete || !map.CompletionReward.TryGetValue(mode, out RewardBaseConfig? reward))
            return;
        record.FirstRewards[mode] = TaskStatus.Claim;
        Give(reward);
        IsFirstVictory = true;
    }
}
