namespace Vornhald.Battle.Buffs;

/// <summary>A shot that hits nobody saves its damage for the next one.</summary>
public struct CausalReversal : IBuffData
{
    /// <summary>Part of the attack that is saved each time.</summary>
    [Replace] public float AddDamageRatio;

    // While it lasts.
    public float TotalDamage;
    public float Timer;

    [Replace] public Entity Creator { get; set; }
    public float Time { get; set; }
}

public sealed class CausalReversalBuffVariable : BuffVariable<CausalReversal>;
