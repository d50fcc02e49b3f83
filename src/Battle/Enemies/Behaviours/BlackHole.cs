namespace Vornhald.Battle.Enemies;

/// <summary>Draws everybody near toward itself, or blows them away, other creatures as well as the hero.</summary>
public struct BlackHole : IUnitLogic
{
    /// <summary>How far it reaches at the size of 1. That grows with the creature.</summary>
    [Needed] public float Radius;
    /// <summary>How far one pull of a frame carries; many together carry farther. Below 0 it pushes.</summary>
    public float Distance;
    public float Duration { get; set; }
}

[None<Dead, Destroy>]
sealed class BlackHoleLogicSystem : UnitLogicSystem<BlackHole>
{
    void Pull(Job j, in BlackHole hole, in LocalToWorld place, in NonUniformScale scale)
    {
        foreach (ref readonly var unit in Units.Near(place.Position, hole.Radius * scale.X))
        {
            if (unit.Entity != j.Self)
                j.Append(unit.Entity, ForceEvent.Over(Math.Abs(hole.Distance), (place.Position - unit.Pos).Direction() * MathF.Sign(hole.Distance)));
        }
    }
}
