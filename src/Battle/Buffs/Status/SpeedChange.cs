namespace Vornhald.Battle.Buffs;

/// <summary>Changes the speed of a unit, or of a shot.</summary>
public struct SpeedChange : IBuffData
{
    /// <summary>Slowed units show nothing.</summary>
    public bool isNotInitParticleParam;
    /// <summary>Whether it changes a shot, once, by (D + C x degrees beside the weapon's way) x something from A to B.</summary>
    public bool IsUseBullet;
    [Sum] public float A;
    [Sum] public float B;
    [Sum] public float C;
    [Sum] public float D;
    [Sum] public FixValue FixValue;
    /// <summary>Units don't get slower than this.</summary>
    [Min] public float MinSpeed;
    /// <summary>Tints the unit icy blue.</summary>
    public bool FreezeJudge;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>What has to be taken back.</summary>
public struct SpeedChangeState
{
    public FixValue FixValue;
    /// <summary>What was asked for, which the least speed may have limited.</summary>
    public FixValue Asked;
    /// <summary>The speed of a shot as it was.</summary>
    public float BasicValue;
    public bool IsUseBullet;
    public Entity EffectEntity;
    public bool FreezeJudge;
}

sealed class SpeedChangeBuffSystem : StatusSystem<SpeedChange, SpeedChangeState>
{
    static readonly Vector3 behind = new(0, 0, 1);

    protected override SpeedChangeState? Start(Job j, ref SpeedChange change)
    {
        if (!j.Has<SpeedData>(j.Self) || change.IsUseBullet && !j.Has<EquipmentData>(j.Self))
            return null;
        ref SpeedData speed = ref j.Own<SpeedData>();
        return change.IsUseBullet ? ChangeShot(j, change, ref speed) : ChangeUnit(j, change, ref speed);
    }

    static SpeedChangeState ChangeShot(Job j, SpeedChange change, ref SpeedData speed)
    {
        var state = new SpeedChangeState { BasicValue = speed.BasicValue, IsUseBullet = true };
        Vector2 direction = j.TryGet(j.Self, out DirectionData way) ? way.Value : default;
        float aside = Math.Abs(EcsMath.SignedAngle(direction, EcsMath.ToVector(j.Own<EquipmentData>().StandardAngle))) * 180 / MathF.PI;
        speed.BasicValue *= (change.D + change.C * aside) * j.Rng().NextFloat(change.A, change.B);
        return state;
    }

    SpeedChangeState ChangeUnit(Job j, SpeedChange change, ref SpeedData speed)
    {
        var state = new SpeedChangeState { FixValue = Limit(change, speed), Asked = change.FixValue, FreezeJudge = change.FreezeJudge };
        speed.FixValue += state.FixValue;
        if (change.FreezeJudge)
            StatusLook.Tint(j);
        if (change.isNotInitParticleParam || change.FixValue.Ratio >= 0)
            return state;
        state.EffectEntity = Show(j, SpriteSheetParticleValue.ViscousWaxed2, behind, Width(j));
        j.Put(state.EffectEntity, new Trail { Interval = 10, Duration = 1, FinallyScale = 1, Time = Lasting });
        return state;
    }

    /// <summary>Begins anew when another change has taken its place before it was over, as when somebody is hurt in the mud and runs.</summary>
    [All<LocalToWorld>, None<Dead, Destroy>]
    void Renew(Job j, in SpeedChange change, in SpeedChangeState state)
    {
        if (state.IsUseBullet || state.Asked == change.FixValue)
            return;
        End(j, state);
        j.Remove<SpeedChangeState>(j.Self);
    }

    /// <summary>
    /// From now on the unit has a speed of its own, whatever its kind does. What slows or hastens it now does so with the new one, until
    /// it is over.
    /// </summary>
    public static void SetPace(Job j, float pace)
    {
        ref SpeedData speed = ref j.Own<SpeedData>();
        (speed.BasicValue, speed.NormalValue) = (pace, 0);
        speed.FixValue = j.TryGet(j.Self, out SpeedChangeState change) ? change.FixValue : default;
        if (j.Has<SpeedControl>(j.Self))
            j.Remove<SpeedControl>(j.Self);
    }

    /// <summary>Slows the unit down to its least speed, but no further.</summary>
    static FixValue Limit(SpeedChange change, SpeedData speed)
    {
        float constant = speed.FixValue.Constant + change.FixValue.Constant;
        float result = constant + speed.BasicValue * (1 + speed.FixValue.Ratio + change.FixValue.Ratio);
        return result >= change.MinSpeed || change.FixValue.Ratio >= 0 || speed.BasicValue == 0 ? change.FixValue
            : new FixValue(Math.Max(change.FixValue.Ratio, (change.MinSpeed - constant) / speed.BasicValue - 1), 0);
    }

    protected override void End(Job j, in SpeedChangeState state)
    {
        ref SpeedData speed = ref j.Own<SpeedData>();
        if (state.IsUseBullet)
            speed.BasicValue = state.BasicValue;
        else
            speed.FixValue -= state.FixValue;
        if (state.FreezeJudge)
            StatusLook.Tint(j);
        j.Add<Destroy>(state.EffectEntity);
    }
}
