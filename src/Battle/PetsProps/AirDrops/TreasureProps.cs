namespace Vornhald.Battle.PetsProps;

// Props that bring more to pick up.

/// <summary>A chest, opened at once.</summary>
public class TreasurePropConfig : PropBaseConfig
{
    public Rarity Rarity;

    protected sealed override bool SkipPickAnim => true;
    protected sealed override Vector3 PropLightPos => new(0, 0.38f, 1);
    protected sealed override float PropLightScale => 1.5f;

    public override void Invoke(BattleContext battle, Vector2 place) => battle.Events.Raise(new OnClaimTreasureChestEvent(Rarity));
}

/// <summary>A chest, or somebody who looked like one.</summary>
public sealed class TreasureChestMonsterPropConfig : TreasurePropConfig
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
        if (battle.Night is { } night && !night.Creatures.FindTemplate(EnemyParam.DataGuid).IsNull
            && random.Chance(SpawnTreasureChestEnemyProb))
        {
            night.Creatures.GenerateEnemy(EnemyParam.DataGuid, place, new LockPlayEnemySpawnDir { UpdatePlayerPos = true }, ratio: 1);
            return;
        }
        float luck = battle.World.TryGet(battle.Hero, out Player hero) ? hero.Lucky.Value : 0;
        battle.Events.Raise(new OnClaimTreasureChestEvent(
            random.NextRarity(Math.Max(0, NormalWeight - (int)Math.Min(luck, MostLuck)), RareWeight, EpicWeight)));
    }
}

/// <summary>Stands there for a while and throws out what it finds.</summary>
public sealed class AutomaticDrillingPlatformPropConfig : LastingPropConfig
{
    public float Duration;
    public float Interval;
    /// <summary>How the finds fly.</summary>
    [Needed] public Parabola Parabola;
    public Vector2 SpeedRange;
    /// <summary>
    /// The chance of a chest. If it is none, the others are those of an ingredient of a drink, from the commonest on. It may find
    /// nothing.
    /// </summary>
    public float TreasureProbability;
    public float WhiteMaterialProbability, BlueMaterialProbability, PurpleMaterialProbability, GoldMaterialProbability;

    public override float Seconds => Duration;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds) => battle.Start(async left =>
    {
        battle.Particles.Create(new(SpriteSheetParticleValue.DrillingItem) { Position = new(place, 0), Scale = new(1.5f), LifeTime = seconds });
        for (float time = seconds; time > Interval; time -= Interval)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(Interval), left);
            Throw(battle, place);
        }
    });

    void Throw(BattleContext battle, Vector2 place)
    {
        ref Rng random = ref battle.World.Random;
        Entity find = Find(battle, place);
        if (find.IsNull)
            return;
        battle.World.Put(find, new DirectionData { Value = EcsMath.ToVector(random.NextFloat(MathF.Tau)) });
        battle.World.Put(find, new SpeedData(random.NextFloat(SpeedRange.X, SpeedRange.Y)));
        battle.World.Put(find, Parabola);
    }

    Entity Find(BattleContext battle, Vector2 place)
    {
        ref Rng random = ref battle.World.Random;
        if (battle.Night is not { } night)
            return Entity.Null;
        if (random.Chance(TreasureProbability))
            return night.Pickups.GenerateTreasureChest(place, Rarity.Normal);
        foreach ((float chance, PropRarity rarity) in (ReadOnlySpan<(float, PropRarity)>)[(WhiteMaterialProbability, PropRarity.White),
            (BlueMaterialProbability, PropRarity.Blue), (PurpleMaterialProbability, PropRarity.Purple), (GoldMaterialProbability, PropRarity.Gold)])
        {
            if (random.Chance(chance))
                return CreateTargetRarityMaterial(battle, night.Creatures, rarity, place);
        }
        return Entity.Null;
    }

    /// <summary>Drops an ingredient of this rarity that creatures of this battle have with them. Null when none has any.</summary>
    static Entity CreateTargetRarityMaterial(BattleContext battle, Creatures creatures, PropRarity rarity, Vector2 place)
    {
        BartendingRawMaterial? material = creatures.Templates.Values
            .SelectMany(static creature => creature.EnemyConfig.MaterialDropBaseConfigs).OfType<NormalMaterialDropConfig>()
            .Select(static drop => Content.Materials.Find(drop.Guid)).OfType<BartendingRawMaterial>()
            .FirstOrDefault(material => material.PropRarity == rarity);
        return material == null ? Entity.Null
            : battle.Particles.CreatePickup(battle.World, material.ParticleId, place, new EnemyMaterial { Count = 1, Guid = material.Guid });
    }
}

/// <summary>A bottle that goes off in all directions: an evolved weapon for a while.</summary>
public sealed class CarryingChampagnePropConfig : LastingPropConfig
{
    public required ConfigRef<WeaponConfig> Weapon;
    public WeaponEvoType Color;
    public float Duration;

    public override float Seconds => Duration;

    public override void Invoke(BattleContext battle, Vector2 place, float seconds)
    {
        var (world, hero) = (battle.World, battle.Hero);
        WeaponConfig config = Weapon.Value!;
        var weapon = config.GetSuperEquipmentConfig(Color) is { } evolved
            ? evolved.Upgrade(world, hero, config) : config.WeaponLogicVariable!.CreateWeapon(world, hero);
        world.Get<EquipmentData>(weapon).DirType = DirType.NearestEnemy;
        world.Remove<Recoil>(weapon);
        world.Put(weapon, new SelfDestroy(seconds));
    }
}
