namespace Vornhald.Battle.Buffs;

/// <summary>Shots of one weapon bounce off each other.</summary>
public struct ReboundWithBullet : IBuffData
{
    const float PauseAfterBounce = 0.3f;

    /// <summary>Bounces left; -1 is any number.</summary>
    [EndlessSum] public int Count;
    /// <summary>The picture turns, too.</summary>
    [Replace] public bool IsModifyRotation;
    /// <summary>Seconds until it can bounce again.</summary>
    [Replace] public float ResetTimer;
    /// <summary>Whether each bounce changes the speed for a while.</summary>
    public bool AddSpeedChange;
    [Replace] public float SpeedChangeBuffTime;
    [Replace] public float SpeedChangeValue;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => MathUtility.IsUsedUp(Count);

    public void Did()
    {
        MathUtility.UseOnce(ref Count);
        ResetTimer = PauseAfterBounce;
    }
}

sealed class ReboundWithBulletBuffSystem : BuffSystem<ReboundWithBullet>
{
    protected override bool CanRemove(in ReboundWithBullet buff) => buff.CanRemove();

    [None<Destroy>]
    void Bounce(Job j, ref ReboundWithBullet rebound, ref DirectionData direction, ref Rotation rotation, in LocalToWorld place,
        in EquipmentLogicData bullet, in ColliderShape2D shape)
    {
        if ((rebound.ResetTimer -= Dt) > 0 || shape.ShapeType != ShapeType.Circle
            || !j.TryGet(bullet.EquipmentEntity, out Buf<BulletData> others))
            return;
        foreach (BulletData other in others.Span)
        {
            if (other.BulletEntity == j.Self || !j.TryGet(other.BulletEntity, out LocalToWorld otherPlace)
                || !j.TryGet(other.BulletEntity, out ColliderShape2D otherShape))
                continue;
            Vector2 between = otherPlace.Position - place.Position;
            float reach = shape.Radius + otherShape.Radius;
            if (between.LengthSquared() >= reach * reach || Vector2.Dot(between, direction.Value) < 0)
                continue;
            direction.Value = EcsMath.GetReflectedDir(direction.Value, between.Direction());
            if (rebound.IsModifyRotation)
                rotation.Angle = direction.Value.Angle();
            rebound.Did();
            if (rebound.AddSpeedChange && !j.Has<LinearSpeedChange>(j.Self)) // which would forget what it had to find back to
                ChangeSpeed(j, rebound);
        }
    }

    /// <summary>Changes the shot's speed for a while. Then it finds back to its own.</summary>
    static void ChangeSpeed(Job j, ReboundWithBullet rebound)
    {
        j.Put(j.Self, new LinearSpeedChange { A = 1, T1 = 2, T2 = 0.5f, Time = 2.5f });
        j.Put(j.Self, new SpeedChange { FixValue = new FixValue(rebound.SpeedChangeValue, 0), Time = rebound.SpeedChangeBuffTime });
    }
}
