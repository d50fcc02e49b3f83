namespace Vornhald.Battle.Buffs;

/// <summary>Flies in arcs and may bounce.</summary>
public struct Parabola : IBuffData
{
    /// <summary>Pulls down, so it is negative.</summary>
    [Sum] public float G;
    /// <summary>Its speed upwards is drawn from this range.</summary>
    [Sum] public Vector2 W;
    /// <summary>Bounces, each time a little lower.</summary>
    public bool OnGroundJump;
    public bool UseMaxJumpCount;
    public int MaxJumpCount;
    /// <summary>The picture doesn't turn along the arc.</summary>
    public bool NoSpin;
    /// <summary>Appears at each bounce.</summary>
    public ParticleParam GroundParticle;
    /// <summary>Gets a new direction on the ground.</summary>
    public bool UpdateDirAfterFall;
    /// <summary>Is over on the ground.</summary>
    public bool DeadAfterFall;

    // While it lasts.
    public int GroundCountTimer;
    public float VetricalSpeed;
    public float CurrentTime;
    public bool IsInit;
    /// <summary>Seconds of this arc.</summary>
    public float T;
    public float FinalW;
    public Vector3 Pos;
    public Vector2 LaunchDirection;
    public Vector2 OldDirection;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ParabolaBuffVariable : BuffVariable<Parabola>;
