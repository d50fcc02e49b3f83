namespace Vornhald.Battle.Buffs;

/// <summary>A tower takes the hero away before he dies.</summary>
[Keep]
public struct ShortDistanceTransport : IBuffData
{
    /// <summary>Hit points he keeps.</summary>
    public float TransportHp;
    public float LockHpTime;
    public int RestoreHp;
    /// <summary>The arc generators get these ratios for a while.</summary>
    [Sum] public float LightningRadius;
    [Sum] public float LightningNums;
    [Sum] public float LightningUpgradeTime;

    // While it lasts.
    public bool IsReady;
    public Vector2 TargetPos;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ShortDistanceTransportVariable : BuffVariable<ShortDistanceTransport>;
