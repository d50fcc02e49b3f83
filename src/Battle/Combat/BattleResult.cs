namespace Vornhald.Battle.Combat;

[SavedAs("Vornhald.BattleResult", "Vornhald.System")]
public enum BattleResult
{
    Defeat,
    Victory,
    TimeOut,
    EndlessTaskOver,
}
