namespace Vornhald.Battle.Movement;

/// <summary>Leads a creature through the stages of its speed, over and over.</summary>
public struct SpeedControl
{
    public int StageIndex;
    /// <summary>Seconds in the stage.</summary>
    public float Timer;
    /// <summary>The stages. All creatures of a kind share them, so nobody may change them.</summary>
    public SpeedStage[] SpeedStages;
}
