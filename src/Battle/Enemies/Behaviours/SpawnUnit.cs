namespace Vornhald.Battle.Enemies;

/// <summary>When the spawner plays its animation.</summary>
public enum PlaySpawnAnimState
{
    /// <summary>The batch waits for its end.</summary>
    Before,
    Meanwhile,
    None,
}

/// <summary>Brings other creatures in batches.</summary>
public struct SpawnUnit : IUnitLogic
{
    /// <summary>Particles behind and in front of each new creature.</summary>
    public ParticleParam BackParticleParam;
    public ParticleParam FrontParticleParam;
    /// <summary>Particles in front of and behind the spawner at each batch.</summary>
    public ParticleParam CastFrontParticleParam;
    public ParticleParam CastBackParticleParam;
    public float PerEnemySpawnCount;
    /// <summary>Shortest and longest pause between batches.</summary>
    public Vector2 SpawnInterval;
    /// <summary>How many creatures it brings at most.</summary>
    public int SpawnMaxLimit;
    public WarningAreaType WarningAreaType;
    /// <summary>Seconds before the first batch.</summary>
    public float WarningTime;
    /// <summary>Where they appear, seen from the spawner, up being where it looks.</summary>
    public Vector2 Offset;
    /// <summary>The place is measured from the hero.</summary>
    public bool RelativePlayer;
    /// <summary>The creatures stand in front of the spawner, this far away.</summary>
    public bool FaceToPlayer;
    public float DistanceToParent;
    public bool SpecialOnlySpawnOnce;
    public PlaySpawnAnimState PlayAnimState;
    /// <summary>The animation of the spawner; 0 for none.</summary>
    public int AnimId;
    /// <summary>Seconds for which the animation plays at least; 0 for the whole of it.</summary>
    public float PlayAnimTime;
    public bool StopWhenPlay;
    /// <summary>Whether it carries them until it falls.</summary>
    public bool CarryUnit;
    public bool FollowParent;
    public bool RandomLifeTime;
    public Vector2 RandomLifeRange;
    public bool AddUnitScale;
    public float AddUnitScaleRatio;
    /// <summary>Whether it works only while the hero is at a distance between these two.</summary>
    public bool GeneratedInDistance;
    public Vector2 GeneratedDis;
    public float Timer;
    public float AnimTimer;
    public int CurSpawnCount;
    public bool GeneratedWarning;
    public bool IsCasting;
    /// <summary>Whether all have come while the owner still points.</summary>
    public bool WaitAnimFinish;
    public float Duration { get; set; }
}

/// <summary>Whom a spawner brings, and where they stand. All spawners of a kind share it, so nobody may change it.</summary>
public struct SpawnUnitSource
{
    public SpawnUnitLogicVariable Value;
}

/// <summary>The creature spawns others once it is dead.</summary>
public struct SpawnUnitWhenDead
{
    /// <summary>Whether it does so only if its time ran out, not if it was killed.</summary>
    public bool OnlyLifeRunOut;
}

public class SpawnUnitLogicVariable : UnitLogicVariable<SpawnUnit>
{
    /// <summary>A creature that each batch brings besides the others.</summary>
    public EnemyParam? EnemyGuid;
    /// <summary>Each of the others is a weighted pick among these.</summary>
    public List<EnemyParam> SpawnParams = [];
    public required IEnemySpawnCenter EnemySpawnCenter;
    public required IEnemySpawnShape EnemySpawnShape;
    public required IEnemySpawnDir EnemySpawnDir;

    public override IEnumerable<EnemyParam> EnemyParams => EnemyGuid == null ? SpawnParams : [EnemyGuid, .. SpawnParams];
    public override IEnumerable<int> ParticleIds =>
    [
        Value.BackParticleParam.Id, Value.FrontParticleParam.Id, Value.CastBackParticleParam.Id, Value.CastFrontParticleParam.Id,
    ];

    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Get<SpawnUnit>(entity).Timer = Value.WarningTime;
        world.Put(entity, new SpawnUnitSource { Value = this });
    }
}

/// <summary>Brings other creatures when it dies.</summary>
public sealed class SpawnUnitWhenDeadLogicVariable : SpawnUnitLogicVariable
{
    public SpawnUnitWhenDead WhenDead;

    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Put(entity, WhenDead);
    }
}
