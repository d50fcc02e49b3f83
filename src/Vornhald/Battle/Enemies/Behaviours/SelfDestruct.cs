namespace Vornhald.Battle.Enemies;

/// <summary>A walking bomb: near the hero, or killed, it counts down and explodes.</summary>
public struct SelfDestruct : IUnitLogic
{
    /// <summary>The ring that shows how far the explosion reaches.</summary>
    public ParticleParam RangeIndicatorParticleParam;
    /// <summary>It doesn't flash while it counts.</summary>
    public bool IsNotChangeColor;
    /// <summary>Seconds into the countdown at which the explosion is seen; 0 is at its end.</summary>
    public float BoomTime;
    public bool IsRealeseBoomParticle;
    public ParticleParam ParticleParam;
    public float Damage;
    public float Range;
    public float CountDown;
    /// <summary>Seconds at first in which nothing sets it off.</summary>
    public float SafeCountDown;
    /// <summary>-1: nearness doesn't set it off.</summary>
    public float TriggerDistance;
    public bool TriggerWhenDead;
    /// <summary>Other creatures are hit, too.</summary>
    public bool SelfDestructRound;
    public float DamageToEnemy;
    public float SelfDestructRepluse;
    /// <summary>It dies and pays its drops, instead of just going.</summary>
    public bool UseDeadLogic;
    public float Duration { get; set; }
}

/// <summary>The countdown runs.</summary>
public struct SelfDestructTriggerSession { public float Timer; }
