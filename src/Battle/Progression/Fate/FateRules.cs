namespace Vornhald.Battle.Progression;

/// <summary>Puts a rule on the hero that a system of the battle looks for there. What it does is said at the rule.</summary>
public abstract class BaseFataCardEntry<T> : FateCardEntry where T : struct
{
    public T Data;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (!battle.World.Has<T>(hero))
            battle.World.Put(hero, Data);
    }

    public override void Remove(BattleContext battle, Entity hero) => battle.World.Remove<T>(hero);
}

public sealed class AccumulateWoundSpeedDownEntry : BaseFataCardEntry<AccumulateWoundSpeedDown>;
public sealed class BanCriticalEntry : BaseFataCardEntry<BanCritical>;
public sealed class CritWhenLowHpEntry : BaseFataCardEntry<CritWhenLowHp>;
public sealed class EasterTimeDamageEntry : BaseFataCardEntry<EasterTimeDamage>;
public sealed class EasterTimeLoseHpEntry : BaseFataCardEntry<EasterTimeLoseHp>;
public sealed class EnemyDizzinessOnlyOnceEntry : BaseFataCardEntry<EnemyDizzinessOnlyOnce>;
public sealed class FlameOutEntry : BaseFataCardEntry<FlameOut>;
public sealed class FrostBiteEntry : BaseFataCardEntry<FrostBite>;
public sealed class FrozenBlastEntry : BaseFataCardEntry<FrozenBlast>;
public sealed class HealingNullifyEntry : BaseFataCardEntry<HealingNullify>;
public sealed class HealingToDamageEntry : BaseFataCardEntry<HealingToDamage>;
public sealed class ImprisonAddVulnerableEntry : BaseFataCardEntry<ImprisonAddVulnerable>;
public sealed class ImprisonReduceDurationEntry : BaseFataCardEntry<ImprisonReduceDuration>;
public sealed class MonsterForceEntry : BaseFataCardEntry<MonsterForce>;
public sealed class NoExpDropEntry : BaseFataCardEntry<NoExpDrop>;
public sealed class NonHealingWoundEntry : BaseFataCardEntry<NonHealingWound>;
public sealed class PrairieEntry : BaseFataCardEntry<Prairie>;
public sealed class SpeedUpWhenHurtEntry : BaseFataCardEntry<SpeedUpWhenHurt>;
public sealed class TreatDoubleEntry : BaseFataCardEntry<TreatmentEffect>;
public sealed class VulnerableSpeedUpEntry : BaseFataCardEntry<VulnerableSpeedUp>;
public sealed class WineBurningEntry : BaseFataCardEntry<WineBurning>;

/// <summary>Whoever can't be hurt already can't for the longer of both times.</summary>
public sealed class LockHpEntry : BaseFataCardEntry<LockHp>
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (!battle.World.TryGet(hero, out LockHp present)
            || !MathUtility.IsInfinity(present.Time) && (MathUtility.IsInfinity(Data.Time) || present.Time < Data.Time))
            battle.World.Put(hero, Data);
    }
}
