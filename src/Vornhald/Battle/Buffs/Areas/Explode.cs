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
    /// <summary>Where the enemy stands, not the shot.</summary>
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
    /// <summary>As often as its shots; otherwise once a second.</summary>
    public bool IsUseBulletDamageColdDown;
    [Sum] public float RepulseForce;

    // While it lasts.
    public float ExplodeIntervalTimer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ExplodeBuffVariable : BuffVariable<Explode>;
