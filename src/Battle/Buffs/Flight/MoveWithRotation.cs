namespace Vornhald.Battle.Buffs;

/// <summary>Rolls along: it turns by its speed, with another factor for each way.</summary>
[Keep]
public struct MoveWithRotation : IBuffData
{
    public int Left;
    public int Up;
    public int Right;
    public int Down;
    /// <summary>Degrees a second for each unit of speed.</summary>
    public float RotationSpeed;
    /// <summary>Whether its depth is fixed.</summary>
    public bool LockZ;
    public float ZValue;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

sealed class MoveWithRotationBuffSystem : BuffSystem<MoveWithRotation>
{
    void Roll(Job j, in MoveWithRotation roll, in DirectionData direction, in SpeedData speed, ref Translation place, ref Rotation rotation)
    {
        Vector2 way = direction.Value;
        int factor = way.X < 0 ? roll.Left : way.X > 0 ? roll.Right : way.Y > 0 ? roll.Up : roll.Down;
        rotation.Angle -= factor * speed.Value * roll.RotationSpeed * Dt * MathF.PI / 180;
        if (roll.LockZ)
            place.Z = roll.ZValue;
        if (roll.LockZ == j.Has<IgnoreZ>(j.Self))
            return;
        if (roll.LockZ)
            j.Add<IgnoreZ>(j.Self);
        else
            j.Remove<IgnoreZ>(j.Self);
    }
}
