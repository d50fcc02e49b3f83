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
    [Sum] public float Repel;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ChampagneWaveBuffVariable : BuffVariable<ChampagneWave>;
