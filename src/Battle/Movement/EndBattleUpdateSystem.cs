namespace Vornhald.Battle.Movement;

/// <summary>Turns what looks along its direction, once everything has moved.</summary>
sealed class EndBattleUpdateSystem : BattleSystem
{
    [All<SyncRotation>]
    void Turn(ref Rotation rotation, in DirectionData direction) => rotation.Angle = direction.Value.Angle();
}
