using PlayerControllerSystem = Vornhald.OuterSystem.PlayerControllerSystem;
using TaskStatus = Vornhald.PlayerData.TaskStatus;

namespace Vornhald.UI;

/// <summary>
/// What a battle was worth, and what it leaves in the account. Everything is booked and saved before the result is shown.
/// </summary>
public sealed class BattleSettlement
{
    const float CoinsPerSecond = 750 / 900f, LongestBattle = 900;
    const int MostCoins = 50_000;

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
        Coins = Math.Min(MostCoins, (int)((1 + player.CoinAddition.Value) * TimeCoins(director.MapMode, Seconds, IsVictory)) + (int)gains.Coin);
        Honor = (int)(frenzy.FanaticismTotalTimer * (player.PrestigeAddition.Value + (IsVictory ? 2 : 1)));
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
    public IReadOnlyList<(WeaponDetail Weapon, int Kills)> Weapons { get; }
    public List<RewardBaseConfig> Rewards { get; } = [];
    public bool IsFirstVictory { get; private set; }

    /// <summary>Coins for the time that the hero held out, and as much as for a whole night on top for a victory.</summary>
    public static int TimeCoins(MapMode mode, float seconds, bool victory)
    {
        float rate = mode == MapMode.Easy ? CoinsPerSecond / 2 : CoinsPerSecond;
        return (victory ? (int)(rate * LongestBattle) : 0) + (int)(Math.Clamp(seconds, 0, LongestBattle) * rate);
    }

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
        string mapKey = $"{map.MapIndex}-{mode}";
        var done = battle.Frame.Find<OuterSystem.LevelStatisticsSystem>()!;
        Count(account.StatisticsData, mapKey);
        if (IsVictory)
        {
            Count(account.StatisticsData, mapKey + "-Win");
            done.VictoryStatistics(map, mode);
            WinMap(account.MapData.GetMapItemData(map.Guid), map, mode);
        }
        if (Level > account.StatisticsData.GetStatisticsCount(AchievementDataType.Collect, "MaxLevel"))
            account.StatisticsData.SetProgress("MaxLevel", Level);
        done.GameOverStatistics(map, Coins, Seconds);
        BookProps(account);
        account.LastBattleResult = Result;
        if (Coins > 0)
            Rewards.Insert(0, new CoinRewardConfig(Coins));
        account.Coin.Modify(Coins);
        foreach ((Guid material, int count) in director.MaterialDictionary)
        {
            var found = new LiquorMaterialRewardConfig { MaterialGuid = material, Count = count };
            found.GetReward();
            Rewards.Add(found);
        }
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

    void WinMap(MapItemData? record, MapConfig map, MapMode mode)
    {
        if (record == null)
            return;
        record.Win(mode);
        if (record.FirstRewards.GetValueOrDefault(mode) != TaskStatus.Complete || !map.CompletionReward.TryGetValue(mode, out RewardBaseConfig? reward))
            return;
        record.FirstRewards[mode] = TaskStatus.Claim;
        reward.GetReward();
        Rewards.Add(reward);
        IsFirstVictory = true;
    }
}
