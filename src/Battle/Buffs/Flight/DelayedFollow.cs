namespace Vornhald.Battle.Buffs;

/// <summary>Trails behind the hero.</summary>
public struct DelayedFollow : IBuffData
{
    /// <summary>Starts to follow at this distance from its place.</summary>
    [Sum] public float FollowDistance;
    [Sum] public float FollowSpeed;
    /// <summary>The distance at which it jumps to its place.</summary>
    [Sum] public float RecycleDistance;
    /// <summary>The side of the hero on which its place lies.</summary>
    [Sum] public Vector2 OffsetDirection;
    /// <summary>How far from the hero its place lies.</summary>
    [Sum] public float Offset;

    // These change while it lasts.
    public bool IsTriggerFollow;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class DelayedFollowBuffSystem : BuffSystem<DelayedFollow>
{
    [None<Destroy>]
    void Follow(ref DelayedFollow buff, ref Translation place)
    {
        Vector2 anchor = HeroPos + buff.OffsetDirection * buff.Offset, way = anchor - place.XY;
        float distance = way.Length(), step = Dt * buff.FollowSpeed;
        buff.IsTriggerFollow |= distance > buff.FollowDistance;
        if (distance >= buff.RecycleDistance || buff.IsTriggerFollow && distance <= step)
        {
            place.XY = anchor;
            buff.IsTriggerFollow = false;
        }
        else if (buff.IsTriggerFollow)
        {
            place.XY += way.Direction() * step;
        }
    }
}
