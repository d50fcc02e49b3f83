namespace Vornhald.Battle.Progression;

// Bonuses that change the creatures. Those that are made from now on have it; additions add up, settings replace.

/// <summary>Changes a number of all creatures by a share of what it is on this map, with all else that has changed it.</summary>
public abstract class EnemyShareStatEntry(NumberOf<MechanicsData, float> number) : ValueStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref float gain = ref number(ref battle.World.Get<MechanicsData>(hero));
        gain = Percent.More(gain, Value);
    }

    private protected override float Back(float value) => Percent.Back(value);
}

public sealed class EnemyHpAdditionEntry() : EnemyShareStatEntry(static (ref rules) => ref rules.EnemyHpAddRatio)
{
    /// <summary>The easy mode doesn't get easier.</summary>
    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (Value > 0 || battle.Services.EnemySpawn.MapMode != MapMode.Easy)
            base.Invoke(battle, hero);
    }
}

public sealed class EnemySpeedAdditionEntry() : EnemyShareStatEntry(static (ref rules) => ref rules.EnemySpeedAddRatio);

/// <summary>0.25 makes their blows a quarter weaker.</summary>
public sealed class EnemyAttackEntry : ValueStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        ref MechanicsData rules = ref battle.World.Get<MechanicsData>(hero);
        rules.EnemyAtkAddRatio = Percent.More(rules.EnemyAtkAddRatio, -Value);
    }

    private protected override float Back(float value) => -Percent.Back(-value);
}

public sealed class EnemyAttackRangeEntry : LiquorStatEntry
{
    public float Value;
    protected override void Change(ref LiquorData rules) => rules.EnemyAttackRangeAddRatio = Value;
}

public sealed class EnemySizeAdditionStatEntry : LiquorStatEntry
{
    public float Value;
    protected override void Change(ref LiquorData rules) => rules.EnemySizeRatio += Value;
}

/// <summary>Sends more creatures: around coins, or in each group, where each then drops less.</summary>
public sealed class EnemySpawnAdditionEntry : LiquorStatEntry
{
    public bool CoinProtectEnemy;
    public float Value;

    protected override void Change(ref LiquorData rules)
    {
        if (CoinProtectEnemy)
            rules.CoinEnemyCountAddRatio += Value;
        else
            rules.EnemySpawnAddRatio += Value;
    }
}

/// <summary>Groups come slower, or with a negative value faster.</summary>
public sealed class EnemySpawnRefreshTimeStatEntry : ValueStatEntry
{
    public override void Invoke(BattleContext battle, Entity hero)
    {
        if (battle.Night is { } night)
            night.Groups.RefreshTimeRatio += Value;
    }
}

/// <summary>Lets ordinary creatures fall by themselves after so many seconds.</summary>
public sealed class EnemySelfDestroyStatEntry : LiquorStatEntry
{
    public float SelfDestroyTime;
    protected override void Change(ref LiquorData rules) => rules.SelfDestroyTime = SelfDestroyTime;
}

public sealed class EnemyDropCoinEntry : LiquorStatEntry
{
    public Vector2 WorthRange, CountRange;
    public float SpawnRange;

    protected override void Change(ref LiquorData rules) => rules.EnemyDropCoin = new EnemyDropCoin
    {
        CanDrop = true, WorthRange = WorthRange, CountRange = CountRange, SpawnRange = SpawnRange,
    };
}

/// <summary>Lets elites leave coins, on top of those that another bonus lets them leave.</summary>
public sealed class EliteEnemyDropCoinEntry : LiquorStatEntry
{
    public float SingleCoinValue, TotalCoinRate, BaseCoinRate, CountRange;

    protected override void Change(ref LiquorData rules) => rules.EliteDropCoin = new EliteDropCoin
    {
        CanDrop = true, SingleCoinValue = SingleCoinValue, CountRange = CountRange,
        TotalCoinRate = rules.EliteDropCoin.TotalCoinRate + TotalCoinRate, BaseCoinNum = rules.EliteDropCoin.BaseCoinNum + BaseCoinRate,
    };
}

/// <summary>Makes elites stronger: 0.1 is 10 % more.</summary>
public sealed class EliteEnemyBuffEntry : LiquorStatEntry
{
    public float AtkRate, HpRate, SpeedRate;

    protected override void Change(ref LiquorData rules) => rules.EliteEnemyBUff = new EliteEnemyBUff
    {
        CanBuff = true, AtkRate = AtkRate, HpRate = HpRate, SpeedRate = SpeedRate,
    };
}

/// <summary>Elites wait at the edge of the field instead of coming back elsewhere.</summary>
public sealed class SpecialEnemyStatEntry : LiquorStatEntry
{
    public bool Value1;
    protected override void Change(ref LiquorData rules) => rules.ElimeRecycleEffect_1 |= Value1;
}

/// <summary>A group of its own comes, and comes again so many seconds after it has come as a whole.</summary>
public sealed class EnemyDashStatEntry : StatEntry
{
    public float Duration;
    public EnemyGroupConfig EnemyGroupConfig = new();

    public override IEnumerable<EnemyParam> EnemyParams => EnemyGroupConfig.EnemyParams;

    public override void Invoke(BattleContext battle, Entity hero) => battle.Start(async left =>
    {
        while (battle.Night is { } night)
        {
            await CustomTask.Delay(TimeSpan.FromSeconds(Duration), left);
            await night.Groups.StartSpawnGroups(EnemyGroupConfig, left);
        }
    });
}
