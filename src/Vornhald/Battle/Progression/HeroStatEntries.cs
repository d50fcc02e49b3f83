namespace Vornhald.Battle.Progression;

// Bonuses for the hero's own numbers. Value is added, to the basic value or with Ratio to the ratio.

public sealed class PickRangeStatEntry : RatioStatEntry
{
    public override void Invoke(World world, Entity hero) => Modify(ref world.Get<Player>(hero).PickRange);
}

public sealed class MaxHpStatEntry : RatioStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<HPData>(hero).ModifyMaxValue(Ratio, Value);
}

public sealed class SpeedStatEntry : RatioStatEntry
{
    public override void Invoke(World world, Entity hero)
    {
        ref SpeedData speed = ref world.Get<SpeedData>(hero);
        if (Ratio)
            speed.FixValue.Ratio += Value;
        else
            speed.BasicValue += Value;
    }
}

/// <summary>Takes so much off every hit.</summary>
public sealed class DefenseStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<DefenseData>(hero).DamageReduction += Value;
}

/// <summary>Hit points regained per second.</summary>
public sealed class RestoreHpStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<HPData>(hero).HpRecovery += Value;
}

/// <summary>Chance of a critical hit, in percent.</summary>
public sealed class LuckyAdditionStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<Player>(hero).Lucky.BasicValue += Value;
}

public sealed class CoinAdditionStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<Player>(hero).CoinAddition.BasicValue += Value;
}

public sealed class ExpAdditionStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<Player>(hero).ExpAddition.BasicValue += Value;
}

public sealed class PrestigeAdditionStatEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<Player>(hero).PrestigeAddition.BasicValue += Value;
}

/// <summary>Chance to dodge a hit per unit of speed.</summary>
public sealed class ProbMissEntry : ValueStatEntry
{
    public override void Invoke(World world, Entity hero)
    {
        ref DefenseData defense = ref world.Get<DefenseData>(hero);
        defense.IsHasMissEffect = true;
        defense.MissProbValue += Value;
    }
}

/// <summary>Sets the most hit points he can have, and may freeze them there.</summary>
public sealed class MaxHpLimitEntry : ValueStatEntry
{
    public bool LimitAdd;

    public override void Invoke(World world, Entity hero)
    {
        ref HPData hp = ref world.Get<HPData>(hero);
        hp.Hp.MaxValue = Value;
        hp.LimitAddHp = LimitAdd;
    }
}

/// <summary>A moment without harm after each new level.</summary>
public sealed class LevelUpInvincible : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Get<MechanicsData>(hero).IsLevelUpInvincible = true;
}

public sealed class BanFanaticismStateEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Add<BanFanaticism>(hero);
}

public sealed class BanHpRecoveryStateEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Add<BanHpCure>(hero);
}

public sealed class BanLockHpStateEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Add<BanLockHp>(hero);
}

/// <summary>Multiplies the wait for the next fanatic mode by 1 + ratio.</summary>
public sealed class FanaticismCoolDownModifyRatioEntry : StatEntry
{
    public float Ratio;
    public override void Invoke(World world, Entity hero) => world.Get<FanaticismData>(hero).MaxColdDownTime *= 1 + Ratio;
}

public sealed class FanaticismDurationModifyRatioEntry : StatEntry
{
    public float Ratio;
    public override void Invoke(World world, Entity hero) => world.Get<FanaticismData>(hero).FanaticismStatusDuration *= 1 + Ratio;
}

/// <summary>A frenzy that never ends.</summary>
public sealed class FanaticismStatusEntry : LiquorStatEntry
{
    public override void Invoke(World world, Entity hero)
    {
        world.Get<FanaticismData>(hero).Value = 1;
        world.Put(hero, new FanaticismStatus(float.MaxValue));
        base.Invoke(world, hero);
        BattleContext.Current!.Events.Raise(new FanaticismAction(true));
    }

    protected override void Change(ref LiquorData rules) => rules.FanaticismForever = true;
}

/// <summary>A bigger or smaller hero, and just as easy to hit.</summary>
public sealed class CharacterScaleAdditionEntry : LiquorStatEntry
{
    public float Value;

    public override void Invoke(World world, Entity hero)
    {
        world.Get<ORCAAgent>(hero).Radius *= 1 + Value;
        world.Get<SpriteTransform>(hero).Scale *= 1 + Value;
        base.Invoke(world, hero);
    }

    protected override void Change(ref LiquorData rules) => rules.ScaleRatio = Value;
}

/// <summary>These buffs never get hold of him.</summary>
public sealed class PlayerBuffImmuneEntry : StatEntry
{
    public List<BuffKind> BuffList = [];

    public override void Invoke(World world, Entity hero)
    {
        if (!world.Has<Buf<ImmuneBuffData>>(hero))
            world.Add<Buf<ImmuneBuffData>>(hero);
        foreach (BuffKind kind in BuffList)
            world.Get<Buf<ImmuneBuffData>>(hero).Add(new ImmuneBuffData(kind.Type, Probability: 1));
    }
}

/// <summary>He begins without his own weapon. The first chest has one, or another of those he has.</summary>
public sealed class ReplaceDefaultWeaponEntry : LiquorStatEntry
{
    public bool ReplaceDefaultWeapon;
    public bool GainCommonWeapon;

    protected override void Change(ref LiquorData rules) =>
        (rules.ReplaceDefaultWeapon, rules.GetSameWeapon) = (ReplaceDefaultWeapon, GainCommonWeapon);
}

/// <summary>The view is so much higher, in half heights.</summary>
public sealed class AddMaxCinemaDisStatEntry : LiquorStatEntry
{
    public float Value;
    protected override void Change(ref LiquorData rules) => rules.AddCameraRigVirtualCameraLen = Value;
}

/// <summary>The cat likes it. Nothing else happens.</summary>
public sealed class CatNipStatEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) { }
}
