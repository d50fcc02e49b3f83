namespace Vornhald.Battle.Buffs;

/// <summary>The hero slashes at enemies in front of him, with one blow or with two.</summary>
[Keep]
public struct AutomaticSlash : IBuffData
{
    /// <summary>Degrees.</summary>
    public float DetectionAngle;
    public float DetectionRadius;
    public float ColdDown;
    public float VFXRate;
    public Vector2 SingleColliderSize;
    public Vector2 SingleColliderCenter;
    public Vector2 DoubleColliderOneSize;
    public Vector2 DoubleColliderTwoSize;
    /// <summary>Degrees between the two blows.</summary>
    public float DoubleSlashAngle;
    public float DoubleSlashTimeInterval;
    /// <summary>Of the attack of his first weapon.</summary>
    [Sum] public float DamageRate;
    public float RepulseDistance;
    public float DamageTimeInterval;
    public float SingleSlashPosToPlayer;
    public float DoubleSlashPosToPlayer;
    public Vector3 SlashOffset;
    public Vector2 LeftColliderCenterPoint;
    public Vector2 RightColliderCenterPoint;

    // While it lasts.
    public float DoubleSlashTimer;
    public bool HasSlashFirst;
    public float Timer;
    public bool CreateOneSlash;
    public bool CreateTwoSlash;
    public Vector2 TargetPosFace;
    public Vector3 TargetPos;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class AutomaticSlashBuffVariable : BuffVariable<AutomaticSlash>;
