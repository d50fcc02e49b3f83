namespace Vornhald.Battle.Buffs;

/// <summary>The shot flies a spiral: it turns at one pace, then changes to another.</summary>
public struct SpiralSurround : IBuffData
{
    /// <summary>Degrees a second.</summary>
    [Sum] public float StartOffset;
    /// <summary>Degrees a second.</summary>
    [Sum] public float FinalOffset;
    /// <summary>T1 and T2 are parts of the shot's life, not seconds.</summary>
    public bool IsUseBulletLifeTime;
    /// <summary>Afterwards the pace changes by this each second.</summary>
    public float SpiralOffset;
    /// <summary>Seconds for which the first pace lasts.</summary>
    [Sum] public float T1;
    /// <summary>Seconds from the first pace to the last.</summary>
    [Sum] public float T2;
    /// <summary>Seconds until it begins.</summary>
    public float Delay;
    /// <summary>Degrees it turns at once when it begins.</summary>
    public float DelayRotateOffset;

    // These change while it lasts.
    public float CurrentT1Time;
    public float CurrentT2Time;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

/// <summary>A shot flies its spiral.</summary>
public struct SpiralSurroundState
{
    public bool IsSetRotation;
    /// <summary>Degrees a second.</summary>
    public float CurrentUseOffset;
    public float Timer;
}

sealed class SpiralSurroundBuffSystem : BuffSystem<SpiralSurround>
{
    [None<SpiralSurroundState, Destroy>]
    void Start(Job j, ref SpiralSurround spiral, ref DirectionData direction)
    {
        if ((spiral.Delay -= Dt) >= 0)
            return;
        direction.Value = direction.Value.Rotate(spiral.DelayRotateOffset * Constant.Degree);
        j.Put(j.Self, new SpiralSurroundState { CurrentUseOffset = spiral.StartOffset });
    }

    [None<Destroy>]
    void Turn(ref SpiralSurround spiral, ref SpiralSurroundState state, ref DirectionData direction, in EquipmentData data)
    {
        float unit = spiral.IsUseBulletLifeTime ? data.BulletDuration.Value : 1;
        if ((spiral.CurrentT1Time += Dt) >= spiral.T1 * unit)
        {
            float change = spiral.T2 * unit;
            if ((spiral.CurrentT2Time += Dt) < change)
                state.CurrentUseOffset += Dt * (spiral.FinalOffset - spiral.StartOffset) / change;
            else
                Widen(ref state, spiral);
        }
        direction.Value = direction.Value.Rotate(state.CurrentUseOffset * Constant.Degree * Dt);
    }

    /// <summary>Widens the spiral, which turns more slowly each second.</summary>
    void Widen(ref SpiralSurroundState state, SpiralSurround spiral)
    {
        if (!state.IsSetRotation)
            (state.IsSetRotation, state.CurrentUseOffset) = (true, spiral.FinalOffset);
        if ((state.Timer += Dt) <= 1)
            return;
        state.Timer = 0;
        float rate = state.CurrentUseOffset;
        state.CurrentUseOffset = MathF.CopySign(Math.Max(0, Math.Abs(rate) - spiral.SpiralOffset), rate);
    }
}
