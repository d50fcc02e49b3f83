namespace Vornhald.Battle.Progression;

/// <summary>Gives the hero the buff, or more of it.</summary>
public abstract class BuffStatEntry<T> : StatEntry where T : BuffVariableBase, new()
{
    public T Value = new();
    public override void Invoke(BattleContext battle, Entity hero) => Value.AddBuff(battle.World, hero);
}

/// <summary>Gives the hero a buff of this type. There is one for each of his buffs.</summary>
[KindOfEach("StatEntry")]
public class HeroBuffStatEntry<T> : BuffStatEntry<BuffVariable<T>> where T : struct, IHeroBuff;

// These are called otherwise in content, or do it in a way of their own.

public sealed class CreateCoinMachineEntry : HeroBuffStatEntry<CreateCoinMachine>;
public sealed class CurseStatEntry : HeroBuffStatEntry<CurseOfGold>;
public sealed class KillToExtendFanaticalEntry : HeroBuffStatEntry<KillToExtendFanatical>;
public sealed class MoveStatEntry : BuffStatEntry<BuffVariable<MovingHpControl>>;
public sealed class SelfAssemblyStatEntry : BuffStatEntry<SelfAssemblyVariable>;

/// <summary>Shields, on top of those that he has.</summary>
public sealed class ShieldStatEntry : StatEntry
{
    public Shield Shield;

    public override void Invoke(BattleContext battle, Entity hero) =>
        battle.World.Put(hero, battle.World.TryGet(hero, out Shield present) ? (Shield)StackAttribute.AddAll(present, Shield) : Shield);
}

/// <summary>The shock waves of broken shields reach so much farther.</summary>
public sealed class ShieldBreakReleasesShockWaveStatEntry : ValueStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.World.TryGet(hero, out ShieldBreakReleasesShockWave waves);
        waves.Scale.BasicValue += Value;
        battle.World.Put(hero, waves);
    }
}

// Changes to a buff that he has; without it nothing happens, not even later.

public abstract class BuffRatioStatEntry<T, TNumber>(NumberOf<T, TNumber> number) : RatioStatEntry
    where T : struct, IBuffData where TNumber : INumeric
{
    public sealed override void Invoke(BattleContext battle, Entity hero)
    {
        if (battle.World.Has<T>(hero))
            Modify(ref number(ref battle.World.Get<T>(hero)));
    }
}

public sealed class ShieldCountStatEntry() : BuffRatioStatEntry<Shield, IntNumeric>(static (ref buff) => ref buff.ShieldCount);
public sealed class ShieldHpStatEntry() : BuffRatioStatEntry<Shield, FloatNumeric>(static (ref buff) => ref buff.ShieldHp);
public sealed class ShieldResetColdDownStatEntry() : BuffRatioStatEntry<Shield, FloatNumeric>(static (ref buff) => ref buff.ResetColdDown);
public sealed class ShockWaveCountStatEntry() : BuffRatioStatEntry<ShockWave, IntNumeric>(static (ref buff) => ref buff.Count);
public sealed class ShockWaveIntervalStatEntry() : BuffRatioStatEntry<ShockWave, FloatNumeric>(static (ref buff) => ref buff.Interval);
public sealed class ShockWaveRadiusStatEntry() : BuffRatioStatEntry<ShockWave, FloatNumeric>(static (ref buff) => ref buff.Radius);
public sealed class ShockWaveDistanceStatEntry() : BuffRatioStatEntry<ShockWave, FloatNumeric>(static (ref buff) => ref buff.Distance);
public sealed class BlackHoleAddRadiusStatEntry() : BuffRatioStatEntry<CreateBlackHole, FloatNumeric>(static (ref buff) => ref buff.BlackHoleRadius);
public sealed class TeleportingDistanceStatEntry() : BuffRatioStatEntry<Teleporting, FloatNumeric>(static (ref buff) => ref buff.Distance);
public sealed class TeleportingFreezeTimeStatEntry() : BuffRatioStatEntry<Teleporting, FloatNumeric>(static (ref buff) => ref buff.FreezeTime);
public sealed class DecelerationRingRadiusStatEntry() : BuffRatioStatEntry<DecelerationRing, FloatNumeric>(static (ref buff) => ref buff.Radius);
public sealed class DecelerationRingSpeedChangeRatioStatEntry() : BuffRatioStatEntry<DecelerationRing, FloatNumeric>(static (ref buff) => ref buff.Ratio);
public sealed class AmplificationBarrierScaleStatEntry() : BuffRatioStatEntry<AmplificationBarrier, FloatNumeric>(static (ref buff) => ref buff.ScaleRatio);
public sealed class AmplificationBarrierBuffDamageStatEntry()
    : BuffRatioStatEntry<AmplificationBarrier, FloatNumeric>(static (ref buff) => ref buff.DamageRatio);

public abstract class BuffValueStatEntry<T> : StatEntry where T : struct, IBuffData
{
    protected abstract void Change(ref T buff);

    public sealed override void Invoke(BattleContext battle, Entity hero)
    {
        if (battle.World.Has<T>(hero))
            Change(ref battle.World.Get<T>(hero));
    }
}

public sealed class TurnSprintDashSpeedRatioStatEntry : BuffValueStatEntry<TurnSprint>
{
    public float Value;
    protected override void Change(ref TurnSprint buff) => buff.MoveSpeedAddRatio = Percent.More(buff.MoveSpeedAddRatio, Value);
}

public sealed class ReduceTurnSprintDashColdDownStatEntry : BuffValueStatEntry<TurnSprint>
{
    /// <summary>-0.2 is a fifth less.</summary>
    public float Ratio;
    protected override void Change(ref TurnSprint buff) => buff.DashCD *= 1 + Ratio;
}

/// <summary>Changes the seconds in which nobody sees him, and those of his decoy.</summary>
public sealed class AddHidingTime : BuffValueStatEntry<Hiding>
{
    public float HideValue, SubstitudeValue;

    protected override void Change(ref Hiding buff)
    {
        buff.hidingTime += HideValue;
        buff.splitEntityTime += SubstitudeValue;
    }
}

/// <summary>The hero walks so much faster while nobody sees him.</summary>
public sealed class AddMoveSpeedPercent : BuffValueStatEntry<Hiding>
{
    public float Value;
    protected override void Change(ref Hiding buff) => buff.moveAdditionPersent += Value;
}

/// <summary>Lets him appear again with a shock wave.</summary>
public sealed class AddWaveRadius : BuffValueStatEntry<Hiding>
{
    public float Value;

    protected override void Change(ref Hiding buff)
    {
        buff.hasShockWave = true;
        buff.waveScale += Value;
    }
}

/// <summary>The hero's coin machines drop so many seconds earlier, down to a least pause.</summary>
public sealed class AddCoinMachineEfficient : BuffValueStatEntry<CreateCoinMachine>
{
    public float Value, MinValue;

    protected override void Change(ref CreateCoinMachine buff) =>
        buff.CoinIntervalRange -= new Vector2(Math.Clamp(buff.CoinIntervalRange.X - MinValue, 0, Value));
}

/// <summary>Lets his cursed coins hurt creatures more.</summary>
public sealed class AddCurseDamage : BuffValueStatEntry<CurseOfGold>
{
    public float Value;
    protected override void Change(ref CurseOfGold buff) => buff.Destruct.EnemyDamage += Value;
}

/// <summary>Lets his cursed coins hurt creatures from farther away.</summary>
public sealed class AddCurseDamageAround : BuffValueStatEntry<CurseOfGold>
{
    public float Value;
    protected override void Change(ref CurseOfGold buff) => buff.AroundRate += Value;
}
