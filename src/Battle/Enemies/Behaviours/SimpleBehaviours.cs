namespace Vornhald.Battle.Enemies;

/// <summary>Plays an animation when it appears.</summary>
public struct PlayAnimWhenBirth : IUnitLogic
{
    public int AnimId;
    public bool IsInit;
    public float Duration { get; set; }
}

/// <summary>Has a colour of its own, as long as no status shows another.</summary>
public struct ColorChange : IUnitLogic
{
    public Vector3 TargetColor;
    public float Duration { get; set; }
}

/// <summary>Carries a lamp.</summary>
public struct PointLight : IUnitLogic
{
    [Needed] public float LightRadius;
    public float Intensity;
    public float FalloffIntensity;
    public Vector4 Color;
    public Vector2 Offset;
    public float Duration { get; set; }
}

/// <summary>Dies uncounted within a circle of the map.</summary>
public struct DestroyInArea : IUnitLogic
{
    public Vector2 Center;
    [Needed] public float Radius;
    public float Duration { get; set; }
}

/// <summary>A skill for a run: throws a row of obstacles across the lane, with one gap.</summary>
public struct ParkourShock : IUnitLogic
{
    /// <summary>How wide each place in the row is.</summary>
    [Needed] public float ObstacleLength;
    public float Duration { get; set; }
}

/// <summary>The skill has thrown its obstacles.</summary>
public struct ParkourShockComplete;

sealed class PlayAnimWhenBirthLogicSystem : UnitLogicSystem<PlayAnimWhenBirth>
{
    [None<Dead, Destroy>]
    void Appear(Job j, ref PlayAnimWhenBirth birth, in SpriteSheetAnimatorData animator, in SpriteIndex frame)
    {
        if (!birth.IsInit)
        {
            birth.IsInit = true;
            j.PlayAnimation(j.Self, birth.AnimId);
        }
        else if (animator.AnimationIndex == birth.AnimId && frame.IsPlayEnd)
        {
            j.PlayAnimation(j.Self, Animations.Walk);
            j.Remove<PlayAnimWhenBirth>(j.Self);
        }
    }
}

sealed class ColorChangeLogicSystem : UnitLogicSystem<ColorChange>
{
    [All<Enemy, ColorChange, SpriteColor>, None<Dead, Destroy>]
    void Tint(Job j) => StatusLook.Tint(j);
}

sealed class PointLightLogicSystem : UnitLogicSystem<PointLight>
{
    [All<Enemy>, None<Dead, Destroy>]
    void Ask(Job j, in PointLight lamp)
    {
        Events.Raise(j, new OnCreatePointLightEvent(
            j.Self, lamp.Offset, lamp.Color, lamp.Intensity, lamp.LightRadius, lamp.FalloffIntensity));
        j.Remove<PointLight>(j.Self);
    }
}

sealed class DestroyInAreaLogicSystem : UnitLogicSystem<DestroyInArea>
{
    [None<Dead, Destroy>]
    void Fall(Job j, in DestroyInArea area, in LocalToWorld place)
    {
        if (Vector2.Distance(place.Position, Map.Nearest(area.Center, place.Position)) >= area.Radius)
            return;
        j.Add<NoStatistics>(j.Self);
        j.Add<Dead>(j.Self);
    }
}

sealed class ParkourShockLogicSystem : UnitLogicSystem<ParkourShock>
{
    [None<Destroy, ParkourShockComplete>]
    void Throw(Job j, in ParkourShock shock)
    {
        Events.Raise(j, new ParkourShockEvent(shock.ObstacleLength, j.Self));
        j.Add<ParkourShockComplete>(j.Self);
    }
}
