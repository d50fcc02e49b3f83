namespace Vornhald.Battle.Enemies;

/// <summary>Comes near once, then hovers at a distance.</summary>
public struct KeepDistanceWithPlayer : IUnitLogic
{
    public float DistanceAround;
    public float Duration { get; set; }
}

/// <summary>The behaviour steers the creature now.</summary>
[Steers]
public struct KeepDistancing;

sealed class KeepDistanceWithPlayerSystem : UnitLogicSystem<KeepDistanceWithPlayer>
{
    /// <summary>How far off the wanted distance it still stands.</summary>
    const float Tolerance = 1;

    Vector2 target;

    protected override bool Begin()
    {
        var center = Services.CenterControlComponent;
        target = center.IsSubstituteProp ? center.SubstitutePositionProp : center.PlayerPosProp;
        return base.Begin();
    }

    /// <summary>Notices that the hero is near. Whoever only crosses the field, or goes to a place, passes by.</summary>
    [All<Enemy, UpdateDir>, None<Dead, Destroy, KeepDistancing>]
    void Notice(Job j, in KeepDistanceWithPlayer keep, in LocalToWorld place)
    {
        if (Vector2.DistanceSquared(place.Position, target) < keep.DistanceAround * keep.DistanceAround)
            j.Add<KeepDistancing>(j.Self);
    }

    [All<Enemy, KeepDistancing>, None<Dead, Destroy>]
    void Hover(in KeepDistanceWithPlayer keep, in UpdateDir wish, in LocalToWorld place, ref DirectionData direction)
    {
        float over = Vector2.Distance(place.Position, target) - keep.DistanceAround;
        var toTarget = (target + wish.OffsetFromCenter - place.Position).Direction();
        direction.Value = MathF.Abs(over) < Tolerance ? Vector2.Zero : over < 0 == wish.Reverse ? toTarget : -toTarget;
    }

    [All<KeepDistancing>, None<KeepDistanceWithPlayer>]
    void Forget(Job j) => j.Remove<KeepDistancing>(j.Self);
}
