namespace Vornhald.Battle.Director;

/// <summary>A system of the battle that leaves values in the snapshot. Its <see cref="SavedAsAttribute"/> name stands for it there.</summary>
public interface IBattleSnapshotReceive
{
    void RecordBattleSnapshot(BattleSnapshot snapshot);

    /// <summary>
    /// Takes the values back in the order in which they were left. What is missing stays as it is, so a new value goes to the end:
    /// anywhere else it would get what an older night has left for another one.
    /// </summary>
    void ReceiveBattleSnapshot(BattleSnapshot snapshot);
}
