namespace Vornhald.Battle.Buffs;

/// <summary>Pushes the hero, until he stands still.</summary>
public struct Propulsion : IBuffData
{
    [Sum] public float Speed;
    /// <summary>Degrees beside the way the shot looks.</summary>
    [Sum] public float AngleOffset;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class PropulsionBuffSystem : BuffSystem<Propulsion>
{
    [None<Dead, Destroy>]
    void Push(Job j, ref Propulsion push, in Rotation rotation)
    {
        if (j.Has<StillState>(Hero))
        {
            push.Time = 0;
            return;
        }
        Vector2 way = j.Has<ParkourState>(Hero) ? Vector2.UnitY : EcsMath.ToVector(rotation.Angle + push.AngleOffset * MathF.PI / 180);
        PushSteadily(j, Hero, push.Speed, way);
    }
}
