namespace Vornhald.Battle.Buffs;

/// <summary>A parasite on the hero, which bites after a while.</summary>
public struct Parasitic : IBuffData
{
    [Max] public float Damage;
    public float WaitTime;

    public Entity Creator { get; set; }
    [Min] public float Time { get; set; }
}

public struct ParasiticState
{
    /// <summary>Seconds until it bites.</summary>
    public float DamageTimer;
    public float TotalTime;
    public float Damage;
    public Entity Particle;
    public float LastDir;
}

/// <summary>The seed sits on the hero's hit-point bar, and shakes more and more before it bites.</summary>
sealed class ParasiticBuffSystem : BuffSystem<Parasitic>
{
    const float Shake = 0.1f, ShakeWidth = 0.0125f;

    [None<ParasiticState, Dead, Destroy>]
    void Plant(Job j, in Parasitic seed)
    {
        j.Put(j.Self, new ParasiticState
        {
            DamageTimer = seed.WaitTime, TotalTime = seed.WaitTime, Damage = seed.Damage, LastDir = 1,
            Particle = ShowOnBar(j, new CreateParticleEvent(SpriteSheetParticleValue.SeedParasitism)
            {
                LifeTime = seed.WaitTime, UseCustomInterval = true, CustomInterval = seed.WaitTime / 2,
            }),
        });
        j.Remove<Parasitic>(j.Self);
    }

    [None<Dead, Destroy>]
    void Grow(Job j, ref ParasiticState seed)
    {
        seed.DamageTimer -= Dt;
        if (Dt > 0 && j.TryGet(seed.Particle, out Translation place))
        {
            if (Math.Abs(place.X) > ShakeWidth)
                seed.LastDir = -Math.Sign(place.X);
            place.X += seed.LastDir * Shake * (1 - seed.DamageTimer / seed.TotalTime);
            j.Set(seed.Particle, place);
        }
        bool isProtected = j.Has<LockHp>(j.Self);
        if (seed.DamageTimer >= 0 && !isProtected)
            return;
        if (!isProtected)
        {
            ShowOnBar(j, new CreateParticleEvent(SpriteSheetParticleValue.SeedParasitismFinish));
            j.Append(j.Self, new DamageEvent { Damage = seed.Damage });
        }
        j.Add<Destroy>(seed.Particle);
        j.Remove<ParasiticState>(j.Self);
    }

    Entity ShowOnBar(Job j, CreateParticleEvent particle)
    {
        if (!j.TryGet(Hero, out LinkHpBar bar))
            return default;
        particle.Parent = bar.Entity;
        particle.Position = new Vector3(0, 0.5f, 0);
        return Particles.Create(j, particle);
    }
}
