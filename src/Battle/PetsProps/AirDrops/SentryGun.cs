namespace Vornhald.Battle.PetsProps;

/// <summary>A turret that sprays pebbles all around, rests, and goes off with a bang in the end.</summary>
public struct SentryGun
{
    /// <summary>Seconds for which it stands, and until the next volley.</summary>
    public float Timer, FireTimer;
    public float BulletSpeed, BulletTime, Damage, Repluse;
    /// <summary>How it bursts in the end.</summary>
    public float DestoryDamage, DestoryRadius, DestoryRepluse;
    /// <summary>Where the first barrel looks, and how far it turns with each volley, in degrees.</summary>
    public float Dir, Perdir;
    /// <summary>How many shots each barrel fires.</summary>
    public int PerFrameBulletCount;
    public int GunNum;
}

public struct SentryGunBullet { public float Damage, Repluse; }

public sealed class SentryGunPropConfig : LastingPropConfig
{
    public float DurationTime;
    public SentryGun SentryGun;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-MachineGun-Active");
        var gun = battle.Particles.Create(new(SpriteSheetParticleValue.SentryGun)
        {
            Position = new(place, 0), Scale = new(1.5f), LifeTime = MathUtility.Infinity,
        });
        battle.World.Put(gun, SentryGun with { Timer = seconds });
    }
}

sealed class SentryGunSystem : CombatSystem
{
    const float Rests = 2, Muzzle = 1.5f, SparesFor = 3, FullTurn = 360;

    /// <summary>Throws by the time that has passed: in a frenzy and on fast maps that is more than a tick.</summary>
    [None<Destroy>]
    void Fire(Job j, ref SentryGun gun, in LocalToWorld place)
    {
        if ((gun.Timer -= Dt) <= 0)
        {
            Explode(j, gun, place.Position);
            return;
        }
        for (gun.FireTimer -= Dt; gun.FireTimer <= 0; gun.FireTimer += BattleClock.Tick)
        {
            Throw(j, ref gun, place.Position);
            if (gun.Dir > FullTurn)
                (gun.Dir, gun.FireTimer) = (0, gun.FireTimer + Rests);
        }
    }

    void Throw(Job j, ref SentryGun gun, Vector2 place)
    {
        gun.Dir += gun.Perdir;
        for (int i = 0; i < gun.PerFrameBulletCount; i++)
        {
            float share = (float)i / gun.PerFrameBulletCount, flown = BattleClock.Tick * (1 - share) - gun.FireTimer;
            for (int barrel = 0; barrel < gun.GunNum; barrel++)
                Shoot(j, gun, place, (gun.Dir + gun.Perdir * share + FullTurn / gun.GunNum * barrel) * Constant.Degree, flown);
        }
    }

    /// <param name="flown">Seconds since it was thrown: those of one tick have flown differently far.</param>
    void Shoot(Job j, SentryGun gun, Vector2 place, float angle, float flown)
    {
        var way = EcsMath.ToVector(angle);
        var from = place + way * (gun.BulletSpeed * flown) + new Vector2(0, Muzzle);
        var pebble = Particles.Create(j, new(SpriteSheetParticleValue.SentryGunBullet) { Position = new(from, 0), LifeTime = gun.BulletTime });
        TriggerBody.Arm(j, pebble, ColliderShape2D.Box(Vector2.One), from, size: 1);
        j.Set(pebble, new Rotation(angle));
        j.Put(pebble, new DirectionData { Value = way });
        j.Put(pebble, new SpeedData(gun.BulletSpeed));
        j.Put(pebble, new SentryGunBullet { Damage = gun.Damage, Repluse = gun.Repluse });
    }

    void Explode(Job j, SentryGun gun, Vector2 place)
    {
        foreach (ref readonly var unit in Units.Near(place, gun.DestoryRadius))
        {
            if (unit.Entity != Hero)
                j.Append(unit.Entity, new DamageEvent
                {
                    Attacker = Hero, Damage = gun.DestoryDamage, RepulseVector = unit.Pos - place, RepulseForce = gun.DestoryRepluse,
                });
        }
        Particles.Create(j, new(SpriteSheetParticleValue.Explode0) { Position = new(place, 0), Scale = new(gun.DestoryRadius) });
        j.Add<Destroy>(j.Self);
    }

    /// <summary>Strikes a creature. The pebble flies on, and spares the same one for a while.</summary>
    [None<Destroy>]
    void Hit(Job j, in SentryGunBullet pebble, in Buf<CollisionEvent> contacts, in DirectionData way)
    {
        if (contacts.Count > 0)
            j.Append(contacts[0].Other, new DamageEvent
            {
                Attacker = Hero, AttackerBullet = j.Self, Damage = pebble.Damage, RepulseVector = way.Value, RepulseForce = pebble.Repluse,
                DamageColdDown = SparesFor,
            });
    }
}
