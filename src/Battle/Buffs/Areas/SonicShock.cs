namespace Vornhald.Battle.Buffs;

/// <summary>Hits send out a ring. Its ratios are of the weapon's own values.</summary>
public struct SonicShock : IBuffData
{
    [Replace] public float BulletDamageRatio;
    [Replace] public float BulletRepulseRatio;
    [Replace] public float BulletScaleRatio;
    public float RipplingDamageColdDown;
    /// <summary>Whether it begins at the enemy, and not between the two.</summary>
    public bool CreateEnemyPos;
    /// <summary>Seconds at least from one ring to the next. What bites hundreds at once would else send as many through each other.</summary>
    public float Pause;

    // This changes while it lasts.
    public float Timer;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class SonicShockBuffSystem : BuffSystem<SonicShock>
{
    [None<Destroy>]
    void Send(Job j, ref SonicShock shock, in EquipmentData data, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts,
        in ColliderShape2D shape, in NonUniformScale scale, in LocalToWorld place)
    {
        if ((shock.Timer -= Dt) > 0)
            return;
        float size = data.BulletSize.Value * shock.BulletScaleRatio;
        // A shot that pulls creatures in doesn't push their neighbours away.
        float push = j.Has<RepulseReverse>(j.Self) ? 0 : data.RepulseForce.Value * shock.BulletRepulseRatio;
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld unit))
                continue;
            Vector2 between = unit.Position - place.Position;
            float edge = shape.ShapeType == ShapeType.Circle ? shape.Radius : Math.Min(shape.Size.X, shape.Size.Y) / 2;
            Vector2 at = shock.CreateEnemyPos ? unit.Position
                : place.Position + between.Direction() * Math.Min(edge * Math.Abs(scale.X), between.Length());
            RipplingCircle.Create(j, Particles, SpriteSheetParticleValue.UltrasonicDrill, at, size, new RipplingCircle
            {
                Damage = data.Atk.Value * shock.BulletDamageRatio, Repulse = push,
                Radius = size, RipplingDamageColdDown = shock.RipplingDamageColdDown, EquipmentEntity = bullet.EquipmentEntity,
            });
            if (shock.Pause > 0)
            {
                shock.Timer = shock.Pause;
                return;
            }
        }
    }
}
