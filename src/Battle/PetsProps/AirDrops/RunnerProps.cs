namespace Vornhald.Battle.PetsProps;

/// <summary>A weapon for a stretch of a run. Another one of its kind makes it last longer.</summary>
public abstract class RunnerWeaponPropConfig : LastingPropConfig
{
    public required ConfigRef<WeaponConfig> Weapon;
    /// <summary>Parts that the weapon has from the start, each as often as it stands here.</summary>
    public List<Guid> Parts = [];

    public sealed override bool LastsLonger => true;

    protected Entity TakeWeapon(BattleContext battle, WeaponEvoType color = WeaponEvoType.Basic)
    {
        var gains = battle.Gains;
        WeaponDetail weapon = gains.GetWeapon(Weapon.Value!);
        Parts.ForEach(part => gains.AddPartItem(weapon, new WeaponPart(weapon.WeaponConfig.OverseasPartConfigs.Find(own => own.Guid == part)!)));
        gains.EvoWeapon(weapon, color);
        return weapon.WeaponEntity;
    }

    /// <summary>Makes it last longer if there is one already, and tells so.</summary>
    protected static bool Prolong<T>(BattleContext battle, float seconds) where T : struct, IParkourPropState
    {
        Entity hero = battle.Hero;
        if (!battle.World.Has<T>(hero))
            return false;
        battle.World.Get<T>(hero).Timer += seconds;
        return true;
    }

    /// <summary>Changes how far the chaser is behind.</summary>
    protected static void ChangeLead(BattleContext battle, Func<float, float> change)
    {
        Entity hero = battle.Hero;
        if (!battle.World.Has<ParkourState>(hero))
            return;
        ref float lead = ref battle.World.Get<ParkourState>(hero).LeadDistance;
        lead = change(lead);
    }
}

/// <summary>Flames that burn a way through all obstacles.</summary>
public sealed class ParkourWildPropConfig : RunnerWeaponPropConfig
{
    public float AddDistance;
    public float Duration;

    public override float Seconds => Duration;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        var (world, hero) = (battle.World, battle.Hero);
        ChangeLead(battle, lead => lead + AddDistance);
        bool isRunning = Prolong<ParkourWildFirePropState>(battle, seconds);
        if (!isRunning)
            world.Put(hero, new ParkourWildFirePropState { Timer = seconds, WeaponEntity = TakeWeapon(battle, WeaponEvoType.Blue) });
        if (world.TryGet(hero, out ParkourIgnoreObstacle shield))
            world.Put(hero, shield with { Timer = isRunning ? shield.Timer + seconds : seconds });
        else if (!isRunning)
            world.Put(hero, new ParkourIgnoreObstacle { Timer = seconds, ShieldEntity = ParkourSystem.Shield(battle.Particles, hero) });
    }
}

/// <summary>Clears everything ahead.</summary>
public sealed class ParkourGunPropConfig : RunnerWeaponPropConfig
{
    const float Reach = 30;

    public float NoObstacleTime;

    public override float Seconds => NoObstacleTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        if (Prolong<ParkourGunPropState>(battle, seconds))
            return;
        Entity weapon = TakeWeapon(battle);
        battle.World.Get<EquipmentData>(weapon).DirType = DirType.Constant;
        battle.World.Put(battle.Hero, new ParkourGunPropState { Timer = seconds, Dis = Reach, WeaponEntity = weapon });
    }
}

/// <summary>Clears everything around the hero, and gives him a lead of at least so much.</summary>
public sealed class ParkourArcGeneratorPropConfig : RunnerWeaponPropConfig
{
    public float MinDistance;
    public float DurationTime;

    public override float Seconds => DurationTime;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        ChangeLead(battle, lead => Math.Max(lead, MinDistance));
        if (Prolong<ParkourArcGeneratorPropState>(battle, seconds))
            return;
        battle.World.Put(battle.Hero, new ParkourArcGeneratorPropState { Timer = seconds, Radius = MinDistance, WeaponEntity = TakeWeapon(battle) });
    }
}
