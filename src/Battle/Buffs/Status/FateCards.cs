namespace Vornhald.Battle.Buffs;

// Cards of fate put these on the hero. The status systems look for them there.

/// <summary>Whoever dies frozen freezes those around.</summary>
public struct FrozenBlast : IFateRule { public float around; public ParticleParam ParticleParam; }
/// <summary>Frozen enemies hurt the hero when he is near: this part of his full hit points a second.</summary>
public struct FrostBite : IFateRule { public float damageRadio; }
public struct ImprisonReduceDuration : IFateRule { public float ReduceValue; }
public struct ImprisonAddVulnerable : IFateRule { public float DamageAdd; }
/// <summary>Each enemy can be stunned once.</summary>
public struct EnemyDizzinessOnlyOnce : IFateRule;
/// <summary>Fire spreads once it has burned for a while.</summary>
public struct Prairie : IFateRule { public float around; public float Delay; public float Timer; }
/// <summary>Drunk enemies burn for good, and more.</summary>
public struct WineBurning : IFateRule { public float damageRadio; }
/// <summary>Enemies get faster when they become vulnerable.</summary>
public struct VulnerableSpeedUp : IFateRule { public float SpeedUpRadio; }
/// <summary>Wounds add up more slowly.</summary>
public struct AccumulateWoundSpeedDown : IFateRule { public float value; }
public struct NonHealingWound : IFateRule;
/// <summary>When the hero gets up again, all creatures are hurt; the more, the later the loop.</summary>
public struct EasterTimeDamage : IFateRule { public float Damage; }
/// <summary>The part of his hit points with which the hero gets up.</summary>
public struct EasterTimeLoseHp : IFateRule { public float HpRadio; }
