namespace Vornhald.Battle.Buffs;

/// <summary>Rockets come down on a place behind the hero.</summary>
[Keep]
public struct RocketBombingZone : IBuffData
{
    public float BombingZoneColdDown;
    /// <summary>Degrees of the sector it lies in.</summary>
    public float DetectionAngle;
    public float DetectionRadius;
    public float BombingZoneRadius;
    public float BombingZoneLifeTime;
    public float WarningTime;
    public int BombingTimesPerSecond;
    /// <summary>How far above their goal the rockets appear.</summary>
    public float RocketBornPos;
    public float RocketReachTime;
    public float RocketBombRadius;
    public SpriteSheetParticleValue BombEffect;
    public float BombingZoneRate;
    public float DamageRate;
    public float ForceRate;

    // These change while it lasts.
    public float BombingZoneColdDownTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A place on which rockets come down.</summary>
public struct BombingZone
{
    public RocketBombingZone Buff;
    public float Age;
    public bool IsOpen;
}

/// <summary>A rocket that falls.</summary>
public struct RocketBomb
{
    public RocketBombingZone Buff;
    public float Timer;
}

/// <summary>A rocket has gone off here.</summary>
public struct BombDoDamageArea
{
    public float DamageRate;
    public float ForceRate;
}

sealed class RocketBombingZoneBuffSystem : BuffSystem<RocketBombingZone>
{
    const float Once = 999;

    float strength, attack;
    bool isFrenzied;

    protected override bool Begin()
    {
        bool begins = base.Begin();
        isFrenzied = World.Has<FanaticismStatus>(Hero);
        Entity own = Battle.PlayerControlSystem?.DefaultWeaponEntity ?? default;
        strength = WeaponStrength.Of(World, own);
        attack = World.TryGet(own, out EquipmentData weapon) ? strength * weapon.Atk.BasicValue : 0;
        return begins;
    }

    [All<FanaticismStatus>]
    void Mark(Job j, ref RocketBombingZone buff, in LocalToWorld hero)
    {
        if ((buff.BombingZoneColdDownTimer -= Dt) > 0)
            return;
        buff.BombingZoneColdDownTimer = buff.BombingZoneColdDown;
        Vector2 steering = Services.Control.JoyStickValue;
        float angle = steering == default ? 360 : buff.DetectionAngle;
        Rng random = j.Rng();
        Vector2 place = hero.Position + RandomPoint(ref random, buff.DetectionRadius, angle, -steering);
        Entity zone = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.RocketBombAreaWarning)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(buff.BombingZoneRate), LifeTime = buff.BombingZoneLifeTime,
        });
        j.Put(zone, new BombingZone { Buff = buff });
    }

    /// <summary>A point in a square around the middle, as far as it lies in the sector.</summary>
    static Vector2 RandomPoint(ref Rng random, float reach, float angle, Vector2 direction)
    {
        for (int i = 0; i < 100; i++)
        {
            var point = new Vector2(random.NextFloat(-reach, reach), random.NextFloat(-reach, reach));
            if (angle >= 360 || Math.Abs(EcsMath.SignedAngle(direction, point)) <= angle / 360 * MathF.PI)
                return point;
        }
        return default;
    }

    [None<Destroy>]
    void Bomb(Job j, ref BombingZone zone, ref SpriteSheetParticleData look, in LocalToWorld place)
    {
        if (!isFrenzied)
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        zone.Age += Dt;
        if (zone.Age < zone.Buff.WarningTime)
            return;
        if (!zone.IsOpen)
        {
            zone.IsOpen = true;
            look = Particles[(int)SpriteSheetParticleValue.RocketBombAreaZone] with { LifeTime = look.LifeTime - look.CurrentTime };
        }
        Rng random = j.Rng();
        if (!random.Chance(zone.Buff.BombingTimesPerSecond * Dt))
            return;
        Vector2 start = place.Position + RandomPoint(ref random, zone.Buff.BombingZoneRadius, 360, default);
        start.Y += zone.Buff.RocketBornPos;
        Entity rocket = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.RocketCatBasicWeapon)
        {
            Position = new Vector3(start, 0), LifeTime = MathUtility.Infinity,
        });
        j.Set(rocket, new Rotation(MathF.PI));
        j.Put(rocket, new RocketBomb { Buff = zone.Buff });
    }

    [None<Destroy>]
    void Fall(Job j, ref RocketBomb rocket, ref Translation place)
    {
        ref readonly RocketBombingZone buff = ref rocket.Buff;
        place.Y -= Dt * buff.RocketBornPos / buff.RocketReachTime;
        if ((rocket.Timer += Dt) < buff.RocketReachTime)
            return;
        Entity impact = Particles.Create(j, buff.BombEffect, place.XY);
        j.Put(impact, new BombDoDamageArea { DamageRate = buff.DamageRate, ForceRate = buff.ForceRate });
        TriggerBody.Arm(j, impact, ColliderShape2D.Circle(buff.RocketBombRadius), place.XY, 1);
        j.Add<Destroy>(j.Self);
    }

    /// <summary>Hurts whom the rocket has hit, as strongly as the upgrades have made the hero's first weapon.</summary>
    void Hurt(Job j, in BombDoDamageArea area, in Buf<CollisionEvent> contacts)
    {
        if (strength == 0)
            return;
        foreach (CollisionEvent contact in contacts.Span)
        {
            Vector2 way = j.TryGet(contact.Other, out LocalToWorld unit) ? (unit.Position - HeroPos).Direction() : default;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = j.Self, AttackerBullet = j.Self, Damage = strength * area.DamageRate, DamageColdDown = Once,
            });
            j.Append(contact.Other, ForceEvent.Over(area.ForceRate * attack, way, j.Self));
        }
    }
}
