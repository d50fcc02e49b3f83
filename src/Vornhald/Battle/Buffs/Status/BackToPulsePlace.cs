namespace Vornhald.Battle.Buffs;

/// <summary>Whoever was pushed walks back.</summary>
public struct BackToPulsePlace : IBuffData
{
    /// <summary>Seconds without steering until then.</summary>
    public float WaitTime;
    public float SpeedPlus;

    // While it lasts.
    public Vector3 OriginPos;
    public bool CanBackToPos;
    public Vector3 OriginVector;
    public float Timer;
    public bool IsSpeedUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class BackToPulsePlaceVariable : BuffVariable<BackToPulsePlace>;
