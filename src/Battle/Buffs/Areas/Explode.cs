namespace Vornhald.Battle.Buffs;

/// <summary>The shot explodes where it hits, or where it ends.</summary>
public struct Explode : IBuffData
{
    [Keep] public ParticleParam ParticleParam;
    [Keep] public ColliderShape2D ColliderShape2D;
    [Keep] public float Scale;
    /// <summary>Blasts, one after the other.</summary>
    [Sum] public float ExplodeCount;
    [Max] public float Damage;
    public RepulseType RepulseType;
    /// <summary>Explodes when it ends, not when it hits.</summary>
    [Sum] public bool IsDestroyExplode;
    /// <summary>Flies on, and explodes again after the interval.</summary>
    [Sum] public bool NoDestroyExplode;
    public float ExplodeInterval;
    /// <summary>Whether it explodes where the enemy stands, and not the shot.</summary>
    [Sum] public bool IsSpawnEnemyPos;
    /// <summary>Explodes by itself, at the place below.</summary>
    public bool IgnoreCollisionEvent;
    public Vector3 IgnoreCollisionEventPos;
    /// <summary>The sound of a blast.</summary>
    [Keep] public string? ExplodeEventReference;
    /// <summary>Seconds until the first blast.</summary>
    public float DelayExplode;
    [Sum] public bool IsAddFireBuff;
    [Sum] public OnFire OnFire;
    [Sum] public bool IsAddVulnerableBuff;
    [Sum] public Vulnerable Vulnerable;
    [Sum] public bool isAddFirePathBuff;
    [Sum] public FirePath FirePath;
    [Sum] public bool IsAddDizzinessBuff;
    [Sum] public Dizziness Dizziness;
    /// <summary>Times the weapon's attack.</summary>
    [Sum] public bool IsUseBulletDamage;
    /// <summary>Times the size of its shots.</summary>
    [Sum] public bool IsUseBulletSize;
    /// <summary>Times its push.</summary>
    [Sum] public bool isUseRepulse;
    /// <summary>Whether it may hurt somebody again as soon as its shots may; otherwise after a second.</summary>
    public bool IsUseBulletDamageColdDown;
    [Sum] public float RepulseForce;

    // These change while it lasts.
    public float ExplodeIntervalTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>An explosion: some blasts, one after the other.</summary>
public struct ExplodeLogic
{
    public Explode Explode;
    /// <summary>The thing that exploded, and whose shot it was.</summary>
    public Entity Creator;
    public Entity Equipment;
    public float Damage;
    public float RepulseForce;
    public float DamageColdDown;
    public float ExplodeCount;
    public float Timer;

    const float ShortestDelay = 0.01f;

    /// <summary>The visited entity explodes, with the numbers of its weapon as far as the buff asks for them.</summary>
    public static Entity Create(Job j, Explode explode, EquipmentData data, Entity weapon, Vector2 place)
    {
        Entity explosion = j.Spawn();
        float size = explode.Scale * (explode.IsUseBulletSize ? data.BulletSize.Value : 1);
        j.Put(explosion, new ExplodeLogic
        {
            Explode = explode, Creator = j.Self, Equipment = weapon, ExplodeCount = explode.ExplodeCount,
            Damage = explode.Damage * (explode.IsUseBulletDamage ? data.Atk.Value : 1),
            RepulseForce = explode.RepulseForce * (explode.isUseRepulse ? data.RepulseForce.Value : 1),
            DamageColdDown = explode.IsUseBulletDamageColdDown ? data.DamageColdDown.Value : 1,
            Timer = explode.DelayExplode == 0 ? ShortestDelay : explode.DelayExplode,
        });
        j.Put(explosion, new Translation(place));
        j.Put(explosion, new NonUniformScale(size));
        j.Put(explosion, LocalToWorld.At(place, size));
        j.Put(explosion, explode.ColliderShape2D);
        j.Put(explosion, TriggerBody.Weapon);
        j.Add<Buf<CollisionEvent>>(explosion);
        if (j.TryGet(j.Self, out ExtraDamageToBossAndElite grudge))
            j.Put(explosion, grudge);
        if (explode.isAddFirePathBuff)
        {
            // The ground burns by the numbers of the weapon, as below a shot.
            j.Put(explosion, explode.FirePath with { Creator = j.Self });
            j.Put(explosion, data);
            j.Put(explosion, new EquipmentLogicData { EquipmentEntity = weapon });
            j.Put(explosion, new Rotation());
        }
        return explosion;
    }
}

[After<BrokenBuffSystem>] // only what is left of a broken shot explodes
sealed class ExplodeBuffSystem : BuffSystem<Explode>
{
    const float BetweenBlasts = 0.2f;

    /// <summary>The sound of this tick's blasts: one is enough for all.</summary>
    volatile string? sound;
    /// <summary>Where one of them was.</summary>
    Vector2 soundAt;

    protected override void Update()
    {
        base.Update();
        if (sound is not { } heard)
            return;
        Services.StartEvent(heard, soundAt);
        sound = null;
    }

    void Trigger(Job j, ref Explode explode, in EquipmentData data, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts,
        in LocalToWorld place)
    {
        bool ends = j.Has<Destroy>(j.Self);
        if (Dt == 0 && !ends || !(explode.IsDestroyExplode ? ends : contacts.Count > 0 || explode.IgnoreCollisionEvent))
            return;
        if (!explode.IsDestroyExplode && explode.NoDestroyExplode)
        {
            if ((explode.ExplodeIntervalTimer += Dt) < 0)
                return;
            explode.ExplodeIntervalTimer = -explode.ExplodeInterval;
        }
        else if (!ends && (!j.TryGet(j.Self, out Penetrate penetrate) || penetrate.Count == -1))
        {
            j.Add<Destroy>(j.Self);
        }
        Vector2 at = place.Position;
        if (explode.IgnoreCollisionEvent)
            at = new Vector2(explode.IgnoreCollisionEventPos.X, explode.IgnoreCollisionEventPos.Y);
        else if (explode.IsSpawnEnemyPos && contacts.Count > 0 && j.TryGet(contacts[0].Other, out LocalToWorld hit))
            at = hit.Position;
        ExplodeLogic.Create(j, explode, data, bullet.EquipmentEntity, at);
    }

    [None<Destroy>]
    void Blast(Job j, ref ExplodeLogic explosion, in NonUniformScale scale, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        if ((explosion.Timer -= Dt) > 0)
            return;
        explosion.Timer = BetweenBlasts;
        ref readonly Explode explode = ref explosion.Explode;
        Particles.Create(j, new CreateParticleEvent(explode.ParticleParam)
        {
            Position = new Vector3(place.Position, 0), Scale = new Vector3(scale.X, scale.Y, 1),
        });
        foreach (CollisionEvent contact in contacts.Span)
            Hit(j, explosion, contact.Other, place.Position);
        if (!string.IsNullOrEmpty(explode.ExplodeEventReference))
            (soundAt, sound) = (place.Position, explode.ExplodeEventReference);
        if (--explosion.ExplodeCount <= 0)
            j.Add<Destroy>(j.Self);
    }

    void Hit(Job j, in ExplodeLogic explosion, Entity unit, Vector2 place)
    {
        if (!j.TryGet(unit, out LocalToWorld target))
            return;
        j.Append(unit, new DamageEvent
        {
            Attacker = explosion.Equipment, Damage = explosion.Damage,
            // The shot is mostly gone by now, and its grudge with it.
            AttackerBullet = j.Has<ExtraDamageToBossAndElite>(j.Self) ? j.Self : explosion.Creator,
            // A shot that flies on mustn't spare whoever its blast has hit.
            DamageColdDown = explosion.Explode.NoDestroyExplode ? 0 : explosion.DamageColdDown, RepulseForce = explosion.RepulseForce,
            RepulseVector = explosion.Explode.RepulseType switch
            {
                RepulseType.BulletPos => (target.Position - place).Direction(),
                RepulseType.PlayerPos => (target.Position - HeroPos).Direction(),
                _ => default,
            },
        });
        if (explosion.Explode.IsAddFireBuff)
            j.Give(unit, explosion.Explode.OnFire with { Creator = explosion.Equipment });
        if (explosion.Explode.IsAddVulnerableBuff)
            j.Give(unit, explosion.Explode.Vulnerable with { Creator = j.Self });
        if (explosion.Explode.IsAddDizzinessBuff)
            j.Give(unit, explosion.Explode.Dizziness with { Creator = j.Self });
    }
}
