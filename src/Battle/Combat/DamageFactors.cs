namespace Vornhald.Battle.Combat;

/// <summary>
/// All that makes damage more or less, in the order in which it counts. Damage is worked out where its factors are known:
/// the attack when something strikes, weakness and defence when a hit arrives, luck for all hits of a tick together.
/// </summary>
readonly record struct DamageFactors()
{
    /// <summary>A hit varies by a fifth, but never by more than this.</summary>
    const float MaxSpread = 10;

    /// <summary>The hero's strength, frenzy included.</summary>
    public float Attack { get; init; } = 1;
    /// <summary>What the skills of creatures have gained in an endless night.</summary>
    public float Growth { get; init; } = 1;
    /// <summary>How much more the vulnerable suffer: 0.5 is half as much again.</summary>
    public float Vulnerability { get; init; }
    /// <summary>How much more a boss suffers who has been out of the water for long.</summary>
    public float Weariness { get; init; }
    /// <summary>How much more a shot hurts bosses and elites.</summary>
    public float AgainstElites { get; init; }
    public float Defense { get; init; }
    /// <summary>The seconds, for damage by the second. The defence comes off before, so a steady source loses all of it in every tick.</summary>
    public float Time { get; init; } = 1;
    public bool Misses { get; init; }
    public bool IsCritical { get; init; }
    /// <summary>Chance, from -1 for the least damage to 1 for the most.</summary>
    public float Spread { get; init; }

    public float Apply(float damage)
    {
        damage *= Attack * Growth * (1 + Vulnerability) * (1 + Weariness) * (1 + AgainstElites);
        damage = Math.Max(damage - Defense, 0) * Time;
        if (Misses)
            return 0;
        if (IsCritical)
            damage *= 2;
        return damage + Spread * Math.Min(damage / 5, MaxSpread);
    }
}
