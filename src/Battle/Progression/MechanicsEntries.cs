namespace Vornhald.Battle.Progression;

/// <summary>Changes how often and how strongly something happens in a battle.</summary>
public abstract class MechanicsEntry : StatEntry;

/// <summary>Free new offers for a level.</summary>
public sealed class RefreshCountMechanicsEntry : MechanicsEntry
{
    public int Value;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<MechanicsData>(hero).FreshCount += Value;
}

/// <summary>Free new offers of weapons.</summary>
public sealed class RefreshWeaponCountMechanicsEntry : MechanicsEntry
{
    public int Value;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<MechanicsData>(hero).RefreshWeaponCount += Value;
}

public sealed class ReviveMechanicsEntry : MechanicsEntry
{
    public int Value;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref MechanicsData rules = ref battle.World.Get<MechanicsData>(hero);
        rules.MaxReviveCount += Value;
        rules.ReviveCount += Value;
    }
}

/// <summary>A longer moment without harm after a broken shield.</summary>
public sealed class LockHpRatioMechanicsEntry : MechanicsEntry
{
    public float Value;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<MechanicsData>(hero).LockHpRatio += Value;
}

/// <summary>Changes the shock wave at each new level. Each value is added, or with its ratio is a share of the usual one.</summary>
public sealed class UpGradeMechanicsEntry : MechanicsEntry
{
    public bool RadiusRatio;
    public float RadiusValue;
    public bool DamageRatio;
    public float DamageValue;
    public bool RepelRatio;
    public float RepelValue;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref MechanicsData rules = ref battle.World.Get<MechanicsData>(hero);
        (rules.UpGradeRadiusRatio, rules.UpGradeRadius) = (RadiusRatio, RadiusValue);
        (rules.UpGradeDamageRatio, rules.UpGradeDamage) = (DamageRatio, DamageValue);
        (rules.UpGradeRepelRatio, rules.UpGradeRepel) = (RepelRatio, RepelValue);
    }
}

/// <summary>Makes a frenzy longer by so many seconds.</summary>
public sealed class FanaticismDurationMechanicsEntry : MechanicsEntry
{
    public float Value;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<FanaticismData>(hero).FanaticismStatusDuration += Value;
}

/// <summary>Lets each kill fill more of the gauge.</summary>
public sealed class FanaticismProgressMechanicsEntry : MechanicsEntry
{
    public float Ratio;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<FanaticismData>(hero).PerKillIncreaseValue *= 1 + Ratio;
}
