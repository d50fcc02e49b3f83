namespace Vornhald.Battle.Movement;

// Marks that change how a unit moves, and how it looks while it does.

/// <summary>Walks through walls.</summary>
public struct IgnoreObstacles;

/// <summary>Goes where its own behaviour puts it, and only looks along its direction.</summary>
public struct IgnoreObstaclesFlipWithDirection;

/// <summary>Stands while it has no speed, instead of walking on the spot.</summary>
public struct PlayIdleAnimWhenStop;

/// <summary>Keeps one speed for the animation, however fast the unit is.</summary>
public struct WithoutAnimationSpeedControl
{
    public float AnimSpeed;
    /// <summary>Whether that has been done.</summary>
    public bool Reset;
}

/// <summary>The hero leaves no dust.</summary>
public struct DontNeedFootParticle;

/// <summary>The hero leaves a trace of his own instead of dust.</summary>
public struct UniqueFootParticle
{
    public int ParticleId;
    public Vector2 Offset;
}
