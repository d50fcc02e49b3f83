namespace Vornhald.Battle.Buffs;

/// <summary>After some volleys the weapon fires a large shot that pierces.</summary>
[Keep]
public struct ChargePenetrateBullet : IBuffData
{
    /// <summary>Volleys.</summary>
    public int CompleteChargeCount;
    public float DamageMultipler;
    public int PenetrateCount;
    public float Speed;
    public float BulletSize;

    // While it lasts.
    public int ChargeCount;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class ChargePenetrateBulletBuffVariable : BuffVariable<ChargePenetrateBullet>;
