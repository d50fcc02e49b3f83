namespace Vornhald.Battle.Buffs;

/// <summary>Changes the speed evenly to speed x A + B, and back when it ends.</summary>
public struct LinearSpeedChange : IBuffData
{
    [Sum] public float A;
    [Sum] public float B;
    /// <summary>Seconds until the change begins.</summary>
    [Sum] public float T1;
    /// <summary>Seconds that the change takes.</summary>
    [Sum] public float T2;
    /// <summary>T1 and T2 are parts of the shot's life, not seconds.</summary>
    public bool IsUseBulletLifeTime;

    // These change while it lasts.
    public float CurrentT1Time;
    public float CurrentT2Time;
    public float FinalSpeed;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public struct LinearSpeedChangeState
{
    public bool IsSetSpeed;
    public float CurrentUseSpeed;
    /// <summary>The speed as it was.</summary>
    public float BasicValue;
}

sealed class LinearSpeedChangeBuffSystem : StatusSystem<LinearSpeedChange, LinearSpeedChangeState>
{
    protected override LinearSpeedChangeState? Start(Job j, ref LinearSpeedChange change)
    {
        if (!j.TryGet(j.Self, out SpeedData speed))
            return null;
        change.FinalSpeed = speed.BasicValue * change.A + change.B;
        return new LinearSpeedChangeState { BasicValue = speed.BasicValue };
    }

    protected override void End(Job j, in LinearSpeedChangeState state) => j.Own<SpeedData>().BasicValue = state.BasicValue;

    [None<Destroy>]
    void Change(ref LinearSpeedChange change, ref LinearSpeedChangeState state, ref SpeedData speed, in EquipmentData data)
    {
        float unit = change.IsUseBulletLifeTime ? data.BulletDuration.Value : 1;
        if ((change.CurrentT1Time += Dt) < change.T1 * unit)
            return;
        if (!state.IsSetSpeed)
            (state.IsSetSpeed, state.CurrentUseSpeed) = (true, speed.Value);
        float duration = change.T2 * unit;
        if ((change.CurrentT2Time += Dt) < duration)
            speed.BasicValue += (change.FinalSpeed - state.CurrentUseSpeed) / duration * Dt;
        else
            speed.BasicValue = change.FinalSpeed;
    }
}
