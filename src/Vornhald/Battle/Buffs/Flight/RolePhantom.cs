namespace Vornhald.Battle.Buffs;

/// <summary>Leaves dark images of the hero.</summary>
public struct RolePhantom : IBuffData
{
    /// <summary>Seconds from one to the next.</summary>
    [Keep] public float Value;
    [Keep] public Vector2 PosOffset;
    /// <summary>Seconds an image lasts.</summary>
    [Sum] public float LiftTime;

    // While it lasts.
    public float Timer;
    public bool Init;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RolePhantomVariable : BuffVariable<RolePhantom>;
