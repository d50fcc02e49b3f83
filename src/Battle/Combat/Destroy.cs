namespace Vornhald.Battle.Combat;

/// <summary>The entity goes at the end of the next tick; everything else leaves it alone.</summary>
public struct Destroy;

/// <summary>An entity that ends by itself.</summary>
public struct SelfDestroy(float timer, bool deadState = false)
{
    public float Timer = timer;
    /// <summary>Whether it dies like a unit, after a white flash, instead of just going.</summary>
    public bool DeadState = deadState;
    public int Stage;
}
