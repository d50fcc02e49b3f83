namespace Vornhald.Battle.Buffs;

/// <summary>Marked enemies throw needles when they are hurt; whoever touches them is marked, too.</summary>
[Keep]
public struct ShootNeedling : IBuffData
{
    public bool Penetrate;
    public ColliderShape2D ColliderShape2D;
    [Sum] public float Damage;
    /// <summary>Seconds until a needle can hurt the same one again.</summary>
    public float DamageDuration;
    public float SpeedValue;
    public float Size;
    /// <summary>Seconds a needle lasts.</summary>
    public float Duration;
    /// <summary>Seconds for which a mark lasts that was passed on.</summary>
    public float BuffDuration;
    /// <summary>Seconds from one needle to the next.</summary>
    public float OnDamageDuration;

    // These change while it lasts.
    public bool Init;
    [Reset] public float OnDamageDurationTimer;
    [Reset] public Entity Tag;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

/// <summary>How a needle flies.</summary>
public struct ShootNeedlingLogic
{
    public bool Penetrate;
    public Entity Weapon, SourceEntity;
    public float Damage;
    public float DamageColdDawn;
}

sealed class ShootNeedlingBuffSystem : BuffSystem<ShootNeedling>
{
    const float AboveHead = 0.2f, InFront = -0.1f;

    void Mark(Job j, in ShootNeedling buff, in EquipmentLogicData shot, in Buf<CollisionEvent> contacts)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (j.Has<Enemy>(contact.Other))
                j.Give(contact.Other, buff with { Creator = shot.EquipmentEntity, Time = buff.BuffDuration });
        }
    }

    [All<Enemy>, None<Dead, Destroy>]
    void Answer(Job j, ref ShootNeedling mark, in Buf<DamageEvent> hits, in BoneData bones, in LocalToWorld place)
    {
        mark.OnDamageDurationTimer = mark.Init ? mark.OnDamageDurationTimer + Dt : mark.OnDamageDuration;
        mark.Init = true;
        if (Dt == 0 || mark.OnDamageDurationTimer < mark.OnDamageDuration || !IsHurt(j, hits))
            return;
        mark.OnDamageDurationTimer = 0;
        if (mark.Tag.IsNull)
        {
            mark.Tag = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.ThornSign)
            {
                Position = new Vector3(bones.HeadPos.X, bones.HeadPos.Y + AboveHead, InFront), Scale = new Vector3(mark.Size),
                Parent = j.Self, IgnoreZ = true, LifeTime = mark.Time,
            });
        }
        Shoot(j, mark, place.Position, j.Rng().NextFloat(MathF.Tau));
    }

    /// <summary>Needles make no needles.</summary>
    static bool IsHurt(Job j, in Buf<DamageEvent> hits)
    {
        foreach (ref readonly DamageEvent hit in hits.Span)
        {
            if (!j.Has<ShootNeedlingLogic>(hit.AttackerBullet))
                return true;
        }
        return false;
    }

    void Shoot(Job j, ShootNeedling mark, Vector2 place, float angle)
    {
        Entity needle = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.Thorn)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(mark.Size), IgnoreZ = true, LifeTime = mark.Duration,
        });
        j.Set(needle, new Rotation(angle));
        j.Put(needle, new DirectionData { Value = EcsMath.ToVector(angle) });
        j.Put(needle, new SpeedData { BasicValue = mark.SpeedValue });
        j.Put(needle, new ShootNeedlingLogic
        {
            Penetrate = mark.Penetrate, Weapon = mark.Creator, SourceEntity = j.Self, Damage = mark.Damage, DamageColdDawn = mark.DamageDuration,
        });
        TriggerBody.Arm(j, needle, mark.ColliderShape2D, place, mark.Size);
    }

    [None<Destroy>]
    void Hit(Job j, in ShootNeedlingLogic needle, in DirectionData direction, in Buf<CollisionEvent> contacts)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (contact.Other == needle.SourceEntity)
                continue;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = needle.Weapon, AttackerBullet = j.Self, RepulseVector = direction.Value,
                Damage = needle.Damage, DamageColdDown = needle.DamageColdDawn,
            });
            if (!needle.Penetrate)
                j.Add<Destroy>(j.Self);
        }
    }
}
