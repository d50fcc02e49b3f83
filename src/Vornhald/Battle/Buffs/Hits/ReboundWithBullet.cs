namespace Vornhald.Battle.Buffs;

/// <summary>Shots of one weapon bounce off each other.</summary>
public struct ReboundWithBullet : IBuffData
{
    const float PauseAfterBounce = 0.3f;

    /// <summary>Bounces left; -1 is any number.</summary>
    [EndlessSum] public int Count;
    /// <summary>The picture turns, too.</summary>
    [Replace] public bool IsModifyRotation;
    /// <summary>Seconds until it can bounce again.</summary>
    [Replace] public float ResetTimer;
    /// <summary>Each bounce changes the speed for a while.</summary>
    public bool AddSpeedChange;
    [Replace] public float SpeedChangeBuffTime;
    [Replace] public float SpeedChangeValue;

    public Entity Creator { get; set; }
    public float Time { get; set; }

    public readonly bool CanRemove() => Count is 0 or < -1;

    public void Did()
    {
        if (Count != -1)
            Count--;
        ResetTimer = PauseAfterBounce;
    }
}

public sealed class ReboundWithBulletBuffVariable : BuffVariable<ReboundWithBullet>;
