namespace Vornhald.Battle.Combat;

/// <summary>A hit waiting in the buffer of the struck unit.</summary>
public struct DamageEvent
{
    /// <summary>The weapon, the creature or the source of an effect.</summary>
    public Entity Attacker;
    public Entity AttackerBullet;
    public Vector2 RepulseVector;
    /// <summary>Negative pulls.</summary>
    public float RepulseForce;
    public float Damage;
    /// <summary><see cref="Damage"/> is meant per second.</summary>
    public bool MulByDeltaTime;
    /// <summary>Seconds until the same bullet may hit this unit again.</summary>
    public float DamageColdDown;
    /// <summary>Part of the dealt damage that heals the hero.</summary>
    public float LeechLife;
    /// <summary>Whether the hero's defence doesn't count. This and the next one matter only when he is hit.</summary>
    public bool IgnoreDefense;
    public bool IsEnemySkillDamage;
}
