namespace Vornhald.Battle.Movement;

/// <summary>How the hero moved in this battle.</summary>
public struct MoveData
{
    public Vector3 LastPos;
    public float TotalMoveX;
    public float TotalMoveY;
    /// <summary>How far all his steps have taken him.</summary>
    public float Way;
    public float MaxStopTime;
    /// <summary>Seconds for which he has stood still.</summary>
    public float StopTime;
    /// <summary>Whether he has taken a step. Nobody does who is pushed.</summary>
    [GoesOn] public bool HasWalked;
    /// <summary>Whether he took none in the first two minutes.</summary>
    public bool AchievementFlag;
}

/// <summary>The hero has just jumped to another place: his speed is the one before, not distance over time.</summary>
public struct TransportTag
{
    public float TransportDeltaTimer;
    public float RealTimeSpeedValue;

    public const float Duration = 0.1f;

    public static TransportTag After(in SpeedData speed) => new()
    {
        TransportDeltaTimer = Duration,
        RealTimeSpeedValue = speed.DeltaValue == 0 ? speed.Value : speed.DeltaValue,
    };
}
