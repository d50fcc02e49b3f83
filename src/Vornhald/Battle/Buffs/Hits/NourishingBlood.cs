namespace Vornhald.Battle.Buffs;

/// <summary>Every hit makes the shot stronger and quicker, and its push weaker.</summary>
[Keep]
public struct NourishingBlood : IBuffData
{
    public float DamageRatio;
    public float ReduceRatio;
    public float EffectSpeedUpValue;
    public float EffectSpeedUpMaxValue;

    public Entity Creator { get; set; }
    [EndlessSum] public float Time { get; set; }
}

public sealed class NourishingBloodVariable : BuffVariable<NourishingBlood>;
