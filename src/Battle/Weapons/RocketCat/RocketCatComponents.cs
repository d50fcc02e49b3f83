namespace Vornhald.Battle.Weapons;

public struct RocketCatEquipment : IEquipment
{
    /// <summary>Size of the light on the ground, for each unit that it is away from the cat.</summary>
    public float HeadLightSize;
}

/// <summary>A rocket.</summary>
public struct RocketCatLogic : IEquipmentLogic
{
    /// <summary>Where it will end. A red rocket knows only where it was launched, until it comes down.</summary>
    public Vector2 TargetPos;
    /// <summary>Seconds until it flies straight at its target.</summary>
    public float RotationTotalTime;
    public int Stage;
}

/// <summary>What the cat is up to, which is the weapon itself.</summary>
public struct RocketCatBehavior
{
    public Entity Sprite, Rocket, Light, LightTarget;
    public bool IsRunning;
    public bool Attacks;
    /// <summary>Seconds since it began or stopped attacking.</summary>
    public float BehaviorTimer;
    /// <summary>Seconds since it last began to attack.</summary>
    public float ShootColdDownTimer;
    /// <summary>Seconds until it changes its mind about where to go.</summary>
    public float DecisionTime;
    public Vector2 TargetDir;
    public bool IsChasePlayerState;
}

/// <summary>
/// Red: A is the age at which a rocket is out of sight, B the seconds that its crater stays. Green: B is how far it strays
/// from the hero, compared with other cats. Gold: B is how long its rockets lie about, in cool-downs.
/// </summary>
public sealed class RocketCatLogicVariable : WeaponLogicVariable<RocketCatEquipment>;
