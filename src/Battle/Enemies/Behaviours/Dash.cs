namespace Vornhald.Battle.Enemies;

/// <summary>Winds up, rushes straight at the place where the hero stood, and recovers.</summary>
public struct Dash : IUnitLogic
{
    /// <summary>Of the wind-up; 0 leaves it out.</summary>
    public int StartAnimationId;
    public float MinStartAnimationTime;
    public int LoopAnimationId;
    public int EndAnimationId;
    public float MinEndAnimationTime;
    public float Speed;
    /// <summary>It hits harder while it rushes.</summary>
    public float AttackAddRatio;
    /// <summary>It rushes for <see cref="FixTime"/> seconds, however far the hero is.</summary>
    public bool IsFixTime;
    public float FixTime;
    /// <summary>Of the circle that warns the hero. 0 shows none: circles for a whole crowd would cover the ground.</summary>
    public float WarningAreaRadius;
    /// <summary>While it rushes nothing hurts it, and it hurts nobody by touch.</summary>
    public bool IsRemoveCollider;
    /// <summary>It turns while it rushes.</summary>
    public bool IsSpin;
    public Spin Spin;
    /// <summary>It bounces off the edges of the view and off what stands in its way.</summary>
    public bool HasRebound;
    public bool HasCameraShake;
    public float ShakeTime;
    public float ShakeIntensity;
    /// <summary>It rushes again after a pause.</summary>
    public bool HasColdDown;
    public Vector2 ColdDownRange;
    /// <summary>Seconds to the next rush; as configured, to the first.</summary>
    public float ColdDownTimer;
    public float AnimationTimer;
    public bool AddAttackAddRatio;

    /// <summary>It ends by itself.</summary>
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
public struct Dashing
{
    public DashStage Stage;
    public float Timer;
    /// <summary>As it was when the rush began.</summary>
    public AttackData AttackData;
}

public sealed class DashLogicVariable : UnitLogicVariable<Dash>;

sealed class DashLogicSystem : UnitLogicSystem<Dash>
{
    const float RecoverTime = 0.5f;

    [None<Dead, Destroy, Dashing>]
    void StartDashLogic(Job j, ref Dash dash, ref AttackData attack, in LocalToWorld place)
    {
        if (dash.HasColdDown)
        {
            if ((dash.ColdDownTimer -= Dt) > 0)
                return;
            dash.ColdDownTimer = j.Rng().NextFloat(dash.ColdDownRange.X, dash.ColdDownRange.Y);
        }
        var way = HeroPos - place.Position;
        float time = dash.FixTime;
        if (!dash.IsFixTime)
        {
            time = way.Length() / dash.Speed;
            float size = j.TryGet(j.Self, out NonUniformScale scale) ? scale.X : 1;
            if (dash.WarningAreaRadius > 0)
            {
                Vector2 end = j.Has<IgnoreObstacles>(j.Self) ? HeroPos : Map.Reach(place.Position, way, isPlayer: true);
                Events.Raise(j, new CreateWarningEvent(WarningAreaType.Custom, new(end, 0), dash.WarningAreaRadius * size, time));
            }
        }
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
        j.Put(j.Self, new Dashing { Stage = windsUp ? DashStage.WindUp : DashStage.Rush, Timer = time, AttackData = attack });
        j.Put(j.Self, new DirectionData { Value = j.Has<DespairShadow>(j.Self) ? Vector2.UnitY : way.Direction() });
    }

    [None<Dead, Destroy>]
    void DashingLogic(Job j, ref Dash dash, ref Dashing dashing, ref Translation place, in DirectionData direction)
    {
        switch (dashing.Stage)
        {
            case DashStage.WindUp:
                dash.AnimationTimer += Dt;
                if (dash.AnimationTimer <= dash.MinStartAnimationTime || !j.IsPlayed(dash.StartAnimationId))
                    return;
                j.PlayAnimation(j.Self, dash.LoopAnimationId);
                (dashing.Stage, dash.AnimationTimer) = (DashStage.Rush, 0);
                Let(j, dash);
                break;

            case DashStage.Rush when dashing.Timer > 0:
                var step = direction.Value * (dash.Speed * Dt);
                place.XY = j.Has<IgnoreObstacles>(j.Self) ? place.XY + step : Map.Walk(place.XY, step, isPlayer: true);
                dashing.Timer -= Dt;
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

    static void End(Job j, ref Dash dash, in Dashing dashing)
    {
        var attack = dashing.AttackData;
        if (dash.IsRemoveCollider)
            j.Remove<LockHp>(j.Self);
        else if (j.TryGet(j.Self, out AttackData now))
            attack = now;
        j.Put(j.Self, attack with { Atk = attack.Atk / (1 + dash.AttackAddRatio) });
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
            j.Put(j.Self, new Rebound
            {
                Count = -1, IsOpenRecycle = true, IsOpenObstacle = !j.Has<IgnoreObstacles>(j.Self), Time = MathUtility.Infinity,
            });
        if (!dash.IsRemoveCollider)
            return;
        j.Put(j.Self, new LockHp { Time = MathUtility.Infinity });
        j.Remove<AttackData>(j.Self);
    }
}
