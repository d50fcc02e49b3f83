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
    /// <summary>Whether it bounces off the edges of the field. Creatures do so off those of the view.</summary>
    public bool IsOpenRecycle;
    /// <summary>Whether it bounces off what stands in the way.</summary>
    public bool IsOpenObstacle;
    /// <summary>Whether it bounces off those it hits.</summary>
    public bool IsOpenEnemy;

    [Keep] public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }

    public readonly bool CanRemove() => MathUtility.IsUsedUp(Count);

    public void Did()
    {
        MathUtility.UseOnce(ref Count);
        ResetTimer = PauseAfterBounce;
    }
}

/// <summary>The shot is stopped like any other by those it hits.</summary>
public struct IgnoreRebound;

sealed class ReboundBuffSystem : BuffSystem<Rebound>
{
    const float Quarter = MathF.PI / 2, Eighth = MathF.PI / 4;

    /// <summary>The way from the hero to the edges.</summary>
    Vector2 field, view;

    protected override bool CanRemove(in Rebound buff) => buff.CanRemove();

    protected override bool Begin()
    {
        (field, view) = (Services.CameraControl.Field / 2, Services.CameraControl.View / 2);
        return base.Begin();
    }

    [None<Destroy, Dead>]
    void ReboundLogic(Job j, ref Rebound rebound, ref DirectionData direction, ref Rotation rotation, in LocalToWorld place)
    {
        if ((rebound.ResetTimer -= Dt) <= 0 && (OffEdge(j, rebound, direction, place) ?? OffObstacle(rebound, place)) is { } way)
            Turn(j, ref rebound, ref direction, ref rotation, way);
    }

    /// <summary>Shots are looked at twice in each tick, so they are soon ready again.</summary>
    [None<Destroy, Dead, IgnoreRebound>]
    void ReboundBulletLogic(Job j, ref Rebound rebound, ref DirectionData direction, ref Rotation rotation, in LocalToWorld place,
        in Buf<CollisionEvent> contacts)
    {
        if ((rebound.ResetTimer -= Dt) <= 0
            && (OffEdge(j, rebound, direction, place) ?? OffUnit(j, rebound, place, contacts) ?? OffObstacle(rebound, place)) is { } way)
            Turn(j, ref rebound, ref direction, ref rotation, way);
    }

    static void Turn(Job j, ref Rebound rebound, ref DirectionData direction, ref Rotation rotation, Vector2 way)
    {
        if (j.Has<Swing>(j.Self)) // it swings around the way back
            j.Own<Swing>().Direction = EcsMath.GetReflectedDir(j.Own<Swing>().Direction, (way - direction.Value).Direction());
        direction.Value = way;
        if (rebound.IsModifyRotation)
            rotation.Angle = way.Angle();
        rebound.Did();
    }

    /// <summary>
    /// The new way off an edge around the hero. Shots cross all that a wide window shows; a creature stays where every window shows it.
    /// </summary>
    Vector2? OffEdge(Job j, in Rebound rebound, in DirectionData direction, in LocalToWorld place)
    {
        if (!rebound.IsOpenRecycle)
            return null;
        Vector2 offset = place.Position - HeroPos, edge = j.Has<Enemy>(j.Self) ? view : field;
        if (Math.Abs(offset.X) > edge.X && offset.X * direction.Value.X > 0) // who is on his way in isn't sent out again
            return EcsMath.GetReflectedDir(direction.Value.Direction(), Vector2.UnitX);
        if (Math.Abs(offset.Y) > edge.Y && offset.Y * direction.Value.Y > 0)
            return EcsMath.GetReflectedDir(direction.Value.Direction(), Vector2.UnitY);
        return null;
    }

    static Vector2? OffUnit(Job j, in Rebound rebound, in LocalToWorld place, in Buf<CollisionEvent> contacts)
    {
        if (!rebound.IsOpenEnemy || contacts.Count == 0 || !j.TryGet(contacts[0].Other, out LocalToWorld unit))
            return null;
        return Aside(EcsMath.SignedAngle(unit.Position - place.Position, Vector2.UnitX));
    }

    /// <summary>The new way off a blocked cell, away from its near corner.</summary>
    Vector2? OffObstacle(in Rebound rebound, in LocalToWorld place)
    {
        if (!rebound.IsOpenObstacle || Map.PlayerMayStand(place.Position))
            return null;
        (int x, int y) = Map.GetRealXY(place.Position);
        return Aside(MathF.Acos((Map.GetWorldPosition(x, y) - place.Position).Direction().X));
    }

    /// <summary>A quarter turn from what was hit.</summary>
    static Vector2 Aside(float angle)
    {
        (float sine, float cosine) = MathF.SinCos(angle);
        return angle is >= Eighth and < Eighth + Quarter ? new Vector2(sine, cosine) : new Vector2(-sine, -cosine);
    }
}
