namespace Vornhald.Battle.Buffs;

/// <summary>A black hole opens from time to time.</summary>
public struct CreateBlackHole : IHeroBuff
{
    [Sum] public FloatNumeric BlackHoleRadius;
    public float ForceValue;
    public float Interval;
    public float Duration;

    // These change while it lasts.
    [GoesOn] public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>Draws creatures in.</summary>
public record struct BlackHoleArea(float Radius, float ForceValue);

sealed class CreateBlackHoleBuffSystem : BuffSystem<CreateBlackHole>
{
    void Open(Job j, ref CreateBlackHole buff)
    {
        if ((buff.Timer -= Dt) >= 0)
            return;
        buff.Timer = buff.Interval;
        Events.Raise(j, new OnCreateBlackHoleEvent(buff.BlackHoleRadius.Value, buff.ForceValue, buff.Duration));
    }

    [None<Destroy>]
    void Pull(Job j, in BlackHoleArea hole, in LocalToWorld place)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(place.Position, hole.Radius))
        {
            if (j.Has<Enemy>(unit.Entity))
                PushSteadily(j, unit.Entity, hole.ForceValue, (place.Position - unit.Pos).Direction());
        }
    }
}
