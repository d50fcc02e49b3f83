namespace Vornhald.Battle.Enemies;

/// <summary>Winds up, rushes straight at the place where the hero stood, and recovers.</summary>
public struct Dash : IUnitLogic
{
    /// <summary>The animation of the wind-up; 0 leaves it out.</summary>
    public int StartAnimationId;
    public float MinStartAnimationTime;
    public int LoopAnimationId;
    public int EndAnimationId;
    public float MinEndAnimationTime;
    public float Speed;
    /// <summary>How much harder it hits while it rushes.</summary>
    public float AttackAddRatio;
    /// <summary>Whether it rushes for <see cref="FixTime"/> seconds, however far the hero is.</summary>
    public bool IsFixTime;
    public float FixTime;
    /// <summary>Red shows the hero where it will run, and is at least so wide. 0 shows none: a whole crowd would cover the ground.</summary>
    public float WarningAreaRadius;
    /// <summary>Whether nothing hurts it while it rushes. It hurts nobody by touch then, either.</summary>
    public bool IsRemoveCollider;
    /// <summary>Whether it turns while it rushes.</summary>
    public bool IsSpin;
    public Spin Spin;
    /// <summary>Whether it bounces off the edges of the view and off what stands in its way.</summary>
    public bool HasRebound;
    public bool HasCameraShake;
    public float ShakeTime;
    public float ShakeIntensity;
    /// <summary>Whether it rushes again after a pause.</summary>
    public bool HasColdDown;
    public Vector2 ColdDownRange;
    /// <summary>Seconds to the next rush. Content sets those to the first.</summary>
    public float ColdDownTimer;
    public float AnimationTimer;
    public bool AddAttackAddRatio;

    /// <summary>Nobody has to count it down: a rush ends by itself.</summary>
    float IUnitLogic.Duration
    {
        readonly get => IsFixTime ? FixTime : MathUtility.Infinity;
        set { }
    }
}

public enum DashStage
{
    WindUp,
    Rush,
    Recover,
}

/// <summary>A rush that is under way.</summary>
[Steers]
public struct Dashing
{
    public DashStage Stage;
    public float Timer;
    /// <summary>How it strikes, as it was when the rush began.</summary>
    public AttackData AttackData;
    /// <summary>Where it will come to; red shows the hero the way there.</summary>
    public Vector2 Goal;
}

/// <summary>Red ground, for as long as somebody rushes there.</summary>
public struct RushMark
{
    public Entity Runner;
    public Vector2 Goal;
    /// <summary>Whether it is the lane that leads from the runner to his goal, and not the red around the goal.</summary>
    public bool IsLane;
}

/// <summary>A rush goes wherever the hero could go: what only keeps creatures out doesn't stop it.</summary>
sealed class DashLogicSystem : UnitLogicSystem<Dash>
{
    const float RecoverTime = 0.5f, Straight = 0.99f, Swinging = 0.5f;
    /// <summary>Whoever gets no farther stands before a wall: reckoned far from the middle of the world, it isn't quite nothing.</summary>
    const float Hair = 0.02f;
    /// <summary>How far beyond the edge of the view a rush leads that bounces off it.</summary>
    const float Beyond = 0.2f;

    Vector2 view;

    protected override bool Begin()
    {
        view = Services.CameraControl.View / 2;
        return base.Begin();
    }

    /// <summary>Begins a rush when its time has come. Whoever is in a shell comes out of it first.</summary>
    [None<Dead, Destroy, Dashing, Imprison, Shell>]
    void StartDashLogic(Job j, ref Dash dash, ref AttackData attack, in LocalToWorld place)
    {
        if (dash.HasColdDown)
        {
            if ((dash.ColdDownTimer -= Dt) > 0)
                return;
            dash.ColdDownTimer = j.Rng().NextFloat(dash.ColdDownRange.X, dash.ColdDownRange.Y);
        }
        var way = FindWay(j, dash, place.Position);
        if (!dash.AddAttackAddRatio)
        {
            attack.Atk *= 1 + dash.AttackAddRatio;
            dash.AddAttackAddRatio = true;
        }
        dash.AnimationTimer = 0;
        bool windsUp = dash.StartAnimationId > 0;
        if (windsUp)
            j.PlayAnimation(j.Self, dash.StartAnimationId);
        else
            Let(j, dash);
        var dashing = new Dashing
        {
            Stage = windsUp ? DashStage.WindUp : DashStage.Rush, AttackData = attack,
            Timer = dash.IsFixTime ? dash.FixTime : way.Length() / dash.Speed,
        };
        way = j.Has<DespairShadow>(j.Self) ? Vector2.UnitY : way.Direction();
        if (dash.WarningAreaRadius > 0)
            Mark(j, dash, ref dashing, place.Position, ref way);
        j.Put(j.Self, dashing);
        j.Put(j.Self, new DirectionData { Value = way });
    }

    /// <summary>Finds the way to the hero. Who only rushes would run against the same wall for ever, so he goes round it.</summary>
    Vector2 FindWay(Job j, in Dash dash, Vector2 place)
    {
        if (dash.HasColdDown && Map.Valid && !j.Has<IgnoreObstacles>(j.Self) && !Map.IsFree(place, HeroPos, isPlayer: true)
            && Map.FindCorner(place) is var corner && corner != place)
            return corner - place;
        return HeroPos - place;
    }

    /// <summary>Red lies wherever it will touch somebody.</summary>
    void Mark(Job j, in Dash dash, ref Dashing dashing, Vector2 from, ref Vector2 way)
    {
        float size = j.TryGet(j.Self, out NonUniformScale scale) ? scale.X : 1;
        float radius = Math.Max(dash.WarningAreaRadius * size, dashing.AttackData.Reach(Services.EnemySpawn.LiquorData.EnemyAttackRangeAddRatio));
        dashing.Goal = FindGoal(j, dash, dashing.Timer, from, ref way);
        if (dash.Speed == 0 && j.TryGet(j.Self, out Leviathan mind))
            radius += mind.SkillRotateOffset.Length() + Swinging;
        Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(dashing.Goal, 0), radius, MathUtility.Infinity) { Runner = j.Self });
    }

    /// <summary>Where the rush is after some time. Whoever bounces, and has come to what stands in his way, turns away from it.</summary>
    Vector2 FindGoal(Job j, in Dash dash, float seconds, Vector2 from, ref Vector2 way)
    {
        float length = seconds * dash.Speed;
        bool passes = j.Has<IgnoreObstacles>(j.Self);
        if (!dash.HasRebound)
            return passes ? from + way * length : Map.Reach(from, way * length, isPlayer: true);
        foreach (Vector2 next in (ReadOnlySpan<Vector2>)[way, new(-way.X, way.Y), new(way.X, -way.Y), -way])
        {
            Vector2 step = next * Math.Min(length, ToEdge(from - HeroPos, next) + Beyond);
            Vector2 goal = passes ? from + step : Map.Reach(from, step, isPlayer: true);
            if (Vector2.Distance(goal, from) < Hair)
                continue;
            way = next;
            return goal;
        }
        return from;
    }

    /// <summary>Measures the way from a place, seen from the hero, to the edge of the view, which throws the creature back.</summary>
    float ToEdge(Vector2 place, Vector2 way)
    {
        float x = way.X == 0 ? float.MaxValue : (MathF.CopySign(view.X, way.X) - place.X) / way.X;
        float y = way.Y == 0 ? float.MaxValue : (MathF.CopySign(view.Y, way.Y) - place.Y) / way.Y;
        return Math.Max(Math.Min(x, y), 0);
    }

    /// <summary>Keeps the red where the rush will lead. Whoever is pushed aside, or held fast for a while, still comes.</summary>
    [None<Destroy>]
    void Follow(Job j, in RushMark mark, ref Translation place, ref Rotation rotation, ref NonUniformScale scale)
    {
        bool swings = j.TryGet(mark.Runner, out Dash dash) && dash.Speed == 0; // around a point behind it
        if (!j.TryGet(mark.Runner, out Dashing dashing) || dashing.Goal != mark.Goal || j.Has<Dead>(mark.Runner) || swings && mark.IsLane
            || !j.TryGet(mark.Runner, out Translation runner) || !j.TryGet(mark.Runner, out DirectionData direction))
        {
            j.Add<Destroy>(j.Self);
            return;
        }
        Vector2 way = mark.Goal - runner.XY;
        if (mark.IsLane)
            (place.XY, rotation.Angle, scale) = (runner.XY, way.Angle(), new NonUniformScale(scale.X, way.Length()));
        else if (swings && j.TryGet(mark.Runner, out Leviathan mind))
            place.XY = runner.XY + mind.SkillRotateOffset.Rotate(direction.Value.Angle());
    }

    [None<Dead, Destroy, Imprison>]
    void DashingLogic(Job j, ref Dash dash, ref Dashing dashing, ref Translation place, ref DirectionData direction)
    {
        switch (dashing.Stage)
        {
            case DashStage.WindUp:
                dash.AnimationTimer += Dt;
                if (dash.AnimationTimer <= dash.MinStartAnimationTime || j.IsPlaying(dash.StartAnimationId)) // another skill may end, and let it walk
                    return;
                j.PlayAnimation(j.Self, dash.LoopAnimationId);
                (dashing.Stage, dash.AnimationTimer) = (DashStage.Rush, 0);
                if (!dash.IsFixTime && dash.WarningAreaRadius > 0)
                    dashing.Timer = Vector2.Distance(place.XY, dashing.Goal) / dash.Speed;
                Let(j, dash);
                break;

            case DashStage.Rush when dashing.Timer > 0:
                dashing.Timer -= Dt;
                if (dash.WarningAreaRadius > 0 && dash.Speed > 0)
                {
                    place.XY = NextOnWay(j, dash, ref dashing, ref direction, place.XY);
                    break;
                }
                if (dash.HasRebound)
                {
                    place.XY = FindGoal(j, dash, Dt, place.XY, ref direction.Value);
                    break;
                }
                var step = direction.Value * (dash.Speed * Dt);
                place.XY = j.Has<IgnoreObstacles>(j.Self) ? place.XY + step : Map.Walk(place.XY, step, isPlayer: true);
                break;

            case DashStage.Rush:
                (dashing.Stage, dashing.Timer) = (DashStage.Recover, RecoverTime);
                j.PlayAnimation(j.Self, dash.EndAnimationId);
                break;

            case DashStage.Recover:
                dashing.Timer -= Dt;
                dash.AnimationTimer += Dt;
                if (dashing.Timer > 0 || dash.AnimationTimer <= dash.MinEndAnimationTime)
                    return;
                End(j, ref dash, dashing);
                if (dash.HasCameraShake)
                    Events.Raise(j, new ShakeCameraEvent(dash.ShakeTime, dash.ShakeIntensity));
                break;
        }
    }

    /// <summary>Where the rush is after this tick. It goes straight to its goal, and not along a wall. After a bounce it has a new goal.</summary>
    Vector2 NextOnWay(Job j, in Dash dash, ref Dashing dashing, ref DirectionData direction, Vector2 place)
    {
        Vector2 way = dashing.Goal - place;
        if (!dash.HasRebound)
            direction.Value = way.Direction();
        else if (Vector2.Dot(way.Direction(), direction.Value) < Straight)
        {
            Mark(j, dash, ref dashing, place, ref direction.Value);
            way = dashing.Goal - place;
        }
        return place + way.Direction() * Math.Min(dash.Speed * Dt, way.Length());
    }

    static void End(Job j, ref Dash dash, in Dashing dashing)
    {
        if (dash.IsRemoveCollider)
        {
            j.Remove<LockHp>(j.Self);
            j.Put(j.Self, dashing.AttackData with { Atk = dashing.AttackData.Atk / (1 + dash.AttackAddRatio) });
        }
        else
            j.Own<AttackData>().Atk /= 1 + dash.AttackAddRatio; // at once: a status may begin or end in this very tick, which changes it, too
        dash.AddAttackAddRatio = false;
        if (dash.IsSpin)
        {
            j.Remove<Spin>(j.Self);
            j.Set(j.Self, new Rotation()); // on its feet again
        }
        if (dash.HasRebound)
            j.Remove<Rebound>(j.Self);
        j.Remove<Dashing>(j.Self);
        j.PlayAnimation(j.Self, Animations.Walk);
        if (!dash.HasColdDown)
            Complete(j);
    }

    static void Let(Job j, in Dash dash)
    {
        if (dash.IsSpin)
            j.Put(j.Self, dash.Spin);
        if (dash.HasRebound)
            j.Put(j.Self, new Rebound { Count = -1, IsOpenRecycle = true, Time = MathUtility.Infinity });
        if (!dash.IsRemoveCollider)
            return;
        j.Put(j.Self, new LockHp { Time = MathUtility.Infinity });
        j.Remove<AttackData>(j.Self);
    }
}
