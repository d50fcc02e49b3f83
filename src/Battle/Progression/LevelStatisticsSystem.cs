using KillStatistics = Vornhald.Battle.Combat.LevelStatisticsSystem;

namespace Vornhald.OuterSystem;

/// <summary>Tells the account what was done in this battle, under the keys that tasks and achievements know.</summary>
[SavedAs("Vornhald.OuterSystem.LevelStatisticsSystem")]
public sealed class LevelStatisticsSystem : BattleSystem, IBattleSnapshotReceive
{
    static readonly (int Key, string Task)[] feats =
    [
        (KillStatistics.HomeRun, "HomeRun"), (KillStatistics.Revenge, "Revenge"), (KillStatistics.Parasitic, "Parasitic"),
        (KillStatistics.Matador, "Matador"), (KillStatistics.ShellBreaking, "ShellBreaking"),
    ];

    const float LastStand = 10;

    KillStatistics Kills => Battle.Frame.Find<KillStatistics>()!;
    static Account Account => Account.Instance;

    /// <summary>How often the hero fell.</summary>
    public int DeadCount { get; set; }
    public int KillEnemyCount => Kills.KillEnemyCnt;
    /// <summary>By the creature's place in the database.</summary>
    public IReadOnlyDictionary<int, int> KillEnemyTypeDic => Kills.KillEnemyTypeDic;

    public void RecordBattleSnapshot(BattleSnapshot snapshot)
    {
        snapshot.Record(this, Kills.KillEnemyCnt);
        snapshot.Record(this, DeadCount);
        snapshot.Record(this, Kills.KillEnemyTypeDic);
    }

    public void ReceiveBattleSnapshot(BattleSnapshot snapshot)
    {
        Kills.KillEnemyCnt = snapshot.Receive(this, Kills.KillEnemyCnt);
        DeadCount = snapshot.Receive(this, DeadCount);
        Kills.KillEnemyTypeDic = snapshot.Receive(this, Kills.KillEnemyTypeDic);
    }

    /// <summary>The battle is settled, won or lost.</summary>
    /// <param name="coin">What was paid out.</param>
    public void GameOverStatistics(MapConfig map, int coin, float seconds, bool hasLiquorEffect = false)
    {
        PlayerControllerSystem gains = Battle.Gains;
        foreach ((string task, int amount) in ((string, int)[])
        [
            ("Experience", (int)gains.TotalExp), ("Treasure", gains.TreasureChestCount), ("Coin", coin), ("GoldenCoins", coin),
            ("Kill", KillEnemyCount), ("Live", (int)seconds), ("DeathCounter", DeadCount), ("Death", DeadCount), ("Times", 1),
            ($"Map{map.MapIndex}", 1), ("Chest", gains.TreasureChestCount), ("Survival", (int)seconds),
            ($"HeroSurvival_{Account.CurrentHeroGuid}", (int)seconds),
        ])
            Account.AddTaskProgress(task, amount, hasLiquorEffect);
        foreach ((int kind, int count) in KillEnemyTypeDic)
        {
            if (kind >= 0)
                Account.AddTaskProgress($"Hunter_{Database.Get<EnemyDatabase>()!.Values[kind].Guid}", count, hasLiquorEffect);
        }
        foreach ((int key, string task) in feats)
        {
            if (KillEnemyTypeDic.ContainsKey(key))
                Account.AddTaskProgress(task, 1, hasLiquorEffect);
        }
        if (KillEnemyTypeDic.TryGetValue(KillStatistics.EliteKey, out int elites))
            Account.AddTaskProgress("KillElite", elites, hasLiquorEffect);
        Account.StoryData.AddKillTargetEnemy(KillEnemyTypeDic);
    }

    /// <summary>The battle was won, besides being settled.</summary>
    public void VictoryStatistics(MapConfig map, MapMode mode, bool hasLiquorEffect = false)
    {
        if (map is ParkourMapConfig)
        {
            Account.AddTaskProgress("ParkourVictory", 1, hasLiquorEffect);
            return;
        }
        var tasks = new List<string>
        {
            $"MapVictory{map.MapIndex}", "Victory", "WinTimes", "KillBoss", $"HeroVictory_{Account.CurrentHeroGuid}",
        };
        if (mode == MapMode.Nightmare)
            tasks.AddRange(["NightmareVictory", $"MapNightmareVictory{map.MapIndex}"]);
        if (mode == MapMode.Normal)
            tasks.Add($"MapNormalVictory{map.MapIndex}");
        if (Battle.Gains.TreasureChestCount == 0)
            tasks.Add("Challenger");
        List<AchievementConfig> feats = Database.Get<AchievementDatabase>()?.Values ?? [];
        tasks.AddRange(feats.OfType<AchievementMapConfig>().Where(feat => feat.MapGuid == map.Guid).Select(static feat => feat.AchievementKey));
        foreach (string task in tasks)
            Account.AddTaskProgress(task, 1, hasLiquorEffect);
        if (Battle.World.TryGet(Battle.Hero, out HPData hp) && hp.Hp.CurrentValue <= LastStand
            && feats.Find(static feat => feat.AchievementKey == "DesperateSurvival") is AchievementCountConfig narrow)
            Account.AddTaskProgress(narrow.AchievementKey, narrow.AchievementTarget, hasLiquorEffect);
    }
}
