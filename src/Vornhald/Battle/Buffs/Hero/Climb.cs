namespace Vornhald.Battle.Buffs;

/// <summary>The hero climbs over what is in his way.</summary>
public struct Climb : IBuffData
{
    /// <summary>How far he gets.</summary>
    [Keep] public float Distance;
    [Keep] public int AnimationId;

    // While it lasts.
    public bool InClimb;
    public float ClimbTimer;
    public Vector3 StartPoint;
    public Vector3 FootholdPoint;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ClimbBuffVariable : BuffVariable<Climb>
{
    /// <summary>Two make no difference.</summary>
    protected override Climb Add(Climb present, Climb added) => present;
}

sealed class ClimbBuffSystem : BuffSystem<Climb>;
