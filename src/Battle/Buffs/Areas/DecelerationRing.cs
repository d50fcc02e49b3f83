namespace Vornhald.Battle.Buffs;

/// <summary>A ring around the hero slows enemies.</summary>
public struct DecelerationRing : IHeroBuff
{
    [Sum] public FloatNumeric Radius;
    /// <summary>Negative slows.</summary>
    [Sum] public FloatNumeric Ratio;
    public float Duration;
    /// <summary>Seconds from the end of one ring to the next.</summary>
    public float Interval;

    // These change while it lasts.
    public float Timer;
    public float ImposeDecelerationTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The ring of the hero.</summary>
public struct DecelerationRingCreateStatus { public Entity Ring; public float Age; }

sealed class DecelerationRingBuffSystem : BuffSystem<DecelerationRing>
{
    const float BetweenPulses = 0.5f, Lasts = 0.6f, Start = 0.01f, OnGround = 0.1f;

    [None<DecelerationRingCreateStatus, Destroy>]
    void Create(Job j, ref DecelerationRing buff)
    {
        if ((buff.Timer -= Dt) >= 0)
            return;
        buff.Timer = buff.Interval;
        j.Put(j.Self, new DecelerationRingCreateStatus
        {
            Ring = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.DecelerationRing)
            {
                Position = new Vector3(HeroPos, OnGround), Scale = new Vector3(Start), IgnoreZ = true, LifeTime = buff.Duration,
            }),
        });
    }

    [None<Destroy>]
    void Slow(Job j, ref DecelerationRing buff, ref DecelerationRingCreateStatus status)
    {
        if (!j.TryGet(status.Ring, out LocalToWorld place))
        {
            j.Remove<DecelerationRingCreateStatus>(j.Self);
            return;
        }
        status.Age = Math.Min(1, status.Age + Dt);
        j.Set(status.Ring, new NonUniformScale(Start + (2 * buff.Radius.Value - Start) * status.Age));
        if ((buff.ImposeDecelerationTimer -= Dt) > 0)
            return;
        buff.ImposeDecelerationTimer = BetweenPulses;
        foreach (ref readonly QuadrantData unit in Units.Near(place.Position, buff.Radius.Value))
        {
            if (!j.Has<Enemy>(unit.Entity))
                continue;
            // The slowness that this ring brings is renewed until they are out of it, but another one is left alone.
            bool isOwn = j.TryGet(unit.Entity, out SpeedChange present) && present.Creator == j.Self;
            j.Give(unit.Entity, new SpeedChange { FixValue = new FixValue(buff.Ratio.Value, 0), Creator = j.Self, Time = Lasts }, anew: isOwn);
        }
    }
}
