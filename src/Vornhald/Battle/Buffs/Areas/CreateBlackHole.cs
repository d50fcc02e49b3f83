namespace Vornhald.Battle.Buffs;

/// <summary>A black hole opens from time to time.</summary>
public struct CreateBlackHole : IBuffData
{
    [Sum] public FloatNumeric BlackHoleRadius;
    public float ForceValue;
    public float Interval;
    public float Duration;

    // While it lasts.
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CreateBlackHoleBuffVariable : BuffVariable<CreateBlackHole>;

/// <summary>Draws creatures in.</summary>
public record struct BlackHoleArea(float Radius, float ForceValue);

sealed class CreateBlackHoleBuffSystem : BuffSystem<CreateBlackHole>
{
    const float Nearest = 10, ScaleOfRadius = 1 / 6f;

    void Open(Job j, ref CreateBlackHole buff)
    {
        if ((buff.Timer -= Dt) >= 0)
            return;
        buff.Timer = buff.Interval;
        float farthest = Math.Max(Nearest, Services.CameraControl.CameraRectWidth / 2);
        Rng random = j.Rng();
        float radius = buff.BlackHoleRadius.Value;
        Entity hole = Particles.Create(j, new CreateParticleEvent(SpriteSheetParticleValue.SpacetimeSingularity)
        {
            Position = new Vector3(FindPlace(ref random, HeroPlace, new Vector2(Nearest, farthest), new Vector2(0, 360)), 0),
            Scale = new Vector3(radius * ScaleOfRadius), LifeTime = buff.Duration,
        });
        j.Put(hole, new BlackHoleArea(radius, buff.ForceValue));
    }

    [None<Destroy>]
    void Pull(Job j, in BlackHoleArea hole, in LocalToWorld place)
    {
        foreach (ref readonly QuadrantData unit in Units.Near(place.Position, hole.Radius))
        {
            if (j.Has<Enemy>(unit.Entity))
                j.Append(unit.Entity, new ForceEvent(hole.ForceValue, (place.Position - unit.Pos).Direction(), j.Self));
        }
    }
}
