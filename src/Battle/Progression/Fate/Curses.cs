namespace Vornhald.Battle.Progression;

/// <summary>Lies on a whole loop of an endless run.</summary>
public sealed class CurseEntryConfig : LocSerializedConfig
{
    [Needed] public LocalizedString Desc;
    public List<FateCardEntry> CurseEntries = [];
}

public sealed class CurseDataBase : SerializedDatabase<CurseEntryConfig>
{
    /// <summary>Chance that the first loop brings curses.</summary>
    public float FirstTriggerProbability = 1;
    /// <summary>How much the chance grows after a loop without any curse.</summary>
    public float IncreaseProbability = 0.3f;
    /// <summary>What is left of the chance after a loop with some curses.</summary>
    public float TriggerReduceProbability = 0.5f;
}

/// <summary>Makes all creatures of the loop stronger by these shares. The next loop has creatures of its own.</summary>
public sealed class EnemyAdjust : FateCardEntry
{
    public float HpValue, SpeedValue, AtkValue, AntiRepulseValue;

    public override void Invoke(BattleContext battle, Entity hero) =>
        battle.Frame.Find<EnemyControlSystem>()!.EnemyAdjust(HpValue, SpeedValue, AtkValue, AntiRepulseValue);
    public override void Remove(BattleContext battle, Entity hero) { }
}

/// <summary>No creature of the loop can get this.</summary>
public sealed class AllEnemyIgnoreImmuneBuff : FateCardEntry
{
    public required BuffKind IgnoreBuff;

    public override void Invoke(BattleContext battle, Entity hero) =>
        battle.Frame.Find<EnemyControlSystem>()!.SetEnemiesIgnoreImmuneBuff(IgnoreBuff.Type);
    public override void Remove(BattleContext battle, Entity hero) { }
}

public sealed class AddBuffToPlayerCurse : FateCardEntry
{
    public List<BuffVariableBase> PlayerBuff = [];

    public override void Invoke(BattleContext battle, Entity hero) => PlayerBuff.ForEach(buff => buff.AddBuff(battle.World, hero));
    public override void Remove(BattleContext battle, Entity hero) => PlayerBuff.ForEach(buff => buff.RemoveBuff(battle.World, hero));
}

/// <summary>Turns one colour of blessings against the hero.</summary>
public abstract class BlessCurseEntry : FateCardEntry
{
    public PartType TargetType;
    private protected abstract List<PartType> Colors(EndlessFate fate);

    public sealed override void Invoke(BattleContext battle, Entity hero) => Colors(battle.Get<EndlessFate>()).Add(TargetType);
    public sealed override void Remove(BattleContext battle, Entity hero) => Colors(battle.Get<EndlessFate>()).Remove(TargetType);
}

/// <summary>Blessings of a colour aren't offered any more.</summary>
public sealed class IgnoreBless : BlessCurseEntry
{
    private protected override List<PartType> Colors(EndlessFate fate) => fate.IgnoreBlessList;
}

/// <summary>New blessings of a colour still colour the weapon, but sleep until the curse is lifted.</summary>
public sealed class ConcludeBlessEffect : BlessCurseEntry
{
    private protected override List<PartType> Colors(EndlessFate fate) => fate.DepriveBlessList;
}

/// <summary>Wards off curses until the next one is bought.</summary>
public sealed class EndLessProtectiveTalisman : SellEndlessBaseConfig
{
    /// <summary>Wards off these curses, each as often as it stands here.</summary>
    public List<ConfigRef<CurseEntryConfig>> Curses = [];
    /// <summary>Wards off so many curses of any kind.</summary>
    public int Count;
    /// <summary>Wards off one curse on each of these colours.</summary>
    public List<PartType> Parts = [];

    public override void RewardItem(BattleContext battle, HeroGains gains) => battle.Get<EndlessFate>().Carry(this);
}
