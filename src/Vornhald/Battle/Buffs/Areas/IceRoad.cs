namespace Vornhald.Battle.Buffs;

/// <summary>The shot leaves ice that slows and pushes.</summary>
public struct IceRoad : IBuffData
{
    /// <summary>The weapon lays it itself.</summary>
    public bool CustomControlInvoke;
    public ParticleParam ParticleParam;
    public float Damage;
    public float IceRoadRepulseForce;
    public float IceRoadDamageInterval;
    /// <summary>Negative slows.</summary>
    public float DecelerateRatio;
    public ColliderShape2D ColliderShape2D;
    public float SizeValue;
    public float IceRoadRadius;
    /// <summary>Cells that a weapon has at a time.</summary>
    public int MaxLimitCount;

    // While it lasts.
    public bool Init;
    public float Timer;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class IceRoadBuffVariable : BuffVariable<IceRoad>;
