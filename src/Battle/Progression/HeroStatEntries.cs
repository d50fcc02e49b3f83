namespace Vornhald.Battle.Progression;

// Bonuses for the hero himself. Value is added to the basic value, or with Ratio to the ratio.

public sealed class PickRangeStatEntry : RatioStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero) => Modify(ref battle.World.Get<Player>(hero).PickRange);
}

public sealed class MaxHpStatEntry : RatioStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<HPData>(hero).ModifyMaxValue(Ratio, Value);
}

public sealed class SpeedStatEntry : RatioStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref SpeedData speed = ref battle.World.Get<SpeedData>(hero);
        if (Ratio)
            speed.FixValue.Ratio += Value;
        else
            speed.BasicValue += Value;
    }
}

// Each of these adds its value to one number.

/// <summary>Takes so much off every hit.</summary>
public sealed class DefenseStatEntry() : SumStatEntry<DefenseData>(static (ref data) => ref data.DamageReduction);
/// <summary>Hit points regained per second.</summary>
public sealed class RestoreHpStatEntry() : SumStatEntry<HPData>(static (ref data) => ref data.HpRecovery);
/// <summary>Chance of a critical hit, in percent.</summary>
public sealed class LuckyAdditionStatEntry() : SumStatEntry<Player>(static (ref data) => ref data.Lucky.BasicValue);
public sealed class CoinAdditionStatEntry() : SumStatEntry<Player>(static (ref data) => ref data.CoinAddition.BasicValue);
public sealed class ExpAdditionStatEntry() : SumStatEntry<Player>(static (ref data) => ref data.ExpAddition.BasicValue);
public sealed class PrestigeAdditionStatEntry() : SumStatEntry<Player>(static (ref data) => ref data.PrestigeAddition.BasicValue);

// Each of these gives him a mark that he bears from now on.

public sealed class BanFanaticismStateEntry : MarkStatEntry<BanFanaticism>;
public sealed class BanHpRecoveryStateEntry : MarkStatEntry<BanHpCure>;
public sealed class BanLockHpStateEntry : MarkStatEntry<BanLockHp>;
/// <summary>Swamps do nothing to him.</summary>
public sealed class MarshResidentsStatEntry : MarkStatEntry<SwampDwellers>;
/// <summary>Makes him count as one of the deep.</summary>
public sealed class TentacleKindredStatEntry : MarkStatEntry<TentacleKindred>;

/// <summary>Chance to dodge a hit per unit of speed.</summary>
public sealed class ProbMissEntry : ValueStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref DefenseData defense = ref battle.World.Get<DefenseData>(hero);
        defense.IsHasMissEffect = true;
        defense.MissProbValue += Value;
    }
}

/// <summary>Sets the most hit points he can have, and may freeze them there.</summary>
public sealed class MaxHpLimitEntry : ValueStatEntry
{
    public bool LimitAdd;

    public override StatEntry? Opposite => null;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref HPData hp = ref battle.World.Get<HPData>(hero);
        hp.Hp.MaxValue = Value;
        hp.LimitAddHp = LimitAdd;
    }
}

/// <summary>A moment without harm after each new level.</summary>
public sealed class LevelUpInvincible : StatEntry
{
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<MechanicsData>(hero).IsLevelUpInvincible = true;
}

/// <summary>Multiplies the wait for the next fanatic mode by 1 + ratio.</summary>
public sealed class FanaticismCoolDownModifyRatioEntry : StatEntry
{
    public float Ratio;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<FanaticismData>(hero).MaxColdDownTime *= 1 + Ratio;
}

public sealed class FanaticismDurationModifyRatioEntry : StatEntry
{
    public float Ratio;
    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Get<FanaticismData>(hero).FanaticismStatusDuration *= 1 + Ratio;
}

/// <summary>A frenzy that never ends.</summary>
public sealed class FanaticismStatusEntry : LiquorStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.World.Get<FanaticismData>(hero).Value = 1;
        ref Player player = ref battle.World.Get<Player>(hero);
        player.CoinAddition.ModifyBasicValue(FanaticismStatus.Bonus);
        player.AtkAddition.ModifyRatio(FanaticismStatus.Bonus);
        battle.World.Put(hero, new FanaticismStatus(float.MaxValue));
        base.Invoke(battle, hero);
        battle.Events.Raise(new FanaticismAction(true));
    }

    protected override void Change(ref LiquorData rules) => rules.FanaticismForever = true;
}

/// <summary>A bigger or smaller hero, and just as easy to hit.</summary>
public sealed class CharacterScaleAdditionEntry : LiquorStatEntry
{
    public float Value;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.World.Get<ORCAAgent>(hero).Radius *= 1 + Value;
        battle.World.Get<SpriteTransform>(hero).Scale *= 1 + Value;
        base.Invoke(battle, hero);
    }

    protected override void Change(ref LiquorData rules) => rules.ScaleRatio = Value;
}

/// <summary>Keeps some buffs from ever getting hold of the hero.</summary>
public sealed class PlayerBuffImmuneEntry : StatEntry
{
    public List<BuffKind> BuffList = [];

    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (!battle.World.Has<Buf<ImmuneBuffData>>(hero))
            battle.World.Add<Buf<ImmuneBuffData>>(hero);
        foreach (BuffKind kind in BuffList)
            battle.World.Get<Buf<ImmuneBuffData>>(hero).Add(new ImmuneBuffData(kind.Type, Probability: 1));
    }
}

/// <summary>Heals him while he is badly hurt and nobody hits him.</summary>
public sealed class EmergencyTreatmentStatEntry : StatEntry
{
    /// <summary>The share of his hit points up to which it heals.</summary>
    public float HpMaxRatio;
    public float MaxTime;
    public float AddValue;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        battle.World.TryGet(hero, out EmergencyTreatment present); // what he wears may do it, and what he drank
        battle.World.Put(hero, new EmergencyTreatment
        {
            HpMaxRatio = HpMaxRatio, Timer = MaxTime, MaxTime = MaxTime, AddValue = present.AddValue + AddValue,
        });
    }
}

/// <summary>Lets him leave a road of ice where he runs.</summary>
public sealed class PlayerMoveGenerateIceRoadEntry : StatEntry
{
    public ParticleParam ParticleParam;
    public float IceRoadRepulseForce;
    public float IceRoadDamageInterval;
    public float DecelerateRatio;
    public ColliderShape2D ColliderShape2D;
    public float SizeValue;
    public float IceRoadRadius;
    public int MaxLimitCount;

    public override void Invoke(BattleContext battle, Entity hero) => battle.World.Put(hero, new IceRoad
    {
        ParticleParam = ParticleParam, IceRoadRepulseForce = IceRoadRepulseForce, IceRoadDamageInterval = IceRoadDamageInterval,
        DecelerateRatio = DecelerateRatio, ColliderShape2D = ColliderShape2D, SizeValue = SizeValue, IceRoadRadius = IceRoadRadius,
        MaxLimitCount = MaxLimitCount, Time = MathUtility.Infinity,
    });
}

/// <summary>The cat likes it. Nothing else happens.</summary>
public sealed class CatNipStatEntry : StatEntry
{
    public override void Invoke(BattleContext battle, Entity hero) { }
}
