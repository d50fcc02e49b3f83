namespace Vornhald.Battle.Buffs;

/// <summary>The ground burns where it passes.</summary>
[Replace]
public struct FirePath : IBuffData
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    public float Interval;
    /// <summary>Seconds the ground burns.</summary>
    public float Duration;
    /// <summary>Times the weapon's attack.</summary>
    public bool IsUseWeaponAtk;
    /// <summary>For each cell of the ground.</summary>
    public float Probability;
    /// <summary>The area turns with its picture.</summary>
    public bool ColliderSyncRotation;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class FirePathBuffVariable : BuffVariable<FirePath>;
