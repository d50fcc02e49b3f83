namespace Vornhald.Battle.Movement;

// The mode in which the hero runs up a lane, with a chaser behind him.

/// <summary>How the hero's run stands.</summary>
public struct ParkourState
{
    /// <summary>How far behind the chaser stays.</summary>
    public float LeadDistance;
    /// <summary>How much nearer he has to come to catch the hero.</summary>
    public float Gap;
    public const float CaughtWithin = 10;
    /// <summary>The chaser has been placed.</summary>
    public bool Init;
    public bool GameOver;
    /// <summary>Seconds since the run began.</summary>
    public float Timer;
    /// <summary>Lasting so long wins.</summary>
    public float VictoryTime;
    public Entity FireEntity;

    public readonly bool IsCaught => GameOver && Timer <= VictoryTime;
}

/// <summary>The chaser.</summary>
public struct ParkourEnemy
{
    public bool PlayKillAnim;
}

public struct ParkourObstacle
{
    /// <summary>Part of a row that the boss throws.</summary>
    public bool IsBossSkill;
}

/// <summary>Stays level with the hero.</summary>
public struct ParkourFollowPlayer
{
    public float Yoffset;
}

/// <summary>The hero breaks through obstacles unharmed.</summary>
public struct ParkourIgnoreObstacle
{
    public float Timer;
    public Entity ShieldEntity;
}

/// <summary>A prop of the run that still helps the hero, and the weapon that goes with it.</summary>
public interface IParkourPropState
{
    float Timer { get; set; }
    Entity WeaponEntity { get; }
}

public struct ParkourWildFirePropState : IParkourPropState
{
    public float Timer { get; set; }
    public Entity WeaponEntity { get; set; }
}

public struct ParkourGunPropState : IParkourPropState
{
    /// <summary>Obstacles up to here are cleared.</summary>
    public float Dis;
    public float Timer { get; set; }
    public Entity WeaponEntity { get; set; }
}

public struct ParkourArcGeneratorPropState : IParkourPropState
{
    public float Radius;
    public float Timer { get; set; }
    public Entity WeaponEntity { get; set; }
}

/// <summary>A flame that has been fitted for the run.</summary>
public struct ParkourWeaponInit;
