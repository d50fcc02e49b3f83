namespace Vornhald.Battle.Enemies;

/// <summary>When the spawner plays its animation.</summary>
public enum PlaySpawnAnimState
{
    Before,
    Meanwhile,
    None,
}

/// <summary>Brings other creatures in batches.</summary>
public struct SpawnUnit : IUnitLogic
{
    /// <summary>Behind and in front of each new creature.</summary>
    public ParticleParam BackParticleParam;
    public ParticleParam FrontParticleParam;
    /// <summary>In front of and behind the spawner at each batch.</summary>
    public ParticleParam CastFrontParticleParam;
    public ParticleParam CastBackParticleParam;
    /// <summary>One more creature in each batch.</summary>
    public Entity SpecialTemplate;
    public float PerEnemySpawnCount;
    /// <summary>Shortest and longest pause between batches.</summary>
    public Vector2 SpawnInterval;
    /// <summary>It is done after so many.</summary>
    public int SpawnMaxLimit;
    public WarningAreaType WarningAreaType;
    /// <summary>Seconds before a batch.</summary>
    public float WarningTime;
    /// <summary>From the spawner, up being where it looks.</summary>
    public Vector2 Offset;
    /// <summary>The place is measured from the hero.</summary>
    public bool RelativePlayer;
    /// <summary>The creatures stand in front of the spawner, this far away.</summary>
    public bool FaceToPlayer;
    public float DistanceToParent;
    public bool SpecialOnlySpawnOnce;
    public bool PlaySpawnAnim;
    public bool StopWhenPlay;
    public PlaySpawnAnimState PlayAnimState;
    public int AnimId;
    public float PlayAnimTime;
    public float AnimTimer;
    /// <summary>The spawner carries what it spawns.</summary>
    public bool CarryUnit;
    public bool FollowParent;
    public bool RandomLifeTime;
    public Vector2 RandomLifeRange;
    public bool AddUnitScale;
    public float AddUnitScaleRatio;
    public float Timer;
    public float CurSpawnCount;
    public bool GeneratedWarning;
    /// <summary>It works only while the hero is at a distance between these two.</summary>
    public bool GeneratedInDistance;
    public Vector2 GeneratedDis;
    public bool PlayAnimFinish;
    public bool WaitAnimFinish;
    public float Duration { get; set; }
}

/// <summary>One creature a spawner may bring.</summary>
public struct SpawnUnitTemplateData(EntityTemplate template, int weight) : IWeight
{
    public EntityTemplate Template = template;
    public int Weight { get; set; } = weight;
}

/// <summary>It spawns once it is dead.</summary>
public struct SpawnUnitWhenDead
{
    /// <summary>Only if its time ran out, not if it was killed.</summary>
    public bool OnlyLifeRunOut;
}

/// <summary>It may spawn in this frame.</summary>
public struct SpawnUnitTriggerSession;

/// <summary>Grows once.</summary>
public struct AddUnitScale { public float AddUnitScaleRatio; }
