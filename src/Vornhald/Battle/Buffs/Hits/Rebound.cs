namespace Vornhald.Battle.Buffs;

/// <summary>The shot bounces.</summary>
[Replace]
public struct Rebound : IBuffData
{
    const float PauseAfterBounce = 0.3f;

    /// <summary>Bounces left; -1 is any number.</summary>
    [EndlessSum] public int Count;
    /// <summary>The picture turns, too.</summary>
    public bool IsModifyRotation;
    /// <summary>Seconds until it can bounce again.</summary>
    public float ResetTimer;
    /// <summary>Off the edges of the view.</summary>
    public bool IsOpenRecycle;
    /// <summary>Off what stands in the way.</summary>
    public bool IsOpenObstacle;
    /// <summary>Off those it hits.</summary>
    public bool IsOpenEnemy;

    [Keep] public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }

    public readonly bool CanRemove() => Count is 0 or < -1;

    public void Did()
    {
        if (Count != -1)
            Count--;
        ResetTimer = PauseAfterBounce;
    }
}

public sealed class ReboundBuffVariable : BuffVariable<Rebound>;
