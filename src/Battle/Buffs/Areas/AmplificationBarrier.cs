namespace Vornhald.Battle.Buffs;

/// <summary>Shots that cross a turning line grow.</summary>
public struct AmplificationBarrier : IHeroBuff
{
    [Sum] public FloatNumeric ScaleRatio;
    [Sum] public FloatNumeric DamageRatio;
    /// <summary>Degrees a second.</summary>
    public float RotateSpeed;
    public float Length;
    public float Duration;
    /// <summary>Seconds from the end of one barrier to the next.</summary>
    public float Interval;

    // These change while it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>The barrier of the hero.</summary>
public struct AmplificationBarrierCreateStatus { public Entity Barrier; public float Age; }

/// <summary>A shot has come near a barrier from this side.</summary>
public struct AmplificationBarrierBuffCheck { public float FromDir; }

/// <summary>A shot has grown in a barrier.</summary>
public record struct AmplificationBarrierBuff(float ScaleRatio, float DamageRatio);

sealed class AmplificationBarrierBuffSystem : BuffSystem<AmplificationBarrier>
{
    const float ScaleOfLength = 0.5f / 1.95f, OnGround = 0.1f, FlashSize = 2, OpeningTime = 0.5f;

    SpatialHash bullets = null!;

    protected override void OnCreate() => bullets = Battle.Get<Quadrants>().Bullets;

    [None<AmplificationBarrierCreateStatus, Destroy>]
    void Create(Job j, ref AmplificationBarrier buff)
    {
        if ((buff.Timer -= Dt) >= 0)
            return;
        buff.Timer = buff.Interval;
        j.Put(j.Self, new AmplificationBarrierCreateStatus
        {
            Barrier = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.AmplificationBarrier)
            {
                Position = new Vector3(HeroPos, OnGround), Scale = new Vector3(buff.Length * ScaleOfLength), IgnoreZ = true,
                LifeTime = buff.Duration,
            }),
        });
    }

    [None<Destroy>]
    void Turn(Job j, in AmplificationBarrier buff, ref AmplificationBarrierCreateStatus status)
    {
        if (!j.TryGet(status.Barrier, out LocalToWorld place) || !j.TryGet(status.Barrier, out Rotation rotation))
        {
            j.Remove<AmplificationBarrierCreateStatus>(j.Self);
            return;
        }
        j.Set(status.Barrier, new Rotation(rotation.Angle - buff.RotateSpeed * Dt * MathF.PI / 180));
        status.Age += Dt;
        float open = Math.Clamp(Math.Min(status.Age, buff.Duration - status.Age) / OpeningTime, 0, 1);
        j.Set(status.Barrier, new NonUniformScale(buff.Length * ScaleOfLength * open));
        Vector2 across = EcsMath.ToVector(rotation.Angle);
        foreach (ref readonly QuadrantData bullet in bullets.Near(place.Position, buff.Length / 2))
        {
            if (j.Has<AmplificationBarrierBuff>(bullet.Entity))
                continue;
            float side = Vector2.Dot(place.Position - bullet.Pos, across);
            if (!j.TryGet(bullet.Entity, out AmplificationBarrierBuffCheck check))
                j.Put(bullet.Entity, new AmplificationBarrierBuffCheck { FromDir = side < 0 ? -1 : 1 });
            else if (side * check.FromDir < 0)
                Strengthen(j, buff, bullet.Entity, bullet.Pos);
        }
    }

    void Strengthen(Job j, AmplificationBarrier buff, Entity bullet, Vector2 place)
    {
        if (!j.TryGet(bullet, out EquipmentData data) || !j.TryGet(bullet, out NonUniformScale scale))
            return;
        data.Atk.More(buff.DamageRatio.Value);
        data.BulletSize.More(buff.ScaleRatio.Value); // for whatever asks its number, and not its picture
        j.Set(bullet, data);
        j.Set(bullet, new NonUniformScale(scale.X * (1 + buff.ScaleRatio.Value), scale.Y * (1 + buff.ScaleRatio.Value)));
        j.Put(bullet, new AmplificationBarrierBuff(buff.ScaleRatio.Value, buff.DamageRatio.Value));
        Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.BulletAmplification)
        {
            Position = new Vector3(place, 0), Scale = new Vector3(FlashSize), IgnoreZ = true,
        });
    }
}
