namespace Vornhald.Battle.Buffs;

/// <summary>The hero climbs over what is in his way.</summary>
[Keep]
public struct Climb : IBuffData
{
    /// <summary>How far he climbs.</summary>
    public float Distance;
    public int AnimationId;

    // These change while it lasts.
    public bool InClimb;
    public float ClimbTimer;
    public Vector3 StartPoint;
    public Vector3 FootholdPoint;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class ClimbBuffSystem : BuffSystem<Climb>;
