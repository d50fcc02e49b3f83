namespace Vornhald.Battle.Buffs;

// What cards of fate put on the hero. The status systems look for it there.

/// <summary>Who dies frozen freezes those around.</summary>
public struct FrozenBlast { public float around; public ParticleParam ParticleParam; }
/// <summary>Frozen enemies hurt the hero when he is near: this part of his full hit points a second.</summary>
public struct FrostBite { public float damageRadio; }
public struct ImprisonReduceDuration { public float ReduceValue; }
public struct ImprisonAddVulnerable { public float DamageAdd; }
/// <summary>Each enemy can be stunned once.</summary>
public struct EnemyDizzinessOnlyOnce;
/// <summary>Fire spreads once it has burned for a while.</summary>
public struct Prairie { public float around; public float Delay; public float Timer; }
/// <summary>Drunk enemies burn for good, and more.</summary>
public struct WineBurning { public float damageRadio; }
/// <summary>Enemies get faster when they become vulnerable.</summary>
public struct VulnerableSpeedUp { public float SpeedUpRadio; }
/// <summary>Wounds add up more slowly.</summary>
public struct AccumulateWoundSpeedDown { public float value; }
public struct NonHealingWound;
/// <summary>When the hero gets up again, all creatures are hurt; the more, the later the loop.</summary>
public struct EasterTimeDamage { public float Damage; }
/// <summary>He gets up with only this part of his hit points.</summary>
public struct EasterTimeLoseHp { public float HpRadio; }
