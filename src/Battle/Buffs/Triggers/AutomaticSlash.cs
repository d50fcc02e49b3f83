namespace Vornhald.Battle.Buffs;

/// <summary>The hero slashes at enemies in front of him, with one blow or with two.</summary>
[Keep]
public struct AutomaticSlash : IBuffData
{
    /// <summary>Degrees.</summary>
    public float DetectionAngle;
    public float DetectionRadius;
    public float ColdDown;
    public float VFXRate;
    public Vector2 SingleColliderSize;
    public Vector2 SingleColliderCenter;
    public Vector2 DoubleColliderOneSize;
    public Vector2 DoubleColliderTwoSize;
    /// <summary>Degrees between the two blows.</summary>
    public float DoubleSlashAngle;
    public float DoubleSlashTimeInterval;
    /// <summary>The damage, as a part of the attack of his first weapon.</summary>
    [Sum] public float DamageRate;
    public float RepulseDistance;
    public float DamageTimeInterval;
    public float DoubleSlashPosToPlayer;
    public Vector3 SlashOffset;
    public Vector2 LeftColliderCenterPoint;
    public Vector2 RightColliderCenterPoint;

    // These change while it lasts.
    public float DoubleSlashTimer;
    public bool HasSlashFirst;
    public float Timer;
    public Vector2 TargetPosFace;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The ground that a slash strikes.</summary>
public struct SlashArea { public float Damage; public float RepulseDistance; public float DamageTimeInterval; }

sealed class AutoMaticSlashSystem : BuffSystem<AutomaticSlash>
{
    float strength;

    protected override bool Begin()
    {
        strength = WeaponStrength.Of(World, Battle.PlayerControlSystem?.DefaultWeaponEntity ?? default);
        return base.Begin();
    }

    [None<Dead, Destroy>]
    void Slash(Job j, ref AutomaticSlash buff, in Translation place, in DirectionData direction)
    {
        buff.Timer += Dt;
        if (strength == 0)
            return;
        float damage = buff.DamageRate * strength;
        Vector2 offset = new(buff.SlashOffset.X, buff.SlashOffset.Y);
        if (buff.HasSlashFirst)
        {
            if ((buff.DoubleSlashTimer -= Dt) > 0)
                return;
            buff.HasSlashFirst = false;
            StrikeAside(j, buff, damage, side: -1, ColliderShape2D.Box(buff.DoubleColliderTwoSize, buff.RightColliderCenterPoint));
            return;
        }
        if (buff.Timer < buff.ColdDown || Target(j, buff, place.XY, direction.Value) is not { } target)
            return;
        buff.Timer = 0;
        Vector2 way = (target - place.XY - offset).Direction();
        if (j.Rng().Chance(0.5f))
        {
            Strike(j, buff, damage, SpriteSheetParticleValue.AutomaticSlash01, offset, way.Angle(),
                ColliderShape2D.Box(buff.SingleColliderSize, buff.SingleColliderCenter));
            return;
        }
        (buff.HasSlashFirst, buff.DoubleSlashTimer, buff.TargetPosFace) = (true, buff.DoubleSlashTimeInterval, way);
        StrikeAside(j, buff, damage, side: 1, ColliderShape2D.Box(buff.DoubleColliderOneSize, buff.LeftColliderCenterPoint));
    }

    /// <summary>Strikes one of two blows, which cross in front of the hero.</summary>
    void StrikeAside(Job j, in AutomaticSlash buff, float damage, int side, in ColliderShape2D body) =>
        Strike(j, buff, damage, SpriteSheetParticleValue.AutomaticSlash02, buff.TargetPosFace * buff.DoubleSlashPosToPlayer,
            buff.TargetPosFace.Angle() + side * buff.DoubleSlashAngle / 2 * Constant.Degree, body);

    /// <summary>The nearest in front of the hero.</summary>
    Vector2? Target(Job j, AutomaticSlash buff, Vector2 place, Vector2 facing)
    {
        Vector2? nearest = null;
        float least = float.MaxValue;
        foreach (ref readonly QuadrantData unit in Units.Near(place, buff.DetectionRadius))
        {
            float distance = Vector2.Distance(unit.Pos, place);
            if (distance < least && j.Has<Enemy>(unit.Entity)
                && Math.Abs(EcsMath.SignedAngle(facing, unit.Pos - place)) <= buff.DetectionAngle / 2 * Constant.Degree)
                (nearest, least) = (unit.Pos, distance);
        }
        return nearest;
    }

    void Strike(Job j, in AutomaticSlash buff, float damage, SpriteSheetParticleValue look, Vector2 offset, float angle, in ColliderShape2D body)
    {
        Entity slash = Particles.Create(j, new CreateParticleEvent(look)
        {
            Position = new Vector3(offset, 0), Scale = new Vector3(buff.VFXRate), Parent = j.Self,
        });
        j.Set(slash, new Rotation(angle));
        j.Put(slash, new SlashArea { Damage = damage, RepulseDistance = buff.RepulseDistance, DamageTimeInterval = buff.DamageTimeInterval });
        TriggerBody.Arm(j, slash, body, HeroPos + offset, buff.VFXRate);
    }

    [None<Destroy>]
    void Hit(Job j, in SlashArea slash, in Buf<CollisionEvent> contacts, ref Buf<ImmuneCollision> spared)
    {
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld unit))
                continue;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = Hero, AttackerBullet = j.Self, Damage = slash.Damage, DamageColdDown = slash.DamageTimeInterval,
            });
            Vector2 away = (unit.Position - HeroPos).Direction();
            j.Append(contact.Other, ForceEvent.Over(slash.RepulseDistance, away, j.Self));
            spared.Add(new ImmuneCollision(contact, slash.DamageTimeInterval));
        }
    }
}
