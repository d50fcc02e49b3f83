namespace Vornhald.Battle.Movement;

/// <summary>Leads a creature through the stages of its speed, over and over.</summary>
public struct SpeedControl
{
    public int StageIndex;
    /// <summary>Seconds in the stage.</summary>
    public float Timer;
    /// <summary>Shared by all of its kind: never changed.</summary>
    public SpeedStage[] SpeedStages;
}
