namespace Vornhald.Battle.Progression;

/// <summary>A configured bonus, applied to the hero when a battle starts or when it is won there. Twice gives it twice.</summary>
public abstract class StatEntry
{
    public abstract void Invoke(BattleContext battle, Entity hero);
    /// <summary>The entry that takes it back; null when only the end of the battle does.</summary>
    public virtual StatEntry? Opposite => null;
    /// <summary>Creatures that it may bring into the battle.</summary>
    public virtual IEnumerable<EnemyParam> EnemyParams => [];
}

/// <summary>Adds its value to something.</summary>
public abstract class ValueStatEntry : StatEntry
{
    public float Value;

    public override StatEntry? Opposite
    {
        get
        {
            var opposite = (ValueStatEntry)MemberwiseClone();
            opposite.Value = Back(Value);
            return opposite;
        }
    }

    private protected virtual float Back(float value) => -value;
}

/// <summary>Finds a number in a component.</summary>
public delegate ref TNumber NumberOf<T, TNumber>(ref T component);

/// <summary>Adds its value to one of the hero's numbers.</summary>
public abstract class SumStatEntry<T>(NumberOf<T, float> number) : ValueStatEntry where T : struct
{
    public sealed override void Invoke(BattleContext battle, Entity hero) => number(ref battle.World.Get<T>(hero)) += Value;
}

/// <summary>Gives the hero a mark by which systems know him.</summary>
public abstract class MarkStatEntry<T> : StatEntry where T : struct
{
    public sealed override void Invoke(BattleContext battle, Entity hero) => battle.World.Add<T>(hero);
}

public abstract class RatioStatEntry : ValueStatEntry
{
    /// <summary>The value is a part of the whole: 0.1 is 10 % more.</summary>
    public bool Ratio;

    private protected void Modify<T>(ref T stat) where T : INumeric
    {
        if (Ratio)
            stat.ModifyRatio(Value);
        else
            stat.ModifyBasicValue(Value);
    }
}

/// <summary>Bends the rules of the whole battle. They hold until it is left.</summary>
public abstract class LiquorStatEntry : StatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        LiquorData rules = battle.Services.EnemySpawn.LiquorData;
        Change(ref rules);
        battle.Services.EnemySpawn.LiquorData = rules;
    }

    protected abstract void Change(ref LiquorData rules);
}

/// <summary>A bonus that has a say already before the hero exists.</summary>
public abstract class StartConfigEntry : StatEntry
{
    public abstract void Invoke(ref LiquorData rules, LiquorReferenceData hooks);
    public override void Invoke(BattleContext battle, Entity hero) { }
}

/// <summary>A bonus that changes the rules of the hero's progress.</summary>
public abstract class ProgressStatEntry : StatEntry
{
    public sealed override void Invoke(BattleContext battle, Entity hero) => Invoke(battle.Gains);

    protected abstract void Invoke(HeroGains progress);
}
