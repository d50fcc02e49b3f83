namespace Vornhald.Battle.Combat;

/// <summary>What stands between a damage event and the hit points.</summary>
public struct DefenseData
{
    const float MostMisses = 0.75f;

    /// <summary>How much is taken off every damage event.</summary>
    public float DamageReduction;
    /// <summary>Resistance to knock-back.</summary>
    public float AntiRepulseForce;
    public float LoseHpToIncreaseDefenseValue;
    public float StandToIncreaseDefenseValue;
    /// <summary>Hit points the hero lost in this battle.</summary>
    public float TotalHit;
    /// <summary>Ticks in which he lost some.</summary>
    public int Hits;
    /// <summary>Whether he can dodge. Only then the pause between two "miss" tips runs.</summary>
    public bool IsHasMissEffect;
    public bool NoDefense;
    /// <summary>Chance to dodge per unit of speed.</summary>
    public float MissProbValue;
    public float MissTipTimer;

    public readonly float Defense =>
        NoDefense ? 0 : DamageReduction * (1 + LoseHpToIncreaseDefenseValue + StandToIncreaseDefenseValue);

    /// <summary>
    /// The faster the hero runs, the likelier a hit misses. Some always find him, or whoever has been blessed often enough could run for
    /// ever.
    /// </summary>
    public readonly bool Misses(float roll, float speed) => roll < Math.Min(MissProbValue * speed, MostMisses);
}
