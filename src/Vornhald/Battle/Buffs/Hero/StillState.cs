/*
 * Zeroes the basic speed of whoever carries the buff, except those with Dead or Destroy, whose
 * speed this system leaves alone.
 */
namespace Vornhald.Battle.Buffs;

/// <summary>The hero can't move.</summary>
public struct StillState : IBuffData
{
    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class StillStateBuffVariable : BuffVariable<StillState>;

sealed class StillStateBuffSystem : BuffSystem<StillState>
{
    [All<StillState>, None<Dead, Destroy>]
    void Hold(ref SpeedData speed) => speed.BasicValue = 0;
}
