namespace Vornhald.Battle.Buffs;

/// <summary>Changes the speed evenly to speed x A + B, and back when it ends.</summary>
public struct LinearSpeedChange : IBuffData
{
    [Sum] public float A;
    [Sum] public float B;
    /// <summary>Seconds until it begins.</summary>
    [Sum] public float T1;
    /// <summary>Seconds it takes.</summary>
    [Sum] public float T2;
    /// <summary>Both times are parts of the shot's life.</summary>
    public bool IsUseBulletLifeTime;

    // While it lasts.
    public float CurrentT1Time;
    public float CurrentT2Time;
    public float FinalSpeed;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class LinearSpeedChangeBuffVariable : BuffVariable<LinearSpeedChange>;
