/*
 * Names the ways a battle can end; Defeat is the default value.
 */
namespace Vornhald.Battle.Combat;

public enum BattleResult
{
    Defeat,
    Victory,
    TimeOut,
    EndlessTaskOver,
}
