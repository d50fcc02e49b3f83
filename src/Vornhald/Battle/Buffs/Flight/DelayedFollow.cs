namespace Vornhald.Battle.Buffs;

/// <summary>Trails behind the hero.</summary>
public struct DelayedFollow : IBuffData
{
    /// <summary>Starts to follow from here.</summary>
    [Sum] public float FollowDistance;
    [Sum] public float FollowSpeed;
    /// <summary>From here on it jumps.</summary>
    [Sum] public float RecycleDistance;
    /// <summary>Its place lies on this side of the hero,</summary>
    [Sum] public Vector2 OffsetDirection;
    /// <summary>and as far from him.</summary>
    [Sum] public float Offset;

    // While it lasts.
    public bool IsTriggerFollow;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DelayedFollowBuffVariable : BuffVariable<DelayedFollow>;
