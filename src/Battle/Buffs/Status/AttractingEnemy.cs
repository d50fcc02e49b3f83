namespace Vornhald.Battle.Buffs;

/// <summary>Enemies who are near follow it.</summary>
[Keep]
public struct AttractingEnemy : IBuffData
{
    public float AttractRadius;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class AttractingEnemyBuffSystem : BuffSystem<AttractingEnemy>
{
    void Lure(Job j, in AttractingEnemy lure, in LocalToWorld place)
    {
        foreach (ref readonly QuadrantData near in Units.Near(place.Position, lure.AttractRadius))
        {
            if (near.Entity != j.Self && j.Has<Enemy>(near.Entity) && !j.Has<FollowTarget>(near.Entity))
                j.Put(near.Entity, new FollowTarget { Target = j.Self, Creator = j.Self, Time = MathUtility.Infinity });
        }
    }
}
