namespace Vornhald.Battle.Buffs;

/// <summary>Burns.</summary>
[Keep]
public struct OnFire : IBuffData
{
    [Sum] public float Damage;
    /// <summary>Seconds from one damage to the next.</summary>
    public float DamageColdDown;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class OnFireBuffVariable : BuffVariable<OnFire>;
