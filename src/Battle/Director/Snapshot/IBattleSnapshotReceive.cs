namespace Vornhald.Battle.Director;

/// <summary>A system of the battle that leaves values in the snapshot. Its <see cref="SavedAsAttribute"/> name stands for it there.</summary>
public interface IBattleSnapshotReceive
{
    void RecordBattleSnapshot(BattleSnapshot snapshot);

    /// <summary>In the order in which it has left them. What is missing stays as it is.</summary>
    void ReceiveBattleSnapshot(BattleSnapshot snapshot);
}
