namespace Vornhald.Battle.PetsProps;

// Props that help the hero himself for a while.

/// <summary>Lets the hero run and heal faster. A second one makes it last longer.</summary>
public sealed class HpRecoveryPropConfig : LastingPropConfig
{
    public float SpeedAddRatio;
    /// <summary>Hit points that he regains in a second.</summary>
    public float HpRecoveryAdd;
    public float DurationTime;

    public override float Seconds => DurationTime;
    public override bool LastsLonger => true;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        var (world, hero) = (battle.World, battle.Hero);
        if (world.TryGet(hero, out HpRecoveryPropState running))
        {
            world.Put(hero, running with { Timer = running.Timer + seconds });
            return;
        }
        world.Get<SpeedData>(hero).FixValue.Ratio += SpeedAddRatio;
        world.Get<HPData>(hero).HpRecovery += HpRecoveryAdd;
        world.Put(hero, new HpRecoveryPropState
        {
            Timer = seconds, HpRecoveryAdd = HpRecoveryAdd, HpRecoverySpeedRatio = SpeedAddRatio,
        });
        battle.Start(left => ShowAtHero(battle, SpriteSheetParticleValue.Comforted, () => world.Has<HpRecoveryPropState>(hero), left));
    }
}

/// <summary>Keeps all harm from the hero, who runs faster, too.</summary>
public sealed class LockHpPropConfig : LastingPropConfig
{
    public float SpeedAddRatio;
    public float DurationTime;

    public override float Seconds => DurationTime;
    public override bool LastsLonger => true;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        var (world, hero) = (battle.World, battle.Hero);
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Armor");
        ref var speed = ref world.Get<SpeedData>(hero);
        if (speed.LockHpSpeedRatio == 0)
        {
            speed.FixValue.Ratio += SpeedAddRatio;
            speed.LockHpSpeedRatio = SpeedAddRatio;
        }
        world.TryGet(hero, out LockHp running);
        if (!MathUtility.IsInfinity(running.Time))
            world.Put(hero, running with { Time = running.Time + seconds });
    }
}

/// <summary>Lets all weapons fire faster, until they have to cool.</summary>
public sealed class OverloadChipPropConfig : LastingPropConfig
{
    public float Duration;
    /// <summary>The share that is taken off their pauses.</summary>
    public float ColdDownRatio;
    /// <summary>Seconds in which nobody fires afterwards.</summary>
    public float ColdTime;

    public override float Seconds => Duration;
    public override bool LastsLonger => true;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        var (world, hero) = (battle.World, battle.Hero);
        if (world.TryGet(hero, out OverloadChipPropState running) && !running.ColdState)
        {
            world.Put(hero, running with { Timer = running.Timer + seconds });
            return;
        }
        var haste = new StatModifer { StatType = StatType.ColdDown, ModiferType = ModiferType.BasicScale, Value = 1 - ColdDownRatio };
        battle.Gains.Boost(haste);
        world.Put(hero, new OverloadChipPropState { Timer = seconds, ColdTime = ColdTime, Haste = haste });
        battle.Get<WeaponControl>().GoOn(battle);
        battle.Start(async left =>
        {
            await ShowAtHero(battle, SpriteSheetParticleValue.HotWeapons, () => world.TryGet(hero, out OverloadChipPropState chip) && !chip.ColdState, left);
            await ShowAtHero(battle, SpriteSheetParticleValue.CoolingWeapons, () => world.TryGet(hero, out OverloadChipPropState chip) && chip.ColdState, left);
        });
    }
}

/// <summary>Lets all weapons hit harder.</summary>
public sealed class WeaponAttackPropConfig : LastingPropConfig
{
    public float AttackAddRatio;
    public float DurationTime;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.Start(async left =>
    {
        var edge = new StatModifer { StatType = StatType.Atk, ModiferType = ModiferType.BasicScale, Value = 1 + AttackAddRatio };
        battle.Gains.Boost(edge);
        await CustomTask.Delay(TimeSpan.FromSeconds(seconds), left);
        battle.Gains.EndBoost(edge);
    });
}

/// <summary>Drives him into a frenzy at once, or makes it last longer.</summary>
public sealed class FanaticismPropConfig : PropBaseConfig
{
    public float FanaticismAddTime;

    public override void Invoke(BattleContext battle, Vector2 place)
    {
        var (world, hero) = (battle.World, battle.Hero);
        battle.Services.AudioEvent.StartEvent("event:/Props/Props-Adrenaline");
        ref var gauge = ref world.Get<FanaticismData>(hero);
        if (world.Has<FanaticismStatus>(hero))
            world.Get<FanaticismStatus>(hero).Timer += gauge.FanaticismStatusDuration + FanaticismAddTime;
        else
            (gauge.Value, gauge.ColdDownTimer, gauge.PropAddTime) = (1, 0, FanaticismAddTime);
    }
}
