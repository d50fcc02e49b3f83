namespace Vornhald.Battle.Buffs;

/// <summary>The shot swings from side to side around its way.</summary>
public struct Swing : IBuffData
{
    /// <summary>Seconds of one swing to and fro.</summary>
    [Sum] public float T;
    /// <summary>How far it leaves its way, in radians.</summary>
    [Sum] public float Angle;
    /// <summary>Each shot begins somewhere else in its swing.</summary>
    public bool IsRandomT;
    /// <summary>Seconds into the swing at the start.</summary>
    public float AdditionT;

    // While it lasts.
    /// <summary>The way it swings around.</summary>
    public Vector2 Direction;
    public bool IsRecordDir;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class SwingBuffVariable : BuffVariable<Swing>;
