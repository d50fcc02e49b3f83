namespace Vornhald.Battle.Buffs;

/// <summary>Fog rises where the shot hits, or where it ends.</summary>
[Keep]
public struct PoisonousFog : IBuffData
{
    public ParticleParam AppearParticleParam;
    public ParticleParam LoopParticleParam;
    public ParticleParam DisappearParticleParam;
    public ColliderShape2D ColliderShape2D;
    public float Scale;
    /// <summary>The size to which it grows; 0 for no growth.</summary>
    public float FinallyScale;
    [Sum] public float GenerateCount;
    [Max] public float Damage;
    public float DamageInterval;
    [Sum] public float Duration;
    /// <summary>Whether it comes when the shot ends, and not when it hits.</summary>
    [Replace] public bool IsDestroyGenerate;
    [Sum] public bool IsAddOnPoisonedBuff;
    [Sum] public OnPoisoned OnPoisoned;
    [Sum] public bool IsAddVulnerableBuff;
    [Sum] public Vulnerable Vulnerable;
    /// <summary>Times the weapon's attack.</summary>
    [Sum] public bool IsUseBulletDamage;
    /// <summary>Times the size of its shots.</summary>
    [Sum] public bool IsUseBulletSize;
    /// <summary>Times their life.</summary>
    [Sum] public bool IsUseBulletDuration;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

/// <summary>A cloud.</summary>
public struct PoisonousFogLogic
{
    public PoisonousFog Fog;
    public Entity Creator;
    public float Damage;
    public float DamageTimer;
    public float SizeAdd, FinallySizeAdd;
    public float Timer, Duration;
}

sealed class PoisonousFogBuffSystem : BuffSystem<PoisonousFog>
{
    [None<Rebound>]
    void Release(Job j, in PoisonousFog fog, in EquipmentLogicData bullet, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        bool ends = j.Has<Destroy>(j.Self);
        if (fog.IsDestroyGenerate ? !ends : contacts.Count == 0)
            return;
        if (!ends && (!j.TryGet(j.Self, out Penetrate penetrate) || penetrate.Count == -1))
            j.Add<Destroy>(j.Self);
        bool hasWeapon = j.TryGet(fog.Creator, out EquipmentData weapon);
        float Factor(bool wanted, in FloatNumeric stat) => hasWeapon && wanted ? stat.Value : 1;
        float size = fog.Scale * Factor(fog.IsUseBulletSize, weapon.BulletSize);
        var cloud = new PoisonousFogLogic
        {
            Fog = fog, Creator = bullet.EquipmentEntity, Damage = fog.Damage * Factor(fog.IsUseBulletDamage, weapon.Atk),
            SizeAdd = size, FinallySizeAdd = fog.FinallyScale > 0 ? size * fog.FinallyScale / fog.Scale : size,
            Duration = fog.Duration * Factor(fog.IsUseBulletDuration, weapon.BulletDuration),
        };
        Rng random = j.Rng();
        for (int i = 0; i < fog.GenerateCount; i++)
            Rise(j, cloud, place.Position + (i == 0 ? Vector2.Zero : EcsMath.ToVector(random.NextFloat(MathF.Tau))));
    }

    void Rise(Job j, in PoisonousFogLogic cloud, Vector2 place)
    {
        ref readonly PoisonousFog fog = ref cloud.Fog;
        Entity particle = Particles.Create(j, new CreateParticleEvent(fog.AppearParticleParam)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(cloud.SizeAdd),
        });
        float coming = Particles[fog.AppearParticleParam.Id].LifeTime, going = Particles[fog.DisappearParticleParam.Id].LifeTime;
        j.Add<Buf<ParticleSequence>>(particle);
        j.Append(particle, new ParticleSequence(fog.LoopParticleParam, Math.Max(Dt, cloud.Duration - coming - going)));
        j.Append(particle, new ParticleSequence(fog.DisappearParticleParam));
        j.Put(particle, cloud);
        j.Put(particle, LocalToWorld.At(place, cloud.SizeAdd));
        j.Put(particle, fog.ColliderShape2D);
        j.Put(particle, TriggerBody.Weapon);
        j.Add<Buf<CollisionEvent>>(particle);
    }

    [None<Destroy>]
    void Grow(ref PoisonousFogLogic cloud, ref NonUniformScale scale)
    {
        cloud.Timer += Dt;
        scale = new NonUniformScale(float.Lerp(cloud.SizeAdd, cloud.FinallySizeAdd, Math.Min(cloud.Timer / cloud.Duration, 1)));
    }

    [None<Destroy>]
    void Poison(Job j, ref PoisonousFogLogic cloud, in Buf<CollisionEvent> contacts)
    {
        if (!IsDue(ref cloud.DamageTimer, cloud.Fog.DamageInterval))
            return;
        foreach (CollisionEvent contact in contacts.Span)
        {
            j.Append(contact.Other, new DamageEvent { Attacker = cloud.Creator, Damage = cloud.Damage });
            if (cloud.Fog.IsAddOnPoisonedBuff)
                j.Give(contact.Other, cloud.Fog.OnPoisoned with { Creator = cloud.Creator });
            if (cloud.Fog.IsAddVulnerableBuff)
                j.Give(contact.Other, cloud.Fog.Vulnerable with { Creator = j.Self });
        }
    }
}
