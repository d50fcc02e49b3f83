namespace Vornhald.Battle.Enemies;

public enum FallCureType
{
    /// <summary>They fall out of the sky.</summary>
    FreeFall,
    /// <summary>Whoever brings them throws them.</summary>
    Parabola,
}

/// <summary>Lets creatures fall on places around the hero, each under a warning.</summary>
public struct SkyFalls : IUnitLogic
{
    /// <summary>How many places are struck at once.</summary>
    public int AreaCount;
    /// <summary>Creatures for each place, one after the other.</summary>
    public int PerCount;
    public float PerFallInterval;
    [Needed] public float FallsRadius;
    public float ColdDown;
    public FallCureType FallCureType;
    public bool UpdateDirAfterFall;
    public bool DeadAfterFall;
    public bool FallAtCenter;
    /// <summary>An even fall instead of a faster and faster one.</summary>
    public bool UseSettingSpeed;
    public float SettingSpeed;
    public ParticleParam CastFrontParticleParam;
    public ParticleParam CastBackParticleParam;
    public float Timer;
    public float Duration { get; set; }
}

/// <summary>A place on which somebody will fall.</summary>
public struct SkyFallPoint
{
    public Vector2 Value;
    public int Count;
    public float Timer;
    public float PerTimer;
}

/// <summary>The creature falls.</summary>
[Steers]
public struct Fall
{
    public Vector2 TargetPoint;
    public float Speed;
    public bool UpdateDirAfterFall;
    public bool DeadAfterFall;
    public bool UseSettingSpeed;
}

/// <summary>Creatures that may fall. All bosses of a kind share the list, so nobody may change it.</summary>
public struct SkyFallsSource { public List<EnemyParam> Value; }

public sealed class SkyFallsLogicVariable : UnitLogicVariable<SkyFalls>
{
    public List<EnemyParam> FallingParams = [];

    public override IEnumerable<EnemyParam> EnemyParams => FallingParams;
    public override IEnumerable<int> ParticleIds => [Value.CastFrontParticleParam.Id, Value.CastBackParticleParam.Id];

    public override void AddUnitLogic(World world, Entity entity)
    {
        base.AddUnitLogic(world, entity);
        world.Add<Buf<SkyFallPoint>>(entity);
        world.Put(entity, new SkyFallsSource { Value = FallingParams });
    }
}

[None<Dead, Destroy>]
sealed class SkyFallsLogicSystem : UnitLogicSystem<SkyFalls>
{
    const int MostRefusals = 50, LandingTries = 100;
    const float Warning = 3, WarningLasts = 5, FirstSpeed = 10, Gravity = 9.81f, ThrowGravity = 10;

    /// <summary>Half a side of the square in which they fall.</summary>
    float reach;

    protected override bool Begin()
    {
        reach = Services.CameraControl.CameraRectHeight / 4;
        return base.Begin();
    }

    void Cast(Job j, ref SkyFalls sky, ref Buf<SkyFallPoint> points, in SkyFallsSource source, in LocalToWorld place)
    {
        if (points.Count > 0)
        {
            Drop(j, ref sky, ref points, source.Value, place.Position);
            return;
        }
        if ((sky.Timer -= Dt) > 0)
            return;
        var owner = j.TryGet(j.Self, out Parent parent) ? parent.Value : j.Self;
        Show(j, sky.CastFrontParticleParam, Constant.FrontLayer, owner);
        Show(j, sky.CastBackParticleParam, Constant.EnemyBackLayer, owner);
        var random = j.Rng();
        for (int refused = 0; points.Count < sky.AreaCount && refused < MostRefusals;)
        {
            var point = sky.FallCureType == FallCureType.Parabola
                ? Behind(place.Position, sky.FallsRadius)
                : HeroPos + Around(ref random, reach);
            if (!IsOpen(point) || sky.FallCureType == FallCureType.FreeFall && IsTaken(points.Span, point, sky.FallsRadius))
            {
                refused++;
                continue;
            }
            points.Add(new() { Value = point, Count = sky.PerCount, Timer = Warning });
            Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(point, 0), sky.FallsRadius, WarningLasts) { Skill = j.Self });
        }
    }

    void Drop(Job j, ref SkyFalls sky, ref Buf<SkyFallPoint> points, List<EnemyParam> creatures, Vector2 from)
    {
        var random = j.Rng();
        for (int i = points.Count - 1; i >= 0; i--)
        {
            ref var point = ref points[i];
            if ((point.Timer -= Dt) > 0 || (point.PerTimer -= Dt) > 0)
                continue;
            point.PerTimer = sky.PerFallInterval;
            if (Weighted.Pick(creatures, static creature => creature.Weight, ref random) is { } creature
                && Services.EnemySpawn.FindTemplate(creature.DataGuid) is { IsNull: false } template)
                Let(j, sky, template, FindLanding(ref random, point.Value, sky), from);
            if (--point.Count <= 0)
                points.RemoveSwap(i);
        }
        if (points.Count > 0)
            return;
        sky.Timer = sky.ColdDown;
        if (j.Has<DisableWhenComplete>(j.Self))
            j.Add<Disabled>(j.Self);
    }

    void Let(Job j, SkyFalls sky, EntityTemplate template, Vector2 landing, Vector2 from)
    {
        if (sky.FallCureType == FallCureType.FreeFall)
        {
            var falling = j.Spawn(template);
            float higher = Math.Max(HeroPos.Y - landing.Y, 0) + Places.Unseen; // nobody sees where it comes from; it is there no later for that
            j.Put(falling, new Translation(landing.X, landing.Y + 2 * reach + higher, landing.Y * Constant.YRatio));
            j.Put(falling, new Fall
            {
                TargetPoint = landing, Speed = sky.UseSettingSpeed ? -sky.SettingSpeed : -FirstSpeed - higher,
                UpdateDirAfterFall = sky.UpdateDirAfterFall, DeadAfterFall = sky.DeadAfterFall,
                UseSettingSpeed = sky.UseSettingSpeed,
            });
            return;
        }
        j.TryGet(template.Root, out SpeedData own);
        float pace = sky.UseSettingSpeed ? sky.SettingSpeed : own.Value;
        if (pace <= 0)
            return;
        var thrown = j.Spawn(template);
        var way = landing - from;
        float time = way.Length() / pace, up = ThrowGravity / 2 * time;
        j.Put(thrown, own with { BasicValue = pace });
        j.Put(thrown, new Translation(from));
        j.Put(thrown, new Parabola
        {
            G = -ThrowGravity, W = new(up), IsInit = true, T = time, FinalW = up, Pos = new(from, 0), DeadAfterFall = sky.DeadAfterFall,
            LaunchDirection = way.Direction(), Time = MathUtility.Infinity,
        });
    }

    [EvenAtRest]
    void Fly(Job j, ref Translation place, ref Fall fall, ref DirectionData direction)
    {
        if (!fall.UseSettingSpeed)
            fall.Speed -= Gravity * Dt;
        if (place.Y > fall.TargetPoint.Y)
        {
            place.Y = Math.Max(place.Y + fall.Speed * Dt, fall.TargetPoint.Y);
            direction.Value = -Vector2.UnitY;
            return;
        }
        j.Remove<Fall>(j.Self);
        if (fall.UpdateDirAfterFall)
            j.Add<UpdateDir>(j.Self);
        if (fall.DeadAfterFall)
            j.Add<Dead>(j.Self);
    }

    /// <summary>The hero; or upon him, where he has his back to a wall.</summary>
    Vector2 Behind(Vector2 from, float distance)
    {
        Vector2 point = HeroPos + (HeroPos - from).Direction() * distance;
        return IsOpen(point) ? point : HeroPos;
    }

    Vector2 FindLanding(ref Rng random, Vector2 point, in SkyFalls sky)
    {
        for (int i = 0; i < LandingTries && !sky.FallAtCenter; i++)
        {
            var landing = point + EcsMath.ToVector(random.NextFloat(MathF.Tau)) * (sky.FallsRadius * MathF.Sqrt(random.NextFloat()));
            if (IsOpen(landing))
                return landing;
        }
        return point;
    }

    void Show(Job j, in ParticleParam particle, float depth, Entity parent)
    {
        if (particle.IsValid)
            Particles.Create(j, new(particle) { Position = new(0, 0, depth), Parent = parent, IgnoreZ = true });
    }

    bool IsOpen(Vector2 place) => !Map.Valid || Map.IsWalkable(place);

    static Vector2 Around(ref Rng random, float range) => new(random.NextFloat(-range, range), random.NextFloat(-range, range));

    static bool IsTaken(ReadOnlySpan<SkyFallPoint> points, Vector2 place, float radius)
    {
        foreach (ref readonly var point in points)
        {
            if (Vector2.Distance(point.Value, place) < 2 * radius)
                return true;
        }
        return false;
    }
}
