namespace Vornhald.Battle.Buffs;

/// <summary>The shot sends out ripples as it flies. Their ratios are of the weapon's own values.</summary>
public struct Rippling : IBuffData
{
    [Replace] public float Interval;
    [Replace] public float BulletDamageRatio;
    [Replace] public float BulletRepulseRatio;
    [Replace] public float BulletSpeedToRadiusRatio;
    [Replace] public float SpreadSpeed;
    public float RipplingDamageColdDown;
    /// <summary>The body for shots that have none.</summary>
    public ColliderShape2D ColliderShape;

    // These change while it lasts.
    public float Timer;
    public bool Init;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>Sends out the ripples, and runs the rings of everybody.</summary>
sealed class RipplingBuffSystem : BuffSystem<Rippling>
{
    [None<Destroy>]
    void Send(Job j, ref Rippling ripples, in EquipmentData data, in EquipmentLogicData bullet, in NonUniformScale scale,
        in LocalToWorld place)
    {
        if (!ripples.Init)
            (ripples.Init, ripples.Timer) = (true, ripples.Interval);
        if ((ripples.Timer -= Dt) >= 0)
            return;
        ripples.Timer = ripples.Interval;
        Vector2 size = j.TryGet(j.Self, out ColliderShape2D own) ? own.Size : ripples.ColliderShape.Size;
        float reach = MathF.Sqrt(Math.Abs(data.BulletSpeed.Value)) * MathF.Sqrt(Math.Abs(scale.X)) * size.X * size.Y;
        RipplingCircle.Create(j, Particles, SpriteSheetParticleValue.ShockWave, place.Position, 1, new RipplingCircle
        {
            Damage = data.Atk.Value * ripples.BulletDamageRatio, Repulse = data.RepulseForce.Value * ripples.BulletRepulseRatio,
            MaxRadius = ripples.BulletSpeedToRadiusRatio * reach, Radius = 1, Speed = ripples.SpreadSpeed,
            RipplingDamageColdDown = ripples.RipplingDamageColdDown, EquipmentEntity = bullet.EquipmentEntity,
        });
    }

    [None<Destroy>]
    void Spread(Job j, ref RipplingCircle circle, ref NonUniformScale scale, ref SpriteColor color)
    {
        if (circle.Speed == 0)
            return;
        if (circle.Radius > circle.MaxRadius)
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        float growth = circle.Speed * Dt;
        circle.Radius += growth;
        scale.XY += new Vector2(growth);
        color.BasicColor.W = Math.Max(0, color.BasicColor.W - growth / (circle.MaxRadius - 1));
    }

    [None<Destroy>]
    void Hit(Job j, in RipplingCircle circle, in Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> spared, in LocalToWorld place)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld unit))
                continue;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = circle.EquipmentEntity, AttackerBullet = j.Self,
                Damage = circle.Damage, DamageColdDown = circle.RipplingDamageColdDown,
                RepulseForce = circle.Repulse, RepulseVector = (unit.Position - place.Position).Direction(),
            });
            spared.Add(new ImmuneCollision(contact, circle.RipplingDamageColdDown));
        }
    }
}
