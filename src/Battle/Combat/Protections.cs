namespace Vornhald.Battle.Combat;

// Upgrades put these on the hero to change how he is hurt and healed.

/// <summary>Multiplies healing, but not leeched life.</summary>
[FormerKind("TreatDoubleEntry")]
public struct TreatmentEffect : IFateRule { public float Ratio; }

/// <summary>Lets every heal hurt the creatures around.</summary>
public struct HealingToDamage : IFateRule
{
    public float Radio;
    public float Around;
    public ParticleParam ParticleParam;
}

/// <summary>No healing while a creature is near.</summary>
public struct HealingNullify : IFateRule { public float Around; }

/// <summary>No regeneration and no healing.</summary>
public struct BanHpCure;

/// <summary>An invulnerable moment neither protects nor lasts.</summary>
public struct BanLockHp;

/// <summary>The hero's hits are never critical.</summary>
public struct BanCritical : IFateRule;

/// <summary>Deaths give no experience.</summary>
public struct NoExpDrop : IFateRule;

/// <summary>A layer of a shield. The last one stands in front.</summary>
public struct ShieldEvent
{
    public float Hp;
    public Entity Particle;
    public float Size;
}

/// <summary>A shield broke: its shock wave is due.</summary>
public struct ReleaseShieldBreakShockWave;

/// <summary>Heals a badly hurt hero who wasn't hit for a while.</summary>
public struct EmergencyTreatment
{
    public float HpMaxRatio;
    [GoesOn] public float Timer;
    public float MaxTime;
    public float AddValue;
}

/// <summary>Makes all hits critical while the hero is badly hurt.</summary>
public struct CritWhenLowHp : IFateRule
{
    public float LowHpRatio;
}

/// <summary>A hit makes the hero run.</summary>
public struct SpeedUpWhenHurt : IFateRule
{
    public float SpeedUpTime;
    public float SpeedUpRatio;
}

/// <summary>The hero of the first, guided battle: can't die.</summary>
public struct Beginner;

/// <summary>The hero falls apart instead of dying, and may gather himself again.</summary>
[GoesOn]
public struct SelfAssemblyState
{
    /// <summary>How many of his parts he has gathered.</summary>
    [GoesOn] public int Found;
    public float AssemblyDistance;
    public int AnimId;
    public float LockValue;
    public float AddSpeedRatio;
    public float WaveRadius;
    public float DizzinessTime;

    /// <summary>The ability as it was, so that he can do it once more.</summary>
    public readonly SelfAssembly Again => new()
    {
        LockValue = LockValue, AssemblyDistance = AssemblyDistance, AddSpeedRatio = AddSpeedRatio, AnimId = AnimId,
        WaveRadius = WaveRadius, DizzinessTime = DizzinessTime, Time = MathUtility.Infinity,
    };
}

/// <summary>The hero is whisked away from a deadly hit.</summary>
public struct ShortDistanceTransporting;
