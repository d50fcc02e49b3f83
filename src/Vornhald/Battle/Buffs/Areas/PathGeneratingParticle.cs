namespace Vornhald.Battle.Buffs;

/// <summary>The shot leaves particles on its way.</summary>
public struct PathGeneratingParticle : IBuffData
{
    /// <summary>The weapon leaves them itself.</summary>
    public bool CustomControlInvoke;
    public float Interval;
    public float Duration;
    public ParticleParam ParticleParam;
    /// <summary>Times the size of the shots.</summary>
    public float SizeScaleRatio;
    /// <summary>They don't turn with the shot.</summary>
    public bool IsNoDirRotate;
    /// <summary>They explode.</summary>
    public bool ExplodeJudge;
    public Explode Explode;
    public float ExplodeTriggerTime;
    public ParticleParam DestroyParticleParam;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class PathGeneratingParticleVariable : BuffVariable<PathGeneratingParticle>;
