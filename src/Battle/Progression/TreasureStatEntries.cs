namespace Vornhald.Battle.Progression;

// Bonuses that change chests and coins on the ground.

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
        rules.ChestCount = Value;
    }
}

/// <summary>Chests beside the hero at the start; so many can't be empty.</summary>
public sealed class SingleDeadGetCoinStatEntry : LiquorStatEntry
{
    public int GenerateCount;

    protected override void Change(ref LiquorData rules)
    {
        rules.IgnoreEmptyTreasureCount += GenerateCount;
        rules.ChestAroundCount = GenerateCount;
    }
}

/// <summary>Lets him take chests from as far off as gems.</summary>
public sealed class AutoPickUpRangeTreasureChestBoxStatEntry : LiquorStatEntry
{
    protected override void Change(ref LiquorData rules) => rules.AutoPickUpTreasureChestEnable = true;
}

/// <summary>A chest near the hero, again and again. The coins in chests are multiplied by the ratio.</summary>
public sealed class RandomSpawnTreasureChestSureStatEntry : LiquorStatEntry
{
    public float ProbAdjustRatio;
    public float Duration;
    public IEnemySpawnShape SpawnShape = new OutOfScreenRectangularRingShape();

    public override void Invoke(BattleContext battle, Entity hero)
    {
        base.Invoke(battle, hero);
        battle.Start(async left =>
        {
            while (battle.Night is { } night)
            {
                await CustomTask.Delay(TimeSpan.FromSeconds(Duration), left);
                night.Pickups.GenerateTreasureProp(SpawnShape);
            }
        });
    }

    protected override void Change(ref LiquorData rules) => rules.ExtraTreasureChestCoinAdjustRatio = ProbAdjustRatio;
}

/// <summary>Lets every chest bring a rain of crates, the first of which may bring creatures.</summary>
public sealed class OpenTreasureChestEntry : StatEntry
{
    /// <summary>How far from the hero a crate falls.</summary>
    public Vector2 RandomSpawnPos;
    /// <summary>How many crates fall: the fewest, and one more than the most.</summary>
    public Vector2 RandomValue;
    public List<Guid> SpecificAirPropConfigs = [];
    public bool SpawnExtraEnemy;
    public EnemyGroupConfig EnemyGroupConfig = new();

    public override IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfig.EnemyParams;

    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (battle.Night is not { } night)
            return;
        LiquorReferenceData hooks = night.Drinks.Hooks;
        hooks.SpecificAirPropConfigs = SpecificAirPropConfigs;
        hooks.OnOpenTreasureChest += () => Rain(battle);
        if (!SpawnExtraEnemy)
            return;
        hooks.OnOpenAirDrop += crate =>
        {
            if (crate.ExtraEnemyTrigger)
                battle.Start(left => night.Groups.StartSpawnGroups(EnemyGroupConfig, left));
        };
    }

    void Rain(BattleContext battle)
    {
        ref Rng random = ref battle.World.Random;
        var drops = battle.Frame.Find<Crates>()!;
        int count = SpecificAirPropConfigs.Count == 0 ? 0 : random.NextInt((int)RandomValue.X, (int)RandomValue.Y);
        for (int i = 0; i < count; i++)
        {
            var crate = new AirDropData(SpecificAirPropConfigs[random.NextInt(SpecificAirPropConfigs.Count)], AirDropFrom.Bartending);
            float distance = random.NextFloat(RandomSpawnPos.X, RandomSpawnPos.Y);
            drops.DropNearHero(new AirDrop { AirDropData = crate, ExtraEnemyTrigger = i == 0 }, distance / 2);
        }
    }
}

/// <summary>Coins on the ground lie in heaps of so much of the usual number.</summary>
public sealed class CoinPropAwardStatEntry : LiquorStatEntry
{
    public float Ratio;
    protected override void Change(ref LiquorData rules) => rules.CoinAwardRatio += Ratio;
}

/// <summary>Takes a share of his coins from a hero who falls.</summary>
public sealed class DeadCoinLostAwardStatEntry : LiquorStatEntry
{
    public float Ratio;
    protected override void Change(ref LiquorData rules) => rules.DeadLostCoinRatio += Ratio;
}
