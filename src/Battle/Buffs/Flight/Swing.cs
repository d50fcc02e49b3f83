namespace Vornhald.Battle.Buffs;

/// <summary>The shot swings from side to side around its way.</summary>
public struct Swing : IBuffData
{
    /// <summary>Seconds of one swing to and fro.</summary>
    [Sum] public float T;
    /// <summary>How far it leaves its way, in radians.</summary>
    [Sum] public float Angle;
    /// <summary>Whether each shot begins somewhere else in its swing.</summary>
    public bool IsRandomT;
    /// <summary>Seconds into the swing at the start.</summary>
    public float AdditionT;

    // These change while it lasts.
    /// <summary>The way it swings around.</summary>
    public Vector2 Direction;
    public bool IsRecordDir;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public struct SwingInitState;

sealed class SwingBuffSystem : BuffSystem<Swing>
{
    [None<SwingInitState, Destroy>]
    void Start(Job j, ref Swing swing)
    {
        if (swing.IsRandomT)
            swing.AdditionT = j.Rng().NextFloat(swing.T);
        j.Add<SwingInitState>(j.Self);
    }

    [All<SwingInitState>, None<Destroy>]
    void Sway(ref Swing swing, ref DirectionData direction, in EquipmentLogicData bullet)
    {
        if (!swing.IsRecordDir)
        {
            (swing.IsRecordDir, swing.Direction) = (true, direction.Value);
            return;
        }
        float aside = MathF.Tan(swing.Angle) * MathF.Sin((bullet.Timer + swing.AdditionT) * MathF.Tau / swing.T);
        direction.Value = (swing.Direction + swing.Direction.Left() * aside).Direction();
    }
}
