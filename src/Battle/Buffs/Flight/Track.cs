namespace Vornhald.Battle.Buffs;

/// <summary>The shot turns to the nearest enemy.</summary>
public struct Track : IBuffData
{
    /// <summary>Degrees it can turn in a second.</summary>
    [Sum] public float PerSecMaxOffset;
    /// <summary>How far it looks for an enemy.</summary>
    [Max] public float Radius;
    /// <summary>Whether it swings around its way to the enemy.</summary>
    [Sum] public bool IsUseSwing;
    [Sum] public Swing Swing;
    /// <summary>The picture turns, too.</summary>
    [Sum] public bool IsChangeRotation;
    /// <summary>Seconds until it may look for another aim.</summary>
    public float TrackTargetSwitchColdDown;
    /// <summary>Whether it goes for whoever is nearest after that time, even if its last aim lives.</summary>
    public bool SwitchTargetAfterColdDown;
    /// <summary>Large shots look farther.</summary>
    public bool RadiusChangeWithScale;
    /// <summary>Rests: the shot keeps its way.</summary>
    public bool CustomEffectOff;

    // These change while it lasts.
    public Entity Target;
    public float SwitchColdDown;
    public bool IsInit;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

sealed class TrackBuffSystem : BuffSystem<Track>
{
    [None<Destroy>]
    void Home(Job j, ref Track track, ref DirectionData direction, ref Rotation rotation, in LocalToWorld place)
    {
        if (!track.IsInit)
        {
            if (track.IsUseSwing)
                j.Put(j.Self, track.Swing);
            track.IsInit = true;
            track.SwitchColdDown = track.TrackTargetSwitchColdDown;
        }
        if (track.CustomEffectOff)
            return;
        if (track.Target.IsNull)
        {
            track.Target = Nearest(j, track, place.Position);
            return;
        }
        if (Turn(j, track, direction.Value, place.Position) is { } turn)
        {
            direction.Value = direction.Value.Rotate(turn);
            if (track.IsChangeRotation)
                rotation.Angle += turn;
            if (j.Has<Swing>(j.Self) && j.Own<Swing>() is { IsRecordDir: true } swing)
                j.Own<Swing>().Direction = swing.Direction.Rotate(turn);
            if (!track.SwitchTargetAfterColdDown)
                return;
        }
        if ((track.SwitchColdDown -= Dt) > 0)
            return;
        track.Target = default;
        track.SwitchColdDown = track.TrackTargetSwitchColdDown;
    }

    /// <summary>Towards the target, as far as it can turn; null once the target is gone.</summary>
    float? Turn(Job j, Track track, Vector2 direction, Vector2 place)
    {
        if (!j.TryGet(track.Target, out LocalToWorld target) || j.Has<Dead>(track.Target))
            return null;
        float most = track.PerSecMaxOffset * Constant.Degree * Dt;
        return Math.Clamp(EcsMath.SignedAngle(direction, target.Position - place), -most, most);
    }

    Entity Nearest(Job j, Track track, Vector2 place)
    {
        float radius = track.Radius;
        if (track.RadiusChangeWithScale && j.TryGet(j.Self, out NonUniformScale scale))
            radius *= scale.X;
        Entity nearest = default;
        float least = radius * radius;
        foreach (ref readonly QuadrantData unit in Units.Near(place, radius))
        {
            float distance = Vector2.DistanceSquared(unit.Pos, place);
            if (distance < least && j.Has<Enemy>(unit.Entity))
                (nearest, least) = (unit.Entity, distance);
        }
        return nearest;
    }
}
