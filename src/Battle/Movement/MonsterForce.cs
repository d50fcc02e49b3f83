namespace Vornhald.Battle.Movement;

/// <summary>The hero draws all creatures to him, or pushes them off, in pulses.</summary>
public struct MonsterForce : IFateRule
{
    public float Around;
    /// <summary>Negative pushes.</summary>
    public float Force;
    public float Interval;
    public float Timer;
    /// <summary>A pulse is due.</summary>
    public bool IsActive;
}
