namespace Vornhald.Battle.Buffs;

/// <summary>The weapon is better the more coins the hero has. Each value is a part of its basic one for a coin.</summary>
public struct CoinDamageAdd : IBuffData
{
    [Sum] public float SpeedAdd;
    [Sum] public float DamageAdd;
    /// <summary>For the root of the coins.</summary>
    [Sum] public float SizeAdd;
    [Sum] public float BulletCountAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CoinDamageAddBuffVariable : BuffVariable<CoinDamageAdd>;
