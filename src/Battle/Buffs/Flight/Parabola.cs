namespace Vornhald.Battle.Buffs;

/// <summary>Flies in arcs and may bounce.</summary>
public struct Parabola : IBuffData
{
    /// <summary>Pulls down, so it is negative.</summary>
    [Sum] public float G;
    /// <summary>The range from which its speed upwards is drawn.</summary>
    [Sum] public Vector2 W;
    /// <summary>Bounces, each time a little lower.</summary>
    public bool OnGroundJump;
    public bool UseMaxJumpCount;
    public int MaxJumpCount;
    /// <summary>The picture doesn't turn along the arc.</summary>
    public bool NoSpin;
    /// <summary>Appears at each bounce.</summary>
    public ParticleParam GroundParticle;
    /// <summary>Gets a new direction on the ground.</summary>
    public bool UpdateDirAfterFall;
    /// <summary>Is over on the ground.</summary>
    public bool DeadAfterFall;

    // These change while it lasts.
    public int GroundCountTimer;
    public float VetricalSpeed;
    public float CurrentTime;
    public bool IsInit;
    /// <summary>Seconds of this arc.</summary>
    public float T;
    public float FinalW;
    public Vector3 Pos;
    /// <summary>How far it has come over the ground on this arc.</summary>
    public float Way;
    public Vector2 LaunchDirection;
    public Vector2 OldDirection;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>Flies the arcs. Movement leaves whoever has one alone.</summary>
sealed class ParabolaBuffSystem : BuffSystem<Parabola>
{
    const float Bounce = 0.7f;

    void Fly(Job j, ref Parabola arc, ref Translation place, ref DirectionData direction, ref Rotation rotation, ref SpeedData speed)
    {
        if (!arc.IsInit)
        {
            Launch(ref arc, j.Rng().NextFloat(arc.W.X, arc.W.Y), place, direction.Value);
            return;
        }
        if ((arc.CurrentTime += Dt) > arc.T)
        {
            Land(j, ref arc, place, ref speed);
            if (j.Has<Enemy>(j.Self))
                rotation = new Rotation(); // on its feet again
            return;
        }
        float t = arc.CurrentTime;
        Vector2 way = arc.LaunchDirection == Vector2.Zero ? Vector2.UnitY : arc.LaunchDirection.Direction(), before = place.XY;
        arc.Way += speed.BasicValue * Dt; // what slows or hastens a creature counts on the ground: it lands where it was thrown
        place.XY = new Vector2(arc.Pos.X, arc.Pos.Y) + way * arc.Way + new Vector2(0, arc.FinalW * t + arc.G * t * t / 2);
        if (place.XY == before)
            return;
        direction.Value = (place.XY - before).Direction();
        if (arc.GroundCountTimer == 0 && !arc.NoSpin)
            rotation.Angle = direction.Value.Angle();
    }

    static void Launch(ref Parabola arc, float upwards, Translation place, Vector2 direction)
    {
        arc.IsInit = true;
        arc.VetricalSpeed = arc.FinalW = upwards;
        arc.T = -2 * upwards / arc.G;
        (arc.Pos, arc.Way) = (new Vector3(place.XY, place.Z), 0);
        if (arc.GroundCountTimer == 0)
            arc.OldDirection = direction;
        arc.LaunchDirection = arc.OldDirection;
    }

    void Land(Job j, ref Parabola arc, Translation place, ref SpeedData speed)
    {
        if (arc.UpdateDirAfterFall)
            j.Put(j.Self, new UpdateDir());
        if (arc.DeadAfterFall)
            j.Add<Dead>(j.Self);
        bool bounces = arc.OnGroundJump && (!arc.UseMaxJumpCount || arc.GroundCountTimer < arc.MaxJumpCount);
        float pace = bounces ? speed.BasicValue : 0;
        // Whatever slows a creature takes its share back in the end: without it there, the creature would be faster for good.
        speed = j.Has<Enemy>(j.Self) ? speed with { BasicValue = pace } : new SpeedData { BasicValue = pace };
        if (!bounces)
        {
            j.Remove<Parabola>(j.Self);
            return;
        }
        arc.GroundCountTimer++;
        arc.W *= Bounce;
        arc.CurrentTime = 0;
        arc.IsInit = arc.UpdateDirAfterFall = arc.DeadAfterFall = false;
        if (arc.GroundParticle.IsValid)
            Particles.Create(j, arc.GroundParticle, Vector2.Zero, j.Self);
    }
}
