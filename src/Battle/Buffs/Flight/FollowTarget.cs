namespace Vornhald.Battle.Buffs;

/// <summary>Goes for somebody, until that one is gone.</summary>
[Keep]
[Steers]
public struct FollowTarget : IBuffData
{
    public Entity Target;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class FollowTargetBuffSystem : BuffSystem<FollowTarget>
{
    /// <summary>Turns the unit to its target. Whoever rushes, flees or keeps away goes his own way.</summary>
    [None<Destroy, Dashing, Escaping, KeepDistancing>]
    void Follow(Job j, ref FollowTarget buff, in UpdateDir way, in LocalToWorld place, ref DirectionData direction)
    {
        if (j.TryGet(buff.Target, out LocalToWorld target))
            direction.Value = (target.Position + way.OffsetFromCenter - place.Position).Direction();
        else
            buff.Time = 0;
    }
}
