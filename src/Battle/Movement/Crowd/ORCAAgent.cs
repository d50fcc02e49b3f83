namespace Vornhald.Battle.Movement;

/// <summary>A body in the crowd: others step aside for it, and it for them.</summary>
public struct ORCAAgent
{
    public Vector2 Position;
    /// <summary>Where it would go if it were alone.</summary>
    public Vector2 PrefVelocity;
    /// <summary>Where it goes.</summary>
    public Vector2 Velocity;
    public float MaxSpeed;
    public float Radius;
    /// <summary>How many seconds ahead it avoids others.</summary>
    public float TimeHorizon;
    /// <summary>Whether others walk through it, and it through them.</summary>
    public bool IgnoreQuadrant;
    /// <summary>Whether it steps aside only for the hero and its like: all others make room for both.</summary>
    public bool IsGreat;
}
