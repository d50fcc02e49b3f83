namespace Vornhald.Battle.Buffs;

/// <summary>Pulled along by whoever caused it, and towards it.</summary>
[Keep]
public struct DragEnemy : IBuffData
{
    /// <summary>The pull grows with the speed of the shot,</summary>
    public bool IsMulBulletSpeed;
    /// <summary>and with the distance.</summary>
    public bool IsMulDisSqrt;
    public bool IsAddExtraOffset;
    /// <summary>Along.</summary>
    [Sum] public float DragRatio;
    /// <summary>Towards.</summary>
    [Sum] public float AttractRatio;
    /// <summary>So near the hero it doesn't pull towards him.</summary>
    public float HoldBackDragPlayerDis;
    /// <summary>Changes the attack, too.</summary>
    [Sum] public bool AddAttackChangeBuff;
    public AttackChange AttackChange;
    /// <summary>The attack has been changed by others.</summary>
    [Reset] public bool AddBuff;

    // While it lasts.
    [Reset] public float SpeedBackUp;
    [Reset] public Vector3 PosBackUp;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class DragEnemyVariable : BuffVariable<DragEnemy>;
