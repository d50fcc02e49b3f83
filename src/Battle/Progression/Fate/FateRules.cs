namespace Vornhald.Battle.Progression;

/// <summary>A rule that a card of fate or a curse can put on the hero.</summary>
public interface IFateRule;

/// <summary>Puts a rule on the hero that a system of the battle looks for there. What it does is said at the rule.</summary>
[KindOfEach("Entry")]
public class RuleCardEntry<T> : FateCardEntry where T : struct, IFateRule
{
    public T Data;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (!battle.World.Has<T>(hero))
            battle.World.Put(hero, Data);
    }

    public override void Remove(BattleContext battle, Entity hero) => battle.World.Remove<T>(hero);
}

/// <summary>Protects him from all harm. Whoever is protected already stays so for the longer of both times.</summary>
public sealed class LockHpEntry : RuleCardEntry<LockHp>
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (!battle.World.TryGet(hero, out LockHp present)
            || !MathUtility.IsInfinity(present.Time) && (MathUtility.IsInfinity(Data.Time) || present.Time < Data.Time))
            battle.World.Put(hero, Data);
    }

    /// <summary>
    /// Takes nothing back: what has a time of its own ends by itself, long before the hand. Something else may protect him by then.
    /// </summary>
    public override void Remove(BattleContext battle, Entity hero)
    {
        if (MathUtility.IsInfinity(Data.Time))
            base.Remove(battle, hero);
    }
}
