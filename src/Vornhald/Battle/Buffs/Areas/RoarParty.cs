namespace Vornhald.Battle.Buffs;

/// <summary>The hero's dash hurts whoever is in his way.</summary>
public struct RoarParty : IBuffData
{
    [Keep] public float DamageRatio;
    [Keep] public float RepulseForceRatio;
    [Keep] public float DamageInterval;
    [Keep] public float DashRatio;
    public float SpeedLimitValue;
    public bool IsFirePath;
    public FirePath FirePath;
    public bool IsFlyingBody;
    public FlyingBody FlyingBody;
    /// <summary>Smaller ones are flung away.</summary>
    public float FlyingBodyUnitSize;

    // While it lasts.
    public bool Init;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class RoarPartyBuffVariable : BuffVariable<RoarParty>;
