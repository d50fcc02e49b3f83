namespace Vornhald.Battle.Buffs;

/// <summary>The weapon is stronger while the player doesn't steer.</summary>
public struct StaticBonus : IBuffData
{
    [Sum] public float SpeedAdd;
    [Sum] public float DamageAdd;
    [Sum] public float RecoilAdd;

    public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class StaticBonusBuffVariable : BuffVariable<StaticBonus>;
