namespace Vornhald.Battle.Progression;

/// <summary>Keeps for the rest of the game who has fallen in this battle.</summary>
[SavedAs("Vornhald.OuterSystem.LevelStatisticsSystem")]
public sealed class NightLedger : BattleSystem, IBattleSnapshotReceive
{
    LevelStatisticsSystem Kills => Battle.Frame.Find<LevelStatisticsSystem>()!;

    /// <summary>How often the hero fell.</summary>
    public int DeadCount { get; set; }
    public int KillEnemyCount => Kills.KillEnemyCnt;
    /// <summary>How many have fallen, by the creature's place in the database.</summary>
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
}
