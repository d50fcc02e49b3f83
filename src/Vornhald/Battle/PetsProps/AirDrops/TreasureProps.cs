namespace Vornhald.Battle.PetsProps;

// Props that bring more to pick up.

/// <summary>A chest, opened at once.</summary>
public sealed class TreasurePropConfig : PropBaseConfig
{
    public Rarity Rarity;

    public override void Invoke(BattleContext battle, Vector2 place) => battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity));
}

/// <summary>A chest, or somebody who looked like one.</summary>
public sealed class TreasureChestMonsterPropConfig : PropBaseConfig
{
    const float MostLuck = 30;

    /// <summary>Weights of a normal, a rare and an epic chest. Luck makes the normal one rarer.</summary>
    public int NormalWeight = 70, RareWeight = 20, EpicWeight = 10;
    public required EnemyParam EnemyParam;
    public float SpawnTreasureChestEnemyProb;

    public override IEnumerable<EnemyParam> EnemyParams => [EnemyParam];

    public override void Invoke(BattleContext battle, Vector2 place)
    {
        ref var random = ref battle.World.Random;
        var template = battle.Services.EnemySpawn.FindTemplate(EnemyParam.DataGuid);
        if (!template.IsNull && random.Chance(SpawnTreasureChestEnemyProb))
        {
            var monster = battle.World.Spawn(template);
            battle.World.Put(monster, new Translation(place, place.Y * Constant.YRatio));
            battle.World.Add<UpdateDir>(monster);
            return;
        }
        float luck = battle.World.TryGet(battle.Services.CenterControlComponent.GetPlayerEntity, out Player hero) ? hero.Lucky.Value : 0;
        int normal = Math.Max(0, NormalWeight - (int)Math.Min(luck, MostLuck)), drawn = random.NextInt(normal + RareWeight + EpicWeight);
        battle.Events.Raise(new OnClaimTreasureChestEvent(
            drawn < normal ? Rarity.Normal : drawn < normal + RareWeight ? Rarity.Rare : Rarity.Epic));
    }
}

/// <summary>Stands there for a while and throws out what it finds.</summary>
public sealed class AutomaticDrillingPlatformPropConfig : PropBaseConfig
{
    public float Duration;
    public float Interval;
    /// <summary>How the finds fly.</summary>
    public Parabola Parabola;
    public Vector2 SpeedRange;
    /// <summary>Of a chest; else it is a coin.</summary>
    public float TreasureProbability;
    public int CoinWorth;

    public override float Seconds => Duration;

    public override void Invoke(BattleContext battle, Vector2 place) => battle.Start(async left =>
    {
        battle.Particles.Create(new(SpriteSheetParticleValue.DrillingItem) { Position = new(place, 0), Scale = new(1.5f), LifeTime = Duration });
        for (float time = Duration; time > Interval; time -= Interval)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(Interval), left);
            Throw(battle, place);
        }
    });

    void Throw(BattleContext battle, Vector2 place)
    {
        ref var random = ref battle.World.Random;
        bool isChest = random.Chance(TreasureProbability);
        var find = battle.Particles.Create(new(isChest ? battle.Services.Resources.TreasureChestParticleParam : SpriteSheetParticleValue.Coin)
        {
            Position = new(place, 0), Scale = new(Pickup.CoinScale), LifeTime = MathUtility.Infinity,
        });
        if (isChest)
        {
            battle.World.Put(find, new TreasureChest());
        }
        else
        {
            battle.World.Put(find, new Coin { Count = CoinWorth });
            battle.World.Put(find, new Props { UsePlayerPickRange = true });
        }
        battle.World.Put(find, new DirectionData { Value = EcsMath.ToVector(random.NextFloat(MathF.Tau)) });
        battle.World.Put(find, new SpeedData(random.NextFloat(SpeedRange.X, SpeedRange.Y)));
        battle.World.Put(find, Parabola);
    }
}

/// <summary>A bottle that goes off in all directions: an evolved weapon for a while.</summary>
public sealed class CarryingChampagnePropConfig : PropBaseConfig
{
    public required ConfigRef<WeaponConfig> Weapon;
    public WeaponEvoType Color;
    public float Duration;

    public override float Seconds => Duration;

    public override void Invoke(BattleContext battle, Vector2 place)
    {
        var (world, hero) = (battle.World, battle.Services.CenterControlComponent.GetPlayerEntity);
        WeaponConfig config = Weapon.Value!;
        var weapon = config.WeaponLogicVariable!.GetSuperEquipmentConfig(Color) is { } evolved
            ? evolved.Upgrade(world, hero, config) : config.WeaponLogicVariable.CreateWeapon(world, hero);
        world.Get<EquipmentData>(weapon).DirType = DirType.NearestEnemy;
        world.Remove<Recoil>(weapon);
        world.Put(weapon, new SelfDestroy(Duration));
    }
}
