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
    [Sum] public float GenerateCount;
    [Max] public float Damage;
    public float DamageInterval;
    [Sum] public float Duration;
    /// <summary>When it ends, not when it hits.</summary>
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

public sealed class PoisonousFogBuffVariable : BuffVariable<PoisonousFog>;
