namespace Vornhald.Battle.Progression;

// Bonuses that change what lies about, and the place itself.

/// <summary>The first chests of the battle that are empty.</summary>
public sealed class EmptyTreasureChestEntry : LiquorStatEntry
{
    public int Value;
    protected override void Change(ref LiquorData rules) => rules.EmptyTreasureChestCount = Value;
}

/// <summary>Chests anywhere at the start; so many can't be empty.</summary>
public sealed class PlayerRoundSpawnTreachestStatEntry : LiquorStatEntry
{
    public int Value;

    protected override void Change(ref LiquorData rules)
    {
        rules.IgnoreEmptyTreasureCount += Value;
        rules.TreachestCount = Value;
    }
}

/// <summary>Chests beside the hero at the start; so many can't be empty.</summary>
public sealed class SingleDeadGetCoinStatEntry : LiquorStatEntry
{
    public int GenerateCount;

    protected override void Change(ref LiquorData rules)
    {
        rules.IgnoreEmptyTreasureCount += GenerateCount;
        rules.TreachestAroundCount = GenerateCount;
    }
}

/// <summary>He takes chests from as far off as gems.</summary>
public sealed class AutoPickUpRangeTreasureChestBoxStatEntry : LiquorStatEntry
{
    protected override void Change(ref LiquorData rules) => rules.AutoPickUpTreasureChestEnable = true;
}

/// <summary>Luck chooses in his place.</summary>
public sealed class OpenRandomSelectStatEntry : LiquorStatEntry
{
    protected override void Change(ref LiquorData rules) => rules.IsRandomSelect = true;
}

/// <summary>Coins on the ground lie in heaps of so much of the usual number.</summary>
public sealed class CoinPropAwardStatEntry : LiquorStatEntry
{
    public float Ratio;
    protected override void Change(ref LiquorData rules) => rules.CoinAwardRatio += Ratio;
}

/// <summary>Who falls loses half of his coins.</summary>
public sealed class DeadCoinLostAwardStatEntry : LiquorStatEntry
{
    public float Ratio;
    protected override void Change(ref LiquorData rules) => rules.DeadLostCoinRatio += Ratio;
}

/// <summary>Pets that come along at the start.</summary>
public sealed class RandomSpawnPetStatEntry : LiquorStatEntry
{
    public int RandomCount;
    protected override void Change(ref LiquorData rules) => rules.RandomSpawnPetCount = RandomCount;
}

/// <summary>Every chest brings a rain of crates, and the first of them may bring creatures.</summary>
public sealed class OpenTreasureChestEntry : StatEntry
{
    /// <summary>How far from the hero a crate falls.</summary>
    public Vector2 RandomSpawnPos;
    /// <summary>Fewest crates, and one more than most.</summary>
    public Vector2 RandomValue;
    public List<Guid> SpecificAirPropConfigs = [];
    public bool SpawnExtraEnemy;
    public EnemyGroupConfig EnemyGroupConfig = new();

    public override IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfig.EnemyParams;

    public override void Invoke(World world, Entity hero)
    {
        if (SystemMain.EnemySpawn is not EnemySpawnComponent director)
            return;
        BattleContext battle = BattleContext.Current!;
        LiquorReferenceData hooks = director.LiquorReferenceData;
        hooks.SpecificAirPropConfigs = SpecificAirPropConfigs;
        hooks.OnOpenTreasureChest += () => Rain(battle);
        if (!SpawnExtraEnemy)
            return;
        hooks.OnOpenAirDrop += crate =>
        {
            if (crate.ExtraEnemyTrigger)
                battle.Start(left => director.StartSpawnGroups(EnemyGroupConfig, left));
        };
    }

    void Rain(BattleContext battle)
    {
        ref Rng random = ref battle.World.Random;
        var drops = battle.Frame.Find<OuterSystem.AirDropSystem>()!;
        int count = SpecificAirPropConfigs.Count == 0 ? 0 : random.NextInt((int)RandomValue.X, (int)RandomValue.Y);
        for (int i = 0; i < count; i++)
        {
            var crate = new AirDropData(SpecificAirPropConfigs[random.NextInt(SpecificAirPropConfigs.Count)], AirDropFrom.Bartending);
            float distance = random.NextFloat(RandomSpawnPos.X, RandomSpawnPos.Y);
            drops.DropNearHero(new AirDrop { AirDropData = crate, ExtraEnemyTrigger = i == 0 }, distance / 2);
        }
    }
}

/// <summary>A chest near the hero, again and again. The coins in chests are multiplied by the ratio.</summary>
public sealed class RandomSpawnTreasureChestSureStatEntry : LiquorStatEntry
{
    public float ProbAdjustRatio;
    public float Duration;
    public IEnemySpawnShape SpawnShape = new OutOfScreenRectangularRingShape();

    public override void Invoke(World world, Entity hero)
    {
        base.Invoke(world, hero);
        BattleContext.Current!.Start(async left =>
        {
            while (SystemMain.EnemySpawn is EnemySpawnComponent director)
            {
                await CustomTask.Delay(TimeSpan.FromSeconds(Duration), left);
                director.GenerateTreasureProp(SpawnShape);
            }
        });
    }

    protected override void Change(ref LiquorData rules) => rules.ExtraTreasureChestCoinAdjustRatio = ProbAdjustRatio;
}

/// <summary>The hero's coin machines drop so many seconds earlier, down to a least pause.</summary>
public sealed class AddCoinMachineEfficient : BuffValueStatEntry<CreateCoinMachine>
{
    public float Value, MinValue;

    protected override void Change(ref CreateCoinMachine buff) =>
        buff.CoinIntervalRange -= new Vector2(Math.Clamp(buff.CoinIntervalRange.X - MinValue, 0, Value));
}

/// <summary>His cursed coins hurt creatures so much more.</summary>
public sealed class AddCurseDamage : BuffValueStatEntry<CurseOfGold>
{
    public float Value;
    protected override void Change(ref CurseOfGold buff) => buff.Destruct.EnemyDamage += Value;
}

/// <summary>And so much farther.</summary>
public sealed class AddCurseDamageAround : BuffValueStatEntry<CurseOfGold>
{
    public float Value;
    protected override void Change(ref CurseOfGold buff) => buff.AroundRate += Value;
}

/// <summary>Night where it would be day, and the other way round.</summary>
public sealed class DayAlternatesWithNightStatEntry : LiquorStatEntry
{
    public override void Invoke(World world, Entity hero)
    {
        base.Invoke(world, hero);
        SystemMain.EnemySpawn.OnDayAlternatesWithNight?.Invoke(SystemMain.Resources.DefaultNight);
    }

    protected override void Change(ref LiquorData rules) => rules.DayAlternatesWithNight = true;
}

/// <summary>Stones fall until the battle is over.</summary>
public sealed class MeteoriteForeverStatEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) =>
        Database.Get<PropsDatabase>()?.Values.OfType<MeteoritePropConfig>().FirstOrDefault()?.Rain(BattleContext.Current!, float.MaxValue);
}

/// <summary>The hero carries a lamp through a dark world.</summary>
public sealed class InnerWorldLightStatEntry : StatEntry
{
    /// <summary>What is seen of the ground without any lamp.</summary>
    public float LightIntensity;
    public float FalloffIntensity, PointLightOuterRadius, PointLightInnerRadius, PointLightIntensity;
    /// <summary>What is seen of creatures without any lamp.</summary>
    public float GlobalLightIntensity;

    public override void Invoke(World world, Entity hero)
    {
        world.Put(hero, new InnerWorldLight { LightIntensity = LightIntensity });
        world.Put(hero, new Light
        {
            Radius = PointLightOuterRadius, Inner = PointLightInnerRadius, FalloffIntensity = FalloffIntensity, Intensity = PointLightIntensity,
        });
        if (BattleContext.Current!.Frame.Find<ColorChangeSystem>() is { } night)
            night.GlobalLightIntensity = GlobalLightIntensity;
    }
}

/// <summary>Swamps do nothing to him.</summary>
public sealed class MarshResidentsStatEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Add<SwampDwellers>(hero);
}

/// <summary>Marks him as one of the deep.</summary>
public sealed class TentacleKindredStatEntry : StatEntry
{
    public override void Invoke(World world, Entity hero) => world.Add<TentacleKindred>(hero);
}

/// <summary>Heals him while he is badly hurt and nobody hits him.</summary>
public sealed class EmergencyTreatmentStatEntry : StatEntry
{
    /// <summary>Up to this share of his hit points.</summary>
    public float HpMaxRatio;
    public float MaxTime;
    public float AddValue;

    public override void Invoke(World world, Entity hero) => world.Put(hero, new EmergencyTreatment
    {
        HpMaxRatio = HpMaxRatio, Timer = MaxTime, MaxTime = MaxTime, AddValue = AddValue,
    });
}

/// <summary>He leaves a road of ice where he runs.</summary>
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

    public override void Invoke(World world, Entity hero) => world.Put(hero, new IceRoad
    {
        ParticleParam = ParticleParam, IceRoadRepulseForce = IceRoadRepulseForce, IceRoadDamageInterval = IceRoadDamageInterval,
        DecelerateRatio = DecelerateRatio, ColliderShape2D = ColliderShape2D, SizeValue = SizeValue, IceRoadRadius = IceRoadRadius,
        MaxLimitCount = MaxLimitCount, Time = MathUtility.Infinity,
    });
}

/// <summary>Weapons come evolved: the hero's own, those of chests, or both.</summary>
public sealed class StartEvoRandomSuperWeaponStatEntry : StartConfigEntry
{
    public bool InitEvoRandomSuperWeapon;
    public bool GainRandomSuperWeapon;
    /// <summary>But never these.</summary>
    public List<EvolvedWeapon> SuperEquipmentMaskConfigs = [];

    public override void Invoke(EnemySpawnComponent director)
    {
        director.LiquorData = director.LiquorData with
        {
            GainRandomSuperWeapon = GainRandomSuperWeapon,
            InitEvoRandomSuperWeapon = InitEvoRandomSuperWeapon,
        };
        director.LiquorReferenceData.ValidSuperEquipmentConfigs = [.. GetWeaponEvoConfigList().Except(SuperEquipmentMaskConfigs)];
    }

    static IEnumerable<EvolvedWeapon> GetWeaponEvoConfigList() =>
        from weapon in Database.Get<WeaponDatabase>()!.Values
        from color in Enum.GetValues<WeaponEvoType>()
        where color != WeaponEvoType.Basic
        select new EvolvedWeapon { Weapon = weapon.Guid, Evolution = color };
}
