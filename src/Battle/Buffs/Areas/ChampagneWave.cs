namespace Vornhald.Battle.Buffs;

/// <summary>Waves go out that make drunk. Most values are times those of the weapon.</summary>
public struct ChampagneWave : IBuffData
{
    public bool GenerateOnlyOnCollision;
    public bool OnlyGenerateOnce;
    public ParticleParam ParticleStartParam;
    /// <summary>Seconds until a wave hurts.</summary>
    public float StartNeedTime;
    public ParticleParam ParticleContinueParam;
    public ParticleParam ParticleEndParam;
    public bool IsChangeRotation;
    [Sum] public float DrunkAdd;
    [Sum] public float DrunkDuration;
    public ColliderShape2D Collider;
    [Sum] public float Damage;
    [Sum] public float DamageInterval;
    public float Duration;
    [Sum] public float Size;
    /// <summary>X goes ahead, Y aside.</summary>
    public Vector2 Offset;
    /// <summary>How far it rolls in a second.</summary>
    public float Speed;
    [Sum] public float Repel;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A wave, with the numbers its weapon had.</summary>
public struct ChampagneBulletData
{
    public ChampagneWave Wave;
    public EquipmentData EquipmentData;
    public Entity Attacker;
    public float Timer;
    public ChampagneStage Stage;
}

public enum ChampagneStage
{
    /// <summary>The wave comes up, and doesn't hurt yet.</summary>
    Start,
    Continue,
    End,
}

/// <summary>How much champagne a creature has had.</summary>
public struct ChampagneDrunkData { public float CurrentDrunkValue; }

sealed class ChampagneWaveBuffSystem : BuffSystem<ChampagneWave>
{
    const float EndShare = 0.9f, Limit = 100;
    static readonly Drunk drunk = new() { DamageAdd = 0.5f, SpeedDown = -0.5f, Interval = new Vector2(0.5f, 1.5f) };

    [None<Destroy>]
    void Break(Job j, in ChampagneWave wave, in Buf<CollisionEvent> contacts, in DirectionData direction, in EquipmentData weapon,
        in LocalToWorld place)
    {
        if (!wave.GenerateOnlyOnCollision || contacts.Count == 0)
            return;
        Pour(j, wave, weapon, direction.Value.Angle(), place.Position - weapon.EmissionPosOffset); // where it struck
        if (wave.OnlyGenerateOnce)
            j.Remove<ChampagneWave>(j.Self);
    }

    [All<ChampagneWaveLaunchLine>, None<Destroy>]
    void Launch(Job j, in ChampagneWave wave, in Buf<GenerateJob> shots, in EquipmentData weapon, in LocalToWorld place)
    {
        if (!wave.GenerateOnlyOnCollision && shots.Count > 0 && (!wave.OnlyGenerateOnce || shots[0].CurrentCount == 0))
            Pour(j, wave, weapon, shots[0].CurrentAngle, place.Position);
    }

    void Pour(Job j, in ChampagneWave wave, in EquipmentData weapon, float angle, Vector2 place)
    {
        Vector2 ahead = EcsMath.ToVector(angle);
        Vector2 at = place + weapon.EmissionPosOffset + ahead * wave.Offset.X + ahead.Left() * wave.Offset.Y;
        float size = wave.Size * weapon.BulletSize.Value;
        Entity puddle = Particles.Create(j, new CreateParticleEvent(wave.ParticleStartParam)
        {
            Position = new Vector3(at, at.Y * Constant.YRatio), Scale = new Vector3(size), IgnoreZ = true, LifeTime = MathUtility.Infinity,
        });
        if (wave.IsChangeRotation)
            j.Set(puddle, new Rotation(angle));
        if (wave.Speed > 0)
        {
            j.Put(puddle, new DirectionData { Value = ahead });
            j.Put(puddle, new SpeedData { BasicValue = wave.Speed });
        }
        j.Put(puddle, new ChampagneBulletData
        {
            Wave = wave, EquipmentData = weapon,
            Attacker = j.TryGet(j.Self, out EquipmentLogicData shot) ? shot.EquipmentEntity : j.Self, // a bottle is gone when its puddle kills
        });
        TriggerBody.Arm(j, puddle, wave.Collider, at, size);
    }

    [None<Destroy>]
    void Flow(Job j, ref ChampagneBulletData puddle, ref SpriteSheetParticleData look)
    {
        puddle.Timer += Dt;
        float age = puddle.Timer / (puddle.Wave.Duration * puddle.EquipmentData.BulletDuration.Value);
        if (age >= 1)
            j.Add<Destroy>(j.Self);
        else if (age >= EndShare && puddle.Stage != ChampagneStage.End)
            Show(ref puddle, ref look, ChampagneStage.End, puddle.Wave.ParticleEndParam);
        else if (puddle.Timer >= puddle.Wave.StartNeedTime && puddle.Stage == ChampagneStage.Start)
            Show(ref puddle, ref look, ChampagneStage.Continue, puddle.Wave.ParticleContinueParam);
    }

    void Show(ref ChampagneBulletData puddle, ref SpriteSheetParticleData look, ChampagneStage stage, in ParticleParam particle) =>
        (puddle.Stage, look) = (stage, Particles[particle.Id] with { LifeTime = MathUtility.Infinity });

    [None<Destroy>]
    void Soak(Job j, in ChampagneBulletData puddle, in Buf<CollisionEvent> contacts, in LocalToWorld place)
    {
        if (puddle.Stage == ChampagneStage.Start)
            return;
        ref readonly ChampagneWave wave = ref puddle.Wave;
        float pause = wave.DamageInterval * puddle.EquipmentData.DamageColdDown.Value;
        foreach (CollisionEvent contact in contacts.Span)
        {
            if (!j.TryGet(contact.Other, out LocalToWorld unit))
                continue;
            j.Append(contact.Other, new DamageEvent
            {
                Attacker = puddle.Attacker, AttackerBullet = j.Self, Damage = wave.Damage * puddle.EquipmentData.Atk.Value, DamageColdDown = pause,
                RepulseVector = (unit.Position - place.Position).Direction(), RepulseForce = wave.Repel * puddle.EquipmentData.RepulseForce.Value,
            });
            if (j.Has<Drunk>(contact.Other))
                continue;
            float had = j.TryGet(contact.Other, out ChampagneDrunkData data) ? data.CurrentDrunkValue : 0;
            had += wave.DrunkAdd * pause;
            if (had >= Limit)
            {
                j.Give(contact.Other, drunk with { Creator = j.Self, Time = wave.DrunkDuration });
                had = 0;
            }
            j.Put(contact.Other, new ChampagneDrunkData { CurrentDrunkValue = had });
        }
    }
}
