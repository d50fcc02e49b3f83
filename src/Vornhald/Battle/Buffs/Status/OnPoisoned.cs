namespace Vornhald.Battle.Buffs;

/// <summary>Poisoned.</summary>
public struct OnPoisoned : IBuffData
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    [Sum] public float DamageColdDown;
    /// <summary>The damage is a part of the full hit points,</summary>
    public bool IsUsePercentage;
    /// <summary>which the weapon's strength limits.</summary>
    public bool UseDynamicDamage;

    // While it lasts.
    public float WeaponAtkRatio;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class OnPoisoningBuffVariable : BuffVariable<OnPoisoned>;
