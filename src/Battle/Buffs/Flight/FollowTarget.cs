namespace Vornhald.Battle.Buffs;

/// <summary>Goes for somebody; for the hero once that one is gone.</summary>
[Keep]
public struct FollowTarget : IBuffData
{
    public Entity Target;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class FollowTargetBuffSystem : BuffSystem<FollowTarget>
{
    [None<Destroy>]
    void Follow(Job j, in FollowTarget buff, in UpdateDir way, in LocalToWorld place, ref DirectionData direction)
    {
        Vector2 goal = j.TryGet(buff.Target, out LocalToWorld target) ? target.Position : HeroPos;
        direction.Value = (goal + way.OffsetFromCenter - place.Position).Direction();
    }
}
