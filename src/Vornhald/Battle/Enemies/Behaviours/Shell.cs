namespace Vornhald.Battle.Enemies;

/// <summary>Hidden in a shell a creature loses one hit point a hit, until the shell breaks.</summary>
public struct Shell : IUnitLogic
{
    /// <summary>A stronger hit breaks the shell at once.</summary>
    public float Defence;
    /// <summary>Weaker hits it stands.</summary>
    public float ShellHp;
    public bool DeadWhenLeaveShell;
    public bool SpeedChangeWhenLeaveShell;
    public float ChangeSpeed;
    public int WalkAnimId;
    public bool HasBreakAnim;
    public int BreakAnimId;
    public bool HeightChangeWhenLeaveShell;
    public float HeightChange;
    /// <summary>Afterwards it keeps its direction.</summary>
    public bool DoNotChangeDirWhenLeaveShell;
    public float Duration { get; set; }
}

/// <summary>It leaves its shell.</summary>
public struct RemoveShell
{
    public bool IsBreak;
    public float Timer;
    public int BreakAnimId;
    public int WalkAnimId;
}
